using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Titles, achievements and icons of a server with extra features, as its packets change them.</summary>
[Collection("engine")]
public sealed class TitleFeatureTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<ZyrEntity> all = [];
    readonly List<ushort> sent = [];
    readonly WorldServices world;

    public TitleFeatureTests()
    {
        Clock.FollowFrames();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var me = Somebody(1, SpawnKind.Player, Names.Objects.ManEast);
        world = new()
        {
            HudRoot = stage.Canvas, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Me = new() { UniqueId = 1, Name = "Rowan", RefObjId = Names.Objects.ManEast }, Player = me, FindEntity = uid => uid == 1 ? me : all.Find(one => one.UniqueId == uid), EntitiesSource = () => all,
            SendPacket = packet => sent.Add(packet.Opcode),
            ClientSettings = new([new(ZyrAchievementsFeature.Setting, "1"), new(QuickPartyJoin.Setting, "1")]),
        };
        world.AlarmGuides = ZyrAlarmGuides.Create(stage.Canvas, 1);
        router.Failed += static (_, failure) => throw new InvalidOperationException("a handler failed", failure);
    }

    public void Dispose()
    {
        stage.Dispose();
        Clock.FollowComputer();
    }

    [Fact]
    public void TitlesFollowPlayersIntoSight()
    {
        var feature = new ZyrVuveTitlesFeature();
        feature.Attach(world, router);
        Assert.False(feature.IsOn);
        Receive(VuveTitleProtocol.CharTitle, 2, 0, 0, 0, 255, 0, 0, 255, 0, 2, 0, (byte)'H', (byte)'i');
        Receive(VuveTitleProtocol.CharTitle, 1, 0, 0, 0, 1, 0, 0, 255, 0, 0, 0);
        Receive(VuveTitleProtocol.MonsterMarks, 1, 0, 0, 0, (byte)Names.Objects.Wolf, 0, 0, 0, 99, 0, 0, 0);
        ZyrEntity other = Somebody(2, SpawnKind.Player, Names.Objects.WomanEast), wolf = Somebody(3, SpawnKind.Monster, Names.Objects.Wolf);
        foreach (var one in new[] { other, wolf })
        {
            all.Add(one);
            world.RaiseSpawned(one);
        }
        Assert.Equal(("Hi", new Vector4(1, 0, 0, 1), "Restless"), (other.Plate!.Title, other.Plate.TitleColor, world.Player!.Plate!.Title));
        Assert.NotNull(wolf.Plate!.LeftIcon);
        Receive(VuveTitleProtocol.MonsterMarks, 1, 0, 0, 0, (byte)Names.Objects.Wolf, 0, 0, 0, 0, 0, 0, 0);
        Assert.Null(wolf.Plate.LeftIcon);

        // Nobody is known by his title in a job suit.
        other.JobState = JobSuitRules.Thief;
        Assert.Null(other.Plate.Title);
        other.JobState = JobSuitRules.None;
        Assert.Equal("Hi", other.Plate.Title);

        world.Me = new() { UniqueId = 9 };
        world.RaiseTeleported();
        Assert.Null(world.Player.Plate.Title);
        feature.Detach();
    }

    [Fact]
    public void RequestsOfAKindKeepTheirDistance()
    {
        var feature = new ZyrVuveTitlesFeature();
        feature.Attach(world, router);
        feature.SendRequest(VuveTitleProtocol.TakeOff());
        feature.SendRequest(VuveTitleProtocol.TakeOff());
        feature.SendRequest(VuveTitleProtocol.BuyRequest("Hi", 0));
        Assert.Equal([VuveTitleProtocol.RequestSet, VuveTitleProtocol.RequestBuy], sent);
        feature.Detach();
    }

    [Fact]
    public void ACompletedAchievementShowsForAMoment()
    {
        var feature = new ZyrAchievementsFeature();
        feature.Attach(world, router);
        Receive(AchievementProtocol.Achievements, 1, 0, 1, 0, 0, 0, 0, 1);
        stage.Frames(1);
        Assert.False(Shows("Achievement complete"));
        Receive(AchievementProtocol.Achievements, 1, 0, 1, 0, 0, 0, 1, 1);
        stage.Frames(1);
        feature.Tick(0);
        Assert.True(Shows("Achievement complete"));
        for (var end = Clock.Real + ZyrAchievementCompleteBox.ShowSeconds; Clock.Real < end;)
            stage.Frames(1);
        feature.Tick(0);
        Assert.False(Shows("Achievement complete"));
        feature.Detach();
    }

    [Fact]
    public void IconsAreAskedForUntilTheyCome()
    {
        var feature = new ZyrBrenxGuidesFeature();
        feature.Attach(world, router);
        Ask(seconds: 0.6);
        Assert.Equal([WebGuideProtocol.GuidesAsk, WebGuideProtocol.GuidesAsk], sent);
        Receive(WebGuideProtocol.Guides, WebGuideProtocol.GuidesList, 1, 1, 0, 3, 0, 0, 0);
        Receive(WebGuideProtocol.Guides, WebGuideProtocol.GuideShow, 0xE8, 3, 0, 0);
        Ask(seconds: 0.6);
        Assert.Equal(2, sent.Count);
        Assert.Equal((3, true, true, true), (world.AlarmGuides!.Count, world.AlarmGuides.Has(AlarmGuideIds.BrenxAutoEquip), world.AlarmGuides.Has(AlarmGuideIds.BrenxDynamicFirst + 3),
            world.AlarmGuides.Has(AlarmGuideIds.BrenxQuickPartyJoin)));
        feature.Detach();
        Assert.Equal(0, world.AlarmGuides.Count);

        void Ask(double seconds)
        {
            for (var end = Clock.Real + seconds; Clock.Real < end;)
            {
                stage.Frames(1);
                feature.Tick(0);
            }
        }
    }

    bool Shows(string window) => stage.Canvas.Owner.Children.Any(child => child.Name == window && child.IsActive);

    void Receive(ushort opcode, params byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
    }

    static ZyrEntity Somebody(uint uid, SpawnKind kind, uint body)
    {
        var one = new SceneObject("somebody").Add<ZyrEntity>();
        one.Init(uid, kind, "Somebody", "Somebody", null);
        one.RefObjId = body;
        one.SetNameExtras(kind == SpawnKind.Player ? PlateKind.Player : PlateKind.Monster, null, null, null, false);
        return one;
    }
}
