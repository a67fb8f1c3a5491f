using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class EntityTests : IDisposable
{
    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);

    public void Dispose()
    {
        ZyrEntity.GroundProbe = null;
        stage.Dispose();
    }

    [Fact]
    public void AManWalksTheVillageAsTheServerTells()
    {
        using var regions = Village();
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.Teleport(new(600, 0, 1200));
        Assert.Equal(ZyrNavigation.GroundY(man.Position, 0), man.Position.Y, 0.1f);

        // The wall of a house stops him on his way through it.
        man.MoveTo(new(900, man.Position.Y, 1200));
        stage.Frames(4);
        Assert.True(man.IsMoving && Plays(man, Names.Motions.Run));
        Assert.InRange(man.Position.X, 605, 615);
        stage.Frames(50);
        Assert.False(man.IsMoving);
        Assert.True(Plays(man, Names.Motions.Stand));
        Assert.InRange(man.Position.X, 670, 681);

        // The server has him elsewhere: from near he walks on from where he is drawn, from afar he is put there.
        var seen = man.Position;
        man.ServerStop(seen - new Vector3(20, 0, 0), 16384);
        Assert.Equal(seen, man.Position);
        Assert.Equal(MathF.PI, man.FacingAngle, 0.01f);
        man.ServerStop(seen - new Vector3(100, 0, 0), 0);
        Assert.Equal(seen.X - 100, man.Position.X, 0.1f);

        man.Disappear();
        stage.Frames(20);
        Assert.False(man.Gone);
        Assert.InRange(ZyrModelAlpha.Of(man.Model), 0.2f, 0.5f);
        stage.Frames(11);
        Assert.True(man.Gone);
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void AManDiesRisesSitsAndGetsAnotherBody()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        var (fallen, dressed) = (0, 0);
        void Fallen(ZyrEntity who) => fallen++;
        void Dressed(ZyrEntity who) => dressed++;
        ZyrEntity.DieMotionEnded += Fallen;
        ZyrEntity.ModelReplaced += Dressed;

        man.MoveTo(new(500, 0, 0));
        stage.Frames(2);
        man.Die(fell: true);
        Assert.False(man.IsMoving);
        man.MoveTo(new(0, 0, 500));
        stage.Frames(100);
        Assert.Equal((1, false), (fallen, man.IsMoving));
        Assert.True(Plays(man, Names.Motions.Dead));

        // Another body lies there as he did.
        var first = man.Model!;
        man.ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.WomanWest));
        Assert.True(first.Gone && Plays(man, Names.Motions.Dead));
        man.Revive();
        stage.Frames(10);
        Assert.True(Plays(man, Names.Motions.Stand));

        man.NameHeight = 22;
        man.SetMotionState(MotionRules.MotionSit);
        Assert.Equal(MotionBits.Sitting, man.MotionStates);
        stage.Frames(25);
        Assert.Equal(12, man.Plate!.Transform.LocalPosition.Y, 0.1f); // His name sinks with him.
        Assert.False(man.Emote(0, casting: false));
        man.SetMotionState(MotionRules.MotionStand);
        Assert.True(man.Emote(0, casting: false));

        // Ready to fight, also in other clothes, but not for long.
        man.EnterBattleStance(repick: true);
        man.ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
        Assert.True(Plays(man, Names.Motions.Ready));
        stage.Frames(110);
        Assert.True(Plays(man, Names.Motions.Stand));

        ZyrEntity.DieMotionEnded -= Fallen;
        ZyrEntity.ModelReplaced -= Dressed;
        Assert.Equal(2, dressed);
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void ALaughOutlastsTheStanceAfterAFight()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.EnterBattleStance(repick: true);
        stage.Frames(95);
        Assert.True(man.InBattleStance && man.Emote(0, casting: false));
        stage.Frames(12);
        Assert.Equal((false, MotionBits.Emotion), (man.InBattleStance, man.MotionStates));
        // Whoever sits down in the middle of it is done laughing.
        man.SetMotionState(MotionRules.MotionSit);
        stage.Frames(7);
        Assert.Equal(MotionBits.Sitting, man.MotionStates);
    }

    [Fact]
    public void InAnotherBodyHeIsHimselfInHisOwnWindows()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        var own = man.Model!.Resource.Name;
        man.BodyScale = 0x44;
        Assert.True(ZyrModelChange.Change(data, man, Names.Objects.Wolf, []));
        Assert.NotEqual(own, man.Model!.Resource.Name);
        Assert.Equal(own, ZyrActors.BuildCharacter(data, man).Resource.Name);
        ZyrModelChange.Change(data, man, 0, []);
        Assert.Equal((own, (byte)0x44), (man.Model!.Resource.Name, man.BodyScale));

        // Unless it is to be his own.
        Assert.True(ZyrModelChange.Change(data, man, Names.Objects.WomanWest, []));
        ZyrModelChange.Keep(data, man);
        Assert.False(ZyrModelChange.Change(data, man, 0, []));
        Assert.Equal(Names.Objects.WomanWest, ZyrModelChange.PreviewRef(man));
    }

    [Fact]
    public void WhoAppearsFadesInUnlessHeIsFaintAlready()
    {
        ZyrEntity[] both = [Appear(SpawnKind.Player, Names.Objects.ManEast), Appear(SpawnKind.Player, Names.Objects.ManEast)];
        foreach (var man in both)
            ZyrAppear.Begin(man, ZyrAppear.Seconds);
        ZyrModelAlpha.Set(both[1].Model, 0.3f);
        stage.Frames(10);
        Assert.InRange(ZyrModelAlpha.Of(both[0].Model), 0.2f, 0.3f);
        // Whoever comes into sight again begins anew.
        ZyrAppear.Begin(both[0], ZyrAppear.Seconds);
        stage.Frames(45);
        Assert.Equal((1, 0.3f), (ZyrModelAlpha.Of(both[0].Model), ZyrModelAlpha.Of(both[1].Model)));
    }

    [Fact]
    public void WhatAlwaysSteamsFromABoneFollowsIt()
    {
        var boar = Appear(SpawnKind.Monster, Names.Objects.Boar);
        stage.Frames();
        var steam = boar.Owner.GetBelow<ZyrEffect>()!;
        var snout = boar.Model!.Skeleton!.Bones[Names.Bones.Snout].Transform.Position;
        Assert.InRange(Vector3.Distance(snout, steam.Transform.Position), 0, 0.01f);
        Assert.True(Vector3.Distance(snout, boar.Position) > 3);
    }

    [Fact]
    public void HisPlateTellsOfGuildStallAndWords()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        var plate = man.Plate!;
        man.SetNameExtras(PlateKind.Player, "Hero", "left.ddj", "right.ddj", true);
        man.SetGuild("Reds", "Smith", mine: false);
        man.SetGuildExtras("Commander", null);
        Assert.Equal("[Reds * Smith(Commander)]", plate.Guild);
        man.JobState = 2;
        Assert.Null(plate.Guild); // Nobody learns who wears a job suit.
        man.JobState = 4;

        man.SetGmTitleColor(0xFFFF0000);
        Assert.Equal(new(1, 0, 0, 1), plate.TitleColor);
        man.SetVuveTitle("Duke");
        Assert.Equal(("Duke", null, "left.ddj"), (plate.Title, plate.TitleColor, plate.LeftIcon));

        man.Say(new('a', 150), 0xFFFFFFFF);
        Assert.Equal(100, plate.Speech!.Length);
        stage.Frames(190);
        Assert.NotNull(plate.Speech);
        stage.Frames(20);
        Assert.Null(plate.Speech);

        man.SetStall("Shop", @"res\nowhere.bsr");
        man.Say("Hello", 0xFFFFFFFF);
        Assert.Equal(("[Shop]", null, null), (plate.Stall, plate.Speech, man.Booth));
        Assert.Single(stage.Warnings);
        man.SetStall(null, null);
        Assert.Null(plate.Stall);
    }

    [Fact]
    public void ABlowThrowsAManDownUntilHeStandsUp()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.KnockDown(new(30, 0, 0), enter: true);
        stage.Frames(20);
        Assert.Equal(30, man.Position.X, 0.1f);
        Assert.True(Plays(man, Names.Motions.Down));
        Assert.False(MoveGate.StatesAllow(man.MotionStates));
        man.ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.WomanWest));
        Assert.True(Plays(man, Names.Motions.Down));
        man.SetMotionState(MotionRules.MotionStand);
        stage.Frames(60);
        Assert.True(Plays(man, Names.Motions.Stand) && !Plays(man, Names.Motions.Down));
    }

    [Theory]
    [InlineData(40), InlineData(120)]
    public void WhoIsSentOffBeforeHisCastIsOverSetsOutAfterIt(float way)
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        Assert.NotNull(man.BeginCastLoop(Names.Motions.CastWait));
        stage.Frames(4);
        man.MoveTo(new(way, 0, 0));
        stage.Frames(20);
        Assert.Equal(0, man.Position.X);
        man.EndCastLoop();
        var longest = 0f;
        for (var i = 0; i < 80; i++)
        {
            var from = man.Position.X;
            stage.Frames();
            longest = Math.Max(longest, man.Position.X - from);
        }
        Assert.Equal(way, man.Position.X, 0.1f);
        Assert.InRange(longest, 1, 20); // He walks, and doesn't jump.
    }

    [Fact]
    public void HisBodyIsWhereOneTapsAndHidesWithAllThatIsAdded()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.Teleport(new(0, 0, 20));
        var ray = new Ray(new(0, 10, -30), Vector3.UnitZ);
        Assert.True(Physics.Cast(ray, 100, 1u << ZyrEntity.PickLayer, out var hit));
        Assert.Same(man.Owner, hit.Collider.Owner);
        Assert.True(man.InView(stage.Camera));

        man.Hide(HiddenBy.Sight, true);
        man.Hide(HiddenBy.Scene, true);
        man.Hide(HiddenBy.Sight, false);
        man.ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.WomanWest));
        stage.Frames();
        Assert.All(man.Model!.BaseParts, static part => Assert.True(part!.Hidden));
        man.Hide(HiddenBy.Scene, false);
        Assert.All(man.Model!.BaseParts, static part => Assert.False(part!.Hidden));

        man.BaseScale = 0;
        stage.Frames();
        Assert.True(man.Model!.BaseParts[0]!.Hidden);
        Assert.False(Physics.Cast(ray, 100, 1u << ZyrEntity.PickLayer, out _));
        man.BaseScale = 2;
        Assert.True(Physics.Cast(ray, 100, 1u << ZyrEntity.PickLayer, out _));

        // A gate's own box stays when its model comes.
        var gate = new SceneObject("gate").Add<ZyrEntity>();
        gate.Init(8, SpawnKind.Portal, "Gate", null, null);
        gate.AddPickCollider();
        gate.SetGatePickBox(30, 8);
        gate.AttachVisual(ZyrActors.BuildCharacter(data, Names.Objects.Gate));
        Assert.Equal(new(16, 60, 16), gate.Owner.Get<BoxCollider>()!.Size);
    }

    [Fact]
    public void LongBodiesLeanWithTheGroundAndTheDrawnOneFollowsTheStick()
    {
        using var regions = Village();
        var wolf = Appear(SpawnKind.Monster, Names.Objects.Wolf);
        const uint wholeTilt = 100u << 24 | 100u << 16;
        ZyrGroundLean.Attach(wolf, wholeTilt, ride: false);
        // The steepest place of a line across the village.
        float Rise(float x) => ZyrNavigation.GroundY(new(x + 8, 0, 300), 0) - ZyrNavigation.GroundY(new(x - 8, 0, 300), 0);
        var slope = Enumerable.Range(5, 180).Select(static step => step * 10f).MaxBy(x => Math.Abs(Rise(x)));
        Assert.True(Math.Abs(Rise(slope)) > 0.5f);
        wolf.Teleport(new(slope, ZyrNavigation.GroundY(new(slope, 0, 300), 0), 300));
        wolf.SetAngle(0);
        stage.Frames(20);
        // Its head, which is at its back, looks up or down the slope.
        var ahead = -wolf.Model!.Transform.Forward;
        Assert.True(ahead.X > 0.9f);
        Assert.Equal(Math.Sign(Rise(slope)), Math.Sign(ahead.Y));

        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.IsMe = true;
        man.SetYaw(0);
        var keys = new ZyrKeyWalk(() => man, static () => true, static _ => true, online: static () => false);
        // The camera looks along +z, so the stick to the right is +x.
        for (var i = 0; i < 2; i++)
        {
            keys.Frame(Vector2.UnitX, stage.Camera.Owner, 0.05f);
            stage.Frames();
        }
        Assert.Equal(MathF.PI / 2, man.FacingAngle, 0.01f);
        var drawn = -man.Model!.Transform.Forward;
        Assert.True(drawn.X is > 0.1f and < 0.95f && drawn.Z < 0, $"{drawn}");
        for (var i = 0; i < 30; i++)
        {
            keys.Frame(Vector2.UnitX, stage.Camera.Owner, 0.05f);
            stage.Frames();
        }
        Assert.True(man.IsMoving && man.Model.Transform.Forward.X < -0.99f);
    }

    [Fact]
    public void ACrowdThatRunsAllocatesNothing()
    {
        using var regions = Village();
        var people = Enumerable.Range(0, 100).Select(_ => Appear(SpawnKind.Player, Names.Objects.ManEast)).ToList();
        for (var i = 0; i < people.Count; i++)
        {
            people[i].Teleport(new(300 + i % 10 * 10, 0, 300 + i / 10 * 10));
            people[i].MoveTo(people[i].Position + new Vector3(0, 0, 1000));
        }
        // All are in view from the start.
        stage.Camera.Transform.Position = new(345, people[0].Position.Y + 60, 100);
        stage.Frames(20);
        // Both feet of each whirl up dust in a second. By chance that may once have more grains than ever before.
        var least = long.MaxValue;
        for (var second = 0; second < 3; second++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            stage.Frames(20);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
        Assert.All(people, static man => Assert.True(man.IsMoving && man.Model!.Owner.GetBelow<ZyrEffect>() != null));
    }

    [Fact]
    public void WhoWalksFarWithTheCameraStaysInThePicture()
    {
        var man = Appear(SpawnKind.Player, Names.Objects.ManEast);
        man.MoveTo(new(1000, 0, 0));
        for (var i = 0; i < 80; i++)
        {
            stage.Camera.Transform.Position = man.Position + new Vector3(0, 10, -30);
            stage.Frames();
        }
        Assert.True(man.Position.X > 150 && man.Model!.BaseParts.Find(static part => part is { IsEnabled: true })!.IsVisible);
    }

    static ZyrRegionBuilder Village()
    {
        var regions = new ZyrRegionBuilder(Names.Regions.Village) { TerrainColliders = true, Parent = new("land") };
        regions.BuildRegion(Names.Regions.Village);
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        return regions;
    }

    ZyrEntity Appear(SpawnKind kind, uint row)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>(one => one.RefObjId = row);
        entity.Init(7, kind, "Somebody", "Somebody", null);
        entity.AttachVisual(ZyrActors.BuildCharacter(data, row));
        return entity;
    }

    static bool Plays(ZyrEntity entity, uint motion) =>
        entity.Model!.FindClip(motion, ZyrModel.DefaultGroup) is { } clip && entity.Model.Animator!.IsPlaying(clip);
}
