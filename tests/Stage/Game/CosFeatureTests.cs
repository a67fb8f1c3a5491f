using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The player's pets in the world: riding them and giving them orders.</summary>
[Collection("engine")]
public sealed class CosFeatureTests : IDisposable
{
    const uint Me = 1, Other = 2, Horse = 3, OtherHorse = 4, Wolf = 5;

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);
    readonly Dictionary<uint, ZyrEntity> here = [];
    readonly List<string> sent = [], heard = [];
    readonly PacketRouter router = new();
    readonly WorldServices world;
    readonly ZyrCosFeature pets = new();

    public CosFeatureTests()
    {
        ZyrOptions.Load();
        world = new()
        {
            Data = data, Me = new() { UniqueId = Me }, FindEntity = uid => here.GetValueOrDefault(uid), Inventory = new(new() { InventorySize = 20 }),
            SendPacket = packet => sent.Add(Requests.Line(packet)),
            ShowNotice = heard.Add, SystemLineSource = (text, _) => heard.Add(text), AskNumberedBoxQuestion = (_, _, answer) => answer!(true),
        };
        router.Failed += (_, failure) => heard.Add(failure.Message);
        pets.Attach(world, router);
    }

    public void Dispose()
    {
        pets.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ThePlayerRidesWhereHisHorseGoes()
    {
        Assert.False(pets.RideButton());
        var (me, horse) = (Appear(Me, SpawnKind.Player, Names.Objects.ManEast), Appear(Horse, SpawnKind.Cos, Names.Objects.Horse));
        me.IsMe = true;
        horse.Teleport(new(40, 0, 10));
        Receive(CosProtocol.Information, [(byte)Horse, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.Horse), 90, 0, 0, 0, 0, 0, 0, 0, 0]);
        var move = MovementProtocol.MoveTo(25000, 1, 2, 3);
        Assert.Same(move, pets.WrapMove(move));
        Assert.True(pets.RideButton());

        Receive(CosProtocol.RideResponse, 1, (byte)Me, 0, 0, 0, 1, (byte)Horse, 0, 0, 0);
        Assert.Equal((horse, true), (me.RidingOn, pets.Riding));
        Assert.Equal($"0300000001{Convert.ToHexString(move.GetBytes())}", Convert.ToHexString(pets.WrapMove(move).GetBytes()));
        Assert.Equal([0x70C5, 0x70C5], [pets.WrapMove(KeyWalkProtocol.Stop(0)).Opcode, pets.WrapMove(KeyWalkProtocol.Turn(0)).Opcode]);
        horse.MoveTo(new(40, 0, 900));
        stage.Frames(10);
        Assert.True(Rides(me, horse, Names.Motions.Run));
        Assert.InRange(me.Position.Y - horse.Position.Y, 8, 20);

        // Steady riding needs no memory.
        stage.Camera.Transform.Position = horse.Position + new Vector3(0, 20, -60);
        stage.Frames(30, 0.02f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        stage.Frames(20, 0.02f);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        horse.StopInPlace();
        stage.Frames();
        Assert.True(Rides(me, horse, Names.Motions.Stand));

        // Whoever dies in the saddle lies in it, and sits up when he rises.
        me.Die(fell: false);
        stage.Frames(2);
        Assert.False(Rides(me, horse, Names.Motions.Stand));
        me.Revive();
        stage.Frames(2);
        Assert.True(Rides(me, horse, Names.Motions.Stand));

        // The button lets him down, whatever is selected.
        Assert.True(pets.RideButton());
        Receive(CosProtocol.RideResponse, 1, (byte)Me, 0, 0, 0, 0, (byte)Horse, 0, 0, 0);
        stage.Frames();
        Assert.Equal((null, 0u, horse.Position), (me.RidingOn, pets.RidingUid, me.Position));
        Assert.Equal(["70CB ride: 0103000000", "70CB ride: 0003000000"], sent);
        heard.Clear(); // of how to mount
        Receive(CosProtocol.RideResponse, 1, 1); // cut short
        Assert.True(heard.Count == 1 && !pets.Riding);
    }

    [Fact]
    public void AMountThatIsNotThereHoldsNobody()
    {
        Appear(Me, SpawnKind.Player, Names.Objects.ManEast).IsMe = true;
        var move = MovementProtocol.MoveTo(25000, 1, 2, 3);
        Clock.FollowFrames();
        try
        {
            Receive(CosProtocol.RideResponse, 1, (byte)Me, 0, 0, 0, 1, (byte)Horse, 0, 0, 0);
            // It may still come.
            Assert.NotSame(move, pets.WrapMove(move));
            stage.Frames(8, 0.5f);
            // Nothing but a walk asks for it.
            var other = CombatProtocol.Select(Wolf);
            Assert.Same(other, pets.WrapMove(other));
            Assert.True(pets.Riding);
            Assert.Same(move, pets.WrapMove(move));
            Assert.False(pets.Riding);
            // Nor does a beast that gets its number.
            Appear(Horse, SpawnKind.Monster, Names.Objects.Wolf);
            Assert.Same(move, pets.WrapMove(move));
            // On a slow line it comes after all.
            Appear(Horse, SpawnKind.Cos, Names.Objects.Horse);
            Assert.NotSame(move, pets.WrapMove(move));
        }
        finally
        {
            Clock.FollowComputer();
        }
    }

    [Fact]
    public void OthersSitOnTheirHorsesInWhateverOrderTheyCome()
    {
        pets.OnRiderSeen(Other, OtherHorse);
        var rider = Appear(Other, SpawnKind.Player, Names.Objects.WomanEast);
        Assert.Null(rider.RidingOn);
        var horse = Appear(OtherHorse, SpawnKind.Cos, Names.Objects.Horse);
        Assert.Equal((horse, rider), (rider.RidingOn, horse.Rider));

        // Its end, or another place, leaves nobody in the air.
        horse.Owner.Destroy();
        stage.Frames(2);
        Assert.Null(rider.RidingOn);
        Assert.Null(rider.Owner.Get<ZyrRider>());
        horse = Appear(OtherHorse, SpawnKind.Cos, Names.Objects.Horse);
        Assert.Equal(horse, rider.RidingOn);
        world.RaiseTeleportStarted();
        Assert.Null(rider.RidingOn);
        Assert.Empty(heard);

        // A pet may be told of before its owner has arrived.
        Receive(CosProtocol.Information, [(byte)Horse, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.Horse), 90, 0, 0, 0, 0, 0, 0, 0, 0]);
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.PickPet, HasSummonSlot = true, SummonSlot = 14 });
        world.Inventory!.Slots[14] = new();
        world.RaiseTeleported();
        Assert.True(pets.IsMine(Horse));
        Assert.NotNull(world.Inventory.FindCosScroll(8));

        // Whoever enters on horseback rides on, also when the server calls him otherwise before his horse comes.
        (world.Me!.TransportFlag, world.Me.TransportUniqueId) = (1, Horse);
        world.RaiseTeleported();
        Assert.True(pets.Riding);
        world.Me.UniqueId = 9;
        var me = Appear(9, SpawnKind.Player, Names.Objects.ManEast);
        Assert.Equal(Appear(Horse, SpawnKind.Cos, Names.Objects.Horse), me.RidingOn);
    }

    [Fact]
    public void OrdersGoToTheSelectedPet()
    {
        pets.Roster.Add(new() { UniqueId = 7, Kind = CosKind.Transport });
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.AttackPet, HasSettings = true, Hgp = 9899, Name = "Fang" });
        world.TargetSource = () => Appear(Wolf, SpawnKind.Monster, Names.Objects.Wolf);
        TypeId food = new(0, 0, 3, 3, 1, 9), sword = new(0, 0, 3, 1, 6, 2);

        foreach (var order in new[] { CosCommand.Ride, CosCommand.Attack, CosCommand.AiMode, CosCommand.Unsummon })
            pets.KeyCommand(order);
        Assert.Equal(Wolf, pets.Selected!.RememberedTarget);
        pets.KeyCommand(CosCommand.Follow);
        Assert.True(pets.UseItemOnSelected(13, food) && !pets.UseItemOnSelected(13, sword));
        pets.Selected.Hgp = 9900;
        Assert.True(pets.UseItemOnSelected(13, food)); // it is told that it has had enough
        pets.KeyNextCos();
        pets.KeyCommand(CosCommand.Unsummon);
        Assert.Equal(
        [
            "70C5 pet command: 080000000205000000", "7420 pet settings: 080000000101000000", "7116 unsummon pet: 08000000", "70C5 pet command: 0800000009", $"704C item use: 0D{food.Value & 255:X2}{food.Value >> 8:X2}08000000",
            "70C6 release vehicle: 07000000",
        ], sent);

        // It joins its owner's fight once, until that is over.
        Receive(CosProtocol.SettingsResponse, 1, 8, 0, 0, 0, 1, 1, 0, 0, 0);
        sent.Clear();
        var blow = data.Skills!.All.First(skill => data.Effects.AniSetFor(skill.CodeName, skill.GroupCode, null) is { AttackSkill: true });
        Appear(8, SpawnKind.Cos, Names.Objects.Wolf);
        for (var i = 0; i < 2; i++)
            world.RaiseMyCastKept(blow.Id, Wolf);
        Assert.Equal(["70C5 pet command: 080000000205000000"], sent);
        here[Wolf].Die(fell: false);
        pets.Tick(0);
        Assert.Equal(0u, pets.Roster.Get(8)!.RememberedTarget);
    }

    /// <summary>Quick hands press twice, and a horse that is sent away never comes back.</summary>
    /// <param name="isThere">Otherwise it comes right after the pet has gone.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheKeyThatCallsAPetBackSendsNoHorseAway(bool isThere)
    {
        if (isThere)
            pets.Roster.Add(new() { UniqueId = Horse, Kind = CosKind.Horse });
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.AttackPet });
        pets.KeyCommand(CosCommand.Unsummon);
        Receive(CosProtocol.Update, 8, 0, 0, 0, (byte)CosChange.Gone);
        if (!isThere)
            Receive(CosProtocol.Information, [(byte)Horse, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.Horse), 90, 0, 0, 0, 0, 0, 0, 0, 0]);
        Assert.Equal(Horse, pets.Roster.SelectedUid);
        pets.KeyCommand(CosCommand.Unsummon);
        Assert.Equal(["7116 unsummon pet: 08000000"], sent);
    }

    [Fact]
    public void WhatAPetFetchesIsToldOfByItsGrowth()
    {
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.PickPet, InventorySize = 3 });
        for (var stack = 5; stack < 8; stack += 2)
            world.RaiseBagMoveAnswered(new() { Success = true, Understood = true, Op = InventoryProtocol.OpPetPickUp, CosUid = 8, To = 1, Item = Potions((ushort)stack) });
        Assert.Equal((7, 2), (pets.Roster.Get(8)!.Items[1].Stack, heard.Count));
        Assert.Contains("(5)", heard[0]);
        Assert.Contains("(2)", heard[1]);

        ZyrItem Potions(ushort stack) => new() { RefItemId = Names.Objects.Potion, Ref = data.GetObject(Names.Objects.Potion), Stack = stack };
    }

    [Fact]
    public void TheTimeOfAPetsSkillEndsWithTheServersWord()
    {
        var buffs = new ZyrPetBuffsFeature(() => pets);
        buffs.Attach(world, router);
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.PickPet });
        Receive(BuffProtocol.RemainTime, 8, 9, 0, 0, 0, 1, 0, 0, 0, 0x88, 0x13, 0, 0); // another's
        Receive(BuffProtocol.RemainTime, 8, 8, 0, 0, 0, 1, 0, 0, 0, 0x88, 0x13, 0, 0);
        Assert.Null(buffs.TimesOf(9));
        Assert.True(buffs.TimesOf(8)!.TryFirst(Clock.Real, out var seconds) && seconds == 5);
        Receive(CosTimedJobs.Ended, 8, 0, 0, 0, 0, 0, 0, 0, 0);
        Assert.False(buffs.TimesOf(8)!.TryFirst(Clock.Real, out _));
        buffs.Detach();
        Assert.Empty(heard);
    }

    void Receive(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    ZyrEntity Appear(uint uid, SpawnKind kind, uint row)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>(one => one.RefObjId = row);
        entity.Init(uid, kind, "Somebody", "Somebody", null);
        entity.AttachVisual(ZyrActors.BuildCharacter(data, row));
        here[uid] = entity;
        world.RaiseSpawned(entity);
        return entity;
    }

    static bool Rides(ZyrEntity rider, ZyrEntity horse, uint motion) =>
        Vector3.Distance(rider.Position, horse.Model!.Skeleton!.PositionOf(Names.Bones.Saddle)!.Value) < 0.01f
        && rider.Model!.Animator!.IsPlaying(rider.Model.FindClip(motion, ZyrModel.RideGroup));
}
