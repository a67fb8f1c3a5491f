namespace ZyrMobile.Net;

// After how many seconds the bot and the quick potions use an item again that the server refused.
public static partial class ItemUseRules
{
    public const float RefusedWait = 1;

    /// <summary>What is refused again and again, or never answered, waits twice as long each time, up to so many seconds.</summary>
    public const float LongestWait = 30;

    /// <summary>An answer that comes later belongs to something else.</summary>
    public const float AnswerWait = 2;
}
