using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What the world makes of packets, in the village and without a server.</summary>
[Collection("engine")]
public sealed partial class WorldPacketTests : IDisposable
{
    const uint MyId = 77, Wolf = 500, Boar = 501, Potion = 502, Linnet = 503;

    static readonly Position Meadow = Walk.OnLand(900, 1000);

    readonly ModelStage stage = new();
    readonly ZyrWorld world;
    readonly List<string?> left = [];

    public WorldPacketTests()
    {
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        var me = CharacterDataReader.Read(Locked(WorldProtocol.CharacterData, CharacterRecords.World(Rowan(MyId))), data, "Rowan");
        world = new SceneObject("World").Add<ZyrWorld>();
        world.Begin(null, data, me, (UiRect)ZyrUi.CreateCanvas("UI").Transform, left.Add);
        for (var end = Clock.Real + 60; !world.IsReady; stage.Frames())
            Assert.True(Clock.Real < end && left.Count == 0, "It was not entered");
    }

    public void Dispose()
    {
        world.Leave(null);
        stage.Dispose();
    }

    [Fact]
    public void ABadRecordCostsNobodyElse()
    {
        var unknownKind = new Creature(600, 99_999);
        Take([.. SpawnRecords.Group(Beast(Wolf), new Drop(Potion, new(Names.Objects.Potion)), unknownKind, Beast(Boar))]);
        Assert.Equal((SpawnKind.Monster, SpawnKind.Item), (See(Wolf).Kind, See(Potion).Kind));
        Assert.Null(world.Find(Boar));

        // Somebody who stands nowhere doesn't come, those behind him do.
        var (lost, next) = (SpawnRecords.Single(Beast(700)).GetBytes(), SpawnRecords.Single(Beast(701)).GetBytes());
        BitConverter.GetBytes(float.NaN).CopyTo(lost, 4 + 4 + 2);
        world.Handle(Locked(SpawnReader.GroupBegin, 1, 2, 0));
        world.Handle(Locked(SpawnReader.GroupData, [.. lost[..^1], .. next[..^1]])); // in a group nothing tells where drops come from
        world.Handle(Locked(SpawnReader.GroupEnd));
        Assert.Null(world.Find(700));
        Assert.NotNull(world.Find(701));

        // A wolf who comes twice is there once, and I never meet myself.
        var first = See(Wolf);
        Take(SpawnRecords.Single(Beast(Wolf)), SpawnRecords.Single(Rowan(MyId)));
        Assert.True(first.Disappearing && See(Wolf) != first && See(MyId).IsMe);

        // A closed gate that comes twice stays closed.
        var garden = new ZoneGate(702, Names.Objects.GardenGate, Practice.Land.EventZones.All[0]) { Walk = new(900, 1000) };
        Take(SpawnRecords.Single(garden), SpawnRecords.Single(garden));
        Assert.True(ZyrNavigation.EventZones.IsClosed(garden.Zone.Id));

        // Everything is cut short, about nobody, or unknown.
        foreach (var opcode in Opcodes.All.Where(static each => each != WorldProtocol.CharacterDataEnd).Append((ushort)0xBEEF))
            foreach (var length in new[] { 0, 3, 9 })
                world.Handle(Locked(opcode, [.. Enumerable.Repeat((byte)9, length)]));
        Take([.. SpawnRecords.GroupGone(999, Wolf, Potion, 999)]);
        Assert.Null(world.Find(Wolf));
        Assert.Null(world.Find(Potion));
        Take(SpawnRecords.Single(Beast(Boar)));
        stage.Frames(5);
        Assert.False(See(Boar).Dead);
        Assert.Empty(left);
    }

    [Fact]
    public void MyGaugeWaitsUntilTheServerSaysWhatIsFull()
    {
        world.Handle(Locked(CombatProtocol.Vitals, [.. Id(MyId), 1, 0, 1, 30, 0, 0, 0]));
        Assert.False(Gauge().Drawn);
        var rowan = Rowan(MyId);
        Take(CharacterRecords.Stats(rowan));
        Assert.Equal((true, 30f / rowan.MostHealth), (Gauge().Drawn, Gauge().Hp));

        static QuickStateBar Gauge() => ZyrNameplates.QuickState!(MyId, PlateKind.Me);
    }

    [Fact]
    public void ANewLevelShowsBeforeAnyBlow()
    {
        const byte points = 3;

        Take(CharacterRecords.Stats(Rowan(MyId)));
        stage.Frames();
        var level = Scene.Current.Find("WorldHud")!.GetBelow<PlayerMiniInfoRef>()!.Info!.Level!;
        var before = level.Text;
        world.Handle(Locked(ExpProtocol.Update, [.. Id(Wolf), .. BitConverter.GetBytes(1_000_000L), .. new byte[9], points, 0]));
        stage.Frames();
        Assert.NotEqual(before, level.Text);
    }

    [Fact]
    public void OthersWalkSufferAndDie()
    {
        Take(SpawnRecords.Single(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) }));
        var linnet = See(Linnet);
        var start = linnet.Position;
        world.Handle(Locked(MovementProtocol.SpeedUpdate, [.. Id(Linnet), .. BitConverter.GetBytes(20f), .. BitConverter.GetBytes(100f)]));
        world.Handle(Locked(MovementProtocol.MoveUpdate,
            [.. Id(Linnet), 1, .. Short(Meadow.Region), .. Short((int)Meadow.X + 100), .. Short((int)Meadow.Y), .. Short((int)Meadow.Z), 0]));
        stage.Frames(10);
        Assert.InRange(linnet.Position.X - start.X, 40, 60);

        world.Handle(Locked(MovementProtocol.StopUpdate, [.. Id(Linnet), .. Short(Meadow.Region), .. BitConverter.GetBytes(float.NaN), .. new byte[10]]));
        Assert.True(linnet.IsMoving);
        world.Handle(Locked(PkRules.State, [.. Id(Linnet), 7, 2]));
        Assert.Equal(PlayerNameColors.Red, linnet.NameColorArgb);
        world.Handle(Locked(CombatProtocol.Vitals, [.. Id(Linnet), 1, 0, 1, 42, 0, 0, 0]));
        Assert.Equal(42u, linnet.Hp);
        world.Handle(Locked(CombatProtocol.Vitals, [.. Id(Linnet), 2, 0, 1, 0, 0, 0, 0]));
        Assert.True(linnet.Dead && !linnet.IsMoving);
        world.Handle(Locked(PkRules.State, [.. Id(Linnet), 0, 1]));
        Assert.False(linnet.Dead);
    }

    [Fact]
    public void WhoeverIsBlockedIsNotHeardInAJobSuitEither()
    {
        Take(SpawnRecords.Single(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) }));
        world.Handle(Locked(JobSuitRules.StateUpdate, [.. Id(Linnet), 1, JobSuitRules.Trader]));
        world.Services.Community!.BlockChat("Linnet");
        Speak("Cheap silk");
        var heard = See(Linnet).Plate!.Speech;
        world.Services.Community.UnblockChat("Linnet");
        Speak("Hello");
        Assert.Equal((null, "Hello"), (heard, See(Linnet).Plate!.Speech));

        void Speak(string text) => world.Handle(Locked(ChatProtocol.Receive, [(byte)ChatType.All, .. Id(Linnet), (byte)text.Length, 0, .. Encoding.Latin1.GetBytes(text)]));
    }

    [Fact]
    public void WhoChoseAnotherBodyIsSeenInWhatHePutsOn()
    {
        Take(SpawnRecords.Single(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) }));
        for (var end = Clock.Real + 60; See(Linnet).Model == null; stage.Frames())
            Assert.True(Clock.Real < end);
        // She changes her mind.
        foreach (var body in new[] { Names.Objects.ManEast, Names.Objects.WomanWest })
            world.Handle(Locked(SkinChange.Changed, [.. Id(Linnet), .. Id(body), 0x22, 0]));
        var chosen = See(Linnet).Model!.Resource.Name;
        world.Handle(Locked(InventoryProtocol.EquipAdded, [.. Id(Linnet), 6, .. Id(Names.Objects.Sword), 0]));
        var model = See(Linnet).Model!;
        Assert.True(ZyrActors.Wears(model, Names.Objects.Sword, layer: 0));
        Assert.Equal((Names.Objects.WomanWest, chosen), (See(Linnet).RefObjId, model.Resource.Name));
    }

    [Fact]
    public void ATeleportEmptiesTheWorldAndPutsMeElsewhere()
    {
        Take(SpawnRecords.Single(Beast(Wolf)));
        var wolf = See(Wolf);
        world.Handle(Locked(0x34B5, Short(Meadow.Region)));
        stage.Frames();
        Assert.True(wolf.Gone);

        var moved = CharacterRecords.World(Rowan(MyId + 1, 1200));
        world.Handle(Locked(WorldProtocol.CharacterDataBegin));
        world.Handle(Locked(WorldProtocol.CharacterData, moved[..100]));
        world.Handle(Locked(WorldProtocol.CharacterData, moved[100..]));
        world.Handle(Locked(WorldProtocol.CharacterDataEnd));
        Assert.Empty(left);
        Assert.Null(world.Find(MyId));
        Assert.Equal(Walk.OnLand(1200, 1000).X, See(MyId + 1).Position.X, 0.5f);

        world.Handle(Locked(WorldProtocol.CharacterDataBegin));
        for (var sent = 0; sent <= WorldProtocol.MaxCharacterData && left.Count == 0; sent += 60_000)
            world.Handle(Locked(WorldProtocol.CharacterData, new byte[60_000]));
        Assert.Equal(["The server sent more character data than the game can read"], left);
    }

    [Fact]
    public void ACharacterCutShortEndsTheStayWithAReason()
    {
        world.Handle(Locked(0x34B5, Short(Meadow.Region)));
        world.Handle(Locked(WorldProtocol.CharacterDataBegin));
        world.Handle(Locked(WorldProtocol.CharacterData, CharacterRecords.World(Rowan(MyId))[..200]));
        world.Handle(Locked(WorldProtocol.CharacterDataEnd));
        Assert.StartsWith("Could not load the new area: ", Assert.Single(left));
    }

    [Fact]
    public void WhatAWolfDropsShowsWhenItHasFallen()
    {
        Take(SpawnRecords.Single(Beast(Wolf)), SpawnRecords.Single(new Drop(Potion, new(Names.Objects.Gold, 120)) { Dropper = Wolf, Walk = new(900, 1000) }));
        var drop = See(Potion).Owner.Get<ZyrDropItem>()!;
        stage.Frames(2);
        Assert.True(drop.HiddenByDropper && !drop.Model!.Owner.IsActive);
        world.Handle(Locked(CombatProtocol.Vitals, [.. Id(Wolf), 2, 0, 1, 0, 0, 0, 0]));
        stage.Frames(2);
        Assert.True(!drop.HiddenByDropper && drop.Model!.Owner.IsActive);

        ZyrDropItem.PointerOn(See(Potion));
        Assert.Equal("120 Gold", drop.Owner.GetBelow<ZyrNameplate>()?.Name);
        ZyrDropItem.PointerOn(null);
        Assert.Null(drop.Owner.GetBelow<ZyrNameplate>());
        Take(SpawnRecords.Gone(Potion));
        stage.Frames(2);
        Assert.True(!drop.Gone && world.Find(Potion) == null);
        stage.Frames(40);
        Assert.True(drop.Gone);
    }

    [Fact]
    public void ATapChoosesWhoIsThereAndWalksElsewhere()
    {
        Take(SpawnRecords.Single(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 }));
        for (var end = Clock.Real + 60; (See(Wolf).Model == null || ZyrLoadingScreen.Current != null) && Clock.Real < end;)
            stage.Frames();
        stage.Frames(3);
        var begin = See(MyId).Position;
        Tap(See(Wolf).Position + new Vector3(0, 4, 0));
        Assert.Equal(Wolf, ZyrNameplates.SelectedUid);
        Assert.Equal(begin, See(MyId).Position);

        var goal = begin + new Vector3(-40, 0, -20);
        Tap(goal);
        stage.Frames(40);
        Assert.Equal(0, Vector3.Distance(goal, See(MyId).Position), 2f);
        Assert.Equal(Wolf, ZyrNameplates.SelectedUid);
        Take(SpawnRecords.Gone(Wolf));
        Assert.Equal(0u, ZyrNameplates.SelectedUid);
    }

    void Tap(Vector3 place)
    {
        var seen = Cameras.Main!.ToScreen(place);
        foreach (var down in new[] { true, false })
        {
            EngineHost.Current.Window.Script.MouseButton(new(seen.X, seen.Y), down);
            stage.Frames();
        }
    }

    internal static PracticeCharacter Rowan(uint id, float x = 900) => new(id, "Rowan", Names.Objects.ManEast) { Walk = new(x, 1000) };
    internal static Creature Beast(uint id) => new(id, id == Wolf ? Names.Objects.Wolf : Names.Objects.Boar) { Walk = new(900, 1000), Rarity = 0 };
    internal static byte[] Id(uint id) => BitConverter.GetBytes(id);
    static byte[] Short(int value) => BitConverter.GetBytes((short)value);

    internal static Packet Locked(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, body);
        packet.Lock();
        return packet;
    }

    void Take(params Packet[] packets)
    {
        foreach (var packet in packets)
            world.Handle(Locked(packet.Opcode, packet.GetBytes()));
    }

    ZyrEntity See(uint id)
    {
        var entity = world.Find(id);
        Assert.NotNull(entity);
        return entity;
    }
}
