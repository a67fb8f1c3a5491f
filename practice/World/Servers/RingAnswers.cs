using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The ring south of the village. Whoever is down for a fight is fetched in a moment and stands with the herons, who win
/// by a little. Then all go home.
/// </summary>
sealed class RingAnswers(Village village, GuildAnswers guilds, EnterAnswers enter)
{
    const byte Joins = 1, Entered = 4, Ended = 5, Started = 8, Finished = 9, News = 255;
    const byte Registration = 0, Cancelled = 2, RegisteredAlready = 2, Points = 64, Ranks = 65, EndsSoon = 241;
    const int OffersAll = 0x60, IsRegistered = 0x8000, Turns = 4;
    const byte Coins = 3;
    const uint SkillExp = 120;

    static readonly TimeSpan untilFetched = TimeSpan.FromSeconds(2), untilStart = TimeSpan.FromSeconds(1.5), turn = TimeSpan.FromSeconds(1.5), untilHome = TimeSpan.FromSeconds(10);

    static readonly string[] others = [Names.People.Strollers[0], Names.People.Strollers[1], Names.People.Talkers[0], Names.People.Talkers[1]];

    readonly Dictionary<PracticeCharacter, Fight> fights = [];

    public void AddTo(PacketServer server) => server.OnPlayer(NpcTravelProtocol.ArenaRequest, Serve);

    /// <summary>What the herald has for somebody: a kind of fight with its rules, or his way out of it.</summary>
    public int OfferTo(PracticeCharacter who) => fights.ContainsKey(who) ? IsRegistered
        : OffersAll | (guilds.GuildOf(who) != null ? NpcTravelProtocol.ArenaGuild : NpcTravelProtocol.ArenaRandom);

    /// <summary>Somebody came somewhere: his fight begins in the ring, and is over for him elsewhere.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (!fights.TryGetValue(who, out var fight) || !fight.Called)
            return;
        if (who.Walk.Place.Region != Names.Regions.Ring)
        {
            fights.Remove(who);
            client.Send(NoticeProtocol.ArenaUpdate, Ended, 0);
            return;
        }
        Later(untilStart, client, who, fight, () =>
        {
            Send(client, [Started], (uint)(Turns * turn).TotalMilliseconds);
            Later(turn, client, who, fight, () => TakeTurn(client, who, fight, 1));
        });
    }

    void Serve(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.ReadUInt8() != Joins)
        {
            if (fights.TryGetValue(who, out var known) && !known.Called && fights.Remove(who))
                client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Cancelled, known.Kind);
            return;
        }
        var fight = new Fight(request.ReadUInt8(), request.ReadUInt8(), who.Walk.Place);
        if (!fights.TryAdd(who, fight))
        {
            client.Send(NoticeProtocol.ArenaUpdate, News, RegisteredAlready);
            return;
        }
        client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Joins, fight.Kind);
        Later(untilFetched, client, who, fight, () =>
        {
            const float x = 1040, z = -640;
            fight.Called = true;
            client.Send(NoticeProtocol.ArenaUpdate, Entered, fight.Kind, fight.Rule);
            enter.Send(client, who, Walk.OnLand(x, z));
        });
    }

    void TakeTurn(ServerClient client, PracticeCharacter who, Fight fight, int now)
    {
        const uint aTurn = 4;

        Send(client, [News, Points], aTurn);
        // The otters are a little slower.
        List<(byte Team, string Name, uint Points)> best = [(1, who.Name, aTurn * (uint)now), .. others.Select((name, i) => ((byte)(1 + (i + 1) % 2), name, (uint)((4 - i) * now + i)))];
        best.Sort(static (a, b) => b.Points.CompareTo(a.Points));
        var ranks = new Packet(NoticeProtocol.ArenaUpdate);
        ranks.WriteUInt8Array([News, Ranks]);
        ranks.WriteUInt32((uint)best.Where(static each => each.Team != 1).Sum(static each => each.Points));
        ranks.WriteUInt32((uint)best.Where(static each => each.Team == 1).Sum(static each => each.Points));
        ranks.WriteUInt8(best.Count);
        foreach (var (team, name, points) in best)
        {
            ranks.WriteUInt8(team);
            ranks.WriteAscii(name);
            ranks.WriteUInt32(points);
        }
        client.Send(ranks);
        if (now < Turns)
        {
            Later(turn, client, who, fight, () => TakeTurn(client, who, fight, now + 1));
            return;
        }
        Send(client, [Finished, 0, ArenaState.ResultWin, Coins], SkillExp);
        client.Send(NoticeProtocol.ArenaUpdate, News, EndsSoon);
        Later(untilHome, client, who, fight, () =>
        {
            fights.Remove(who);
            client.Send(NoticeProtocol.ArenaUpdate, Ended, 0);
            enter.Send(client, who, fight.Home);
        });
    }

    /// <summary>Goes on with a fight, unless he has left it.</summary>
    void Later(TimeSpan delay, ServerClient client, PracticeCharacter who, Fight fight, Action act) => village.After(delay, client, () =>
    {
        if (fights.GetValueOrDefault(who) == fight)
            act();
    });

    static void Send(ServerClient client, ReadOnlySpan<byte> head, uint value)
    {
        var packet = new Packet(NoticeProtocol.ArenaUpdate);
        packet.WriteUInt8Array(head);
        packet.WriteUInt32(value);
        client.Send(packet);
    }

    sealed record Fight(byte Kind, byte Rule, Position Home)
    {
        /// <summary>He is on his way to the ring, or there.</summary>
        public bool Called { get; set; }
    }
}
