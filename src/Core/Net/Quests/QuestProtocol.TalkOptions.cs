/*
 * Turns a page of a quest talk into the lines that the player can choose, and picks a colour for a
 * line by the quest it offers. Confirm, next and yes/no pages have fixed ids; list pages number
 * theirs by position. A page of another kind gives an empty list.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What players may answer in a talk about quests.
public static partial class QuestProtocol
{
    public const string MaxQuestKey = "SN_TALK_COMMON_MAXQUEST";

    /// <summary>
    /// List ids begin behind 1 to 4, which the fixed answers use. The last of 250 lines gets 5 - 1
    /// + 250 = 254, so the cast to byte can't overflow.
    /// </summary>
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
                    // This key closes the list: keys behind it are dropped, and its line ends the
                    // conversation instead of offering a quest.
                    if (key == MaxQuestKey)
                    {
                        options.Add(new(0, number, TalkOptionKind.EndConversation, key));
                        break;
                    }
                    // "SN_ABC" offers quest "ABC"; a key without the prefix, or with nothing
                    // behind it, offers none.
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
}
