using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the server's arena and flag events tell a player, as if somebody whispered it: a name, and a value after a bar.</summary>
public static class EventMessage
{
    public const string Sender = "VZYRGUARD_EVENT_MSG";

    /// <summary>Names that ask for something to be done; all others are texts.</summary>
    public const string AfkWarning = "EVENT_AFK_WARNING", PlaySound = "EVENT_PLAY_SOUND", EventTimer = "EVENT_TIMER";

    /// <summary>What a player reads who stands still in a match.</summary>
    public const string AfkTitleKey = "BRENX_GAME_EVENT_AFK_WARNING_TITLE", AfkTitle = "AFK Warning",
        AfkTextKey = "BRENX_GAME_EVENT_AFK_WARNING_DESCRIPTION",
        AfkText = "Staying AFK in CTF-BA will get you sent to town. Move or attack to stay in the match.";

    const string AfkConfirm = "AFK_CONFIRM";
    const int MaxSoundName = 128;

    /// <summary>The clock has four digits.</summary>
    const int MaxTimerSeconds = 5999;

    static readonly Dictionary<string, (string Text, bool Green)> messages = new()
    {
        ["BA_LEVEL_LIMIT_ERROR"] = ("Cannot enter Battle Arena while your character is under level {0}.", true),
        ["BA_REQUIRE_PREMIUM_ERROR"] = ("Only premium characters can enter Battle Arena.", false),
        ["CTF_LEVEL_LIMIT_ERROR"] = ("Cannot enter Capture The Flag event while your character is under level {0}.", true),
        ["CTF_REQUIRE_PREMIUM_ERROR"] = ("Only premium characters can enter Capture The Flag event.", false),
        ["INVISIBLE_WITH_EVENT_FLAG_ERROR"] = ("Cannot go invisible while having an event flag.", false),
        ["PICK_EVENT_FLAG_UNDER_INVISIBLE_ERROR"] = ("Cannot interact with flags under invisible mode.", false),
        ["CTF_CANNOT_PICK_MASTERKEY_TWICE_ERROR"] = ("Your team already picked the master key.", true),
        ["DISABLE_PARTY_INVITE_TO_OPPONENT_TEAM_ERROR"] = ("Cannot invite opponent team to party.", false),
        ["DISABLE_PARTY_INVITE_TO_OPPONENT_TEAM_CREATE_FORM_ERROR"] = ("Cannot create party form where there are team restrictions.", false),
        ["DISABLE_PARTY_INVITE_TO_OPPONENT_TEAM_JOIN_FORM_ERROR"] = ("Cannot invite other team players.", false),
        ["EVENT_START_TEAM_FULL_ERROR"] = ("You have been disqualified because team has reached its limit.", false),
    };

    public static bool IsEventMessage(ChatMessage? message) => message is { Type: ChatType.Private, SenderName: Sender };

    public static (string Name, string Value) Split(string text) => text.Split('|', 2) is [var name, var value] ? (name, value) : (text, "");

    /// <summary>How long an event's clock runs; it ends at 0 or less.</summary>
    public static int TimerSeconds(string value) => Math.Min(ItemPointsChat.Atoi(value), MaxTimerSeconds);

    /// <summary>Null for an unknown name.</summary>
    /// <param name="green">It also shows on the banner for tasks.</param>
    public static string? Text(string name, string value, Func<string, string?> text, out bool green)
    {
        const string place = "{0}";

        green = false;
        if (!messages.TryGetValue(name, out var message))
            return null;
        green = message.Green;
        var told = text(name) is { Length: > 0 } found ? found : message.Text;
        var at = told.IndexOf(place, StringComparison.Ordinal);
        return at < 0 ? told : $"{told[..at]}{ItemPointsChat.Atoi(value)}{told[(at + place.Length)..]}";
    }

    /// <summary>The English text of a message; null for an unknown name.</summary>
    public static string? FallbackText(string name) => messages.GetValueOrDefault(name).Text;

    /// <summary>The player is there: he has closed the warning.</summary>
    public static Packet AfkConfirmPacket() => ChatProtocol.Say(ChatType.Private, 0, AfkConfirm, Sender);

    /// <summary>Whether the server may name a sound so; it becomes part of a table's key.</summary>
    public static bool IsSoundName(string name) =>
        name.Length is > 0 and <= MaxSoundName && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '.' or '_');
}
