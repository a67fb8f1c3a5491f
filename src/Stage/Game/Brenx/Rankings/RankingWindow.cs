using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The best of everything that the server ranks: a page of one ranking, and the player's own place in it.</summary>
public sealed class RankingWindow(WindowContext context, ZyrRankingsFeature rankings) : GameWindow(context)
{
    public const string File = "ifdynamicranking.txt", ListFile = "ifdynamicrankinglist.txt", SlotFile = "ifdynamicrankinglistslot.txt", Section = "Create";
    public const int Width = 618, Height = 584;
    public const string FrameDdj = @"interface\ranking\mframe_wnd_";

    // Numbers of the layouts' controls.
    const int IdCombo = 9, IdRefresh = 10, IdOwnRankTab = 13, IdOwnDataTab = 14, IdOwnSlot = 21, IdList = 22, IdPages = 23;
    const int IdListRankTab = 7, IdListDataTab = 8, IdListScroll = 15, IdListSlot = 21, IdSlotRank = 11, IdSlotData = 12;

    // Columns that layouts have room for by themselves.
    const int PlainColumns = 3;

    readonly RankingBook book = rankings.Book;
    readonly Row?[] rows = new Row?[RankingLayout.ListRows];
    PcCombo? combo;
    PcText? pageLabel;
    Heads? ownHeads, listHeads;
    Row? ownRow;
    RowScroll scroll = null!;
    RankInfo? laidOut;
    IReadOnlyList<RankRow>? shownRows;
    int offerVersion = -1;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => book.Version;

    /// <summary>Asks for the page that the window is on.</summary>
    public void AskPage() => Ask(book.Shown != null);

    protected override PcWindow Build()
    {
        // An empty frame would say nothing.
        if (Context.Layouts.Layout(File)?.Section(Section) == null)
            throw new InvalidDataException($"{File} is missing");
        scroll = new(null, rows.Length, Changed);
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Live ranking", FrameDdj, Width, Height, Context.Text("BRENX_UI_RANKING_CAPTION_TEXT"), scale);
        if (BrenxUi.BuildInto(frame.Root, Context.Layouts, File, Section, Context.Text, scale) is not { } content)
            return frame;
        PcLayoutBuilder.OverFrame(frame, content.Root);
        combo = content.GetById<PcCombo>(IdCombo);
        content.ButtonById(IdRefresh)?.Clicked += () => Ask(book.Choose(combo?.Selected ?? -1));
        ownHeads = new(Context, content, File, IdOwnRankTab, IdOwnDataTab);
        ownRow = Row.Build(Context, content.ById.GetValueOrDefault(IdOwnSlot));
        BuildPages(content.ById.GetValueOrDefault(IdPages));
        BuildList(content.ById.GetValueOrDefault(IdList));
        if (rankings.PointsOn)
            PcLayoutBuilder.TextButton(frame.Root, Context.Say("BRENX_UI_GAMEPOINTS_CAPTION_TEXT", ""), 14, 8, 92, 20, scale, rankings.OpenPoints);
        return frame;
    }

    protected override void Opened() => AskPage();
    protected override void Closed() => combo?.Close();

    protected override void Redraw(PcWindow window)
    {
        if (offerVersion != book.OfferVersion)
        {
            offerVersion = book.OfferVersion;
            combo?.SetItems(book.Offered.Select(info => Name(info.NameKey)));
            combo?.SetSelectedWithoutNotify(book.ShownIndex);
        }
        if (laidOut != book.Shown)
            LayOut(laidOut = book.Shown);
        if (shownRows != book.Rows)
        {
            shownRows = book.Rows;
            scroll.ToStart();
        }
        scroll.Fit(book.Rows.Count);
        for (var i = 0; i < rows.Length; i++)
            rows[i]?.Show(laidOut, scroll.Top + i is var at && at < book.Rows.Count ? book.Rows[at] : null);
        ownRow?.Show(laidOut, book.Own);
        pageLabel?.Text = RankingLayout.PageLabel(book.Page);
    }

    void Ask(bool needed)
    {
        if (needed && book.Shown is { } info)
            Context.Send(RankingPackets.PageRequest((uint)info.Id, book.Page));
    }

    void LayOut(RankInfo? info)
    {
        ownHeads?.LayOut(info, Name);
        listHeads?.LayOut(info, Name);
        ownRow?.LayOut(info, ownHeads?.Total ?? 0);
        foreach (var row in rows)
            row?.LayOut(info, listHeads?.Total ?? 0);
    }

    string Name(string key) => Context.Say(key, key);

    void BuildPages(UiRect? host)
    {
        if (host == null)
            return;
        var scale = Context.Scale;
        PcLayoutBuilder.PictureButton(host, "Prev", @"interface\ifcommon\com_left_arrow.ddj", 0, 0, 16, 16, scale).Clicked += () => Ask(book.Turn(-1));
        PcLayoutBuilder.PictureButton(host, "Next", @"interface\ifcommon\com_right_arrow.ddj", 36, 0, 16, 16, scale).Clicked += () => Ask(book.Turn(1));
        pageLabel = PcLayoutBuilder.AddText(host, "", 16, 0, 20, 16, Alignment.MiddleCenter, Vector4.One, scale);
    }

    void BuildList(UiRect? host)
    {
        var list = BrenxUi.Refill(host, Context.Layouts, ListFile, Section, Context.Text, Context.Scale);
        var bar = list?.ScrollById(IdListScroll);
        scroll = new(bar, rows.Length, Changed);
        if (list == null)
            return;
        listHeads = new(Context, list, ListFile, IdListRankTab, IdListDataTab);
        for (var i = 0; i < rows.Length; i++)
            rows[i] = Row.Build(Context, list.ById.GetValueOrDefault(IdListSlot + i));
        bar?.TakeWheel(list.Root);
    }

    /// <summary>The names of the columns.</summary>
    sealed class Heads
    {
        readonly float scale;
        readonly (int X, int Y, int Width, int Height)? place;
        readonly Cell?[] cells;

        public Heads(WindowContext context, PcWindow window, string file, int rankId, int firstId)
        {
            scale = context.Scale;
            BrenxUi.Label(window.ById.GetValueOrDefault(rankId), Alignment.MiddleCenter, Vector4.One, scale);
            place = BrenxUi.RectOf(context.Layouts, file, Section, rankId);
            cells = Cell.All(context, window, file, firstId, Alignment.MiddleCenter);
            Total = cells.Take(PlainColumns).Sum(static cell => cell?.Place.Width ?? 0);
            LayOut(null, static _ => "");
        }

        /// <summary>Desktop pixels that the columns share.</summary>
        public int Total { get; }

        public void LayOut(RankInfo? info, Func<string, string> name)
        {
            var widths = RankingLayout.Widths(Total, info?.Columns ?? []);
            var x = place is { } rank ? rank.X + rank.Width : 0;
            for (var i = 0; i < cells.Length; i++)
            {
                var shown = i < widths.Length && place != null;
                cells[i]?.Show(shown);
                if (!shown)
                    continue;
                cells[i]?.Move(x, place!.Value.Y, widths[i], scale);
                BrenxUi.Set(cells[i]?.Label, name(info!.Columns[i].NameKey));
                x += widths[i];
            }
        }
    }

    /// <summary>A place in the ranking.</summary>
    sealed class Row
    {
        readonly float scale;
        readonly UiRect? rankCell;
        readonly PcText? rank;
        readonly int top;
        readonly Cell?[] cells;
        Picture? icon;

        Row(WindowContext context, PcWindow slot)
        {
            scale = context.Scale;
            rankCell = slot.ById.GetValueOrDefault(IdSlotRank);
            rank = BrenxUi.Label(rankCell, Alignment.UpperCenter, Vector4.One, scale);
            top = BrenxUi.RectOf(context.Layouts, SlotFile, Section, IdSlotRank)?.Y ?? 0;
            cells = Cell.All(context, slot, SlotFile, IdSlotData, Alignment.UpperCenter);
        }

        public static Row? Build(WindowContext context, UiRect? host) =>
            BrenxUi.Refill(host, context.Layouts, SlotFile, Section, context.Text, context.Scale) is { } slot ? new(context, slot) : null;

        /// <param name="total">Desktop pixels that the columns share.</param>
        public void LayOut(RankInfo? info, int total)
        {
            var widths = RankingLayout.Widths(total, info?.Columns ?? []);
            var x = RankingLayout.SlotCellX;
            for (var i = 0; i < cells.Length; i++)
            {
                cells[i]?.Show(i < widths.Length);
                if (i >= widths.Length)
                    continue;
                cells[i]?.Move(x + RankingLayout.CellInset, top, widths[i] - RankingLayout.CellNarrower, scale);
                x += widths[i];
            }
        }

        public void Show(RankInfo? info, RankRow? row)
        {
            uint argb = uint.MaxValue;
            string? picture = null;
            if (row != null)
                RankingLayout.Style(info, row.Rank, out argb, out picture);
            icon = BrenxUi.Picture(rankCell, icon, picture);
            var color = ZyrUi.Argb(argb);
            Write(rank, row == null || picture != null ? "" : row.Rank.ToString(CultureInfo.InvariantCulture));
            for (var i = 0; i < cells.Length; i++)
                Write(cells[i]?.Label, i < row?.Cells.Length ? row.Cells[i] : "");

            void Write(PcText? label, string text)
            {
                BrenxUi.Set(label, text);
                label?.Color = color;
            }
        }
    }

    /// <param name="Place">As the layout says.</param>
    sealed record Cell(UiRect Rect, (int X, int Y, int Width, int Height) Place, PcText Label)
    {
        public static Cell?[] All(WindowContext context, PcWindow window, string file, int firstId, Alignment alignment)
        {
            var cells = new Cell?[RankingTables.MaxColumns];
            for (var i = 0; i < cells.Length; i++)
                if (window.ById.GetValueOrDefault(firstId + i) is { } rect && BrenxUi.RectOf(context.Layouts, file, Section, firstId + i) is { } place)
                    cells[i] = new(rect, place, BrenxUi.Label(rect, alignment, Vector4.One, context.Scale)!);
            return cells;
        }

        public void Show(bool shown) => Rect.Owner.ActiveSelf = shown;
        public void Move(int x, int y, int width, float scale) => PcLayoutBuilder.Move(Rect, x, y, Math.Max(0, width), Place.Height, scale);
    }
}
