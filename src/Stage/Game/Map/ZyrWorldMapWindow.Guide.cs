using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The list of places and monsters beside the map.
public sealed partial class ZyrWorldMapWindow
{
    const int GuideSlots = 8, GuideRowPitch = 30, MaxGuideRows = 256, GuideTabs = 2;
    const int TabOpenX = -317, TabClosedX = -19, FoldOpenX = -313, FoldClosedX = -15, FoldY = 96, SideTabPicture = 20;
    const string GuidePictures = @"interface\guide\gd_";

    static readonly Vector4 guideMainColor = HudKit.Argb(0xFFEFDAA4);

    readonly List<PcTab> guideTabs = [];
    readonly List<GuideRow> guideRows = [];
    readonly List<WorldMapGuideEntry> guideShown = [];
    List<WorldMapGuideEntry> guideEntries = [];
    UiRect? guideList;
    PcScrollBar? guideScroll;
    WorldMapGuideEntry? guideExpanded, guidePicked;
    int guideTab, guideTop, guideLevel;

    /// <summary>The tab and country that the entries are those of; null for none.</summary>
    (int Tab, int Country)? guideBuilt;

    public bool GuideOpen { get; private set; }

    public void ShowGuide(bool open)
    {
        GuideOpen = open;
        ShowControl(GuidePanel, open);
        PlaceGuideTab();
        if (open)
            RefreshGuide();
        if (Root != null)
            PcWindowPlace.KeepInside(Root);
    }

    public void SelectGuideTab(int tab)
    {
        ForgetGuide();
        guideTab = tab;
        RefreshGuide();
    }

    public void RefreshGuide()
    {
        if (guideList == null)
            return;
        for (var i = 0; i < guideTabs.Count; i++)
            guideTabs[i].On = i == guideTab;
        if (guideBuilt != (guideTab, State.Country))
        {
            (guideBuilt, guideLevel) = ((guideTab, State.Country), State.MyLevel);
            guideEntries = guideTab == 1 ? data.GuideMonsterEntries(State.Country) : data.GuideAreaEntries(State.Country);
        }
        guideShown.Clear();
        foreach (var entry in guideEntries)
        {
            guideShown.Add(entry);
            if (entry == guideExpanded)
                guideShown.AddRange(entry.Children);
        }
        if (guideShown.Count > MaxGuideRows)
            guideShown.RemoveRange(MaxGuideRows, guideShown.Count - MaxGuideRows);
        var last = Math.Max(0, guideShown.Count - GuideSlots);
        guideTop = Math.Clamp(guideTop, 0, last);
        guideScroll?.SetRange(0, last, last > 0 ? 1 : 0, keepValue: true);
        guideScroll?.SetValueWithoutNotify(guideTop);
        FillGuide();
    }

    /// <summary>The map opens with the list folded in.</summary>
    void BeginGuide()
    {
        ShowGuide(false);
        ForgetGuide();
    }

    void ForgetGuide()
    {
        (guideTab, guideTop, guideExpanded, guidePicked, guideBuilt) = (0, 0, null, null, null);
        if (GuideOpen)
            RefreshGuide();
    }

    void BuildGuide()
    {
        if (Control(GuidePanel) is not { } panel)
            return;
        MakeGuideTabs();
        guideList = PcLayoutBuilder.Place(panel, "List", 10, 32, 280, 258, Scale);
        guideList.Owner.Add<Picture>(static clear => clear.Color = default);
        guideList.Owner.Add<ListDrag>(drag => drag.Map = this);
        for (var i = 0; i < GuideSlots; i++)
            guideRows.Add(new(this, guideList, i));
        guideScroll = PcLayoutBuilder.AddScrollBar(guideList, null, "Scroll", 257, 27, 191, Scale);
        guideScroll.ValueChanged += top =>
        {
            guideTop = top;
            FillGuide();
        };
    }

    void MakeGuideTabs()
    {
        if (Control(GuidePanel) is not { } panel)
            return;
        foreach (var old in guideTabs)
            old.Button.Owner.Destroy();
        guideTabs.Clear();
        foreach (var tab in data.Files.Tabs.Take(GuideTabs))
        {
            var index = guideTabs.Count;
            var made = PcTab.Create(panel, "Tab " + tab.Section, 20 + 60 * index, 8, 56, 24,
                tab.Picture.Replace("_on.ddj", "_off.ddj", StringComparison.Ordinal), tab.Picture, "", Scale);
            made.Button.Clicked += () => SelectGuideTab(index);
            Explain((UiRect)made.Button.Transform, () => Context.Say(tab.TextKey, ""), after: 0);
            guideTabs.Add(made);
        }
        ForgetGuide();
    }

    /// <summary>Explains a control while it is held or a mouse rests on it.</summary>
    /// <param name="after">Seconds that it must be held.</param>
    void Explain(UiRect control, Func<string> text, double after = TooltipDelay.Held)
    {
        var hold = ControlHold.On(control.Owner, () => tip?.Peek(control, text()) == true, () => tip?.EndPeek())!;
        (hold.By, hold.HeldSeconds) = (ControlHold.Trigger.HoldOrRest, after);
    }

    void PlaceGuideTab()
    {
        var (width, height) = SizeOf(SideTab);
        Move(Control(SideTab), GuideOpen ? TabOpenX : TabClosedX, 1, width == SideTabPicture ? width - 1 : width, height);
        // Its last column is cut off.
        if (width == SideTabPicture)
            Control(SideTab)?.Owner.Get<Picture>()?.Part = new(0, 0, 1 - 1f / SideTabPicture, 1);
        (width, height) = SizeOf(FoldButton);
        Move(Control(FoldButton), GuideOpen ? FoldOpenX : FoldClosedX, FoldY, width, height);
        if (Control(FoldButton)?.Owner.Get<Button>() is { Target: SpritePicture } fold)
            PcLayoutBuilder.ShowStates(fold, ZyrUiTextures.If("ifcommon", GuideOpen ? "com_side_button.ddj" : "com_side02_button.ddj"), focusStays: false);
    }

    (int Width, int Height) SizeOf(int id) =>
        controls.Find(control => control.Id == id) is { } record ? (Math.Max(0, record.Width), Math.Max(0, record.Height)) : default;

    void FillGuide()
    {
        for (var i = 0; i < guideRows.Count; i++)
            guideRows[i].Show(guideTop + i < guideShown.Count ? guideShown[guideTop + i] : null);
    }

    void Pick(WorldMapGuideEntry entry)
    {
        if (entry.IsMain)
        {
            (guideExpanded, guidePicked, guideTop) = (entry == guideExpanded ? null : entry, null, 0);
            RefreshGuide();
            return;
        }
        if (entry == guidePicked)
            return;
        guidePicked = entry;
        FillGuide();
        if (entry.Monster is { } monster)
            PickMonster(monster);
        else
            GoTo(data.GuideTargetOf(entry.Area));
    }

    void GoTo(in WorldMapGuideTarget target)
    {
        if (!target.Found)
            return;
        Browse();
        ShowMap(target.MapId);
        if (target.Scroll)
            ScrollTo(target.X, target.Y);
        else
            Centre();
        RefreshControls();
    }

    string TextOf(WorldMapGuideEntry entry)
    {
        if (entry.Area is { } area)
            return Context.Say(area.StringName, area.CodeName);
        if (entry.Monster is not { } monster)
            return "";
        return entry.IsMain
            ? Context.Say(WorldMapMonsters.MainRowKey(data, monster), monster.MobCode)
            : WorldMapMonsters.SubRowText(Context.Say("UIIT_STT_LEVEL_LV", "Lv"), Math.Max(LevelOf(monster.MobCode), 0), NameOf(monster.MobCode));
    }

    int LevelOf(string mobCode) => MonsterLevel?.Invoke(mobCode) ?? -1;

    string NameOf(string mobCode) => Context.Say("SN_" + mobCode, MonsterName?.Invoke(mobCode) is { Length: > 0 } name ? name : mobCode);

    Vector4 ColorOf(WorldMapGuideEntry entry) => entry.IsMain ? guideMainColor
        : entry.Monster is { } monster && LevelOf(monster.MobCode) is >= 0 and var level ? HudKit.Argb(WorldMapMonsters.SubRowColor(level, guideLevel))
        : Vector4.One;

    /// <summary>Scrolls the list by dragging or with the wheel.</summary>
    sealed class ListDrag : Component, IDragBegin, IDrag, IWheel
    {
        float rest;

        public ZyrWorldMapWindow Map { get; set; } = null!;

        public void DragBegin(PointerEvent e) => rest = 0;
        public void Drag(PointerEvent e) => Scroll(e.Delta.Y / (Map.sheet.CanvasScale * Map.Scale * GuideRowPitch));
        public void Wheel(PointerEvent e) => Scroll(-e.Wheel.Y);

        void Scroll(float rows)
        {
            rest += rows;
            var whole = (int)rest;
            rest -= whole;
            if (whole != 0 && Map.guideScroll is { } bar)
                bar.Value = Map.guideTop + whole;
        }
    }

    sealed class GuideRow
    {
        readonly ZyrWorldMapWindow map;
        readonly Picture back, fold;
        readonly Picture? lamp;
        readonly PcText label;
        WorldMapGuideEntry? entry;

        public GuideRow(ZyrWorldMapWindow map, UiRect list, int index)
        {
            this.map = map;
            var rect = PcLayoutBuilder.Place(list, $"Row {index}", 7, 8 + GuideRowPitch * index, 248, 28, map.Scale);
            back = rect.Owner.Add<Picture>();
            rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (back, Transition.Tint)).Clicked += () =>
            {
                if (entry != null)
                    map.Pick(entry);
            };
            label = PcLayoutBuilder.AddText(rect, "", 34, 6, 210, 16, Alignment.MiddleCenter, Vector4.One, map.Scale);
            label.RichText = false;
            fold = PcLayoutBuilder.Place(rect, "Fold", 3, 3, 24, 24, map.Scale).Owner.Add<Picture>(static sign => sign.TakesTouches = false);
            lamp = PcLayoutBuilder.AddPicture(rect, "Lamp", GuidePictures + "contents_lamp.ddj", 34, 7, 8, 16, map.Scale);
        }

        public void Show(WorldMapGuideEntry? shown)
        {
            entry = shown;
            back.Owner.ActiveSelf = shown != null;
            if (shown == null)
                return;
            back.Texture = ZyrUiTextures.Get(GuidePictures + (shown.IsMain ? "long_index_open.ddj" : "long_contents_event.ddj"));
            back.Color = back.Texture == null ? default : Vector4.One;
            (label.Text, label.Color) = (map.TextOf(shown), map.ColorOf(shown));
            fold.Texture = shown.IsMain ? ZyrUiTextures.Get(GuidePictures + (shown == map.guideExpanded ? "index_button_open.ddj" : "index_button_close.ddj")) : null;
            fold.IsEnabled = fold.Texture != null;
            lamp?.IsEnabled = shown == map.guidePicked;
        }
    }
}
