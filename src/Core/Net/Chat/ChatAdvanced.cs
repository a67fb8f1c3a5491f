/*
 * Reads chat options out of the server's settings and falls back to the game's own behaviour where
 * one is missing or blank. Lookups here go through Trimmed, which turns blank values into null; On
 * and Number build on it for switches and whole numbers, and LineColor and SpamSeconds build on
 * those. The filter switch alone asks the settings directly. AcademyOff is shared static state, so
 * it must be set before lines are judged by it.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the server's settings change about the chat: colours, the lock after many lines, links, and a market instead of the academy.</summary>
public static partial class ChatAdvanced
{
    public const string ItemLink = "CHAT_ADVANCED_ENABLE_ITEM_LINK", ItemLinkOnlyGlobals = "CHAT_ADVANCED_ITEM_LINK_ONLY_GLOBALS",
        ItemLinkGlobals = "CHAT_ADVANCED_ITEM_LINK_ONLY_SPECIFIED_GLOBALS", LinkClick = "CHAT_ADVANCED_ENABLE_LINK_CLICK",
        SpamRestriction = "CHAT_ADVANCED_ENABLE_SPAM_RESTRICTION", SpamSecondsSetting = "CHAT_ADVANCED_SPAM_RESTRICTION_SECONDS",
        FortressNoSpam = "FORTRESS_WAR_CHAT_ADVANCED_DISABLE_SPAM_RESTRICTION", AcademyToMarket = "CHAT_ADVANCED_SWITCH_ACADEMY_TO_MARKET",
        DisableAcademyChat = "CHAT_ADVANCED_DISABLE_ACADEMY_CHAT", DisableBadwordFilter = "CHAT_ADVANCED_DISABLE_BADWORD_FILTER";

    const int MaxSpamSeconds = 3600, FortressWorldFirst = 2, FortressWorldLast = 9;
    const int MostGlobals = 256, LongestId = 9;
    const uint Opaque = 0xFF000000;

    /// <summary>The server has no academy chat. Set by the feature that reads the settings.</summary>
    public static bool AcademyOff { get; set; }

    public static bool AcademyLineDropped(ChatType type) => type == ChatType.Academy && AcademyOff;

    public static bool On(ClientSettings? settings, string key, bool fallback) => Trimmed(settings, key) is { } value ? ClientSettings.IsTrue(value) : fallback;

    /// <returns>False when the setting is no whole number.</returns>
    public static bool Number(ClientSettings? settings, string key, out int value)
    {
        var text = Trimmed(settings, key);
        var digits = text is ['+' or '-', .. var rest] ? rest : text;
        // A lone sign leaves no digits and fails, as does a blank inside the number; the length is
        // not limited here.
        var isNumber = digits is { Length: > 0 } && digits.All(char.IsAsciiDigit);
        value = isNumber ? ItemPointsChat.Atoi(text) : 0;
        return isNumber;
    }

    /// <param name="gameColor">What the line has without settings; 0xAARRGGBB.</param>
    public static uint LineColor(ClientSettings? settings, ChatType type, bool outgoing, uint gameColor)
    {
        var word = type switch
        {
            ChatType.Private => outgoing ? "WHISPER_TO" : "WHISPER_FROM",
            ChatType.AllGm => "GENERAL_GM",
            ChatType.Party => "PARTY",
            ChatType.Guild => "GUILD",
            ChatType.Global => "GLOBAL",
            ChatType.Notice => "NOTICE",
            ChatType.Union => "UNION",
            ChatType.Academy => "ACADEMY",
            HudRules.Ask or ChatType.Npc => null,
            _ when JobChat.IsJobType(type) => null,
            _ => "GENERAL",
        };
        return word != null && Number(settings, "CHAT_COLOR_" + word, out var color) ? MadeOpaque((uint)color) : gameColor;
    }

    /// <summary>How long too many lines lock the chat; −1 for not at all.</summary>
    public static int SpamSeconds(ClientSettings? settings, bool isGameMaster, uint worldId)
    {
        // Without the switch the game's own lock time holds; only a switch that is present can
        // turn the lock off.
        if (Trimmed(settings, SpamRestriction) == null)
            return ChatSendLock.RateBlockSeconds;
        // Only the low 16 bits of the world id are compared, so 0x10002 counts as world 2.
        if (isGameMaster || !On(settings, SpamRestriction, false) ||
            (ushort)worldId is >= FortressWorldFirst and <= FortressWorldLast && On(settings, FortressNoSpam, false))
            return -1;
        // Zero is accepted, 7200 is cut to 3600, and a negative or unreadable number gives the
        // game's own time.
        return Number(settings, SpamSecondsSetting, out var seconds) && seconds >= 0 ? Math.Min(seconds, MaxSpamSeconds) : ChatSendLock.RateBlockSeconds;
    }

    public static bool BadwordFilterOff(ClientSettings? settings) => settings?.IsOn(DisableBadwordFilter) == true;

    /// <summary>Items for global chat whose lines may link something; none means all.</summary>
    public static HashSet<uint> ListedGlobals(ClientSettings? settings)
    {
        var ids = new HashSet<uint>();
        uint id = 0;
        var digits = 0;
        // The blank added at the end closes the last number, which would otherwise never be
        // stored.
        foreach (var c in (Trimmed(settings, ItemLinkGlobals) ?? "") + ' ')
        {
            // Nine digits at most keep the id within a uint, since 999,999,999 still fits.
            if (char.IsAsciiDigit(c) && digits < LongestId)
            {
                (id, digits) = (id * 10 + (uint)(c - '0'), digits + 1);
                continue;
            }
            // Anything that ends a number comes here, so runs of separators arrive with id 0 and
            // add nothing.
            if (id != 0)
                ids.Add(id);
            (id, digits) = (0, 0);
            // Counts distinct ids, because the set ignores repeats.
            if (ids.Count == MostGlobals)
                break;
        }
        return ids;
    }

    static string? Trimmed(ClientSettings? settings, string key) => settings?.GetString(key, null)?.Trim(' ', '\t', '\r', '\n') is { Length: > 0 } value ? value : null;

    /// <summary>
    /// A value above 0x00FFFFFF has some alpha and stays as it is; one without becomes opaque, so
    /// 0x00FF8000 turns into 0xFFFF8000.
    /// </summary>
    static uint MadeOpaque(uint argb) => argb > ~Opaque ? argb : argb | Opaque;
}
