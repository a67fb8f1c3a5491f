/*
 * Keeps the player's achievements and titles in Book as packets bring them, and turns news into a
 * box or a chat line. OnAchievements applies each update and acts on the effect that Apply
 * returns: a completed achievement goes to the box, quest progress to TellProgress. The window
 * reads the same Book and Refs and sends its title choices through UseTitle. Detached drops both
 * windows but leaves Book and Refs in place.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player has achieved, as the server counts it, and the titles that he earned by it.</summary>
public sealed class ZyrAchievementsFeature : WorldFeature
{
    public const string Setting = "ENABLE_ACHIEVEMENTS", NoticesSetting = "ACHIEVEMENTS_ENABLE_PROGRESS_NOTIFICATIONS";

    readonly SendThrottle choices = new(AchievementProtocol.GapSeconds);
    ZyrAchievementsWindow? window;
    ZyrAchievementCompleteBox? box;

    public AchievementBook Book { get; } = new();
    /// <summary>
    /// Read at the first use and then kept, so that the tables are parsed once for this feature.
    /// </summary>
    public AchievementRefs Refs => field ??= ReadTables();

    /// <summary>
    /// Off as long as there are no client settings; code past this check may therefore use them
    /// without a null test.
    /// </summary>
    public bool IsOn => World.ClientSettings?.IsOn(Setting) == true;

    public void Open()
    {
        if (!IsOn)
            return;
        // Without a window context the field stays null, and the next call tries again.
        window ??= World.Windows() is { } context ? new(context, this, World.ClientSettings!) : null;
        window?.Toggle();
    }

    /// <param name="titleId">0 takes the title off.</param>
    /// <returns>False when nothing went out: too soon after the last time.</returns>
    public bool UseTitle(uint titleId)
    {
        // The throttle is asked before sending, and the caller marks its button as waiting only on
        // true.
        if (!choices.May(Clock.Real))
            return false;
        World.Send(AchievementProtocol.UseTitleRequest(titleId));
        return true;
    }

    /// <summary>A text of the achievements' tables.</summary>
    public string KeyText(string? key) => AchievementBook.KeyText(key, Names);

    public string CurrentTitle(string none) => Book.CurrentText(Refs, Names, none);
    public string TitleText(AchievementProtocol.Title title) => AchievementBook.TitleText(Refs, title, Names);

    public override void Tick(float deltaTime) => box?.Tick();

    protected override void Attached()
    {
        Keep(BrenxMenu.Register(BrenxMenu.Achievements, Open, () => IsOn));
        On(AchievementProtocol.Achievements, OnAchievements);
        On(AchievementProtocol.Titles, packet =>
        {
            if (AchievementProtocol.ReadTitles(packet) is { } update)
                Book.Apply(Refs, update);
        });
    }

    protected override void Detached()
    {
        window?.Dispose();
        box?.Dispose();
        (window, box) = (null, null);
    }

    Func<string, string?>? Names => World.Data?.Names is { } names ? names.Get : null;

    void OnAchievements(Packet packet)
    {
        if (AchievementProtocol.ReadAchievements(packet) is not { } update)
            return;
        // Applied before the setting is looked at, so the book stays up to date even while the
        // feature shows nothing.
        var effect = Book.Apply(Refs, update);
        if (!IsOn)
            return;
        if (Refs.Achievement(effect.CompletedId) is { } completed)
        {
            // Made at the first completion and used again for later ones, each of which replaces
            // the text and restarts the time.
            box ??= World.Windows() is { } context ? new(context) : null;
            box?.Show(completed.Type, KeyText(completed.NameKey));
        }
        // The pattern fails on null, so an update without progress tells nothing.
        if (effect.Progress is var (id, quest) && World.ClientSettings!.IsOn(NoticesSetting))
            TellProgress(id, quest);
    }

    void TellProgress(uint achievementId, AchievementProtocol.Quest quest)
    {
        // Both the achievement and its quest must be in the tables, which supply the names and the
        // count to reach.
        if (Refs.Achievement(achievementId) is not { } achievement || achievement.Quest(quest.Id) is not { } step)
            return;
        // An older key of the same text comes first.
        var format = quest.Done
            ? BrenxUi.Text(World, "BRENX_UI_ACHIEVEMENT_QUEST_COMPLETED_NOTICE", BrenxUi.Text(World, "BRENX_UI_ACHIEVEMENTS_QUEST_COMPLETED_NOTICE", "%s - Quest complete: %s (%d/%d)"))
            : BrenxUi.Text(World, "BRENX_UI_ACHIEVEMENTS_QUEST_PROGRESS_NOTICE", "%s - %s: (%d/%d)");
        // Data comes from the packet and Count from the table: 3 of 10 fills the default format's
        // end as (3/10).
        World.Warn(AchievementProtocol.ProgressLine(format, KeyText(achievement.NameKey), KeyText(step.NameKey), quest.Data, step.Count));
    }

    static AchievementRefs ReadTables() => ClientFiles.Table("bRenx achievement tables", static () => AchievementRefs.Parse(
        ClientFiles.ReadMedia(AchievementRefs.AchievementsFile), ClientFiles.ReadMedia(AchievementRefs.QuestsFile), ClientFiles.ReadMedia(AchievementRefs.TitlesFile)),
        static () => AchievementRefs.Parse(null, null, null));
}
