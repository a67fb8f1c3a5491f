namespace ZyrMobile.Net;

/// <summary>The wars of the player's guild.</summary>
/// <param name="clock">Real time in seconds.</param>
public sealed class GuildWarBook(Func<double> clock)
{
    public const int MaxWars = GuildWarList.MaxWars;

    readonly SortedDictionary<uint, GuildWarRecord> wars = [];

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
    public IReadOnlyCollection<GuildWarRecord> Wars => wars.Values;

    public GuildWarRecord? Get(uint warId) => wars.GetValueOrDefault(warId);
    public void Clear() => wars.Clear();
    public bool Remove(uint warId) => wars.Remove(warId);

    /// <summary>Null for a war of other guilds, a known one, or one too many.</summary>
    public GuildWarRecord? Add(in GuildWarDef war, string? enemyName, uint myGuildId)
    {
        var isA = war.GuildA == myGuildId;
        if (war.WarId == 0 || (!isA && war.GuildB != myGuildId) || wars.ContainsKey(war.WarId) || wars.Count >= MaxWars)
            return null;
        return wars[war.WarId] = new(clock)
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
    }

    public GuildWarRecord? FindByEnemy(uint guildId)
    {
        foreach (var (_, war) in wars)
            if (war.EnemyGuildId == guildId)
                return war;
        return null;
    }

    public bool IsEnemy(string? guildName)
    {
        foreach (var (_, war) in wars)
            if (war.EnemyName == guildName)
                return true;
        return false;
    }
}
