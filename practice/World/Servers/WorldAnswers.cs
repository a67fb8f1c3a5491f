/*
 * Registers what the server does when a character finishes loading, teleports, walks, turns,
 * stops, sits or shows an emotion. The handlers keep nothing here: they change the client's
 * character, mainly its Walk, and most then send the outcome back to that same client. The one
 * table held is the list of inhabitants, filled once and shared by all clients, of which each
 * arrival gets the part near him. A teleport takes two rounds: the request moves the walker and
 * announces the region, and the client's confirmation then brings the world data. Reads must
 * follow the order of the fields in the request, since each one moves on through the packet.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What stands around somebody who enters the world, how he walks there, and where its gate takes him.</summary>
sealed class WorldAnswers
{
    /// <summary>
    /// ToPoint is the first byte of a move towards a goal, in the request and in the update alike.
    /// The other two are bytes of the state answer that ChangeState sends.
    /// </summary>
    const byte ToPoint = 1, MotionState = 1, Standing = 0;

    const ushort TeleportRequest = 0x705A, TeleportAnswer = 0xB05A, TeleportBegins = 0x34B5, TeleportConfirmed = 0x34B6;

    /// <summary>
    /// Places and records are made once, when the type is first used, so the same record writers
    /// serve every arrival.
    /// </summary>
    static readonly IReadOnlyList<(Position At, Action<Packet> Record)> Inhabitants = [.. MakeInhabitants()];

    /// <summary>
    /// Arrive is registered directly and looks for the character itself; the handlers that go
    /// through Answer get him passed in.
    /// </summary>
    public void AddTo(PacketServer server)
    {
        server.On(WorldProtocol.LoadingDone, Arrive);
        server.On(WorldProtocol.LoadingDoneExtra, static (_, _) => { });
        Answer(TeleportRequest, Teleport);
        Answer(TeleportConfirmed, static (client, who, _) => CharacterRecords.SendWorld(client, who));
        Answer(MovementProtocol.MoveRequest, Move);
        Answer(KeyWalkProtocol.StopRequest, Stop);
        Answer(KeyWalkProtocol.TurnRequest, static (_, who, request) => who.Walk.Turn(request.ReadUInt16()));
        Answer(ActionProtocol.StateRequest, ChangeState);
        Answer(ActionProtocol.EmotionRequest, static (client, who, request) => client.Send(Of(ActionProtocol.EmotionRequest, who, request.ReadUInt8())));

        // A request from a client that has no character yet is dropped without an answer, so the
        // handlers can rely on who.
        void Answer(ushort opcode, Action<ServerClient, PracticeCharacter, Packet> answer) => server.On(opcode, (client, request) =>
        {
            if (client.Character is { } who)
                answer(client, who, request);
        });
    }

    /// <summary>
    /// Ids count up from 5000 in the order of the yields, so the smith is 5001 and the potion 5014.
    /// Inserting somebody shifts the ids of all who follow.
    /// </summary>
    static IEnumerable<(Position, Action<Packet>)> MakeInhabitants()
    {
        // Quarters of the 65535 turn, counted from east: half a turn is west, three quarters are
        // south.
        const ushort south = 0xBFFF, east = 0, west = 0x7FFF;

        var id = 5000u;
        yield return At(830, 1000, at => SpawnRecords.Villager(id, Names.Objects.Smith, at, east));
        yield return At(1090, 1000, at => SpawnRecords.Villager(id, Names.Objects.Innkeeper, at, west));
        yield return At(1060, 1100, at => SpawnRecords.Horse(id, Names.Objects.Horse, at, west));
        // Her place is given twice: the first pair decides who has her in sight, the second is
        // what her own Walk holds. Both must change together.
        yield return At(900, 1050, at => SpawnRecords.Player(new(id, "Sorrel", Names.Objects.WomanEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.Sword),
            Walk = new(900, 1050),
        }));
        yield return At(960, 1180, at => SpawnRecords.Gate(id, Names.Objects.Gate, at, south));
        foreach (var (x, z) in new[] { (700, 1500), (760, 1560), (660, 1580), (4700, 900) })
            yield return At(x, z, at => SpawnRecords.Beast(id, Names.Objects.Wolf, at, south));
        foreach (var (x, z) in new[] { (1300, 1540), (1360, 1480) })
            yield return At(x, z, at => SpawnRecords.Beast(id, Names.Objects.Boar, at, south));
        yield return At(1420, 1580, at => SpawnRecords.Beast(id, Names.Objects.BoarKing, at, south, rarity: 3));
        yield return At(920, 960, at => SpawnRecords.Gold(id, 120, at));
        yield return At(1000, 950, at => SpawnRecords.Thing(id, Names.Objects.Potion, at));

        (Position, Action<Packet>) At(float x, float z, Func<Position, Action<Packet>> describe)
        {
            // The id is raised before describe runs, because the lambdas read the shared variable
            // at that moment; the other way round, the first record would get 5000.
            id++;
            var at = Walk.OnLand(x, z);
            return (at, describe(at));
        }
    }

    // From the next region one sees somebody, from farther away not.
    static bool InSight(Position a, Position b) => Math.Abs(a.SectorX - b.SectorX) <= 1 && Math.Abs(a.SectorY - b.SectorY) <= 1;

    /// <summary>
    /// His own id, the clock and his stats go out first, then whatever stands in his region or one
    /// next to it.
    /// </summary>
    static void Arrive(ServerClient client, Packet request)
    {
        if (client.Character is not { } who)
            return;
        client.Send(Of(CelestialProtocol.UniqueIdAndClock, who, 1, 0, 10, 0)); // ten in the morning
        client.Send(CharacterRecords.Stats(who));
        var place = who.Walk.Place;
        foreach (var packet in SpawnRecords.Group([.. Inhabitants.Where(one => InSight(one.At, place)).Select(one => one.Record)]))
            client.Send(packet);
        // The sword is not in the table, so it needs its own check of sight, and its id 6000 lies
        // clear of the inhabitants' numbers.
        var sword = Walk.OnLand(980, 1040);
        if (InSight(sword, place))
            client.Send(SpawnRecords.Single(SpawnRecords.Equipment(6000, Names.Objects.Sword, sword, plus: 3)));
    }

    // He is away from the answer on; what is there he learns after saying that he is ready for it.
    static void Teleport(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte accepted = 1, toReturnPoint = 1, toGate = 2;

        request.ReadUInt32(); // whoever sends him
        var kind = request.ReadUInt8();
        // Only kind 2 carries a gate id, so only then are four more bytes read. An unknown kind
        // becomes 0 and goes through the same check as a gate id.
        var gate = kind switch { toReturnPoint => Names.Gates.Village, toGate => request.ReadUInt32(), _ => 0u };
        // A refusal leaves the walker where he is. A gate added here needs its own place in the
        // Leap below, where whatever is not the village leads to the far hill.
        if (gate is not (Names.Gates.Village or Names.Gates.FarHill))
        {
            client.Send(TeleportAnswer, 2, 1, 0);
            return;
        }
        // Leap ends any walk under way, and it has to come before the region is read for the
        // packet below.
        who.Walk.Leap(gate == Names.Gates.Village ? Walk.OnLand(960, 1100) : new(Names.Regions.FarHill, 960, 0, 960));
        client.Send(TeleportAnswer, accepted);
        var begins = new Packet(TeleportBegins);
        begins.WriteUInt16(who.Walk.Place.Region);
        client.Send(begins);
    }

    /// <summary>
    /// A first byte of ToPoint means a goal; anything else means walking on in a direction until he
    /// stops or meets a wall.
    /// </summary>
    static void Move(ServerClient client, PracticeCharacter who, Packet request)
    {
        var update = Of(MovementProtocol.MoveUpdate, who);
        if (request.ReadUInt8() == ToPoint)
        {
            var region = request.ReadUInt16();
            // The numbers are signed and count from the region's corner: on land, an x of -50 lies
            // 50 units into the neighbour to the west. Walk.To uses x and z and leaves the height
            // alone.
            var goal = request.ReadInt16Array(3);
            who.Walk.To(new(region, goal[0], goal[1], goal[2]));
            update.WriteUInt8(ToPoint);
            update.WriteUInt16(region);
            update.WriteInt16Array<short>(goal);
            update.WriteUInt8(0); // he is where one saw him
        }
        else
        {
            var source = request.ReadUInt8();
            var angle = request.ReadUInt16();
            who.Walk.Onward(angle);
            // Read after Onward, which first settles the stretch walked so far, so this is where
            // the new direction begins.
            var place = who.Walk.Place;
            update.WriteUInt8Array([0, source]);
            update.WriteUInt16(angle);
            // 1 says that his place follows, where the other form ends with 0. X and z go as whole
            // tenths, so 100.25 is sent as 1002; the height stays a float.
            update.WriteUInt8(1);
            update.WriteUInt16(place.Region);
            update.WriteUInt16((int)(place.X * 10));
            update.WriteSingle(place.Y);
            update.WriteUInt16((int)(place.Z * 10));
        }
        client.Send(update);
    }

    /// <summary>
    /// The walk is settled before it ends, so the place sent back is where the walls let him get
    /// to, in full floats rather than tenths.
    /// </summary>
    static void Stop(ServerClient client, PracticeCharacter who, Packet request)
    {
        who.Walk.Stop(request.ReadUInt16());
        var place = who.Walk.Place;
        var update = Of(MovementProtocol.StopUpdate, who);
        update.WriteUInt16(place.Region);
        update.WriteSingleArray<float>([place.X, place.Y, place.Z]);
        update.WriteUInt16(who.Walk.Angle);
        client.Send(update);
    }

    /// <summary>
    /// Sitting is a toggle and ends the walk with his angle kept. Any other state sets the pace,
    /// running for StateRun and walking otherwise; Walk counts the way up to now at the old pace.
    /// </summary>
    static void ChangeState(ServerClient client, PracticeCharacter who, Packet request)
    {
        var state = request.ReadUInt8();
        if (state == ActionProtocol.StateSitStand)
        {
            who.Sits = !who.Sits;
            who.Walk.Stop(who.Walk.Angle);
        }
        else
            who.Walk.Runs = state == ActionProtocol.StateRun;
        // Sits has already been switched here: the first request answers with the sit state, the
        // second, which lets him rise, with Standing. Paces are echoed as they came.
        client.Send(Of(0x30BF, who, MotionState, state == ActionProtocol.StateSitStand && !who.Sits ? Standing : state));
    }

    /// <summary>
    /// Puts the character's id first and then the given bytes; with none given, the caller goes on
    /// writing straight after the id.
    /// </summary>
    static Packet Of(ushort opcode, PracticeCharacter who, params ReadOnlySpan<byte> rest)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(who.Id);
        packet.WriteUInt8Array(rest);
        return packet;
    }
}
