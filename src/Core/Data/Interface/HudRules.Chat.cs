/*
 * Turns a chat message into the line to show, its colour and the type it shows under. FormatChat
 * starts from the message's own type and that type's colour; two cases replace some of this, a GM
 * line that begins with a semicolon and a notice. Marked puts a word for the type between sender
 * and text.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Data;

// How what somebody said is written.
public static partial class HudRules
{
    const uint PlainColor = 0xFFFFFFFF;

    public static uint ChatColor(ChatType type) => type switch
    {
        ChatType.Private or (ChatType)10 => 0xFF9FFFFE,
        ChatType.AllGm or ChatType.Notice => 0xFFFFAEC3,
        ChatType.Party => 0xFF9AFFD0,
        ChatType.Guild => 0xFFFFB541,
        ChatType.Global => 0xFFFFFF00,
        ChatType.Union => 0xFFC2F573,
        ChatType.Npc => 0xFFDBADF8,
        ChatType.Academy => 0xFF64C7FF,
        _ => PlainColor,
    };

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
            // Has to come before the plain AllGm case, which takes the rest. The semicolon is cut
            // off and the line passes as ordinary white talk: ";hi" from Ann gives "Ann:hi" under
            // All.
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
                return Marked("UIIT_STT_GUILD_RESPECT_ALLY", "Union");
            case ChatType.Academy:
                return Marked("UIIT_CTL_TC_TRAININGCAMP", "Academy");
            // The colour stays that of a notice; with the sender emptied the line reads
            // "(Notice):text".
            case ChatType.Notice:
                (routedType, sender) = (ChatType.AllGm, "");
                return Marked("UIIT_MSG_NOTIFY", "Notice");
            case (ChatType)10:
                return $"{sender}(ASK):{text}";
            default:
                return string.IsNullOrEmpty(sender) ? text : $"{sender}:{text}";
        }

        // Reads sender and text when it is called, so a case must change them before. A missing or
        // empty game text gives way to the plain word.
        string Marked(string key, string plain) => $"{sender}({(texts?.Invoke(key) is { Length: > 0 } mark ? mark : plain)}):{text}";
    }
}
