using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The windows, and what the player does there.
public sealed partial class ZyrQuestFeature
{
    public void ToggleQuestWindow()
    {
        if (list is { IsOpen: true })
            CloseQuestWindows();
        else
            OpenQuestWindow();
    }

    public void OpenQuestWindow()
    {
        list ??= Windows() is { } context ? new(context, this) : null;
        list?.Open();
        if (list is { IsOpen: false })
            World.Notice($"The quest window could not be made (res_ui\\{ZyrQuestWindow.ControlFile})");
    }

    public void CloseQuestWindows()
    {
        list?.Close();
        detail?.Close();
    }

    /// <summary>Closes an offered reward; false when there was none.</summary>
    public bool EscClose() => talks?.EscReward() == true;

    /// <summary>Ends the talk about a quest; false when there was none.</summary>
    public bool EscEndTalk() => talks is { TalkShows: true } && talks.EscTalk();

    internal bool IsTracked(uint questId) => tracked.Contains(questId);

    internal void Track(QuestProgress quest, bool on)
    {
        if (!on)
            tracked.Remove(quest.RefQuestId);
        else if (!tracked.Contains(quest.RefQuestId))
        {
            if (tracked.Count < ZyrQuestTracker.MaxTracked)
                tracked.Add(quest.RefQuestId);
            else
                World.SystemLine(World.Text(ZyrQuestTracker.FullKey, ZyrQuestTracker.FullText), SystemLineKind.Plain);
        }
        // A refused tick goes again.
        isChanged = true;
    }

    internal void Untrack(uint questId) => isChanged |= tracked.Remove(questId);

    internal void ShowDetail(uint questId)
    {
        detail ??= Windows() is { } context ? new(context, this) : null;
        detail?.Show(questId);
    }

    internal void ShowQuestOnMap(QuestProgress quest)
    {
        if (ShowOnMap != null)
            ShowOnMap(quest, Quests.Get(quest.RefQuestId)?.CodeName);
        else
            SayUnknown();
    }

    /// <summary>False when nobody knows the way.</summary>
    internal bool GoToQuest(QuestProgress quest)
    {
        var info = Quests.Get(quest.RefQuestId);
        if (GoTo != null)
            return GoTo(quest, info?.CodeName, info == null ? null : NameOf(quest.RefQuestId));
        SayUnknown();
        return false;
    }

    internal void AskAbandon(uint questId) => abandon?.Ask(questId);
    internal void AskReward(uint questId) => talks?.AskReward(questId);

    void SayUnknown() => World.Notice(World.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));

    void Refresh()
    {
        isChanged = false;
        tracked.RemoveAll(id => Book.Find(id) == null);
        if (tracked.Count > 0 && tracker == null && !trackerFailed)
            MakeTracker();
        Handlers.Run(tracker == null ? null : () => tracker.Refresh(tracked), "to show the quests in view");
        list?.Changed();
        detail?.Changed();
    }

    void MakeTracker()
    {
        try
        {
            tracker = Windows() is { } context ? new(context, this) : null;
        }
        catch (Exception failure)
        {
            trackerFailed = true;
            Log.Error("[ZyrMobile] the quests in view could not be shown", failure);
        }
    }
}
