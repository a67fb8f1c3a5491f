using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What stands in the village when somebody enters it, and how he walks there.</summary>
sealed class WorldAnswers
{
    const byte ToPoint = 1, MotionState = 1, Standing = 0;

    static readonly IReadOnlyList<Action<Packet>> Village = [.. Inhabitants()];

    public void AddTo(PacketServer server)
    {
        server.On(WorldProtocol.LoadingDone, Arrive);
        server.On(WorldProtocol.LoadingDoneExtra, static (_, _) => { });
        Answer(MovementProtocol.MoveRequest, Move);
        Answer(KeyWalkProtocol.StopRequest, Stop);
        Answer(KeyWalkProtocol.TurnRequest, static (_, who, request) => who.Walk.Turn(request.ReadUInt16()));
        Answer(ActionProtocol.StateRequest, ChangeState);
        Answer(ActionProtocol.EmotionRequest, static (client, who, request) => client.Send(Of(ActionProtocol.EmotionRequest, who, request.ReadUInt8())));

        void Answer(ushort opcode, Action<ServerClient, PracticeCharacter, Packet> answer) => server.On(opcode, (client, request) =>
        {
            if (client.Character is { } who)
                answer(client, who, request);
        });
    }

    static IEnumerable<Action<Packet>> Inhabitants()
    {
        const ushort south = 0xBFFF, east = 0, west = 0x7FFF;

        var id = 5000u;
        yield return SpawnRecords.Villager(id++, Names.Objects.Smith, Walk.OnLand(830, 1000), east);
        yield return SpawnRecords.Villager(id++, Names.Objects.Innkeeper, Walk.OnLand(1090, 1000), west);
        yield return SpawnRecords.Horse(id++, Names.Objects.Horse, Walk.OnLand(1060, 1100), west);
        yield return SpawnRecords.Player(new(id++, "Sorrel", Names.Objects.WomanEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: true), Names.Objects.Sword),
            Walk = new(900, 1050),
        });
        yield return SpawnRecords.Gate(id++, Names.Objects.Gate, Walk.OnLand(960, 1180), south);
        foreach (var (x, z) in new[] { (700, 1500), (760, 1560), (660, 1580) })
            yield return SpawnRecords.Beast(id++, Names.Objects.Wolf, Walk.OnLand(x, z), south);
        foreach (var (x, z) in new[] { (1300, 1540), (1360, 1480) })
            yield return SpawnRecords.Beast(id++, Names.Objects.Boar, Walk.OnLand(x, z), south);
        yield return SpawnRecords.Beast(id++, Names.Objects.BoarKing, Walk.OnLand(1420, 1580), south, rarity: 3);
        yield return SpawnRecords.Gold(id++, 120, Walk.OnLand(920, 960));
        yield return SpawnRecords.Thing(id, Names.Objects.Potion, Walk.OnLand(1000, 950));
    }

    static void Arrive(ServerClient client, Packet request)
    {
        if (client.Character is not { } who)
            return;
        client.Send(Of(CelestialProtocol.UniqueIdAndClock, who, 1, 0, 10, 0)); // ten in the morning
        client.Send(CharacterRecords.Stats(who));
        foreach (var packet in SpawnRecords.Group(Village))
            client.Send(packet);
        client.Send(SpawnRecords.Single(SpawnRecords.Equipment(6000, Names.Objects.Sword, Walk.OnLand(980, 1040), plus: 3)));
    }

    static void Move(ServerClient client, PracticeCharacter who, Packet request)
    {
        var update = Of(MovementProtocol.MoveUpdate, who);
        if (request.ReadUInt8() == ToPoint)
        {
            var region = request.ReadUInt16();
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
            var place = who.Walk.Place;
            update.WriteUInt8Array([0, source]);
            update.WriteUInt16(angle);
            update.WriteUInt8(1);
            update.WriteUInt16(place.Region);
            update.WriteUInt16((int)(place.X * 10));
            update.WriteSingle(place.Y);
            update.WriteUInt16((int)(place.Z * 10));
        }
        client.Send(update);
    }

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
        client.Send(Of(0x30BF, who, MotionState, state == ActionProtocol.StateSitStand && !who.Sits ? Standing : state));
    }

    static Packet Of(ushort opcode, PracticeCharacter who, params ReadOnlySpan<byte> rest)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(who.Id);
        packet.WriteUInt8Array(rest);
        return packet;
    }
}
