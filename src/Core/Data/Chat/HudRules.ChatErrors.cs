using ZyrMobile.Net;

namespace ZyrMobile.Data;

// What the player reads when a line didn't go out.
public static partial class HudRules
{
    /// <summary>Why the server didn't take a line; null for a reason that nobody is told.</summary>
    /// <param name="receiver">Whom it was whispered to.</param>
    public static string? ChatError(ushort code, string? receiver, Func<string, string?>? texts)
    {
        var (key, text) = code switch
        {
            3 => ("UIIT_CHATERR_CANT_FIND_TARGET", "Cannot find [%s]."),
            0x2006 => ("UIIT_CHATERR_YOU_ARE_SQUELCHED", "[%s]'s whisper function is turn off."),
            0x2008 => ("UIIT_CHATERR_INVALID_COMMAND", "Invalid chat command."),
            0x200A => ("UIIT_CHATERR_NOT_A_PARTY_MEMBER", "Not in the party status."),
            0x200B or 0x200C => ("UIIT_CHATERR_ALLIANCE_PERMISSION_DENIED", "Cannot use the Ally Chat because the selected guild is not your ally."),
            0x200D => ("UIIT_STT_CANT_CHATTING", "Chat Restricted: %d seconds"),
            0x200E => ("UIIT_MSG_GUILD_UNION_CHAT_LIMIT", "You do not have union chatting authority, so you cannot chat."),
            _ => (null, ""),
        };
        return key == null ? null : GameTextFormat.Fill(T(texts, key, text), [code == 0x200D ? ChatSendLock.RateBlockSeconds : receiver ?? ""]);
    }
}
