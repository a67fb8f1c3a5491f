using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The board of those who hurt a great monster most, with the player's own line below. It stands beside the target's window
/// for a while, unless the player has folded it away.
/// </summary>
/// <param name="firstPlace">Where a board of that width stands until the player moves it: from the left and from above, in canvas units.</param>
public sealed partial class ZyrDamageCounterWindow(WindowContext context, Func<float, Vector2> firstPlace) : GameWindow(context)
{
    public const string FoldKey = "ZyrMobile.DamageCounterFolded";

    const int Width = 232, WideExtra = 64;
    const int PartyX = 240, PartyWidth = 172, TileMargin = 32, HandleHeight = 26;
    const int RowX = 3, LineWidth = 230, LineHeight = 4, PartyLineWidth = 170, TextHeight = 22, HeaderY = 6, HeaderHeight = 16;
    const int TopRows = DamageCounterProtocol.MaxRows, MineRow = TopRows, Rows = TopRows + 1;
    const int FirstRowY = 24, RowHeight = 22, Height = FirstRowY - 1 + Rows * RowHeight, PartyHeight = FirstRowY - 1 + TopRows * RowHeight;
    const string Keys = "BRENX_UI_UNIQUE_DAMAGE_COUNTER_";
    const string FrameDdj = @"interface\frame\mall_sub_wnd04_", TileDdj = @"interface\ifcommon\bg_tile\com_bg_tile_p.ddj", LineDdj = @"interface\ifcommon\com_grayline.ddj";
    const string RightArrowDdj = @"interface\ifcommon\com_rarrow_button.ddj", LeftArrowDdj = @"interface\ifcommon\com_larrow_button.ddj", PlusDdj = @"interface\ifcommon\com_plus_smallbutton.ddj";

    // What the button to see more, that of the party, and the party's board move by when the board is wide.
    const int ArrowX = 224, ArrowY = 8, PlusX = 217, PlusY = Height - 18;

    readonly RowCtl[] rows = new RowCtl[Rows], party = new RowCtl[TopRows];
    readonly (int Rank, DamageCounterRow Row)[] lines = new (int, DamageCounterRow)[Rows];
    readonly DamageCounterPartyRow[] partyLines = new DamageCounterPartyRow[TopRows];
    readonly List<UiRect> wideOnly = [];
    UiRect tile = null!, partyBoard = null!;
    Button arrow = null!, plus = null!;
    double endsAt;
    bool wide;

    /// <summary>It has something to show now, also while it is folded away.</summary>
    public bool Running { get; private set; }
    public bool Folded { get; private set; } = FoldPill.Kept(FoldKey);
    public UiRect? Root => Window?.Root;

    /// <summary>It counts a fight that goes on: whoever clicks then fights, and wants no board closed.</summary>
    public Func<bool>? IsLive { get; init; }

    protected override WindowFit? Centred => null;

    /// <summary>Shows the board; one that shows keeps its time.</summary>
    /// <param name="now">Real seconds.</param>
    public void Open(uint displayMs, double now)
    {
        if (Running)
            return;
        (Running, endsAt) = (true, now + displayMs / 1000.0);
        if (!Folded)
            Open();
    }

    /// <summary>It has nothing to show any more.</summary>
    public void End()
    {
        Running = false;
        Close();
    }

    public void Tick(double now)
    {
        if (Running && now > endsAt)
            End();
    }

    /// <summary>Folds the board away until the player wants it back, also after a new start.</summary>
    public void SetFolded(bool folded)
    {
        Folded = folded;
        if (folded)
            Close();
        else if (Running)
            Open();
        FoldPill.Keep(FoldKey, folded);
    }

    public void Fill(DamageCounterUpdate update)
    {
        for (var i = 0; i < TopRows; i++)
        {
            lines[i] = (i + 1, i < update.RowCount ? update.Rows[i] : default);
            partyLines[i] = i < update.PartyCount ? update.Party[i] : default;
        }
        lines[MineRow] = (update.MyRank, update.MyRow);
        Changed();
    }

    /// <summary>Shows an earlier fight, of which only the players are known.</summary>
    public void FillKill(IReadOnlyList<DamageCounterRow> kill)
    {
        for (var i = 0; i < TopRows; i++)
            lines[i] = (i + 1, i < kill.Count ? kill[i] with { PartyDamage = 0 } : default);
        Changed();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var root = Board(Context.Root, "Damage counter", 0, Width, Height, out tile);
        var window = new PcWindow { Root = root, Scale = scale };
        var drag = window.Controls["Drag"] = PcLayoutBuilder.Place(root, "Drag", 0, 0, Width, HandleHeight, scale);
        drag.Owner.Add<Picture>(static clear => clear.Color = default);
        drag.Owner.Add<PcDragArea>(area => (area.Window, area.Taken, area.Dropped) = (root, LeavePlan, KeepPlace));

        Header(root, "#", 5, 9);
        Header(root, Say("COLUMN_NAME", "Name"), 19, 86);
        Header(root, Say("COLUMN_DAMAGE", "Damage"), 110, 52);
        Header(root, Say("COLUMN_PARTY_DAMAGE", "P. Damage"), 167, 52);
        wideOnly.Add(Header(root, Say("COLUMN_IGNORE", "Ignore"), 224, 28));
        wideOnly.Add(Header(root, Say("COLUMN_CRITICAL", "Crit."), 256, 28));
        for (var i = 0; i < Rows; i++)
        {
            rows[i] = new(root, i, LineWidth, scale);
            wideOnly.AddRange(rows[i].AddCounts(root, i, scale));
        }

        partyBoard = Board(root, "Party", PartyX, PartyWidth, PartyHeight, out _);
        Header(partyBoard, "#", 5, 9);
        Header(partyBoard, "Name", 19, 86);
        Header(partyBoard, "Damage", 110, 52);
        for (var i = 0; i < TopRows; i++)
            party[i] = new(partyBoard, i, PartyLineWidth, scale);
        partyBoard.Owner.ActiveSelf = false;

        arrow = Sign("Arrow", RightArrowDdj, () => wide ? Say("HIDE_IGNORE_DATA", "Hide Ignore and Critical count.") : Say("SHOW_IGNORE_DATA", "Show Ignore and Critical count."), () => SetWide(!wide));
        plus = Sign("Plus", PlusDdj, () => partyBoard.Owner.ActiveSelf ? Say("HIDE_PARTY_COUNTER", "Hide party damage") : Say("SHOW_PARTY_COUNTER", "Show party damage"), () =>
        {
            partyBoard.Owner.ActiveSelf = !partyBoard.Owner.ActiveSelf;
            KeepInside(root);
        });
        LayOut(root);
        Put(root);
        return window;

        Button Sign(string name, string picture, Func<string> tip, Action pressed)
        {
            var button = PcLayoutBuilder.PictureButton(root, name, picture, 0, 0, 0, 0, scale);
            button.Clicked += pressed;
            ControlTip.On((UiRect)button.Transform, tip, scale, blockClick: true);
            return button;
        }
    }

    protected override void Opened()
    {
        Put(Window!.Root);
        ZyrCameraRig.TapTaken = TakeTap;
    }

    protected override void Closed() => ZyrCameraRig.TapTaken = null;

    // Its button folds it away.
    protected override bool TakeEscape() => false;

    protected override void Redraw(PcWindow window)
    {
        var nobody = Say("NAME_NONE", "<None>");
        for (var i = 0; i < Rows; i++)
            rows[i].Fill(lines[i].Rank, lines[i].Row, i == MineRow ? "" : nobody);
        for (var i = 0; i < TopRows; i++)
            party[i].Fill(i + 1, new(partyLines[i].Name, partyLines[i].Damage, 0, 0, 0), nobody);
    }

    bool TakeTap()
    {
        if (!IsOpen || IsLive?.Invoke() == true)
            return false;
        End();
        return true;
    }

    // The first row is a line lower than the others.
    static int RowY(int row) => Math.Max(FirstRowY, FirstRowY - 1 + row * RowHeight);

    string Say(string key, string english) => Context.Say(Keys + key, english);

    void SetWide(bool shows)
    {
        wide = shows;
        PcLayoutBuilder.ShowStates(arrow, wide ? LeftArrowDdj : RightArrowDdj);
        LayOut(Window!.Root);
        KeepInside(Window.Root);
    }

    void LayOut(UiRect root)
    {
        var (scale, extra) = (Context.Scale, wide ? WideExtra : 0);
        root.SizeDelta = PcLayoutBuilder.Snap(new Vector2(Width + extra, Height) * scale);
        PcLayoutBuilder.Move(tile, TileMargin, TileMargin, Width + extra - 2 * TileMargin, Height - 2 * TileMargin, scale);
        PcLayoutBuilder.Move((UiRect)arrow.Transform, ArrowX + extra, ArrowY, 8, 12, scale);
        PcLayoutBuilder.Move((UiRect)plus.Transform, PlusX + extra, PlusY, 14, 14, scale);
        PcLayoutBuilder.Move(partyBoard, PartyX + extra, 0, PartyWidth, PartyHeight, scale);
        for (var i = 0; i < Rows; i++)
            PcLayoutBuilder.Move(rows[i].Line, RowX, RowY(i), LineWidth + extra, LineHeight, scale);
        foreach (var part in wideOnly)
            part.Owner.ActiveSelf = wide;
    }

    UiRect Board(UiRect parent, string name, int x, int width, int height, out UiRect ground)
    {
        var scale = Context.Scale;
        var board = PcLayoutBuilder.Place(parent, name, x, 0, width, height, scale);
        board.Owner.Add<Picture>(static clear => clear.Color = default);
        ground = BrenxTitleUi.Tile(board, "Tile", TileDdj, TileMargin, TileMargin, width - 2 * TileMargin, height - 2 * TileMargin, scale);
        PcLayoutBuilder.Frame8(board, FrameDdj, scale);
        return board;
    }

    UiRect Header(UiRect board, string text, int x, int width) =>
        Fitting(BrenxTitleUi.Text(board, text, Alignment.MiddleCenter, x, HeaderY, width, HeaderHeight, Vector4.One, Context.Scale), Context.Scale).Rect;

    /// <summary>A text that gets smaller where its column is too narrow.</summary>
    static PcText Fitting(PcText text, float scale)
    {
        const float smallest = 0.6f;

        (text.Wrap, text.SmallestSize) = (false, PcLayoutBuilder.FontSize(scale * smallest));
        return text;
    }

    /// <summary>A player.</summary>
    sealed class RowCtl
    {
        const int RankX = 5, NameX = 19, RankWidth = NameX - RankX - 2;

        readonly PcText rank, name, damage;
        readonly float scale;
        PcText? partyDamage, ignores, crits;

        public RowCtl(UiRect board, int index, int lineWidth, float scale)
        {
            this.scale = scale;
            Line = BrenxTitleUi.Picture(board, $"Line {index}", LineDdj, RowX, RowY(index), lineWidth, LineHeight, scale).Rect;
            rank = BrenxTitleUi.Text(board, "", Alignment.MiddleLeft, RankX, RowY(index), 9, TextHeight, Vector4.One, scale);
            (name, damage) = (Text(board, index, NameX, 86, scale), Text(board, index, 110, 52, scale));
        }

        public UiRect Line { get; }

        /// <summary>What a party's board lacks.</summary>
        /// <returns>The texts that only a wide board has.</returns>
        public UiRect[] AddCounts(UiRect board, int index, float scale)
        {
            (partyDamage, ignores, crits) = (Text(board, index, 167, 52, scale), Text(board, index, 224, 28, scale), Text(board, index, 256, 28, scale));
            return [ignores.Rect, crits.Rect];
        }

        public void Fill(int place, in DamageCounterRow row, string nobody)
        {
            var color = HudKit.Argb(DamageCounterProtocol.RankColor(place));
            Write(rank, $"{place}.", color);
            // A place of two digits needs some of the name's room.
            name.Rect.Fill(new(BrenxUi.Overhang(rank, RankWidth, scale), 0, 0, 0));
            Write(name, string.IsNullOrEmpty(row.Name) ? nobody : row.Name, color);
            Write(damage, Number(row.Damage), color);
            Write(partyDamage, Number(row.PartyDamage), color);
            Write(ignores, Number(row.Ignores), color);
            Write(crits, Number(row.Crits), color);
        }

        static PcText Text(UiRect board, int index, int x, int width, float scale) =>
            Fitting(BrenxTitleUi.Text(board, "", Alignment.MiddleLeft, x, RowY(index), width, TextHeight, Vector4.One, scale), scale);

        static string Number(uint number) => number.ToString(CultureInfo.InvariantCulture);

        static void Write(PcText? text, string written, Vector4 color)
        {
            if (text != null)
                (text.Text, text.Color) = (written, color);
        }
    }
}
