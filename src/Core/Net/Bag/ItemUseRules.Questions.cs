namespace ZyrMobile.Net;

// What the player is asked before he uses an item.
public static partial class ItemUseRules
{
    /// <summary>The question of ordinary items.</summary>
    public const int UseQuestionBox = 31;

    public static string? QuestionKey(BagUse use) => Question(use).Key;

    /// <summary>The same in English, for games without the text.</summary>
    public static string QuestionFallback(BagUse use) => use switch
    {
        BagUse.AskAwaken => "Do you want to awaken the Devil's spirit?",
        BagUse.AskRecall => "Recall all guild members now?",
        BagUse.AskGate => "Will you create the gate to the Forgotten World?",
        _ => "Will you use the selected item?",
    };

    public static int QuestionBox(BagUse use) => Question(use).Box;

    static (string? Key, int Box) Question(BagUse use) => use switch
    {
        BagUse.AskUse or BagUse.AskCube => ("UIIT_MSG_QUESTION_MIRELMALL_ITEM_USE", UseQuestionBox),
        BagUse.AskAwaken => ("UIIT_STT_NASRUN_START", 45),
        BagUse.AskRecall => ("UIIT_MSG_GUILD_RECALL", 28),
        BagUse.AskGate => ("UIIT_MSG_USE_MAGIC_HOLE_CREATE_GATE", 46),
        _ => (null, 0),
    };
}
