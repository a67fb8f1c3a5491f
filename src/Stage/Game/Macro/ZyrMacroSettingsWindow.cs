using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The window in which the player sets up the bot. It changes the settings that it gets in place.</summary>
public sealed class ZyrMacroSettingsWindow(WindowContext context, MacroWindowParts parts) : FramedBox(context, "Macro settings", Width, 524), IBagPartner, IWornPartner
{
    const int Width = 700, TabX = 33, TabWidth = 120, TabPitch = 125;
    const string TabOff = @"interface\option\opt_long_tab_off.ddj", TabOn = @"interface\option\opt_long_tab_on.ddj", Button = @"interface\ifcommon\com_mid_button02.ddj";

    readonly MacroEdited edited = new();
    readonly List<(PcTab Tab, MacroPage Page)> pages = [];
    readonly List<UiRect> heading = [];
    MacroHuntTab? hunt;
    MacroItemTip tip = null!;
    PcText title = null!, description = null!;
    int shown;
    bool isPlaced;

    /// <summary>Drawn again when the window closes.</summary>
    public ZyrMainPopup? BagWindow { get; set; }

    /// <summary>The player wants to keep the settings; whoever keeps them closes the window.</summary>
    public event Action? Saved;

    /// <summary>The player has closed the window without.</summary>
    public event Action? Reverted;

    /// <summary>He has changed something that others follow at once.</summary>
    public event Action? Edited;

    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override IReadOnlyList<string> Sections => [];
    protected override string Title => parts.Title;
    protected override bool HasClose => true;
    protected override long Revision => (parts.Inventory?.Changes ?? 0) + (Page?.Revision ?? 0);

    MacroPage? Page => shown < pages.Count ? pages[shown].Page : null;

    public void Open(MacroPotionSettings potion, MacroSkillSettings skills, MacroPartyBuffs party, MacroHuntSettings hunt)
    {
        Bind(potion, skills, party, hunt);
        Open();
    }

    /// <summary>Goes on with other settings, such as those that the server has just sent.</summary>
    public void Bind(MacroPotionSettings potion, MacroSkillSettings skills, MacroPartyBuffs party, MacroHuntSettings hunt)
    {
        (edited.Potion, edited.Skills, edited.Party, edited.Hunt) = (potion, skills, party, hunt);
        Changed();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (IsOpen)
            Page?.Tick();
    }

    public void ShowPotionTab()
    {
        if (pages.FindIndex(static each => each.Page is MacroPotionPage) is >= 0 and var potion)
            ShowPage(potion);
    }

    public string? BagActionLabel(byte slot, ZyrItem item) => null;
    public bool BagAction(byte slot, ZyrItem item) => false;
    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;

    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Window!.Root, screen))
            return false;
        Page?.Drop(item, screen);
        return true;
    }

    /// <summary>Only weapons and shields are taken from the body.</summary>
    public bool DropWorn(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Window!.Root, screen))
            return false;
        if (Page is MacroSkillsTab skills)
            skills.Drop(item, screen);
        return true;
    }

    public override void CloseByPlayer()
    {
        Reverted?.Invoke();
        Close();
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var (_, page) in pages)
            page.Dispose();
        pages.Clear();
        hunt = null;
    }

    protected override void Built(PcWindow window)
    {
        var ui = new MacroUi(window.Root, Context);
        tip = new(window.Root, Context.Scale, parts.ItemText);
        // The frame alone doesn't cover what lies between its edge and the pages.
        ui.Tile("Ground", 8, 36, Width - 16, 480, PcLayoutBuilder.GroundTile).Owner.Index = 0;
        ui.Frame("Frame", 9, 64, 684, 413, MacroUi.Well);
        ui.Tile("Tile", 23, 79, 654, 384, PcLayoutBuilder.GroundTile);
        var box = ui.Part("Box", 19, 75, 663, 105);
        PcLayoutBuilder.Frame8(box.Root, MacroUi.Box, Context.Scale);
        title = ui.Label("", 25, 77, 651, 20, MacroUi.HeadingColor, Alignment.MiddleCenter);
        description = ui.Label("", 28, 103, 645, 40, align: Alignment.MiddleCenter);
        description.Wrap = true;
        heading.AddRange([box.Root, title.Rect.ParentRect!, description.Rect.ParentRect!]);

        if (parts.Potion)
            Add(new MacroPotionPage(Room("Auto-Potion"), edited, parts.Inventory, tip, parts.AllPotions));
        if (parts is { Skills: true, SkillsSource: { } source })
            Add(new MacroSkillsTab(Room("Auto-Skills"), edited, source, parts.CoolTimes, tip));
        if (parts.Hunt)
            Add(hunt = new(Room("Auto-Hunt"), edited, parts.Scrolls, tip, parts.ItemCooldown));
        if (parts.AutoParty is { } party)
            Add(new MacroAutoPartyTab(ui.Part("Auto-Party", 0, MacroAutoPartyTab.Top, 697, 390), party));
        ui.Button("Save", Button, 215, 485, 112, 24, () => Saved?.Invoke(), "Save");
        ui.Button("Cancel", Button, 354, 485, 112, 24, CloseByPlayer, "Cancel");

        MacroUi Room(string name) => ui.Part(name, 15, 194, 671, 275);

        void Add(MacroPage page)
        {
            var at = pages.Count;
            var tab = PcTab.Create(window.Root, "Tab " + page.Label, TabX + TabPitch * at, 42, TabWidth, 24, TabOff, TabOn, page.Label, Context.Scale);
            tab.Button.Clicked += () => ShowPage(at);
            page.Stale += Changed;
            page.Edited += () => Edited?.Invoke();
            pages.Add((tab, page));
        }
    }

    protected override void Opened()
    {
        if (isPlaced)
            return;
        isPlaced = true;
        base.Opened();
        ShowPage(shown);
    }

    protected override void Closed()
    {
        isPlaced = false;
        tip.Hide();
        Page?.Closed();
        BagWindow?.Refresh();
    }

    protected override void Redraw(PcWindow window)
    {
        if (Page is not { } page)
            return;
        page.Redraw();
        hunt?.RefreshScrolls();
        foreach (var part in heading)
            part.Owner.ActiveSelf = page.Description != null;
        (title.Text, description.Text) = (page.Heading, page.Description ?? "");
    }

    void ShowPage(int index)
    {
        tip.Hide();
        if (index != shown)
            Page?.Closed();
        shown = index;
        for (var i = 0; i < pages.Count; i++)
            pages[i].Tab.On = pages[i].Page.Root.Owner.ActiveSelf = i == index;
        Page?.Opened();
        Changed();
    }
}
