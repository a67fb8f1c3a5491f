using ZyrMobile.Net;

namespace ZyrMobile.Data;

// How what somebody said is written, and where it shows.
public static partial class HudRules
{
    /// <summary>The type of lines that belong to no kind of chat, such as the program's own.</summary>
    public const ChatType SystemChat = (ChatType)255;

    /// <summary>Types that the server knows without a name: they show with the union's lines and like a whisper.</summary>
    public const ChatType UnionToo = (ChatType)8, Ask = (ChatType)10;

    const string UnionKey = "UIIT_STT_GUILD_RESPECT_ALLY", AcademyKey = "UIIT_CTL_TC_TRAININGCAMP";

    /// <summary>Writes a line of chat with its sender.</summary>
    /// <param name="outgoing">The player whispered it to the sender.</param>
    /// <param name="texts">Gives the game's texts by their keys.</param>
    /// <param name="routedType">Under which type it shows.</param>
    public static string FormatChat(ChatType type, string? sender, string? text, bool outgoing, Func<string, string?>? texts,
        out uint argb, out ChatType routedType)
    {
        (argb, routedType, text) = (ChatColor(type), type, text ?? "");
        switch (type)
        {
            case ChatType.Private:
                return outgoing ? Marked("UIIT_CHATERR_WHISPER_TO_MESSAGE", "TO") : Marked("UIIT_CHATERR_WHISPER_FROM_MESSAGE", "FROM");
            case ChatType.AllGm when text.StartsWith(';'):
                (argb, routedType, text) = (PlainColor, ChatType.All, text[1..]);
                return $"{sender}:{text}";
            case ChatType.AllGm:
                return $"{sender}:{text}";
            case ChatType.Party:
                return Marked("UIIT_CTL_PARTY", "Party");
            case ChatType.Guild:
                return Marked("UIIT_CTL_GUILD", "Guild");
            case ChatType.Union:
                return Marked(UnionKey, "Union");
            case ChatType.Academy:
                return Marked(AcademyKey, "Academy");
            case ChatType.Notice:
                (routedType, sender) = (ChatType.AllGm, "");
                return Marked("UIIT_MSG_NOTIFY", "Notice");
            case Ask:
                return $"{sender}(ASK):{text}";
            default:
                return string.IsNullOrEmpty(sender) ? text : $"{sender}:{text}";
        }

        string Marked(string key, string plain) => $"{sender}({T(texts, key, plain)}):{text}";
    }

    /// <summary>Who said a line that <see cref="FormatChat"/> wrote; null when nobody did whom one could answer.</summary>
    public static string? SenderOfLine(string? line, string? myName, Func<string, string?>? texts)
    {
        var end = line?.IndexOf(':') ?? -1;
        if (end < 1)
            return null;
        var name = line![..end];
        if (name.IndexOf('(') is >= 0 and var mark)
        {
            if (!IsChannelMark(name[mark..], texts))
                return null;
            name = name[..mark];
        }
        return name.Length is >= LobbyProtocol.NameMinLength and <= LobbyProtocol.NameMaxLength && !name.Equals(myName, StringComparison.OrdinalIgnoreCase) ? name : null;
    }

    // A party's mark may have more behind a hyphen.
    static bool IsChannelMark(string mark, Func<string, string?>? texts)
    {
        if (mark.IndexOf('-') is > 0 and var more && mark.IndexOf(')') > more)
            mark = mark[..more] + ")";
        return JobChat.IsTag(mark) || Is("UIIT_CHATERR_WHISPER_FROM_MESSAGE", "FROM") || Is("UIIT_CHATERR_WHISPER_TO_MESSAGE", "TO") ||
            Is("UIIT_CTL_PARTY", "Party") || Is("UIIT_CTL_GUILD", "Guild") || Is(UnionKey, "Union") || Is(AcademyKey, "Academy");

        bool Is(string key, string word) => mark.AsSpan(1).SequenceEqual(T(texts, key, word) + ")");
    }
}
