using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>How all windows of the quests show tasks.</summary>
static class QuestTaskLook
{
    // 0xAARRGGBB: a task to do, and one that is done.
    public const uint Beige = 0xFFEFDAA4, DoneOrange = 0xFFFF9C68;

    public static string State(WindowContext context, QuestTask task) =>
        task.InProgress ? context.Say("UIIT_STT_QUEST_ING", "On") : context.Say("UIIT_STT_QUEST_END", "Done");
}
