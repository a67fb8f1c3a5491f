/*
 * Picks a chat line's colour from its type alone; FormatChat starts from it, and TagColor uses it
 * for all tags but the system's.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Data;

public static partial class HudRules
{
    /// <summary>
    /// Opaque white, for types without a colour of their own; FormatChat also gives it to AllGm
    /// lines that begin with a semicolon.
    /// </summary>
    const uint PlainColor = 0xFFFFFFFF;

    /// <summary>The colour of what somebody says, in the chat and above his head: 0xAARRGGBB.</summary>
    public static uint ChatColor(ChatType type) => type switch
    {
        ChatType.Private or Ask => 0xFF9FFFFE,
        ChatType.AllGm or ChatType.Notice => 0xFFFFAEC3,
        ChatType.Party => 0xFF9AFFD0,
        ChatType.Guild => 0xFFFFB541,
        ChatType.Global => 0xFFFFFF00,
        ChatType.Union => 0xFFC2F573,
        ChatType.Npc => 0xFFDBADF8,
        ChatType.Academy => 0xFF64C7FF,
        JobChat.Job => 0xFFFF9A3C,
        JobChat.Trader => 0xFFBDFF6A,
        JobChat.Hunter => 0xFF41CDFF,
        JobChat.Thief => 0xFFC583FF,
        _ => PlainColor,
    };
}
