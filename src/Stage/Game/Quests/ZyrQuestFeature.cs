using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's quests and their windows.</summary>
public sealed class ZyrQuestFeature : WorldFeature
{
    /// <summary>Shows where a quest leads; gets the chosen goal's code.</summary>
    public Action<QuestProgress, string?>? ShowOnMap { get; set; }

    /// <summary>Walks there: quest, code and name of the goal.</summary>
    public Func<QuestProgress?, string?, string?, bool>? GoTo { get; set; }

    /// <summary>A text of the quests; null before they have been read.</summary>
    public string? Text(string key) => null;

    /// <summary>A quest that the player has.</summary>
    public QuestProgress? Find(uint questId) => null;
    public void ToggleQuestWindow() { }

    /// <summary>Closes the uppermost of the quests' windows; false when none was open.</summary>
    public bool EscClose() => false;

    /// <summary>Ends the talk about a quest; false when there was none.</summary>
    public bool EscEndTalk() => false;
}
