using ZyrMobile.Data;

namespace ZyrMobile.Net;

// How far a task is, in words, and when the player is told.
public static partial class QuestProtocol
{
    /// <summary>Tasks of the first steps, of which every change is told.</summary>
    public const string TutorialTaskPrefix = "CON_QTUTORIAL_EU";

    public static string TaskText(QuestTask? task, Func<string, string?>? text)
    {
        if (task == null)
            return "";
        var format = NpcTalk.Lookup(text, task.TextKey) ?? task.TextKey;
        // Numbers go as signed ones; place holders for others take them as they are.
        return task.Values.Length == 0 ? format : GameTextFormat.Fill(format, [.. task.Values.Select(static value => (object)(int)value)]);
    }

    /// <summary>What the player is told when an update has changed tasks: each that counts one thing.</summary>
    public static void TaskChangeNotices(QuestProgress? before, QuestProgress? after, Func<string, string?>? text, List<string>? into)
    {
        if (before == null || after == null || into == null)
            return;
        foreach (var task in after.Tasks)
            if (task.Status != 0 && (task.Values.Length == 1 || task.TextKey.StartsWith(TutorialTaskPrefix, StringComparison.Ordinal))
                && before.Tasks.Find(old => old.Id == task.Id) is { } known && TaskText(task, text) is { Length: > 0 } now && now != TaskText(known, text))
                into.Add(now);
    }
}
