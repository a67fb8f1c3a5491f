using KestravaSecurityApi;
using ZyrMobile.Formats;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Who and what stands in the world, and who sees it: all who play there, and those who live there anyway. Everybody
/// is told of what comes into sight, what he sees there doing, and what goes out of it.
/// </summary>
sealed class Village(PacketServer server) : INavZoneGate
{
    const uint FirstId = 5000;
    const int FewAtOnce = 1;

    readonly Dictionary<uint, Inhabitant> inhabitants = [];
    readonly Stack<uint> freed = [];
    HashSet<PracticeCharacter> playing = [];
    uint lastId = FirstId;

    /// <summary>Somebody is there to see it, or was a moment ago.</summary>
    public bool IsWatched => playing.Count > 0 || Players().Any();

    /// <summary>Whoever comes next gets the number that became free last: clients must not take him for his predecessor.</summary>
    public uint NewId() => freed.TryPop(out var id) ? id : ++lastId;

    /// <summary>Somebody took something that lay on the ground.</summary>
    public Action<PracticeCharacter, Goods>? PickedUp { get; set; }

    /// <summary>All who stand in the world by themselves.</summary>
    public IReadOnlyCollection<Inhabitant> All => inhabitants.Values;

    public void Add(Inhabitant one) => inhabitants[one.Id] = one;

    /// <summary>People keep their numbers, since they come back.</summary>
    public void Remove(Inhabitant one) => Remove(one, forGood: one is not PracticeCharacter);

    public void Remove(Inhabitant one, bool forGood)
    {
        if (Holds(one) && inhabitants.Remove(one.Id) && forGood)
            freed.Push(one.Id);
    }

    public bool Holds(Inhabitant one) => inhabitants.GetValueOrDefault(one.Id) == one;

    public Inhabitant? Find(uint id) => inhabitants.GetValueOrDefault(id) ?? Players().Select(static client => client.Character).FirstOrDefault(who => who!.Id == id);

    /// <summary>Those who live there and those who play.</summary>
    public IEnumerable<PracticeCharacter> People => inhabitants.Values.OfType<PracticeCharacter>().Concat(Players().Select(static client => client.Character!));

    public PracticeCharacter? Find(string name) => People.FirstOrDefault(who => who.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>He lives there or is connected, even if he is on his way to elsewhere.</summary>
    public bool Knows(PracticeCharacter who) => Holds(who) || server.Clients.Any(client => client.Character == who);

    public ServerClient? ClientOf(Inhabitant who) => Players().FirstOrDefault(client => client.Character == who);

    /// <summary>The living beasts around somebody.</summary>
    public IEnumerable<Creature> BeastsNear(Inhabitant who, float distance) => inhabitants.Values.OfType<Creature>()
        .Where(beast => beast is { Rarity: not null, IsDead: false } && Walk.Distance(beast.Walk.Place, who.Walk.Place) <= distance);

    /// <summary>Somebody else stands there, or is on his way there.</summary>
    public bool IsTaken(Position place, Inhabitant by)
    {
        const float room = 10;

        return inhabitants.Values.Concat(Players().Select(static client => client.Character!))
            .Any(one => one != by && one is not Drop && Walk.Distance(one.Walk.Goal ?? one.Walk.Place, place) < room);
    }

    /// <summary>An event opens a wall, or closes the way again.</summary>
    public void Open(ZoneGate gate, bool isOpen = true)
    {
        gate.IsOpen = isOpen;
        Tell(gate, Notices.Of(SpawnReader.RuntimeStateChange, gate, SpawnReader.RuntimeStateEventObject, isOpen ? EventObjectWall.StateOpen : EventObjectWall.StateClosed));
    }

    bool INavZoneGate.Blocks(string zone, bool entering) => inhabitants.Values.Any(one => one is ZoneGate { IsOpen: false } gate && gate.Zone.Name == zone);

    /// <summary>From now on he sees what is around him, and is seen.</summary>
    public void Enter(ServerClient client)
    {
        client.Character!.Walk.Walls = this;
        client.Sees = [];
        Look();
    }

    /// <summary>He is on his way to elsewhere and sees nothing.</summary>
    public void Leave(ServerClient client)
    {
        client.Sees = null;
        Look();
    }

    /// <summary>Tells all who see somebody what he does.</summary>
    /// <param name="himself">He is told, too; of a horse its rider.</param>
    public void Tell(Inhabitant who, Packet packet, bool himself = true)
    {
        foreach (var client in Players())
            if (client.Character == who || client.Character!.Rides == who ? himself : client.Sees!.Contains(who))
                client.Send(packet);
    }

    /// <summary>Tells where somebody sets out for, and from where: a tree that only one game saw him walk against would keep him there for good, his own included.</summary>
    public void TellWay(Inhabitant who, Position goal)
    {
        Tell(who, Notices.IsAt(who));
        Tell(who, Notices.WalksTo(who, goal));
    }

    /// <summary>He sits down or gets up, unless he does so already.</summary>
    public void Sit(PracticeCharacter who, bool down)
    {
        if (who.Sits == down)
            return;
        who.Sits = down;
        Tell(who, Notices.Motion(who, down ? MotionRules.MotionSit : MotionRules.MotionStand));
    }

    /// <summary>Does something for a client later, if it is still there.</summary>
    public void After(TimeSpan delay, ServerClient client, Action act) => server.After(delay, client, act);
    public void After(TimeSpan delay, Action act) => server.After(delay, act);

    /// <summary>Tells everybody what came into his sight and what went out of it.</summary>
    public void Look()
    {
        var players = Players().ToList();
        var present = players.Select(static client => client.Character!).ToHashSet();
        foreach (var gone in playing.Except(present))
        {
            gone.Walk.Stop();
            gone.Rides?.Walk.Stop();
        }
        playing = present;

        var all = inhabitants.Values.Concat(present).Select(static one => (One: one, one.Walk.Place)).ToList();
        foreach (var client in players)
            Look(client, all);
    }

    static void Look(ServerClient client, List<(Inhabitant One, Position Place)> all)
    {
        var here = client.Character!.Walk.Place;
        var near = all.Where(each => each.One != client.Character && InSight(here, each.Place)).Select(static each => each.One).ToHashSet();
        var gone = client.Sees!.Where(one => !near.Contains(one)).Select(static one => one.Id).ToList();
        var come = near.Where(client.Sees!.Add).ToList();
        client.Sees!.IntersectWith(near);

        if (gone.Count > FewAtOnce)
            Send(SpawnRecords.GroupGone(gone));
        else
            Send(gone.Select(SpawnRecords.Gone));

        // What lies on the ground comes by itself: that also tells who dropped it.
        var living = come.Where(static one => one is not Drop).ToList();
        if (living.Count > FewAtOnce)
            Send(SpawnRecords.Group(living));
        else
            Send(living.Select(SpawnRecords.Single));
        Send(come.Where(static one => one is Drop).Select(SpawnRecords.Single));

        void Send(IEnumerable<Packet> packets)
        {
            foreach (var packet in packets)
                client.Send(packet);
        }
    }

    public IEnumerable<ServerClient> Players() => server.Clients.Where(static client => client is { Character: not null, Sees: not null });

    // From the next region one sees somebody, from farther away not.
    static bool InSight(Position a, Position b) => Math.Abs(a.SectorX - b.SectorX) <= 1 && Math.Abs(a.SectorY - b.SectorY) <= 1;
}
