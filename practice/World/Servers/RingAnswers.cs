using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The ring south of the village. Whoever is down for a fight is fetched in a moment and fights for the herons, beside his party
/// and those whom he chose of his guild; as many otters stand against them. Whoever falls is soon back in his camp. When the horn
/// sounds again, all capes come off, and everybody goes home.
/// </summary>
sealed class RingAnswers(Village village, Fights fights, GuildAnswers guilds, PartyAnswers parties, EnterAnswers enter)
{
    const byte Joins = 1, Entered = 4, Ended = 5, Started = 8, Finished = 9, News = 255;
    const byte Registration = 0, Cancelled = 2, RegisteredAlready = 2, Points = 64, Ranks = 65, EndsSoon = 241;
    const int OffersPoints = 0x20, IsRegistered = 0x8000;
    const byte Herons = 1, Otters = 3;

    const uint PointsForBlow = 1, PointsForFall = 5, SkillExp = 120;

    /// <summary>Part of somebody's health that the blow of another villager takes, and how many of the player's blows an otter bears.</summary>
    const float Wound = 0.05f, Bears = 7;

    /// <summary>Units that a foe seems farther away for each who fights him already.</summary>
    const float Crowded = 40;

    /// <summary>Units between two of one side who strike the same foe. Farther apart they would walk round him for ever.</summary>
    const float Width = 7;

    static readonly TimeSpan untilFetched = TimeSpan.FromSeconds(3), untilStart = TimeSpan.FromSeconds(3), lasts = TimeSpan.FromMinutes(3),
        untilCamp = TimeSpan.FromSeconds(5), untilHome = TimeSpan.FromSeconds(10);

    readonly Dictionary<PracticeCharacter, Fight> games = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(NpcTravelProtocol.ArenaRequest, Serve);
        fights.Struck += Count;
    }

    /// <summary>What the herald has for somebody: a kind of fight with its rules, or his way out of it.</summary>
    public int OfferTo(PracticeCharacter who) => games.ContainsKey(who) ? IsRegistered
        : OffersPoints | (guilds.GuildOf(who) != null ? NpcTravelProtocol.ArenaGuild : NpcTravelProtocol.ArenaRandom);

    /// <summary>Somebody came into the ring: his fight begins.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (games.GetValueOrDefault(who) is not { IsOn: true, Ends: null } fight)
            return;
        village.After(untilStart, client, () =>
        {
            if (games.GetValueOrDefault(who) != fight || fight.Ends != null)
                return;
            fight.Ends = ServerTime.UtcNow + lasts;
            Send(client, [Started], (uint)lasts.TotalMilliseconds);
            client.Send(Notices.Announces("Strike the otters under the blue flags! Each blow that lands counts a point, and a fall five."));
        });
    }

    /// <summary>He is taken elsewhere, and his fight is over.</summary>
    public void Leave(ServerClient client, PracticeCharacter who)
    {
        if (games.GetValueOrDefault(who) is not { IsOn: true } fight)
            return;
        Disperse(who, fight);
        client.Send(NoticeProtocol.ArenaUpdate, Ended, 0);
    }

    /// <summary>Whoever fell is back in his camp in a moment, without having to ask.</summary>
    public bool Rise(PracticeCharacter who) => games.GetValueOrDefault(who) is { IsOn: true };

    /// <summary>A moment passes in the ring.</summary>
    public void Live()
    {
        foreach (var (who, fight) in games.ToArray())
            if (!village.Knows(who))
            {
                Disperse(who, fight);
                who.Walk.Leap(fight.Home);
            }
            else if (fight.Ends is { } ends)
                if (ServerTime.UtcNow < ends)
                    foreach (var fighter in fight.Fighters)
                        Act(fight, fighter);
                else if (village.ClientOf(who) is { } client) // else he is on his way
                    if (!fight.IsDecided)
                        Decide(client, who, fight);
                    else if (ServerTime.UtcNow >= ends + untilHome)
                        enter.Send(client, who, fight.Home);
    }

    void Serve(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.ReadUInt8() != Joins)
        {
            if (games.TryGetValue(who, out var known) && !known.IsOn && games.Remove(who))
                client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Cancelled, known.Kind);
            return;
        }
        var fight = new Fight(request.ReadUInt8(), request.ReadUInt8(), who.Walk.Place);
        while (request.RemainingRead() >= sizeof(uint))
            fight.Chosen.Add(request.ReadUInt32());
        if (!games.TryAdd(who, fight))
        {
            client.Send(NoticeProtocol.ArenaUpdate, News, RegisteredAlready);
            return;
        }
        client.Send(NoticeProtocol.ArenaUpdate, News, Registration, Joins, fight.Kind);
        if (guilds.GuildOf(who)?.Members.Where(member => fight.Chosen.Contains(member.Id) && village.Find(member.Name) == null).Select(static member => member.Name).ToArray() is { Length: > 0 } away)
            client.Send(Notices.Announces($"Not in the game now, and so not in the fight: {string.Join(", ", away)}."));
        Fetch(client, who, fight);
    }

    void Fetch(ServerClient client, PracticeCharacter who, Fight fight) => village.After(untilFetched, client, () =>
    {
        if (fight.IsOn || games.GetValueOrDefault(who) != fight)
            return; // he thought better of it
        client.Send(NoticeProtocol.ArenaUpdate, Entered, fight.Kind, fight.Rule);
        enter.Send(client, who, Camp(Herons, 0));
        Gather(who, fight);
    });

    /// <summary>Both sides stand in the ring, each under its flag.</summary>
    void Gather(PracticeCharacter who, Fight fight)
    {
        fight.IsOn = true;
        Enlist(who, Herons);
        if (guilds.GuildOf(who) is { } guild)
            foreach (var member in guild.Members.Where(member => fight.Chosen.Contains(member.Id) && member.Name != who.Name))
            {
                // Others aren't in the game, fight already or play themselves.
                if (village.Find(member.Name) is { InRing: false } mate && village.Holds(mate))
                    Enlist(mate, Herons);
            }
        foreach (var mate in parties.Of(who)?.Members.ToArray() ?? [])
            if (mate is { InRing: false, IsDead: false } && village.Holds(mate) && fight.Fighters.Count < Names.People.Otters.Length)
                Enlist(mate, Herons);
        if (guilds.GuildOf(who) == null)
            foreach (var name in Names.People.Fighters.Skip(fight.Fighters.Count - 1))
                Enlist(Stranger(name, Names.Objects.ManEast, who.Level, null), Herons);

        var (least, most) = Prowess.Of(who).Attack;
        foreach (var (i, name) in Names.People.Otters.Take(fight.Fighters.Count).Index())
        {
            var isMan = i % 2 == 0;
            var otter = Stranger(name, isMan ? Names.Objects.ManEast : Names.Objects.WomanEast, who.Level, (GuildWarAnswers.EnemyId, Names.People.HostileGuild),
                Wardrobe.Of("EAST_QUILT").FirstItem(woman: !isMan));
            otter.Strength = (ushort)Math.Max(Growth.BeginnersPoints, (least + most) / 2f * Bears / 10);
            Enlist(otter, Otters);
        }
        village.Look();

        void Enlist(PracticeCharacter one, byte side)
        {
            var fighter = new Fighter(one, side, fight.Fighters.Count(other => other.Side == side), village.Holds(one) ? one.Walk.Place : null, one.Sits);
            fight.Fighters.Add(fighter);
            (one.InRing, one.Cape, one.Sits, one.Health) = (true, side, false, one.MostHealth);
            fighter.Health = one.Health;
            if (one == who)
                return;
            // Whoever sees him go sees him leave the village, not run through it.
            village.Remove(one);
            village.Look();
            one.Walk.Leap(Camp(side, fighter.Number));
            one.Walk.LookAt(Camp(side == Herons ? Otters : Herons, fighter.Number));
            village.Add(one);
        }
    }

    /// <param name="clothes">The first of three pieces; 0 for what all wear.</param>
    PracticeCharacter Stranger(string name, uint body, byte level, (uint, string)? guild, uint clothes = 0)
    {
        var plain = Names.Objects.WithoutFace(body);
        var west = plain is Names.Objects.ManWest or Names.Objects.WomanWest;
        return new(village.NewId(), name, body)
        {
            Level = level, Guild = guild,
            Worn = PracticeCharacter.Dressed(clothes != 0 ? clothes : Names.Objects.ClothesOf(west, plain is Names.Objects.WomanEast or Names.Objects.WomanWest), west ? Names.Objects.WestSword : Names.Objects.Sword),
            Walk = new(0, 0),
        };
    }

    /// <summary>The capes come off, and all but the player are where they were before.</summary>
    void Disperse(PracticeCharacter who, Fight fight)
    {
        games.Remove(who);
        foreach (var fighter in fight.Fighters)
        {
            var one = fighter.Who;
            TakeOffCape(one);
            (one.InRing, one.Health, one.Sits) = (false, one.MostHealth, fighter.Sat);
            if (one == who || !village.Holds(one))
                continue;
            village.Remove(one);
            village.Look();
            if (fighter.Home is not { } home)
                continue;
            one.Walk.Leap(home);
            village.Add(one);
        }
        village.Look();
    }

    void TakeOffCape(PracticeCharacter one)
    {
        if (one.Cape != 0)
            DuelAnswers.PutOn(village, one, 0);
    }

    void Act(Fight fight, Fighter fighter)
    {
        var (one, now) = (fighter.Who, ServerTime.UtcNow);
        if (one.IsDead)
        {
            fighter.Foe = null;
            if (now >= fighter.Rises)
                BackToCamp(fighter);
            return;
        }
        if (village.ClientOf(one) != null || !village.Holds(one))
            return; // he fights for himself
        if (fighter.Foe is not { Who.IsDead: false })
            fighter.Foe = fight.Fighters.Where(other => other.Side != fighter.Side && !other.Who.IsDead && village.Knows(other.Who))
                .MinBy(other => Walk.Distance(one.Walk.Place, other.Who.Walk.Place) + Crowded * fight.Fighters.Count(each => each.Foe == other));
        if (fighter.Foe is not { } foe)
            return;
        // Nobody finds anybody in a heap.
        var comrades = fight.Fighters.TakeWhile(other => other != fighter).Where(other => other.Side == fighter.Side && !other.Who.IsDead).Select(static other => other.Who);
        if (!village.MakesRoom(one, comrades, Width))
            fights.Fight(one, foe.Who, Wound * foe.Who.MostHealth);
    }

    void BackToCamp(Fighter fighter)
    {
        var one = fighter.Who;
        (one.Health, one.Sits, fighter.Health) = (one.MostHealth, false, one.MostHealth);
        one.Walk.Leap(Camp(fighter.Side, fighter.Number));
        village.Tell(one, Notices.Health(one));
        village.Tell(one, Notices.Life(one, dead: false));
        village.Tell(one, Notices.Stops(one));
        village.ClientOf(one)?.Send(CombatProtocol.ActionAnswer, ActionAnswers.ActionEnded, ActionAnswers.Idle);
    }

    /// <summary>A blow that lands counts for whoever struck it.</summary>
    void Count(PracticeCharacter by, PracticeCharacter victim)
    {
        if (!by.InRing || !victim.InRing)
            return;
        foreach (var (who, fight) in games)
            if (fight.Find(by) is { } striker && fight.Find(victim) is { } struck)
            {
                var landed = victim.Health < struck.Health;
                struck.Health = victim.Health;
                if (fight.Ends == null || fight.IsDecided || !landed)
                    return;
                striker.Points += PointsForBlow + (victim.IsDead ? PointsForFall : 0);
                if (victim.IsDead)
                    struck.Rises = ServerTime.UtcNow + untilCamp;
                if (village.ClientOf(who) is not { } client)
                    return;
                if (victim.IsDead && striker.Side == Herons)
                {
                    const uint warPoints = 20;

                    Send(client, [News, Points], PointsForFall);
                    if (guilds.GuildOf(who) is { } guild && guild.Find(by.Name) is { } member)
                        GuildWarAnswers.Score(guilds, guild, member, victim.Name, warPoints);
                }
                client.Send(Standing(fight));
                return;
            }
    }

    /// <summary>The scores of both sides, and the best.</summary>
    static Packet Standing(Fight fight)
    {
        var ranks = new Packet(NoticeProtocol.ArenaUpdate);
        ranks.WriteUInt8Array([News, Ranks]);
        ranks.WriteUInt32(fight.PointsOf(Otters));
        ranks.WriteUInt32(fight.PointsOf(Herons));
        List<Fighter> best = [.. fight.Fighters.Where(static fighter => fighter.Points > 0).OrderByDescending(static fighter => fighter.Points).Take(ArenaState.RankRows)];
        ranks.WriteUInt8(best.Count);
        foreach (var fighter in best)
        {
            ranks.WriteUInt8(fighter.Side == Herons ? ArenaRankRow.DragonTeam : (byte)0);
            ranks.WriteAscii(fighter.Who.Name);
            ranks.WriteUInt32(fighter.Points);
        }
        return ranks;
    }

    void Decide(ServerClient client, PracticeCharacter who, Fight fight)
    {
        fight.IsDecided = true;
        foreach (var fighter in fight.Fighters)
        {
            TakeOffCape(fighter.Who);
            if (fighter.Who.IsDead)
                BackToCamp(fighter);
        }
        var (ours, theirs) = (fight.PointsOf(Herons), fight.PointsOf(Otters));
        var (result, coins) = ours > theirs ? (ArenaState.ResultWin, (byte)3) : ours < theirs ? (ArenaState.ResultLose, (byte)1) : (ArenaState.ResultDraw, (byte)2);
        BagAnswers.Give(client, who, new(Names.Objects.RingCoin, coins));
        fights.Learn(who, who, 0, SkillExp);
        Send(client, [Finished, 0, result, coins], SkillExp);
        client.Send(NoticeProtocol.ArenaUpdate, News, EndsSoon);
    }

    /// <summary>Both sides stand in rows that face each other.</summary>
    static Position Camp(byte side, int number)
    {
        const float middle = 1040, apart = 18;
        const int row = 6;

        var aside = (number % row + 1) / 2 * (number % 2 == 0 ? apart : -apart);
        var back = number / row * apart;
        return Walk.OnLand(middle + aside, side == Herons ? -640 + back : -760 - back);
    }

    static void Send(ServerClient client, ReadOnlySpan<byte> head, uint value)
    {
        var packet = new Packet(NoticeProtocol.ArenaUpdate);
        packet.WriteUInt8Array(head);
        packet.WriteUInt32(value);
        client.Send(packet);
    }

    sealed record Fight(byte Kind, byte Rule, Position Home)
    {
        public List<Fighter> Fighters { get; } = [];

        /// <summary>Members of his guild.</summary>
        public HashSet<uint> Chosen { get; } = [];

        /// <summary>He is on his way to the ring, or there.</summary>
        public bool IsOn { get; set; }

        /// <summary>When the horn sounds again; null until it has sounded.</summary>
        public DateTime? Ends { get; set; }
        public bool IsDecided { get; set; }

        public Fighter? Find(PracticeCharacter who) => Fighters.Find(fighter => fighter.Who == who);
        public uint PointsOf(byte side) => (uint)Fighters.Where(fighter => fighter.Side == side).Sum(static fighter => fighter.Points);
    }

    /// <param name="number">His place in his side's camp.</param>
    /// <param name="home">Where he was in the village; null for those who are only here to fight.</param>
    sealed class Fighter(PracticeCharacter who, byte side, int number, Position? home, bool sat)
    {
        public PracticeCharacter Who => who;
        public byte Side => side;
        public int Number => number;
        public Position? Home => home;
        public bool Sat => sat;

        /// <summary>What he had left after the last blow.</summary>
        public uint Health { get; set; }
        public uint Points { get; set; }
        public Fighter? Foe { get; set; }

        /// <summary>When he is back in his camp after a fall.</summary>
        public DateTime Rises { get; set; }
    }
}
