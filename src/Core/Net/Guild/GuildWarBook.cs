namespace ZyrMobile.Net;

/// <summary>The wars of the player's guild: for its window, for the colours of names and for the rules about fights.</summary>
/// <param name="clock">Real time in seconds.</param>
public sealed class GuildWarBook(Func<double> clock)
{
    public const int MaxWars = 64;

    // In the order of their ids.
    readonly List<GuildWarRecord> wars = [];

    /// <summary><see cref="GuildWarRules.Idle"/> and the ones beside it.</summary>
    public byte RequestState { get; set; }

    /// <summary>A war ends within a minute.</summary>
    public bool Ending { get; set; }

    /// <summary>The war chosen among the hostile guilds, and the one on the page of wars; 0 for none.</summary>
    public uint HostileChosen { get; set; }
    public uint WarChosen { get; set; }

    public int Count => wars.Count;
    public bool AtWar => Count > 0;

    /// <summary>In the order of their ids.</summary>
    public IReadOnlyList<GuildWarRecord> Wars => wars;

    public GuildWarRecord? Get(uint warId)
    {
        foreach (var war in wars)
            if (war.WarId == warId)
                return war;
        return null;
    }

    public void Clear() => wars.Clear();
    public bool Remove(uint warId) => wars.RemoveAll(war => war.WarId == warId) > 0;

    /// <summary>Null for a war of other guilds, a known one, or one too many.</summary>
    public GuildWarRecord? Add(in GuildWarDef war, string? enemyName, uint myGuildId)
    {
        var isA = war.GuildA == myGuildId;
        if (war.WarId == 0 || (!isA && war.GuildB != myGuildId) || Get(war.WarId) != null || wars.Count >= MaxWars)
            return null;
        var added = new GuildWarRecord(clock)
        {
            WarId = war.WarId,
            EnemyName = enemyName ?? "",
            Goal = war.Goal,
            Gold = war.Gold,
            SecondsLeft = int.CreateSaturating(war.Seconds),
            EnemyGuildId = isA ? war.GuildB : war.GuildA,
            MyPoints = isA ? war.PointsA : war.PointsB,
            EnemyPoints = isA ? war.PointsB : war.PointsA,
        };
        var after = wars.FindIndex(known => known.WarId > added.WarId);
        wars.Insert(after < 0 ? wars.Count : after, added);
        return added;
    }

    public GuildWarRecord? FindByEnemy(uint guildId)
    {
        foreach (var war in wars)
            if (war.EnemyGuildId == guildId)
                return war;
        return null;
    }

    public bool IsEnemy(string? guildName)
    {
        if (!string.IsNullOrEmpty(guildName))
            foreach (var war in wars)
                if (war.EnemyName == guildName)
                    return true;
        return false;
    }
}

/// <summary>A war of the player's guild.</summary>
/// <param name="clock">Real time in seconds.</param>
public sealed class GuildWarRecord(Func<double> clock)
{
    double endsAt;

    /// <summary>Never 0.</summary>
    public uint WarId { get; init; }
    public uint EnemyGuildId { get; set; }
    public string EnemyName { get; set; } = "";

    /// <summary>Place in <see cref="GuildWarRules.VictoryPoints"/>; 0 for none.</summary>
    public byte Goal { get; set; }
    public uint MyPoints { get; set; }
    public uint EnemyPoints { get; set; }
    public uint Gold { get; set; }

    /// <summary>Counts down by itself; <see cref="GuildWarRules.Unlimited"/> does not.</summary>
    public int SecondsLeft
    {
        get => double.IsPositiveInfinity(endsAt) ? GuildWarRules.Unlimited : (int)Math.Max(0, Math.Ceiling(endsAt - clock()));
        set => endsAt = value == GuildWarRules.Unlimited ? double.PositiveInfinity : clock() + value;
    }
}

/// <summary>A war as the server tells it; either guild may be the player's.</summary>
public readonly record struct GuildWarDef(uint WarId, uint Seconds, byte Goal, uint Gold, uint GuildA, uint GuildB, uint PointsA, uint PointsB);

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
