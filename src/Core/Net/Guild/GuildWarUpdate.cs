namespace ZyrMobile.Net;

public enum GuildWarUpdateKind : byte { None, Left, Began, Ending, Ended, Kill, Time, Renamed, Refused, NoAnswer, CannotAccept }

/// <summary>One change of a war. Fields that its kind doesn't have are empty.</summary>
/// <param name="Name">The other guild's.</param>
/// <param name="Winner">Id of the guild that won.</param>
/// <param name="Side">Who scored: <see cref="GuildWarProtocol.SideMine"/> or <see cref="GuildWarProtocol.SideEnemy"/>.</param>
/// <param name="Value">Points or seconds.</param>
/// <param name="MemberId">Of the player's guild.</param>
/// <param name="OtherName">Whom the member fought.</param>
public readonly record struct GuildWarUpdate(GuildWarUpdateKind Kind, uint WarId = 0, GuildWarDef War = default, string? Name = null,
    uint Winner = 0, uint GuildId = 0, byte Side = 0, uint Value = 0, uint MemberId = 0, string? OtherName = null);

/// <summary>Terms of a war that another guild declares.</summary>
/// <param name="Period">Packed: see <see cref="GuildWarRules.PackPeriod"/>.</param>
public readonly record struct GuildWarOffer(string GuildName, byte Goal, uint Period, uint Gold);
