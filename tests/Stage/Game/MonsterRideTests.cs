using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Monsters whose kind rides: the server knows the rider, the game gives him his mount.</summary>
[Collection("engine")]
public sealed class MonsterRideTests : IDisposable
{
    const uint Robber = 5;

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);
    readonly WorldServices world;
    readonly ZyrMonsterRideFeature rides = new();

    public MonsterRideTests()
    {
        world = new() { Data = data };
        rides.Attach(world, new PacketRouter());
    }

    public void Dispose()
    {
        rides.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ARobberAndHisHorseGoTogether()
    {
        var robber = Appear(Names.Objects.Robber);
        var horse = robber.RidingOn!;
        Assert.Equal((horse, robber, 0u), (ZyrMonsterRide.Mover(robber), horse.Rider, horse.UniqueId));
        horse.MoveTo(new(0, 0, 300));
        stage.Frames(10);
        Assert.True(horse.Position.Z > 1 && Vector3.Distance(robber.Position, horse.Model!.Skeleton!.PositionOf(Names.Bones.Saddle)!.Value) < 0.01f);

        robber.Die(fell: true);
        stage.Frames(2);
        Assert.True(horse.Dead && robber.RidingOn == horse);
        robber.Revive();
        stage.Frames(2);
        Assert.False(horse.Dead);
        robber.Disappear();
        stage.Frames(2);
        Assert.True(horse.Disappearing);
        robber.Owner.Destroy();
        stage.Frames(2);
        Assert.True(horse.Gone);

        var wolf = Appear(Names.Objects.Wolf);
        Assert.Equal((null, wolf), (wolf.RidingOn, ZyrMonsterRide.Mover(wolf)));
    }

    [Fact]
    public void AHorseFallsWithItsRiderAndStandsUpWithoutHim()
    {
        var man = Appear(Names.Objects.ManEast);
        var horse = Appear(Names.Objects.Horse);
        var seat = ZyrRider.Seat(man, horse, saddle: true)!;
        bool Lies() => horse.Model!.Animator!.IsPlaying(horse.Model.FindClip(Names.Motions.Dead, null)!);

        man.Die(fell: true);
        stage.Frames(2);
        Assert.True(Lies());
        man.Revive();
        stage.Frames(10);
        Assert.False(Lies());
        man.Die(fell: true);
        stage.Frames(2);
        seat.Dismount();
        stage.Frames(10);
        Assert.False(Lies() || horse.Dead);
    }

    [Fact]
    public void HoweverLongTheRideHeStaysSeated()
    {
        var (man, horse) = (Appear(Names.Objects.ManEast), Appear(Names.Objects.Horse));
        ZyrRider.Seat(man, horse, saddle: true);
        horse.MoveTo(new(0, 0, 10_000));
        for (var ms = 0; ms < IdleActions.IntervalMs + 1000; ms += 250)
        {
            stage.Frames(1, 0.25f);
            Assert.Equal(MotionBits.None, man.MotionStates & MotionBits.IdleAction);
        }
    }

    [Theory]
    [InlineData(MonsterRides.Fixed)]
    [InlineData(MonsterRides.Dummy)]
    [InlineData(MonsterRides.Unknown)]
    public void WithoutASaddleHeIsWhereHisMountIs(byte type)
    {
        var kind = data.Effects.Characters[Names.Objects.RobberCode];
        kind.RideType = type;
        var robber = Appear(Names.Objects.Robber);
        var horse = robber.RidingOn!;
        horse.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1);
        stage.Frames(6, 0.1f);
        Assert.Equal(horse.Position, robber.Position);
        // The body of a fixed one doesn't turn with it.
        var turn = MathF.Abs(Quaternion.Dot(horse.Model!.Transform.Rotation, type == MonsterRides.Fixed ? Quaternion.Identity : horse.Transform.Rotation));
        Assert.Equal(1, turn, 0.001f);
    }

    [Fact]
    public void TheGameFilesTellWhoRidesOnWhat()
    {
        Assert.Equal([MonsterRides.Fixed, MonsterRides.Saddle, MonsterRides.Dummy, MonsterRides.Unknown, MonsterRides.Unknown],
            new[] { " rt_fixed ", "None", "RT_DUMMY", "", "horse" }.Select(static word => MonsterRides.RideTypeOf(word)));
        var rider = Assert.Single(MonsterRides.Riders(data));
        Assert.Equal((Names.Objects.Robber, Names.Objects.RobberCode), (rider.Rider.Id, rider.InfoCode));
        Assert.Null(Check(rider.RidePath, rider.RideType));
        Assert.Null(Check(Names.Models.Wolf, MonsterRides.Fixed));
        Assert.EndsWith("no \"saddle\" bone", Check(Names.Models.Wolf, MonsterRides.Saddle));
        Assert.Equal("missing res\\none.bsr", Check("res\\none.bsr", MonsterRides.Saddle));

        static string? Check(string path, byte type) => MonsterRides.CheckModel(ClientFiles.Files, path, type);
    }

    ZyrEntity Appear(uint kind)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>(one => one.RefObjId = kind);
        entity.Init(Robber, SpawnKind.Monster, "Somebody", "Somebody", null);
        entity.AttachVisual(ZyrActors.BuildCharacter(data, kind));
        world.RaiseSpawned(entity);
        return entity;
    }
}
