namespace ZyrMobile.Net;

// What a kill counts for the guilds and for who fought, and how the members rank by it.
public static partial class GuildWarProtocol
{
    /// <summary>Counts a kill. The answer is what to tell of it, or null.</summary>
    /// <param name="member">Who fought; null when he isn't known.</param>
    public static string? ApplyKill(GuildWarBook? book, in GuildWarUpdate update, GuildMember? member, string? format)
    {
        if (update.Side is not (SideMine or SideEnemy))
            return null;
        var war = book?.Get(update.WarId);
        var (mine, other) = (member?.Name ?? "", update.OtherName ?? "");
        var scored = update.Side == SideMine;
        if (war != null && scored)
            war.MyPoints += update.Value;
        else if (war != null)
            war.EnemyPoints += update.Value;
        if (member != null && scored)
        {
            member.Record48 += update.Value;
            member.Record52++;
        }
        else if (member != null)
            member.Record56++;
        var (killer, killed) = scored ? (mine, other) : (other, mine);
        return LobbyText.Format(format ?? "[%s]killed [%s]or [%s]'s belonging.", killer, killed, killed);
    }
}

public static partial class GuildWarRules
{
    /// <summary>Orders of the members.</summary>
    public const int SortName = 0, SortRank = 1, SortPoints = 2, SortKept = 3;

    /// <summary>Ranks by points; those with as many share one, and none is left out after them.</summary>
    public static void Rank(IEnumerable<GuildMember>? members, Dictionary<uint, int> ranks)
    {
        ArgumentNullException.ThrowIfNull(ranks);
        ranks.Clear();
        var (rank, points) = (0, 0u);
        foreach (var member in (members ?? []).OrderByDescending(member => member.Record48))
        {
            if (rank == 0 || member.Record48 != points)
                (rank, points) = (rank + 1, member.Record48);
            ranks[member.Id] = rank;
        }
    }

    public static List<GuildMember> Contribution(IEnumerable<GuildMember>? members, IReadOnlyDictionary<uint, int>? ranks, int sort)
    {
        var byId = (members ?? []).DistinctBy(member => member.Id).OrderBy(member => member.Id);
        return sort switch
        {
            SortName => [.. byId.DistinctBy(member => member.Name).OrderBy(member => member.Name, StringComparer.Ordinal)],
            SortRank => [.. byId.OrderBy(member => RankOf(ranks, member))],
            SortPoints => [.. byId.OrderByDescending(member => member.Record48).ThenByDescending(member => member.Id)],
            _ => [.. byId],
        };
    }

    public static int RankOf(IReadOnlyDictionary<uint, int>? ranks, GuildMember member) => ranks?.GetValueOrDefault(member.Id) ?? 0;
}
