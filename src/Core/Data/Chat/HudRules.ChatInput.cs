using ZyrMobile.Net;

namespace ZyrMobile.Data;

// What the player types into the chat.
public static partial class HudRules
{
    /// <summary>Most characters of a name that one whispers to.</summary>
    public const int MaxNameLength = 32;

    /// <summary>Whom a typed line is for.</summary>
    /// <param name="body">What they hear.</param>
    /// <param name="receiver">Whom it is whispered to; null when the line names nobody.</param>
    public static ChatType ParseInput(string? line, out string body, out string? receiver)
    {
        (body, receiver) = ("", null);
        if (string.IsNullOrEmpty(line))
            return ChatType.All;
        var type = line[0] switch
        {
            ChatPrefix.Party => ChatType.Party,
            ChatPrefix.Guild => ChatType.Guild,
            ChatPrefix.Union => ChatType.Union,
            ChatPrefix.Whisper => ChatType.Private,
            var first when NoAcademy.IsModeChar(first) => ChatType.Academy,
            _ => ChatType.All,
        };
        if (type != ChatType.Private)
        {
            body = (type == ChatType.All ? line : line[1..]).Trim();
            return type;
        }
        var blank = line.IndexOf(' ');
        var name = blank < 0 ? line[1..] : line[1..blank];
        if (name.Length is < 1 or > MaxNameLength)
            return type;
        receiver = name;
        body = blank < 0 ? "" : line[blank..].Trim();
        return type;
    }

    /// <summary>What begins a whisper to somebody.</summary>
    public static string WhisperPrefix(string? name) => string.IsNullOrEmpty(name) ? "" : $"{ChatPrefix.Whisper}{name} ";
}
