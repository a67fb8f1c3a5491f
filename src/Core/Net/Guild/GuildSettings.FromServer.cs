using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Limits of guilds that the server may set.</summary>
public sealed class GuildSettings
{
    public const int Levels = GuildProtocol.MaxLevel;
    public const int MaxMembersLimit = 50;
    public const int MaxUnionChat = 127;
    public const string OtherGrantNameKey = "GUILD_MEMBER_MODIFY_GRANTNAME_TO_OTHER_ERROR";

    const string UnionChatName = "GUILD_ALLOWED_MEMBERS_FOR_UNION_CHAT_COUNT";
    const string GrantNameLevelName = "GUILD_GRANT_NAME_REQUIRED_LEVEL";
    const string OwnGrantNameName = "GUILD_ALLOW_MEMBER_TO_MODIFY_GRANTNAME";

    /// <summary>The server's names for the most members, by level.</summary>
    public static readonly IReadOnlyList<string> MemberNames =
        [.. Enumerable.Range(1, Levels).Select(level => $"GUILD_LV{level}_MAX_MEMBER_COUNT")];

    static GuildSettings? current;
    readonly int[] maxMembers;

    GuildSettings(ClientSettings? settings)
    {
        maxMembers = [.. MemberNames.Select((name, i) => InRange(settings, name, GuildProtocol.StockMaxMembers[i], 1, MaxMembersLimit))];
        UnionChatCount = InRange(settings, UnionChatName, GuildProtocol.StockUnionChat, 0, MaxUnionChat);
        GrantNameLevel = InRange(settings, GrantNameLevelName, GuildProtocol.StockGrantNameLevel, 1, Levels);
        var own = settings?.GetString(OwnGrantNameName, null);
        MembersOwnGrantName = own != null && (ItemPointsChat.Atoi(own) == 1 || own.Equals("true", StringComparison.OrdinalIgnoreCase));
    }

    public static GuildSettings Stock { get; } = new(null);

    /// <summary>Those of the world that the player is in; null brings the usual ones back.</summary>
    public static GuildSettings Current { get => current ?? Stock; set => current = value; }

    /// <summary>How many members may speak in the union's chat, the master among them.</summary>
    public int UnionChatCount { get; }
    public int UnionChatHoldersLimit => Math.Max(0, UnionChatCount - 1);

    /// <summary>Guild level from which members can have titles.</summary>
    public int GrantNameLevel { get; }

    /// <summary>Members may give themselves a title.</summary>
    public bool MembersOwnGrantName { get; }

    public static GuildSettings From(ClientSettings? settings) => new(settings);

    public int MaxMembers(int level) => level is >= 1 and <= Levels ? maxMembers[level - 1] : 0;

    /// <summary>A setting that is missing or out of its range has its usual value.</summary>
    public static int InRange(ClientSettings? settings, string name, int stock, int min, int max) =>
        settings?.GetInt(name, stock) is { } value && value >= min && value <= max ? value : stock;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"members {string.Join('/', maxMembers)}, union chat {UnionChatCount}, title from guild level {GrantNameLevel}, own title by members {(MembersOwnGrantName ? 1 : 0)}");
}
