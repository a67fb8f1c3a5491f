using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What follows when the player gives levels back.</summary>
/// <param name="OpenSkill">Gets the learned level and how many can be taken.</param>
/// <param name="OpenMastery">Gets also the mastery's level.</param>
public sealed record SkillWithdrawalHooks(Action<TreeSkill, int> OpenSkill, Action<MasteryInfo, int, int> OpenMastery);

/// <summary>
/// The skills of each mastery. Here the player reads about them, learns them and drags them to his bars; with hooks he
/// gives levels back instead.
/// </summary>
public sealed partial class SkillPage(PagesContext context, WindowContext windows, PageTooltip? tooltip, SkillPracticeBox? box, SkillWithdrawalHooks? hooks = null) : IMainPopupPage
{
    const int VisibleLines = 4, MaxTabs = 6;
    const string Layout = "ifskill.txt", BoardLayout = "ifskillboard.txt";

    PcWindow page = null!, bottom = null!;
    PcScrollBar? scroll;
    Picture? masteryIcon, potionIcon;
    PcTab[] tabs = [], masteryTabs = [];
    readonly List<TreeSkill> learned = [];
    readonly HashSet<uint> learnedIds = [];
    IReadOnlyList<SkillTab> shownTabs = [];
    int tab;
    MasteryInfo? mastery;

    public char PageId => MainPopupPages.Skill;
    public string TitleKey => "UIIT_STT_SKILL";
    public string TitleFallback => "Skill";

    public bool IsShown => page is { Root.Owner: { Gone: false, IsActive: true } };

    /// <summary>Where the chosen mastery and its skills stand; null before the page was built.</summary>
    public PcWindow? Board { get; private set; }

    /// <summary>0 for none.</summary>
    public uint ShownMastery => mastery?.Id ?? 0;

    SkillLearner Learner => new(learnedIds, context.Me!.Masteries, context.Sheet.Stats?.Strength ?? 0, context.Sheet.Stats?.Intellect ?? 0, context.Me.SkillPoints);

    public void Build(UiRect frame, float scale)
    {
        page = windows.BuildPart(frame, Layout);
        page.MoveTo(13, 63);
        if (hooks != null)
            PcLayoutBuilder.Move(page.Find("GDR_SKILL_FRAME"), 0, 0, 364, 305, windows.Scale);
        bottom = windows.BuildPart(page.Root, Layout, hooks == null ? "MainSkillWnd" : "Withdrawal");
        Board = windows.BuildPart(page.Find("GDR_SKILL_BOARD") ?? page.Root, BoardLayout);
        masteryIcon = IconOn(Board, "GDR_SKILLBOARD_ICON");
        potionIcon = hooks == null ? null : IconOn(bottom, "GDR_SKILL_ICON_QSP_ALL_POTION");
        if (Board.Button("GDR_SKILLBOARD_BTNLEVUP") is { } levelButton)
        {
            if (hooks != null)
                PcLayoutBuilder.ChangePicture(levelButton, @"interface\recycle\rec_setup_button.ddj", focusStays: true);
            levelButton.Clicked += ChangeMastery;
        }
        tabs = MakeTabs("Tab", 4, -23, 62, 60, 24, @"interface\ifcommon\com_tab", index => ShowTab(index, null));
        masteryTabs = MakeTabs("Mastery", 12, 4, 68, 68, 28, @"interface\skill\skl_mastery_tab", index => ShowMastery(shownTabs[tab].Masteries[index]));
        foreach (var made in masteryTabs)
            PcLayoutBuilder.Move(made.Label.Rect.ParentRect, 0, 7, 68, 16, windows.Scale);
        MakeLines(Board);
    }

    public void Show()
    {
        page.Root.Owner.ActiveSelf = true;
        Refresh();
    }

    public void Hide()
    {
        Select(null);
        page.Root.Owner.ActiveSelf = false;
        box?.Close();
    }

    public void Destroy()
    {
        Select(null);
        page?.Root.Owner.Destroy();
    }

    /// <summary>Shows what the character has learned by now.</summary>
    public void Refresh()
    {
        if (!IsShown || context.Me is not { } me)
            return;
        learned.Clear();
        learnedIds.Clear();
        foreach (var id in me.Skills)
        {
            learnedIds.Add(id);
            if (context.Tree?.Get(id) is { } skill)
                learned.Add(skill);
        }
        shownTabs = context.Tree is { } tree ? [.. tree.Tabs(me.Masteries.Keys).Take(MaxTabs)] : [];
        for (var i = 0; i < tabs.Length; i++)
            Name(tabs[i], i < shownTabs.Count ? context.Text(shownTabs[i].NameKey, $"Tab {i + 1}") : null);
        ShowTab(Math.Max(0, shownTabs.ToList().FindIndex(each => each.Masteries.Contains(mastery))), mastery);
        bottom.SetText("GDR_SKILL_TEXT_SP_NUM", me.SkillPoints.ToString(CultureInfo.InvariantCulture));
        bottom.SetText("GDR_SKILL_TEXT_TOTAL_MASTERYLEV_NUM", $"{SkillTree.MasteryTotal(me.Masteries)}/{ServerLevelLimits.Current.MasteryLimit(context.European, me.Level)}");
        if (selected is { } slot)
            OpenTooltip(slot);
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
        if (isOther)
            Select(null);
        mastery = chosen;
        var masteries = shownTabs.Count > 0 ? shownTabs[tab].Masteries : [];
        for (var i = 0; i < masteryTabs.Length; i++)
            masteryTabs[i].On = i < masteries.Count && masteries[i] == chosen;
        scroll?.SetRange(0, Math.Max(0, (chosen?.Lines ?? 0) - VisibleLines), 1, keepValue: !isOther);

        PageKit.Show(masteryIcon, chosen?.Icon);
        Board!.SetText("GDR_SKILLBOARD_MASTERYNAME", chosen == null ? "" : $"{NameOf(chosen)} {context.Text("PARAM_MASTERY", "Mastery")}");
        Board.SetText("GDR_SKILLBOARD_MASTERYLEV", chosen == null ? "" : $"{context.Text("UIIT_STT_LEVEL_LV", "Lv")} {LevelOf(chosen)}");
        Board.Find("GDR_SKILLBOARD_BTNLEVUP")?.Owner.ActiveSelf = chosen != null && CanChange(chosen);
        ShowLines();
    }

    bool CanChange(MasteryInfo mastery) => hooks != null
        ? SkillWithdrawal.MasteryButtonShown(mastery.Id, LevelOf(mastery), learned)
        : SkillTree.CanRaiseMastery(LevelOf(mastery), context.Me!.Level, context.Me.SkillPoints, context.Levels.MasteryCost(LevelOf(mastery)));

    void ChangeMastery()
    {
        if (mastery is not { } shown || context.Me == null || !CanChange(shown))
            return;
        if (hooks == null)
            box?.OpenMastery(shown, LevelOf(shown));
        else
            hooks.OpenMastery(shown, LevelOf(shown), SkillWithdrawal.MasteryLimit(shown.Id, LevelOf(shown), learned));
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

    static Picture? IconOn(PcWindow window, string control) => window[control] is { } rect ? PageKit.Picture(rect, "Icon") : null;
}
