using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lists the great monsters that live or died, the latest first.</summary>
/// <param name="monsterName">By reference id.</param>
public sealed class ZyrUniqueHistoryWindow(WindowContext context, UniqueHistoryBook book, Func<uint, string> monsterName) : GameWindow(context)
{
    const int Width = 680, Height = 380, ShownRows = 11, RowStep = 23, TabWidth = 72;
    const string Folder = @"interface\uniquehistory\", Bar = Folder + "com_bar01_", SelectedBar = Folder + "com_bar01select_", Keys = "BRENX_UI_NEW_UNIQUE_HISTORY_";
    const uint DeadColor = 0xFFFF5369, AliveColor = 0xFF2CB528;

    /// <summary>By the number of what they show.</summary>
    static readonly (string Key, string Name)[] tabNames = [("TAB_ALL_TEXT", "All"), ("TAB_ALIVE_TEXT", "Alive"), ("TAB_DEAD_TEXT", "Dead")];

    static readonly (int X, int Width, string Key, string Name)[] columns =
    [
        (3, 220, "COLUMN_NAME_TEXT", "Name"), (223, 80, "COLUMN_STATUS_TEXT", "Status"), (303, 140, "COLUMN_SLAYER_TEXT", "Slayer Name"),
        (443, 120, "COLUMN_TIME_TEXT", "Last Updated"), (563, 55, "COLUMN_INFO_TEXT", "Info"),
    ];

    readonly PcTab[] tabs = new PcTab[tabNames.Length];
    readonly RowCtl[] rows = new RowCtl[ShownRows];
    readonly List<UniqueHistoryEntry> shown = new(UniqueHistoryProtocol.MaxEntries);
    RowScroll scroll = null!;
    int tab;

    /// <summary>Reference id of the line that the player tapped last.</summary>
    uint selected;

    /// <summary>The player wants to see who hurt a dead one.</summary>
    public Action<UniqueHistoryEntry>? DamagePressed { get; init; }

    /// <summary>The player wants to see where it died.</summary>
    public Action<UniqueHistoryEntry>? WorldPressed { get; init; }

    public UiRect? Root => Window?.Root;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => book.Version;

    public void SelectTab(int shows)
    {
        tab = Math.Clamp(shows, 0, tabs.Length - 1);
        scroll.ToStart();
        Changed();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Unique history", Folder + "mframe_wnd_", Width, Height, Say("CAPTION_TEXT", "Unique History"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", Folder + "com_bg_tile_main.ddj", 33, 61, 617, 291, scale);
        BrenxTitleUi.Frame(content, "Frame", Folder + "subframe_", 17, 63, 649, 303, scale);
        for (var i = 0; i < tabs.Length; i++)
        {
            var shows = i;
            tabs[i] = PcTab.Create(content, $"Tab {i}", 17 + TabWidth * i, 40, TabWidth, 24, @"interface\ifcommon\com_long_tab_off.ddj",
                @"interface\ifcommon\com_long_tab_on.ddj", Say(tabNames[i].Key, tabNames[i].Name), scale);
            tabs[i].Button.Clicked += () => SelectTab(shows);
        }
        BrenxTitleUi.Frame(content, "List", @"interface\ifcommon\com_blacksquare_", 24, 72, 634, 282, scale);
        BrenxTitleUi.Tile(content, "List tile", Folder + "com_bg_tile_list.ddj", 28, 76, 626, 274, scale);
        for (var i = 0; i < columns.Length; i++)
        {
            var (x, width, key, name) = columns[i];
            var column = PcLayoutBuilder.Place(content, $"Column {i}", x + 24, 75, width, 24, scale);
            PcLayoutBuilder.Bar3(column, Folder + "com_bar02_", scale);
            BrenxTitleUi.Text(column, Say(key, name), Alignment.MiddleCenter, 5, 0, width - 10, 24, Vector4.One, scale);
        }
        BrenxTitleUi.Picture(content, "Gil shape", Folder + "gil_shape.ddj", 642, 75, 15, 24, scale);
        var bar = PcLayoutBuilder.AddScrollBar(content, Context.Layouts, "Scroll", 641, 128, 161, scale);
        bar.TakeWheel(content);
        scroll = new(bar, ShownRows, Changed);
        for (var i = 0; i < ShownRows; i++)
            rows[i] = new(this, content, i, scale);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    protected override void Opened() => SelectTab(UniqueHistoryProtocol.TabAll);

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < tabs.Length; i++)
            tabs[i].On = i == tab;
        book.Filtered(tab, shown);
        scroll.Fit(shown.Count);
        for (var i = 0; i < ShownRows; i++)
            rows[i].Fill(scroll.Top + i is var at && at < shown.Count ? shown[at] : null);
    }

    string Say(string key, string english) => Context.Say(Keys + key, english);
    string NameOf(uint refObjId) => monsterName(refObjId);

    /// <summary>A line of the list.</summary>
    sealed class RowCtl
    {
        readonly UiRect rect;
        readonly ZyrUniqueHistoryWindow list;
        readonly PcText name, status, slayer, time;
        readonly Button damage, world;
        UniqueHistoryEntry? entry;
        bool? marked;

        public RowCtl(ZyrUniqueHistoryWindow list, UiRect content, int index, float scale)
        {
            this.list = list;
            var y = RowStep * index;
            rect = PcLayoutBuilder.Place(content, $"Row {index}", 27, 97 + y, 613, 24, scale);
            BrenxTitleUi.Touch(rect, "Touch", 0, 0, 613, 24, scale, () =>
            {
                if (entry == null)
                    return;
                list.selected = entry.RefObjId;
                list.Changed();
            });
            name = Text(35, 204);
            status = Text(255, 64);
            slayer = Text(335, 124);
            time = Text(475, 104);
            damage = Sign("Damage", "qst_damage_button.ddj", 595, list.DamagePressed);
            world = Sign("World", "qst_world_button.ddj", 613, list.WorldPressed);

            PcText Text(int x, int width) => BrenxTitleUi.Text(content, "", Alignment.MiddleCenter, x, 105 + y, width, 11, Vector4.One, scale);

            Button Sign(string name, string picture, int x, Action<UniqueHistoryEntry>? pressed)
            {
                var button = PcLayoutBuilder.PictureButton(content, $"{name} {index}", Folder + picture, x, 101 + y, 16, 16, scale);
                button.Clicked += () =>
                {
                    if (entry != null)
                        pressed?.Invoke(entry);
                };
                return button;
            }
        }

        public void Fill(UniqueHistoryEntry? filled)
        {
            entry = filled;
            Mark(entry != null && entry.RefObjId == list.selected);
            (damage.Owner.ActiveSelf, world.Owner.ActiveSelf) = (entry != null, entry != null);
            if (entry == null)
            {
                name.Text = status.Text = slayer.Text = time.Text = "";
                return;
            }
            name.Text = list.NameOf(entry.RefObjId);
            status.Text = entry.Dead ? list.Say("STATUS_DEAD_TEXT", "Dead") : list.Say("STATUS_ALIVE_TEXT", "Alive");
            status.Color = HudKit.Argb(entry.Dead ? DeadColor : AliveColor);
            slayer.Text = entry.Dead ? entry.Slayer : "";
            time.Text = UniqueHistoryProtocol.Since(list.Say("TIME_TEXT", UniqueHistoryProtocol.TimeFallback), Clock.Real - entry.At);
            (damage.Interactable, world.Interactable) = (entry.Kill.Count > 0, entry.Dead);
        }

        void Mark(bool isSelected)
        {
            if (marked == isSelected)
                return;
            marked = isSelected;
            PcLayoutBuilder.Bar3(rect, isSelected ? SelectedBar : Bar, list.Context.Scale);
        }
    }
}
