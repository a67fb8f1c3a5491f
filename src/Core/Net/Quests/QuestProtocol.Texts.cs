using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What players read about their quests.
public static partial class QuestProtocol
{
    public const string MaxQuestKey = "SN_TALK_COMMON_MAXQUEST";

    /// <summary>Tasks of the first steps, of which every change is told.</summary>
    public const string TutorialTaskPrefix = "CON_QTUTORIAL_EU";

    const byte FirstListOption = 5, MaxListOptions = 250;
    const string TextPrefix = "SN_";

    /// <summary>The lines that a page offers.</summary>
    public static List<TalkOption> Options(QuestTalk talk)
    {
        var options = new List<TalkOption>();
        switch (talk.Kind)
        {
            case QuestTalk.Confirm:
                options.Add(new(1, 1, TalkOptionKind.Choice, "UIIT_STT_CONFIRM"));
                break;
            case QuestTalk.Next:
                options.Add(new(4, 1, TalkOptionKind.Choice, null, "Next"));
                break;
            case QuestTalk.YesNo:
                options.Add(new(2, 1, TalkOptionKind.Choice, "UIIT_STT_YES"));
                options.Add(new(3, 2, TalkOptionKind.Choice, "UIIT_STT_NO"));
                break;
            case QuestTalk.List or QuestTalk.ListNamed:
                foreach (var key in talk.OptionKeys.Take(MaxListOptions))
                {
                    var number = options.Count + 1;
                    if (key == MaxQuestKey)
                    {
                        options.Add(new(0, number, TalkOptionKind.EndConversation, key));
                        break;
                    }
                    var quest = key.Length > TextPrefix.Length && key.StartsWith(TextPrefix, StringComparison.Ordinal) ? key[TextPrefix.Length..] : null;
                    options.Add(new((byte)(FirstListOption - 1 + number), number, TalkOptionKind.Choice, key, QuestCode: quest));
                }
                break;
        }
        return options;
    }

    /// <summary>0xAARRGGBB, by how hard the offered quest is for the player.</summary>
    public static uint OptionColor(TalkOption option, QuestData? quests, int myLevel) =>
        QuestDifficulties.Color(quests?.Find(option.QuestCode)?.DifficultyFor(myLevel));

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
