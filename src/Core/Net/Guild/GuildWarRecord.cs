namespace ZyrMobile.Net;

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
