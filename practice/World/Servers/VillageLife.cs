using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Those who live in the world, and their days: people stroll, sit and talk, beasts keep to the woods.</summary>
sealed class VillageLife(Village village, ServerSwitches switches) : ISubject
{
    const ushort North = 0x3FFF, South = 0xBFFF, East = 0, West = 0x7FFF;

    static readonly Vector2[][] Strolls =
    [
        [new(985, 1010), new(985, 1160), new(960, 1360), new(960, 1640)],
        [new(1020, 960), new(1030, 1060), new(905, 1000)],
        [new(850, 1015), new(700, 1085), new(520, 1100)],
        [new(1050, 1060), new(1200, 1105), new(1430, 1082)],
    ];

    /// <summary>Over the bridge and back.</summary>
    static readonly Vector2[] Rides = [new(930, 1230), new(960, 1400), new(960, 1650), new(880, 1700)];

    /// <summary>So long after a blow nobody strolls.</summary>
    static readonly TimeSpan fightsOn = TimeSpan.FromSeconds(6);

    readonly Random random = new(7);
    readonly PriorityQueue<Func<double>, double> plans = new();

    void Begin()
    {
        Settle(new Creature(village.NewId(), Names.Objects.Smith) { Walk = new(830, 1000), Offers = [Creature.Store, Creature.Talks, Creature.Repairs, Creature.Unlearns] }, East);
        // Whoever comes to the square for the first time looks at her, and she has something for him to do.
        Settle(new Creature(village.NewId(), Names.Objects.Innkeeper) { Walk = new(1010, 910), Offers = [Creature.Store, Creature.Talks, Creature.Storage, Creature.Guilds, Creature.Summons, Creature.Market] }, North);
        Settle(new Creature(village.NewId(), Names.Objects.Horse) { Walk = new(1060, 1100) }, West);
        Settle(new Creature(village.NewId(), Names.Objects.Trader) { Walk = new(1090, 1000), Offers = [Creature.Store, Creature.Caravans] }, West);
        Settle(new Creature(village.NewId(), Names.Objects.Steward) { Walk = new(FortressTables.Before.X - 55, FortressTables.Before.Y), Offers = [FortressNpc.ModeManager, FortressNpc.ModeOfficial, FortressNpc.ModeBattleAide] }, South);
        Settle(new Creature(village.NewId(), Names.Objects.Armourer) { Walk = new(FortressTables.Before.X + 55, FortressTables.Before.Y), Offers = [FortressNpc.ModeSmith, FortressNpc.ModeTrainer] }, South);
        Settle(new Creature(village.NewId(), Names.Objects.Warden) { Walk = new(850, 880), Offers = [Creature.Talks, Creature.Hunters, AvatarMagicProtocol.NpcAction] }, East);
        Settle(new Creature(village.NewId(), Names.Objects.Juggler) { Walk = new(890, 1105), Offers = [GachaProtocol.NpcAction, Creature.ChangesCards, .. switches.Pack ? [EventRegisterPackets.NpcMode] : Array.Empty<byte>()] }, East);
        Settle(new Creature(village.NewId(), Names.Objects.Herald) { Walk = new(MapTables.HeraldAt.X, MapTables.HeraldAt.Y), Offers = [NpcProtocol.ModeArena] }, West);
        Settle(new Creature(village.NewId(), Names.Objects.HillTrader) { Walk = new(4770, 1000), Offers = [Creature.Store, Creature.Caravans, Creature.Stable] }, East);
        var lampkeeper = new Creature(village.NewId(), Names.Objects.Lampkeeper) { Offers = [FortressNpc.ModeDungeonTeleport, Creature.ShowsOut] };
        lampkeeper.Walk.Leap(Walk.InCellar(Cellar.Upstairs + new Vector3(75, 0, -10)));
        Settle(lampkeeper, South);
        foreach (var arrival in new[] { Cellar.Upstairs, Cellar.Downstairs })
        {
            var wayOut = new DeepDoor(village.NewId(), owner: null, leadsOut: true);
            wayOut.Walk.Leap(Walk.InCellar(arrival + new Vector3(-50, 0, 0)));
            Settle(wayOut, South);
        }
        Settle(new DeepDoor(village.NewId(), owner: null) { Walk = new(Vale.HatchAt.X, Vale.HatchAt.Y) }, South);
        Settle(new Gate(village.NewId(), Names.Objects.Gate) { Walk = new(Names.Gates.VillageStands.X, Names.Gates.VillageStands.Y) }, South);
        Settle(new Gate(village.NewId(), Names.Objects.HillGate) { Walk = new(Names.Gates.HillStands.X, Names.Gates.HillStands.Y) }, South);
        foreach (var (zone, body) in EventZones.All.Zip([Names.Objects.GardenGate, Names.Objects.PenGate]))
            Settle(new ZoneGate(village.NewId(), body, zone) { Walk = new(zone.At.X, zone.At.Y) }, South);

        for (var i = 0; i < Strolls.Length; i++)
        {
            var stroller = Person(Names.People.Strollers[i], Strolls[i][0], i);
            // The guild that holds the fortress has people in the village.
            if (i % 2 == 1)
                stroller.Guild = (GuildWarAnswers.EnemyId, Names.People.HostileGuild);
            Plan(Stroll(stroller, Strolls[i]));
        }
        Person(Names.People.Talkers[0], new(838, 1078), 4).Sits = true;
        Person(Names.People.Talkers[1], new(838, 1092), 5).Sits = true;

        var rider = Person(Names.People.Rider, Rides[0], 6);
        var mare = new Mount(village.NewId(), rider) { Walk = new(Rides[0].X, Rides[0].Y) { Runs = false, WalkSpeed = 24 } };
        rider.Rides = mare;
        Settle(mare, South);
        Plan(Stroll(mare, Rides));

        foreach (var (kind, home) in Bestiary.Homes)
            Beast(kind, home, kind == Names.Objects.BoarKing ? MonsterRarity.Unique : MonsterRarity.Normal);

        Beast(Names.Objects.StoutWolf, Vale.WestMeadow, reach: 20);
        foreach (var aside in new Vector2[] { new(-120, 60), new(-60, -130), new(90, -110), new(40, 150) })
            Beast(Names.Objects.ShoreWolf, Vale.Isle + aside, reach: 40);
        // They leave the way from the door to the stairs free.
        foreach (var (kind, arrival) in new[] { (Names.Objects.PaleWolf, Cellar.Upstairs), (Names.Objects.DeepBoar, Cellar.Downstairs) })
            foreach (var aside in new Vector3[] { new(-85, 0, 90), new(85, 0, 70), new(90, 0, 150) })
                Beast(kind, new(arrival.X + aside.X, arrival.Z + aside.Z), reach: 18, floor: arrival.Y);
        // As far from the lower door as one can be.
        Beast(Names.Objects.Digger, new(Cellar.Downstairs.X - 40, Cellar.Downstairs.Z + 160), MonsterRarity.Unique2, reach: 8, floor: Cellar.Downstairs.Y);
        for (var i = 0; i < switches.Wolves; i++)
            Beast(Names.Objects.Wolf, new(945 + 45 * i, 955), reach: 12);
        if (switches.King)
            Beast(Names.Objects.BoarKing, new(990, 950), MonsterRarity.Unique, reach: 12);

        Lay(new(Names.Objects.Gold, 120), 920, 960);
        Lay(new(Names.Objects.Potion), 1000, 950);
        Lay(new(Names.Objects.Sword, Plus: 3), 980, 1040);

        for (var i = 0; i < switches.Crowd; i++)
            Visitor(i);
    }

    static double Now => ServerTime.Seconds;

    /// <summary>Everybody whose time has come does the next thing. All begins when somebody first comes.</summary>
    public void Live()
    {
        if (plans.Count == 0)
            Begin();
        while (plans.TryPeek(out var act, out var due) && due <= Now)
        {
            plans.Dequeue();
            var pause = act();
            plans.Enqueue(act, Now + pause);
        }
    }

    // A plan gives the seconds until its next step.
    void Plan(Func<double> act) => plans.Enqueue(act, Now + random.NextDouble() * 4);

    void Settle(Inhabitant one, ushort angle)
    {
        one.Walk.Turn(angle);
        village.Add(one);
    }

    PracticeCharacter Person(string name, Vector2 at, int look)
    {
        var person = Dress(village.NewId(), name, at, look);
        Settle(person, South);
        return person;
    }

    /// <param name="look">Each gives another body and clothes.</param>
    public static PracticeCharacter Dress(uint id, string name, Vector2 at, int look, uint? record = null)
    {
        var (woman, west) = (look % 2 == 1, look % 4 >= 2);
        var body = west ? woman ? Names.Objects.WomanWest : Names.Objects.ManWest : woman ? Names.Objects.WomanEast : Names.Objects.ManEast;
        var weapon = west ? Names.Objects.WestStaff : look % 3 == 0 ? Names.Objects.Bow : Names.Objects.Sword;
        return new(id, name, Names.Objects.Figure(body, look / 2 % Names.Objects.Figures))
        {
            Level = look switch { 0 => 52, 1 => 44, _ => (byte)(look * 7) },
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west, woman, west ? look / 4 % 3 : 0), weapon),
            Walk = new(at.X, at.Y) { Runs = false },
            Record = record ?? id,
        };
    }

    /// <summary>One that was slain has a successor after a while: a king's is news, so it takes its time.</summary>
    /// <param name="floor">In the cellar, how high it lies.</param>
    void Beast(uint kind, Vector2 home, byte rarity = MonsterRarity.Normal, float reach = 90, float? floor = null)
    {
        const double busy = 2;

        double reborn = rarity == MonsterRarity.Unique ? 300 : 25;

        var (beast, isMourned) = (Born(), false);
        var roam = Roam(beast, home, reach, pause: 9);
        Plan(() =>
        {
            if (!beast.IsDead)
                return beast.Foe != null ? busy : roam();
            isMourned = !isMourned;
            if (isMourned)
                return reborn;
            beast = Born();
            roam = Roam(beast, home, reach, pause: 9);
            return busy;
        });

        Creature Born()
        {
            var born = new Creature(village.NewId(), kind)
            {
                Health = Bestiary.Of(kind).Health, Rarity = rarity, Walk = new(home.X, home.Y) { Runs = false, WalkSpeed = 12, RunSpeed = 55 },
            };
            if (floor is { } height)
                born.Walk.Leap(Walk.InCellar(new(home.X, height, home.Y)));
            Settle(born, South);
            return born;
        }
    }

    void Lay(Goods goods, float x, float z) => village.Add(new Drop(village.NewId(), goods) { Walk = new(x, z) });

    // They stand in rings around the square; every third is a beast.
    void Visitor(int number)
    {
        var (sin, cos) = MathF.SinCos(number * 2.4f);
        var home = new Vector2(960, 1000) + new Vector2(sin, cos) * (60 + 14 * MathF.Sqrt(number));
        if (number % 3 == 2)
            Beast(number % 2 == 0 ? Names.Objects.Wolf : Names.Objects.Boar, home);
        else
        {
            var person = Person($"Visitor{number + 1}", home, number);
            if (switches.AllMove)
                Plan(Roam(person, home, reach: 60, pause: 0));
        }
    }

    Func<double> Stroll(Inhabitant who, Vector2[] way)
    {
        var (next, step) = (0, 1);
        return () =>
        {
            if (next + step < 0 || next + step >= way.Length)
                step = -step;
            next += step;
            Go(who, Beside(who, way[next]));
            return who.Walk.TimeLeft.TotalSeconds + Pause(next == 0 || next == way.Length - 1 ? 8 : 1);
        };
    }

    /// <summary>There, or a step aside where somebody else stands: two in one place look like one with two heads.</summary>
    Vector2 Beside(Inhabitant who, Vector2 at)
    {
        const int ways = 6;
        const float step = 14;

        for (var i = 0; i <= ways; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / ways);
            var free = i == 0 ? at : at + step * new Vector2(sin, cos);
            if (!village.IsTaken(Walk.OnLand(free.X, free.Y), who))
                return free;
        }
        return at;
    }

    Func<double> Roam(Inhabitant who, Vector2 home, float reach, double pause) => () =>
    {
        const int tries = 8;

        var to = Spot();
        for (var i = 0; i < tries && Walk.IsSteep(to); i++)
            to = Spot();
        Go(who, to);
        return who.Walk.TimeLeft.TotalSeconds + Pause(pause);

        Vector2 Spot() => home + new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2 * reach;
    };

    void Go(Inhabitant who, Vector2 to)
    {
        if (who is PracticeCharacter one && (one.InRing || one.IsDead || ServerTime.UtcNow - one.FoughtAt < fightsOn))
            return;
        if (who is PracticeCharacter { Walk.Runs: true })
        {
            who.Walk.Runs = false;
            village.Tell(who, Notices.Motion(who, MotionRules.MotionWalk));
        }
        who.Walk.To(Walk.OnLand(to.X, to.Y));
        if (who.Walk.Goal is { } goal)
            village.TellWay(who, goal);
    }

    double Pause(double about) => switches.AllMove ? 0.1 : about * (0.5 + random.NextDouble());
}
