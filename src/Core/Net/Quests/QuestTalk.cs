namespace ZyrMobile.Net;

/// <summary>A page of a talk about quests.</summary>
/// <param name="OptionKeys">What the player can answer on pages with a list.</param>
/// <param name="ObjectCode">Somebody or something that the text names.</param>
public sealed record QuestTalk(byte Kind, string TextKey, IReadOnlyList<string> OptionKeys, string ObjectCode, uint Value)
{
    public const byte Confirm = 1, Next = 2, YesNo = 3, List = 4, ListNamed = 5;
}

public enum TalkOptionKind { Choice, EndConversation }

/// <summary>A line to choose on such a page.</summary>
/// <param name="Id">Goes back to the server.</param>
/// <param name="Literal">Its text, when no key names one.</param>
/// <param name="QuestCode">The quest that it offers.</param>
public readonly record struct TalkOption(byte Id, int Number, TalkOptionKind Kind, string? Key, string? Literal = null, string? QuestCode = null);

/// <summary>The NPC's words when a quest is done.</summary>
public readonly record struct QuestRewardOffer(uint QuestId, byte ValueCount, string TextKey);
