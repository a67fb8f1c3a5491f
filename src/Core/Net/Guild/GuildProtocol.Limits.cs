namespace ZyrMobile.Net;

// How large guilds are and what their levels open, and how much fits into their texts. Where a server has numbers of its own, GuildSettings says so.
public static partial class GuildProtocol
{
    public const int MaxLevel = 5, MaxUnionGuilds = 8;

    /// <summary>Most members, by level.</summary>
    public static readonly IReadOnlyList<int> StockMaxMembers = [15, 20, 25, 35, 50];

    /// <summary>Members who may speak in the union's chat, the master among them.</summary>
    public const int StockUnionChat = 12;

    /// <summary>The guild's level from which its members have a storage, a shop, letters to all, titles, letters to the union's masters, and soldiers.</summary>
    public const int StorageLevel = 2, StoreLevel = 3, GuildLetterLevel = 3, StockGrantNameLevel = 4, UnionLetterLevel = 4, SoldierLevel = 4;

    /// <summary>Letters of a guild's name.</summary>
    public const int NameLeast = 2, NameMost = 12;

    /// <summary>Characters.</summary>
    public const int GrantNameLimit = 12, NoticeTitleLimit = 127, NoticeTextLimit = 1023;

    /// <summary>Most members, and changes of rights in one request.</summary>
    public const int MaxEntries = 255;

    /// <summary>Seconds after which an invitation has lapsed, and somebody else can be invited.</summary>
    public const double InviteSeconds = 30;

    /// <summary>Posts that a master hands out, and how many may have each.</summary>
    public static readonly IReadOnlyList<byte> GrantablePositions =
        [PositionSubCommander, PositionBattleManager, PositionProductManager, PositionTrainerManager, PositionEngineer, PositionNone];
    public static readonly IReadOnlyList<int> PositionLimits = [4, 1, 1, 1, 10, 0];
    public static int MaxMembers(int level) => GuildSettings.Current.MaxMembers(level);
}
