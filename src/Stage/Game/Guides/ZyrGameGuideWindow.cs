using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Help, the pages that moments of play unlocked, and quests: a page, and beside it a menu that folds away.</summary>
/// <param name="player">What the menu has to know of the player now.</param>
public sealed class ZyrGameGuideWindow(WindowContext context, Func<GuidePlayer> player) : GameWindow(context)
{
    public const string File = "ifgameguide.txt", MenuFile = "ifggmenu.txt";

    const int Width = 420, Height = 452;
    const uint PaperColor = 0xFF2C0F01, StartTwoColor = 0xFFE24A00;
    const string Common = @"interface\ifcommon\";
    const string GuideTitleKey = "UIIT_STT_GAMEEVENTGUIDE", GuideTitle = "Guide";

    // By the menu's tabs.
    static readonly (string TabKey, string Tab, string TitleKey, string Title)[] tabTexts =
    [
        ("UIIT_STT_GAMEGUIDE", "Help", "UIIT_STT_GAMEGUIDE", "Help"),
        (GuideTitleKey, GuideTitle, GuideTitleKey, GuideTitle),
        ("UIIT_STT_QUESTGUIDE1", "Quest", "UIIT_STT_QUESTGUIDE2", "Quest dictionary"),
    ];

    readonly GuideMenu menu = new();
    readonly PcTab[] tabs = new PcTab[tabTexts.Length];
    readonly GuideMenuRow[] rows = new GuideMenuRow[GuideMenu.VisibleRows];
    GameGuideData data = GameGuideData.Empty;
    GuidePlayer me = new();
    PcWindow body = null!;
    GuidePage? page;
    RowScroll? list;

    /// <summary>Told the quest whose arrow was tapped.</summary>
    public event Action<uint>? GoRequested;

    protected override string LayoutFile => File;
    protected override string CannotShow => $@"The game guide could not be made (resinfo\{File})";

    public void SetData(GameGuideData? guide)
    {
        data = guide ?? GameGuideData.Empty;
        if (Window != null)
            ShowTab(menu.Tab);
    }

    /// <summary>Opens the window at a page that a moment of play unlocked.</summary>
    /// <param name="number">From 1 on; 0 for none.</param>
    public void ShowEventGuide(int number)
    {
        Open();
        if (!IsOpen || number <= 0)
            return;
        ShowTab(GuideMenu.TabGuide);
        SetTitle(GuideTitleKey, GuideTitle);
        ShowEvent((uint)number);
        if (WasOpen)
            return;
        Fold(true);
        PcWindowPlace.Centre(Window!.Root);
    }

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Game guide", @"interface\frame\mframe_wnd_", Width, Height, "", Context.Scale);
        body = Context.BuildPart(frame.Root, LayoutFile);
        PcLayoutBuilder.OverFrame(frame, body.Root);
        return frame;
    }

    protected override void Built(PcWindow window)
    {
        AddStartText("GDR_GUIDE_STARTPGDECO_TEXT_1", "UIIT_STT_GAMEGUIDE_START_1", PaperColor, bold: false);
        AddStartText("GDR_GUIDE_STARTPGDECO_TEXT_2", "UIIT_STT_GAMEGUIDE_START_2", StartTwoColor, bold: true);
        if (body["GDR_GUIDE_DATA_SCL"] is { } bar)
        {
            ZyrQuestDetailWindow.Dress(bar);
            bar.Owner.Find("Track")?.Get<Picture>()?.IsEnabled = false;
        }
        if (body["GDR_GUIDE_DATA_PML"] is { } view)
            page = new(view, body.Scroll("GDR_GUIDE_DATA_SCL"), Context.Scale, PaperColor);
        body.Text("GDR_GUIDE_QUEST_NAME_STA")?.Bold = true;
        // Whoever misses the button beside the window means no place behind it.
        body["GDR_GUIDE_SIDETAB"]?.Owner.Get<Graphic>()?.TakesTouches = true;
        body.Use("GDR_GUIDE_SIDEBUTTON", () => Fold(body["GDR_GUIDE_MENU"] is { Owner.ActiveSelf: true }));
        if (body["GDR_GUIDE_MENU"] is { } side)
            BuildMenu(side);
    }

    protected override void Opened()
    {
        // Its menu stays as the player has it.
        if (WasOpen)
            return;
        Fold(false);
        // With its menu, which may have been folded until now.
        PcWindowPlace.Centre(Window!.Root);
        list?.ToStart();
        ShowTab(GuideMenu.TabHelp);
        SetTitle(GuideTitleKey, GuideTitle);
    }

    protected override void Redraw(PcWindow window)
    {
        if (rows[0] == null)
            return;
        list?.Fit(menu.Shown.Count);
        for (var i = 0; i < rows.Length; i++)
            rows[i].Show(menu.Shown.ElementAtOrDefault((list?.Top ?? 0) + i));
    }

    void AddStartText(string control, string key, uint color, bool bold)
    {
        if (body[control] is not { } box || Context.Text(key) is not { Length: > 0 } text)
            return;
        var label = PcLayoutBuilder.Caption(box, ZyrUi.Plain(text), PcLayoutBuilder.FontSize(Context.Scale), Alignment.UpperLeft, HudKit.Argb(color));
        (label.Bold, label.Wrap) = (bold, true);
    }

    void BuildMenu(UiRect side)
    {
        if (side.Owner.Get<Graphic>() == null)
            side.Owner.Add<Picture>(static clear => clear.Color = default);
        var layout = Context.BuildPart(side, MenuFile);
        for (var i = 0; i < tabs.Length; i++)
        {
            var tab = i;
            tabs[i] = PcTab.Create(layout.Root, $"Tab {i}", 62 * i + 14, 12, 60, 24, Common + "com_tab_off.ddj", Common + "com_tab_on.ddj",
                Context.Say(tabTexts[i].TabKey, tabTexts[i].Tab), Context.Scale);
            tabs[i].Button.Clicked += () => TapTab(tab);
        }
        if (layout["GDR_GUIDE_MENU_SCROLLMGR"] is not { } area)
            return;
        if (area.Owner.Get<Graphic>() == null)
            area.Owner.Add<Picture>(static clear => clear.Color = default);
        // A list that the layout has here brings a bar of its own.
        area.Owner.GetBelow<PcScrollBar>(inactiveToo: true)?.Owner.Destroy();
        var size = area.Size / Context.Scale;
        var bar = PcLayoutBuilder.AddScrollBar(area, Context.Layouts, "GDR_VSCROLL", size.X - 23, 27, size.Y - 64, Context.Scale);
        area.Owner.Add<GuideDrag>(drag => (drag.Bar, drag.Row) = (bar, GuideMenu.RowPitch * Context.Scale));
        list = new(bar, rows.Length, Changed);
        for (var i = 0; i < rows.Length; i++)
            rows[i] = new(Context, area, i, Tapped, quest => GoRequested?.Invoke(quest));
    }

    void TapTab(int tab)
    {
        // What one reads stays when its own tab is tapped again.
        if (tab != menu.Tab)
            ShowTab(tab);
        SetTitle(tabTexts[tab].TitleKey, tabTexts[tab].Title);
    }

    void ShowTab(int tab)
    {
        for (var i = 0; i < tabs.Length; i++)
            tabs[i]?.On = i == tab;
        me = player();
        menu.Build(tab, data, me);
        var isQuest = tab == GuideMenu.TabQuest;
        body.Show("GDR_GUIDE_QUEST_NAME_STA", isQuest);
        PcLayoutBuilder.Move(body["GDR_GUIDE_DATA_PML"], 53, isQuest ? 116 : 96, 290, isQuest ? 273 : 303, Context.Scale);
        ShowStart();
        Changed();
    }

    void SetTitle(string key, string fallback) => Window?.SetText("Title", Context.Say(key, fallback));

    /// <summary>What stands there before the player has chosen a page.</summary>
    void ShowStart()
    {
        body.SetText("GDR_GUIDE_QUEST_NAME_STA", "");
        page?.Clear();
        ShowDecoration(menu.Tab != GuideMenu.TabGuide);
        if (menu.Tab == GuideMenu.TabGuide)
            ShowEvent(1);
    }

    void ShowDecoration(bool shown)
    {
        foreach (var part in new[] { "GDR_GUIDE_STARTPGDECO", "GDR_GUIDE_STARTPGDECO_TEXT_1", "GDR_GUIDE_STARTPGDECO_TEXT_2" })
            body.Show(part, shown);
        // The empty page would lie over them.
        body.Show("GDR_GUIDE_DATA_PML", !shown);
    }

    void ShowEvent(uint number)
    {
        if (menu.Find(GameGuideData.EventBase + number) is { } slot)
            ShowPage(slot);
    }

    void Tapped(GuideSlot slot)
    {
        if (slot.IsMain)
        {
            ShowStart();
            menu.ClickMain(slot);
            Changed();
            return;
        }
        if (menu.Tab == GuideMenu.TabQuest)
            body.SetText("GDR_GUIDE_QUEST_NAME_STA", Context.Text(slot.Row.MenuKey ?? ""));
        ShowPage(slot);
    }

    void ShowPage(GuideSlot slot)
    {
        menu.ClickSub(slot);
        ShowDecoration(false);
        page?.SetText(GuidePml.Unquote(Context.Text(GuideRules.PageKey(slot.Row, me.Country) ?? "")));
        Changed();
    }

    void Fold(bool folded)
    {
        body.Show("GDR_GUIDE_MENU", !folded);
        Put("GDR_GUIDE_SIDETAB", folded ? -19 : -221, -45);
        Put("GDR_GUIDE_SIDEBUTTON", folded ? -15 : -217, -183);
        if (body.Button("GDR_GUIDE_SIDEBUTTON") is { Target: SpritePicture } button)
            PcLayoutBuilder.ShowStates(button, Common + (folded ? "com_side02_button.ddj" : "com_side_button.ddj"), focusStays: false);

        PcWindowPlace.MeasureWith(Window?.Root ?? body.Root.ParentRect!, body["GDR_GUIDE_SIDETAB"]);
        if (IsOpen)
            PcWindowPlace.KeepInside(Window!.Root);

        void Put(string control, float x, float y)
        {
            if (body[control] is { } rect)
                rect.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(x, y) * Context.Scale);
        }
    }
}
