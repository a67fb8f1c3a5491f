using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Blessings that tie two people: one bears it, and the other sees among his own to whom he gave it, and can take it back.</summary>
sealed class Bonds(Village village, Fights fights, Neighbour neighbour)
{
    /// <summary>So many may one give at once, and how long each stays. Bonds hold a little longer than the game files say.</summary>
    public const int Most = 2, Seconds = 60, MoreSeconds = 5;

    /// <summary>What the giver sees among his own is another buff than the bearer's, with a number of its own.</summary>
    const uint Givers = 0x40000000;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(2);

    readonly List<(PracticeCharacter Giver, PracticeCharacter Bearer, uint Token)> all = [];

    public void Tie(ServerClient client, PracticeCharacter giver, PracticeCharacter bearer)
    {
        const uint skill = Names.Skills.Bond, more = MoreSeconds * 1000;

        foreach (var old in all.Where(bond => bond.Giver == giver && bond.Bearer == bearer).Concat(all.Where(bond => bond.Giver == giver).SkipLast(Most - 1)).ToArray())
            End(old.Token);
        var token = fights.NewCast();
        all.Add((giver, bearer, token));
        bearer.Blessings[skill] = (token, ServerTime.UtcNow.AddSeconds(Seconds + MoreSeconds));
        var begins = Notices.Of(BuffProtocol.Added, bearer);
        begins.WriteUInt32Array<uint>([skill, token]);
        begins.WriteUInt8(0); // he didn't give it to himself
        begins.WriteUInt32(more);
        village.Tell(bearer, begins);
        fights.FeelBlessings(bearer);
        village.ClientOf(giver)?.Send(Follows(skill, token | Givers, bearer, bearer.Name, more));
        village.After(TimeSpan.FromSeconds(Seconds + MoreSeconds), () => End(token));
        // The neighbour is kind, too.
        if (bearer == neighbour.Person && !neighbour.Refuses)
            village.After(Thinks, client, () => Favour(bearer, giver));
    }

    /// <summary>Somebody returns a kindness: no bond, but one sees from whom it comes.</summary>
    public void Favour(PracticeCharacter giver, PracticeCharacter bearer)
    {
        if (bearer.Blessings.Remove(Names.Skills.Favour, out var old))
            village.Tell(bearer, Ended(old.Token));
        var token = fights.NewCast();
        bearer.Blessings[Names.Skills.Favour] = (token, ServerTime.UtcNow.AddSeconds(Seconds));
        var begins = Notices.Of(BuffProtocol.Added, bearer);
        begins.WriteUInt32Array<uint>([Names.Skills.Favour, token, giver.Id]);
        village.Tell(bearer, begins);
        fights.FeelBlessings(bearer);
        village.After(TimeSpan.FromSeconds(Seconds), () =>
        {
            if (bearer.Blessings.GetValueOrDefault(Names.Skills.Favour).Token != token)
                return;
            bearer.Blessings.Remove(Names.Skills.Favour);
            village.Tell(bearer, Ended(token));
            fights.FeelBlessings(bearer);
        });
    }

    /// <param name="token">The giver's or the bearer's.</param>
    public void End(uint token)
    {
        token &= ~Givers;
        if (all.FindIndex(bond => bond.Token == token) is not (>= 0 and var i))
            return;
        var (giver, bearer, _) = all[i];
        all.RemoveAt(i);
        if (bearer.Blessings.GetValueOrDefault(Names.Skills.Bond).Token == token)
            bearer.Blessings.Remove(Names.Skills.Bond);
        village.Tell(bearer, Ended(token));
        fights.FeelBlessings(bearer);
        village.ClientOf(giver)?.Send(Ended(token | Givers));
    }

    /// <summary>Tells somebody what his skill holds on to.</summary>
    /// <param name="moreMs">Null for skills that always last the same time.</param>
    public static Packet Follows(uint skill, uint token, Inhabitant what, string name, uint? moreMs = null)
    {
        var follows = new Packet(BuffProtocol.Traced);
        follows.WriteUInt32Array<uint>([skill, token, what.Id]);
        follows.WriteAscii(name);
        if (moreMs is { } ms)
            follows.WriteUInt32(ms);
        return follows;
    }

    public static Packet Ended(uint token)
    {
        var ended = new Packet(BuffProtocol.Removed);
        ended.WriteUInt8(1);
        ended.WriteUInt32(token);
        return ended;
    }
}
