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
