using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>The practice village, as the game's readers see it.</summary>
public sealed class PracticeVillageTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    [Fact]
    public async Task PeopleBeastsAndThingsAppearAndThePlayerWalks()
    {
        using var servers = new PracticeServers();
        using var login = PracticeServersTests.NewLogin(servers);
        var data = GameData.Load(practice.Files);
        await login.ConnectGatewayAsync();
        await login.LoginAsync("a", "b", 64);
        var me = await login.EnterWorldAsync(Names.Account.Man, data);
        Assert.Equal((0, 255, Names.Regions.Village, 960f), (me.TrailingBytes, me.PkFlag, me.Position.Region, me.Position.X));

        var agent = login.Agent!;
        agent.Send(WorldProtocol.LoadingFinished());
        Assert.True(CelestialProtocol.TryRead(await agent.ReceiveAsync(CelestialProtocol.UniqueIdAndClock, Patience), true, out var uid, out _, out _, out _));
        Assert.Equal(me.UniqueId, uid);

        var spawned = await Appeared(agent, data);
        Assert.Equal([SpawnKind.Player, SpawnKind.Monster, SpawnKind.Npc, SpawnKind.Cos, SpawnKind.Item, SpawnKind.Portal],
            spawned.Select(one => one.Kind).Distinct().Order());
        Assert.Equal(spawned.Count, spawned.Select(one => one.UniqueId).Distinct().Count());
        var sorrel = spawned.Single(one => one.Kind == SpawnKind.Player);
        Assert.Equal(("Sorrel", 4, 255, 900f), (sorrel.Name, sorrel.Equipment.Count, sorrel.PkFlag, sorrel.Position.X));
        var sword = SpawnReader.Read(await agent.ReceiveAsync(SpawnReader.SingleSpawn, Patience), data, single: true);
        Assert.Equal((Names.Objects.Sword, 3), (sword.RefObjId, sword.Plus));

        agent.Send(MovementProtocol.MoveTo(Names.Regions.Village, 900, 0, 1000));
        var walk = MovementProtocol.Read(await agent.ReceiveAsync(MovementProtocol.MoveUpdate, Patience), myRegionIsDungeon: false);
        Assert.Equal((uid, 900, 1000, false), (walk.UniqueId, walk.Movement.DestX, walk.Movement.DestZ, walk.HasSource));
        await Task.Delay(200);
        agent.Send(KeyWalkProtocol.Forward(0));
        walk = MovementProtocol.Read(await agent.ReceiveAsync(MovementProtocol.MoveUpdate, Patience), myRegionIsDungeon: false);
        Assert.InRange(walk.SourceX, 900, 955);
        await Task.Delay(200);
        agent.Send(KeyWalkProtocol.Stop(0));
        var stop = MovementProtocol.ReadStop(await agent.ReceiveAsync(MovementProtocol.StopUpdate, Patience));
        Assert.True(stop.Z > walk.SourceZ + 5, "Yaw 0 leads along z");
        Assert.Equal(walk.SourceX, stop.X, 0.2f);

        agent.Send(Teleport(Names.Gates.FarHill));
        Assert.Equal(Names.Regions.FarHill, (await agent.ReceiveAsync(0x34B5, Patience)).ReadUInt16());
        agent.Send(new Packet(0x34B6));
        var block = new Packet(WorldProtocol.CharacterData, false, false, await WorldProtocol.ReceiveCharacterData(agent, Patience));
        block.Lock();
        Assert.Equal(Names.Regions.FarHill, CharacterDataReader.Read(block, data, me.Name).Position.Region);
        agent.Send(WorldProtocol.LoadingFinished());
        Assert.Equal(Names.Objects.Wolf, Assert.Single(await Appeared(agent, data)).RefObjId);
    }

    static Packet Teleport(uint gate)
    {
        var packet = new Packet(0x705A);
        packet.WriteUInt32(1);
        packet.WriteUInt8(2);
        packet.WriteUInt32(gate);
        return packet;
    }

    static async Task<List<SpawnedObject>> Appeared(ZyrConnection agent, GameData data)
    {
        var collector = new SpawnGroupCollector();
        byte[]? group;
        do
            group = collector.Feed(await agent.ReceiveAsync(Patience));
        while (group == null);
        var (spawned, gone) = (new List<SpawnedObject>(), new List<uint>());
        SpawnReader.ReadGroup(group, data, spawned, gone);
        return spawned;
    }
}
