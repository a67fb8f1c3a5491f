/*
 * Runs a staged fight for each player who registers with the herald. Serve stores a game and has
 * him fetched after a delay, Welcome starts the fight once he has arrived, and TakeTurn calls
 * itself through Later until the last turn, then rewards him and sends him home. The dictionary of
 * games ties this together: each delayed step first checks that his game is still there, so taking
 * it out ends the whole chain. Leave and Live do so when he is moved elsewhere or is gone from the
 * village.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The ring south of the village. Whoever is down for a fight is fetched in a moment and stands with the herons, who win,
/// lose and draw in turn. Then all go home.
/// </summary>
sealed class RingAnswers(Village village, GuildAnswers guilds, EnterAnswers enter) : ISubject
{
    const byte Joins = 1, Entered = 4, Ended = 5, Started = 8, Finished = 9, News = 255;
    const byte Registration = 0, Cancelled = 2, RegisteredAlready = 2, Points = 64, Ranks = 65, EndsSoon = 241;
    const int OffersPoints = 0x20, IsRegistered = 0x8000, Turns = 4;
    const byte Coins = 3;
    const uint SkillExp = 120;

    static readonly TimeSpan untilFetched = TimeSpan.FromSeconds(3), untilStart = TimeSpan.FromSeconds(1.5), turn = TimeSpan.FromSeconds(2.5), untilHome = TimeSpan.FromSeconds(10);

    static readonly string[] others = [Names.People.Strollers[0], Names.People.Strollers[1], Names.People.Talkers[0], Names.People.Talkers[1]];

    static readonly byte[] results = [ArenaState.ResultWin, ArenaState.ResultLose, ArenaState.ResultDraw];

    /// <summary>
    /// Holds a game from registration until he leaves or cancels, hence one per player.
    /// </summary>
    readonly Dictionary<PracticeCharacter, Game> games = [];
    /// <summary>
    /// Fights finished so far, by all players together; it picks the next result.
    /// </summary>
    int ended;

    public void AddTo(PacketServer server) => server.OnPlayer(NpcTravelProtocol.ArenaRequest, Serve);

    /// <summary>What the herald has for somebody: a kind of fight with its rules, or his way out of it.</summary>
    public int OfferTo(PracticeCharacter who) => games.ContainsKey(who) ? IsRegistered
        : OffersPoints | (guilds.GuildOf(who) != null ? NpcTravelProtocol.ArenaGuild : NpcTravelProtocol.ArenaRandom);

    /// <summary>Somebody came into the ring: his fight begins.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // Arrivals elsewhere pass through here as well, and only a game that is on may start.
        if (games.GetValueOrDefault(who) is { IsOn: true } game)
            Later(untilStart, client, who, game, () =>
            {
                // Announces 4 turns of 2.5 seconds as 10000 milliseconds, which is just when the
                // fourth turn falls.
                Send(client, [Started], (uint)(Turns * turn).TotalMilliseconds);
                Later(turn, client, who, game, () => TakeTurn(client, who, game, 1));
            });
    }

    /// <summary>He is taken elsewhere, and his fight is over.</summary>
    public void Leave(ServerClient client, PracticeCharacter who)
    {
        // A game that is merely registered survives a move; only one that is on ends here.
        if (games.GetValueOrDefault(who) is { IsOn: true } && games.Remove(who))
            client.Send(NoticeProtocol.ArenaUpdate, Ended, 0);
    }

    /// <summary>Whoever has gone finds himself at home.</summary>
    public void Live()
    {
        // Works on a copy, since the loop removes entries. Those who were still waiting to be
        // fetched are covered too and return to where they registered.
        foreach (var (who, game) in games.Where(each => !village.Knows(each.Key)).ToArray())
        {
            games.Remove(who);
            who.Walk.Leap(game.Home);
        }
    }

    void Serve(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.ReadUInt8() != Joins)
        {
            // Cancelling works only until he is fetched. Removing the game also voids the fetching
            // that is already scheduled.
            if (games.TryGetValue(who, out var known) && !known.IsOn && games.Remove(who))
                client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Cancelled, known.Kind);
            return;
        }
        // His place at registration is kept as the way home. If he has a game already, TryAdd
        // leaves that one and its home untouched.
        var game = new Game(request.ReadUInt8(), request.ReadUInt8(), who.Walk.Place);
        if (!games.TryAdd(who, game))
        {
            client.Send(NoticeProtocol.ArenaUpdate, News, RegisteredAlready);
            return;
        }
        client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Joins, game.Kind);
        Later(untilFetched, client, who, game, () =>
        {
            client.Send(NoticeProtocol.ArenaUpdate, Entered, game.Kind, game.Rule);
            enter.Send(client, who, Walk.OnLand(1040, -640));
            // Set after he is sent off: Leave ignores a game that is not on, so a Leave during the
            // sending would not end this one.
            game.IsOn = true;
        });
    }

    void TakeTurn(ServerClient client, PracticeCharacter who, Game game, int now)
    {
        const uint aTurn = 5;

        Send(client, [News, Points], aTurn);
        // The otters are a little slower.
        List<(byte Team, string Name, uint Points)> best = [(ArenaRankRow.DragonTeam, who.Name, aTurn * (uint)now),
            .. others.Select((name, i) => (i % 2 == 0 ? (byte)0 : ArenaRankRow.DragonTeam, name, (uint)((4 - i) * now + i)))];
        // He gains 5 points a turn, the others 4, 3, 2 and 1 on top of a start of 0 to 3. Turn 1
        // gives 5 against 4 for each; turn 4 gives 20 against 16, 13, 10 and 7.
        best.Sort(static (a, b) => b.Points.CompareTo(a.Points));
        var ranks = new Packet(NoticeProtocol.ArenaUpdate);
        ranks.WriteUInt8Array([News, Ranks]);
        // With the teams alternating among the others, turn 4 gives 16 + 10 = 26 here and 20 + 13
        // + 7 = 40 for his own side.
        ranks.WriteUInt32(Sum(0));
        ranks.WriteUInt32(Sum(ArenaRankRow.DragonTeam));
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
            Later(turn, client, who, game, () => TakeTurn(client, who, game, now + 1));
            return;
        }
        BagAnswers.Give(client, who, new(Names.Objects.RingCoin, Coins));
        Lessons.Learn(village, who, who, 0, SkillExp);
        // The result goes round win, lose, draw and does not depend on the points; coins and
        // experience are the same for all three.
        Send(client, [Finished, 0, results[ended++ % results.Length], Coins], SkillExp);
        client.Send(NoticeProtocol.ArenaUpdate, News, EndsSoon);
        // The game stays in the dictionary meanwhile, because Later would otherwise drop this last
        // step and leave him in the ring.
        Later(untilHome, client, who, game, () => enter.Send(client, who, game.Home));

        uint Sum(byte side) => (uint)best.Where(each => each.Team == side).Sum(static each => each.Points);
    }

    /// <summary>Goes on with a fight, unless he has left it.</summary>
    void Later(TimeSpan delay, ServerClient client, PracticeCharacter who, Game game, Action act) => village.After(delay, client, () =>
    {
        // A removed game yields null here, which differs from any game, and the step is dropped.
        if (games.GetValueOrDefault(who) == game)
            act();
    });

    /// <summary>
    /// Writes the leading bytes and then one 32-bit value, the shape shared by the start, point and
    /// finish messages.
    /// </summary>
    static void Send(ServerClient client, ReadOnlySpan<byte> head, uint value)
    {
        var packet = new Packet(NoticeProtocol.ArenaUpdate);
        packet.WriteUInt8Array(head);
        packet.WriteUInt32(value);
        client.Send(packet);
    }

    sealed record Game(byte Kind, byte Rule, Position Home)
    {
        /// <summary>He is on his way to the ring, or there.</summary>
        public bool IsOn { get; set; }
    }
}
