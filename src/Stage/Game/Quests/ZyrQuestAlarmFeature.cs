using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

/// <summary>Calls the player to the quests that his new level opens.</summary>
/// <param name="quests">Gives the feature that knows all quests and the player's.</param>
public sealed class ZyrQuestAlarmFeature(Func<ZyrQuestFeature?> quests) : WorldFeature
{
    const string Picture = @"icon\etc\qstinfoic_1.ddj", Glow = @"icon\etc\qstinfoic_2.ddj";

    readonly List<QuestInfo> available = [];
    readonly LevelUpWatch rise = new();
    ZyrQuestInfoWindow? window;

    /// <summary>He has risen, but the quests haven't been looked through yet.</summary>
    bool isDue;

    public override void Tick(float deltaTime)
    {
        if (World.Me is not { } now)
            return;
        isDue |= rise.Observed(now);
        if (!isDue || quests() is not { Quests: { QuestCount: > 0 } data } feature)
            return;
        isDue = false;
        var country = World.Data?.GetObject(now.RefObjId)?.Country ?? QuestInfo.NoCountry;
        if (QuestAlarm.Available(data, now.Level, country, feature.Book.IsCompleted, available) > 0)
            World.AlarmGuides?.Add(AlarmGuideIds.QuestInfo, Picture, Glow, OpenWindow);
        else
            World.AlarmGuides?.Remove(AlarmGuideIds.QuestInfo);
    }

    protected override void Detached()
    {
        World.AlarmGuides?.Remove(AlarmGuideIds.QuestInfo);
        window?.Dispose();
        rise.Observed(null);
        (window, isDue) = (null, false);
    }

    void OpenWindow()
    {
        if (quests() is not { } feature)
            return;
        window ??= feature.Windows() is { } context ? new(context, feature.TextOf) : null;
        // The frame that comes has its sound; one that only comes to the front has none.
        if (window is { IsOpen: true })
            ZyrAudio.PlayUi(InterfaceSounds.WindowOpen);
        window?.Show(available);
        World.AlarmGuides?.Remove(AlarmGuideIds.QuestInfo);
    }
}
