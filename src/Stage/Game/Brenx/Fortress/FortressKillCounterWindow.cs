using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The players, guilds and unions that kill most in a fortress war, and the player's own line.</summary>
public sealed class FortressKillCounterWindow(WindowContext context, ZyrFortressCounterFeature war) : GameWindow(context)
{
    public const string File = "iffortressbattlelog.txt", ListFile = "iffortressbattleloglist.txt", SlotFile = "iffortressbattleloglistslot.txt", Section = "Type1";

    // Desktop pixels; it opens near the screen's right edge.
    public const int Width = 276, Height = 220, PlaceRight = 6, PlaceY = 308, BarHeight = 27;

    // Numbers of the layouts' controls.
    const int IdTabPlayers = 5, IdHeaderName = 9, IdList = 11, IdClose = 12, IdFirstRow = 5, IdRank = 5, IdName = 6, IdKd = 7;
    const int MyRow = FortressCounterPackets.TopRows;

    static readonly string[] headers =
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_PLAYERS", "BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_GUILDS", "BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_UNIONS"];

    readonly (PcText? Rank, PcText? Name, PcText? Kd)[] rows = new (PcText?, PcText?, PcText?)[MyRow + 1];
    PcText? header;
    int tab;

    protected override WindowFit? Centred => null;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var window = Context.Build(Context.Root, File, Section);
        window.Root.Owner.Name = "Fortress kill counter";
        window.Root.SizeDelta = PcLayoutBuilder.Snap(new Vector2(Width, Height) * scale);
        var drag = window.Controls["Drag"] = PcLayoutBuilder.Place(window.Root, "Drag", 0, 0, Width, BarHeight, scale);
        drag.Owner.Add<Picture>(static clear => clear.Color = default);
        drag.Owner.Add<PcDragArea>().Window = window.Root;
        for (var i = 0; i < FortressCounterPackets.Tabs; i++)
        {
            var chosen = i;
            OverDrag(window, IdTabPlayers + i, () =>
            {
                tab = chosen;
                Changed();
            });
        }
        OverDrag(window, IdClose, CloseByPlayer);
        header = Label(window, IdHeaderName);
        var list = BrenxUi.Refill(window.ById.GetValueOrDefault(IdList), Context.Layouts, ListFile, Section, Context.Text, scale);
        for (var i = 0; i < rows.Length; i++)
            if (BrenxUi.Refill(list?.ById.GetValueOrDefault(IdFirstRow + i), Context.Layouts, SlotFile, Section, Context.Text, scale) is { } slot)
            {
                rows[i] = (Label(slot, IdRank), Label(slot, IdName), Label(slot, IdKd));
                // A player's name stands with that of his guild, and neither may cover the kills.
                if (rows[i].Name is { } name)
                    (name.Wrap, name.SmallestSize) = (false, PcLayoutBuilder.FontSize(scale / 2));
            }
        return window;
    }

    protected override void Opened() => BrenxUi.PlaceFromRight(Window!.Root, Width + PlaceRight, PlaceY, Context.Scale);

    protected override void Redraw(PcWindow window)
    {
        var isPlayers = tab == FortressCounterPackets.Players;
        var shown = war.Tabs[tab];
        BrenxUi.Set(header, Context.Text(headers[tab]));
        for (var i = 0; i < MyRow; i++)
            SetRow(i, (uint)i + 1, i < shown.Rows.Count ? shown.Rows[i] : default);
        var (name, guild) = war.Mine;
        SetRow(MyRow, shown.Rank, new(isPlayers ? name : guild, guild, shown.Kills, shown.Deaths));

        void SetRow(int row, uint rank, FortressCountRow counted)
        {
            var isEmpty = string.IsNullOrEmpty(counted.Name);
            BrenxUi.Set(rows[row].Rank, rank.ToString(CultureInfo.InvariantCulture));
            BrenxUi.Set(rows[row].Name, isEmpty ? Context.Text("BRENX_UI_FORTRESSBATTLELOG_NONE") : FortressCounterPackets.LineName(counted.Name, counted.Guild, isPlayers));
            BrenxUi.Set(rows[row].Kd, isEmpty ? FortressCounterPackets.KillsDeaths(0, 0) : FortressCounterPackets.KillsDeaths(counted.Kills, counted.Deaths));
        }
    }

    static void OverDrag(PcWindow window, int id, Action tapped)
    {
        if (window.ButtonById(id) is not { } button)
            return;
        button.Clicked += tapped;
        button.Owner.Index = int.MaxValue;
    }

    PcText? Label(PcWindow from, int id) => BrenxUi.Label(from.ById.GetValueOrDefault(id), Alignment.UpperLeft, Vector4.One, Context.Scale);
}
