using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The points that the player has earned, and how many he may earn in a day and a week.</summary>
public sealed class GamePointsWindow(WindowContext context, GamePointsBook book) : GameWindow(context)
{
    public const string File = "ifgamepoints.txt", ListFile = "ifgamepointslist.txt", SlotFile = "ifgamepointslistslot.txt", Section = "Create";
    public const int Width = 468, Height = 298;
    public const string FrameDdj = @"interface\gamepoints\mframe_wnd_";

    // Numbers of the layouts' controls.
    const int IdList = 7, IdTotal = 9, IdScroll = 12, IdSlot = 21;

    /// <summary>Kind, earned, and the limits of a day and a week.</summary>
    static readonly int[] cellIds = [11, 12, 13, 14];

    readonly PcText?[][] rows = [.. Enumerable.Range(0, RankingLayout.PointRows).Select(static _ => new PcText?[cellIds.Length])];
    RowScroll scroll = null!;
    PcText? total;
    IReadOnlyList<GamePointType>? listed;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => book.Version;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Game points", FrameDdj, Width, Height, Context.Text("BRENX_UI_GAMEPOINTS_CAPTION_TEXT"), scale);
        var content = BrenxUi.BuildInto(frame.Root, Context.Layouts, File, Section, Context.Text, scale);
        PcLayoutBuilder.OverFrame(frame, content?.Root);
        if (content?.ById.GetValueOrDefault(IdTotal) is { } box && BrenxUi.RectOf(Context.Layouts, File, Section, IdTotal) is (_, _, var width, var height))
        {
            BrenxTitleUi.Tile(box, "Tile", @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj", 2, 2, width - 5, height - 5, scale);
            total = BrenxTitleUi.Text(box, "", Alignment.MiddleCenter, 4, 4, width - 8, height - 6, Vector4.One, scale);
        }
        BuildList(content?.ById.GetValueOrDefault(IdList));
        return frame;
    }

    protected override void Opened() => Context.Send(RankingPackets.PointsRequestPacket());

    protected override void Redraw(PcWindow window)
    {
        if (listed != book.Types)
            scroll.ToStart();
        listed = book.Types;
        scroll.Fit(listed.Count);
        for (var i = 0; i < rows.Length; i++)
        {
            var type = scroll.Top + i < book.Types.Count ? book.Types[scroll.Top + i] : null;
            BrenxUi.Set(rows[i][0], type?.Name);
            BrenxUi.Set(rows[i][1], Number(type?.Points));
            BrenxUi.Set(rows[i][2], Number(type?.DayLimit));
            BrenxUi.Set(rows[i][3], Number(type?.WeekLimit));
        }
        BrenxUi.Set(total, Number(book.Total));

        static string? Number(uint? number) => number?.ToString(CultureInfo.InvariantCulture);
    }

    void BuildList(UiRect? host)
    {
        var scale = Context.Scale;
        var list = BrenxUi.Refill(host, Context.Layouts, ListFile, Section, Context.Text, scale);
        var bar = list?.ScrollById(IdScroll);
        scroll = new(bar, rows.Length, Changed);
        if (list == null)
            return;
        for (var i = 0; i < rows.Length; i++)
            if (BrenxUi.Refill(list.ById.GetValueOrDefault(IdSlot + i), Context.Layouts, SlotFile, Section, Context.Text, scale) is { } slot)
                for (var cell = 0; cell < cellIds.Length; cell++)
                    rows[i][cell] = BrenxUi.Label(slot.ById.GetValueOrDefault(cellIds[cell]), Alignment.UpperCenter, Vector4.One, scale);
        bar?.TakeWheel(list.Root);
    }
}
