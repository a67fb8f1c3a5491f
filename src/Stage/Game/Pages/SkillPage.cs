using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What follows when the player gives levels back.</summary>
/// <param name="OpenSkill">Gets the learned level and how many can be taken.</param>
/// <param name="OpenMastery">Gets also the mastery's level.</param>
public sealed record SkillWithdrawalHooks(Action<TreeSkill, int> OpenSkill, Action<MasteryInfo, int, int> OpenMastery);

/// <summary>The learned skills, a mastery at a time: whoever has learned wrong chooses here what to give back.</summary>
public sealed class SkillPage(PagesContext context, WindowContext windows, PageTooltip? tooltip, SkillPracticeBox? box, SkillWithdrawalHooks? hooks = null) : IMainPopupPage
{
    const int LinePitch = 55, VisibleLines = 4, MaxTabs = 6;
    const string Layout = "ifskill.txt", BoardLayout = "ifskillboard.txt", SlotLayout = "ifskill_slot.txt";

    PcWindow page = null!, bottom = null!, board = null!;
    PcScrollBar? scroll;
    Picture? masteryIcon, potionIcon;
    PcTab[] tabs = [], masteryTabs = [];
    readonly LineView[] lines = new LineView[VisibleLines];
    readonly List<TreeSkill> learned = [];
    IReadOnlyList<SkillTab> shownTabs = [];
    int tab;
    MasteryInfo? mastery;

    public char PageId => MainPopupPages.Skill;
    public string TitleKey => "UIIT_STT_SKILL";
    public string TitleFallback => "Skill";
    public bool IsShown => page is { Root.Owner: { Gone: false, IsActive: true } };

    public void Build(UiRect frame, float scale)
    {
        page = Build(frame, Layout, "Create");
        page.MoveTo(13, 63);
        PcLayoutBuilder.Move(page.Find("GDR_SKILL_FRAME"), 0, 0, 364, 305, windows.Scale);
        bottom = Build(page.Root, Layout, hooks == null ? "MainSkillWnd" : "Withdrawal");
        board = Build(page.Find("GDR_SKILL_BOARD") ?? page.Root, BoardLayout, "Create");
        scroll = board.Scroll("GDR_SKILLBOARD_BOARD");
        scroll?.ValueChanged += _ => ShowLines();
        masteryIcon = IconOn(board, "GDR_SKILLBOARD_ICON");
        potionIcon = hooks == null ? null : IconOn(bottom, "GDR_SKILL_ICON_QSP_ALL_POTION");
        if (hooks != null && board.Button("GDR_SKILLBOARD_BTNLEVUP") is { } levelButton)
        {
            ShowTaking(levelButton, "rec_setup_button");
            levelButton.Clicked += GiveMasteryBack;
        }

        tabs = MakeTabs("Tab", 4, -23, 62, 60, 24, @"interface\ifcommon\com_tab", index => ShowTab(index, null));
        masteryTabs = MakeTabs("Mastery", 12, 4, 68, 68, 28, @"interface\skill\skl_mastery_tab", index => ShowMastery(shownTabs[tab].Masteries[index]));
        var rows = board.Find("GDR_SKILLBOARD_BOARD") ?? board.Root;
        for (var i = 0; i < VisibleLines; i++)
            lines[i] = MakeLine(rows, i);
    }

    public void Show()
    {
        page.Root.Owner.ActiveSelf = true;
        Refresh();
    }

    public void Hide()
    {
        page.Root.Owner.ActiveSelf = false;
        tooltip?.Close();
        box?.Close();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
    }

    public void Destroy() => page?.Root.Owner.Destroy();

    /// <summary>Shows what the character has learned by now.</summary>
    public void Refresh()
    {
        if (!IsShown || context is not { Me: { } me, Tree: { } tree })
            return;
        learned.Clear();
        learned.AddRange(me.Skills.Select(tree.Get).OfType<TreeSkill>());
        shownTabs = [.. tree.Tabs(me.Masteries.Keys).Take(MaxTabs)];
        for (var i = 0; i < tabs.Length; i++)
            Name(tabs[i], i < shownTabs.Count ? context.Text(shownTabs[i].NameKey, $"Tab {i + 1}") : null);
        ShowTab(Math.Max(0, shownTabs.ToList().FindIndex(each => each.Masteries.Contains(mastery))), mastery);
        bottom.SetText("GDR_SKILL_TEXT_SP_NUM", me.SkillPoints.ToString(CultureInfo.InvariantCulture));
    }

    public void SetPotion(RefObject potion, string count)
    {
        PageKit.Show(potionIcon, IconFile.Of(potion.IconPath));
        bottom.SetText("GDR_SKILL_TEXT_QSP_ITEM_NAME", context.Text(potion.NameStrId, potion.CodeName));
        bottom.SetText("GDR_SKILL_TEXT_QSP_ITEM_NUM", count);
    }

    void ShowTab(int index, MasteryInfo? wanted)
    {
        tab = Math.Clamp(index, 0, Math.Max(0, shownTabs.Count - 1));
        var masteries = shownTabs.Count > 0 ? shownTabs[tab].Masteries : [];
        for (var i = 0; i < tabs.Length; i++)
            tabs[i].On = i == tab;
        for (var i = 0; i < masteryTabs.Length; i++)
            Name(masteryTabs[i], i < masteries.Count ? NameOf(masteries[i]) : null);
        ShowMastery(wanted != null && masteries.Take(MaxTabs).Contains(wanted) ? wanted : masteries.Count > 0 ? masteries[0] : null);
    }

    void ShowMastery(MasteryInfo? chosen)
    {
        var isOther = chosen != mastery;
        mastery = chosen;
        var masteries = shownTabs.Count > 0 ? shownTabs[tab].Masteries : [];
        for (var i = 0; i < masteryTabs.Length; i++)
            masteryTabs[i].On = i < masteries.Count && masteries[i] == chosen;
        scroll?.SetRange(0, Math.Max(0, (chosen?.Lines ?? 0) - VisibleLines), 1, keepValue: !isOther);

        PageKit.Show(masteryIcon, chosen?.Icon);
        board.SetText("GDR_SKILLBOARD_MASTERYNAME", chosen == null ? "" : $"{NameOf(chosen)} {context.Text("PARAM_MASTERY", "Mastery")}");
        board.SetText("GDR_SKILLBOARD_MASTERYLEV", chosen == null ? "" : $"{context.Text("UIIT_STT_LEVEL_LV", "Lv")} {LevelOf(chosen)}");
        board.Find("GDR_SKILLBOARD_BTNLEVUP")?.Owner.ActiveSelf = chosen != null && SkillWithdrawal.MasteryButtonShown(chosen.Id, LevelOf(chosen), learned);
        ShowLines();
    }

    void ShowLines()
    {
        if (context is not { Me: { } me, Tree: { } tree })
            return;
        var first = scroll?.Value ?? 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var (view, line) = (lines[i], first + i);
            view.Root.Owner.ActiveSelf = mastery != null && line < mastery.Lines;
            if (!view.Root.Owner.ActiveSelf)
                continue;
            PageKit.Show(view.Group, IconFile.Of(tree.Line(mastery!.Id, line)?.Icon));
            for (var place = 0; place < view.Slots.Length; place++)
            {
                var chain = tree.ChainAt(mastery.Id, line, place);
                Show(view.Slots[place], chain == 0 ? null : tree.Level(chain, tree.LearnedLevel(chain, me.Skills)));
            }
        }
    }

    void Show(SlotView slot, TreeSkill? skill)
    {
        slot.Skill = skill;
        slot.Window.Root.Owner.ActiveSelf = skill != null;
        if (skill == null)
            return;
        PageKit.Show(slot.Icon, IconFile.Of(skill.Icon));
        var isLong = skill.Level >= 10;
        Digit("MID", !isLong, skill.Level);
        Digit("FIRST", isLong, skill.Level / 10 % 10);
        Digit("SECOND", isLong, skill.Level % 10);
        slot.Window.Find("GDR_STMS_BTN_LEVELUP")?.Owner.ActiveSelf = SkillWithdrawal.StateOf(skill, learned) == SkillWithdrawal.SlotState.Withdrawable;

        void Digit(string part, bool isShown, int digit)
        {
            if (slot.Digits.GetValueOrDefault(part) is { } picture)
                PageKit.Show(picture, isShown ? $@"interface\skill\skl_lv_number_{digit}.ddj" : null);
        }
    }

    void GiveMasteryBack()
    {
        if (mastery is { } shown && SkillWithdrawal.MasteryLimit(shown.Id, LevelOf(shown), learned) is > 0 and var limit)
            hooks?.OpenMastery(shown, LevelOf(shown), limit);
    }

    int LevelOf(MasteryInfo of) => context.Me?.Masteries.GetValueOrDefault(of.Id) ?? 0;
    string NameOf(MasteryInfo of) => context.Text(of.NameKey, $"#{of.Id}");

    static void Name(PcTab tab, string? name)
    {
        tab.Button.Owner.ActiveSelf = name != null;
        tab.Label.Text = name ?? "";
    }

    PcTab[] MakeTabs(string name, int x, int y, int step, int width, int height, string picture, Action<int> tapped) =>
    [
        .. Enumerable.Range(0, MaxTabs).Select(i =>
        {
            var made = PcTab.Create(page.Root, $"{name} {i}", x + step * i, y, width, height, picture + "_off.ddj", picture + "_on.ddj", "", windows.Scale);
            made.Button.Clicked += () => tapped(i);
            return made;
        }),
    ];

    LineView MakeLine(UiRect rows, int number)
    {
        var root = PcLayoutBuilder.Place(rows, $"Line {number}", 0, number * LinePitch, 328, 60, windows.Scale);
        PcLayoutBuilder.AddPicture(root, "Bar", @"interface\skill\skl_mastery_bar.ddj", 0, 0, 328, 60, windows.Scale);
        var group = PageKit.Picture(PcLayoutBuilder.Place(root, "Group icon", 7, 8, 20, 20, windows.Scale), "Icon");
        return new(root, group, [.. Enumerable.Range(0, SkillTree.PlacesPerLine).Select(place => MakeSlot(root, 37 + 36 * place))]);
    }

    SlotView MakeSlot(UiRect row, int x)
    {
        var window = Build(row, SlotLayout, "Create");
        window.MoveTo(x, 3);
        var slot = new SlotView(window, IconOn(window, "GDR_STMS_SLOT_SKILL"));
        foreach (var part in (string[])["MID", "FIRST", "SECOND"])
            if (IconOn(window, "GDR_STMS_LEVEL_" + part) is { } digit)
                slot.Digits[part] = digit;
        if (hooks == null || window.Button("GDR_STMS_BTN_LEVELUP") is not { } button)
            return slot;
        ShowTaking(button, "rec_set_button");
        button.Clicked += () =>
        {
            if (slot.Skill is { } skill && SkillWithdrawal.SkillLimit(skill, learned) is > 0 and var limit)
                hooks?.OpenSkill(skill, limit);
        };
        return slot;
    }

    /// <summary>Buttons that elsewhere raise a level take one here, and look so.</summary>
    static void ShowTaking(Button button, string picture)
    {
        var path = $@"interface\recycle\{picture}.ddj";
        if (ZyrUiTextures.Sprite(path) != null)
            PcLayoutBuilder.ShowStates(button, path);
    }

    PcWindow Build(UiRect parent, string file, string section)
    {
        var built = PcLayoutBuilder.Build(parent, windows.Layouts, file, section, windows.Text, windows.Scale);
        built.MoveTo(0, 0);
        return built;
    }

    static Picture? IconOn(PcWindow window, string control) => window[control] is { } rect ? PageKit.Picture(rect, "Icon") : null;

    sealed record LineView(UiRect Root, Picture Group, SlotView[] Slots);

    sealed record SlotView(PcWindow Window, Picture? Icon)
    {
        public Dictionary<string, Picture> Digits { get; } = [];
        public TreeSkill? Skill { get; set; }
    }
}
