namespace ZyrMobile.Net;

// What a declaration of war begins with, and what it may hold.
public static partial class GuildWarRules
{
    /// <summary>Chosen at first.</summary>
    public const int FirstPoint = 2, FirstDay = 1, FirstHour = 0, FirstMinute = 0;

    public const long MostGold = 500_000_000;
    public const int NameLimit = GuildProtocol.NameMost;
    public const string LimitKey = "UIIT_MSG_GUILDWARERR_LIMIT_COMPENSATION";

    /// <summary>Why a declaration can't be sent: the key of its text, or null.</summary>
    public static string? CheckRequest(string? name, string? myGuildName, long gold, Func<string, bool>? isAllowed)
    {
        name ??= "";
        return name.Length == 0 ? "UIIT_MSG_GUILDWAR_HGN_INPUT"
            : name == (myGuildName ?? "") ? "UIIT_MSG_GUILDWARERR_SELFWAR"
            : name.Length is < GuildProtocol.NameLeast or > GuildProtocol.NameMost ? "UIIT_MSG_GUILDERR_INVALID_GUILDNAME_LEN"
            : isAllowed?.Invoke(name) == false ? "UIIT_MSG_GUILDWARERR_ERRINPUT"
            : gold > MostGold ? LimitKey
            : null;
    }
}
