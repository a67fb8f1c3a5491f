using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The guide and the tips, with the practice world's files.</summary>
[Collection("engine")]
public sealed class GuideFeatureTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string> sent = [], told = [];
    readonly WorldServices world;
    readonly ZyrGameGuideFeature feature = new(static () => null);

    public GuideFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Me = new() { UniqueId = 7, RefObjId = Names.Objects.ManEast, Level = 5 }, AlarmGuides = ZyrAlarmGuides.Create(stage.Canvas, 1),
            SendPacket = packet => sent.Add(Requests.Line(packet)), SystemLineSource = (text, _) => told.Add(text!),
        };
    }

    public void Dispose()
    {
        feature.Detach();
        ZyrOptions.Current.ResetAll();
        stage.Dispose();
    }

    [Fact]
    public void MomentsWaitForTheTableAndUnlockTheirPageOnce()
    {
        Assert.False(ZyrGameGuideFeature.Trigger(EventGuideTable.KindLevel, 6));
        Attach();
        Assert.True(ZyrGameGuideFeature.Trigger(EventGuideTable.KindLevel, 6));
        Assert.Empty(sent);
        LoadTables();
        Assert.Equal(["70EA guide page request: 0100000000000000", "70EA guide page request: 0400000000000000"], sent);

        Unlock(4);
        stage.Frames();
        Assert.Equal("Getting better", Heading());
        Assert.True(feature.EscClose());
        ZyrGameGuideFeature.Trigger(EventGuideTable.KindLevel, 7);
        Assert.Equal(2, sent.Count);
    }

    [Fact]
    public void WhoeverRisesInTownIsToldOfIt()
    {
        Attach();
        LoadTables();
        sent.Clear();
        world.RaiseTeleported();
        ZyrGameGuideFeature.SetDiedMode(true);
        world.RaiseTeleported();
        world.RaiseTeleported();
        Assert.Equal("70EA guide page request: 4000000000000000", Assert.Single(sent));
    }

    [Fact]
    public void ThePageOfAMomentLeavesTheMenuAsItIs()
    {
        Attach();
        LoadTables();
        feature.Toggle();
        stage.Frames();
        var title = Title();
        stage.Canvas.Owner.Find("Tab 0")!.Get<Button>()!.Click();
        Assert.NotEqual(title, Title());
        stage.Canvas.Owner.Find("GDR_GUIDE_SIDEBUTTON")!.Get<Button>()!.Click();
        Unlock(4);
        stage.Frames();
        Assert.Equal(("Getting better", title, false), (Heading(), Title(), stage.Canvas.Owner.Find("GDR_GUIDE_MENU")!.IsActive));

        string Title() => stage.Canvas.Owner.Find("Game guide")!.Find("Title")!.GetBelow<PcText>()!.Text;
    }

    [Fact]
    public void WhoeverWantsNoWindowGetsAnIcon()
    {
        Attach();
        LoadTables();
        ZyrOptions.Current[OptionSet.GameIndex.OpenGuide] = false;
        Unlock(1);
        Assert.False(feature.EscClose());
        stage.Canvas.Owner.Find($"Alarm {AlarmGuideIds.EventGuide}")!.Get<Button>()!.Click();
        stage.Frames();
        Assert.Equal("Finding your way", Heading());
        Assert.Equal(0, world.AlarmGuides!.Count);
    }

    [Fact]
    public void ATipComesEachMinuteWhileTheyAreWanted()
    {
        var tips = new ZyrMessageTipFeature();
        tips.Attach(world, router);
        LoadTables();
        tips.Tick(59.9f);
        Assert.Empty(told);
        tips.Tick(0.2f);
        Assert.NotEmpty(Assert.Single(told));
        ZyrOptions.Current[OptionSet.GameIndex.GameGuide] = false;
        tips.Tick(61);
        Assert.Single(told);
        tips.Detach();
    }

    void Attach() => feature.Attach(world, router);

    void LoadTables()
    {
        Task.WaitAll(ZyrGameTables.Guide(world.Data), ZyrGameTables.Events(world.Data), ZyrGameTables.Tips(world.Data));
        feature.Tick(0);
    }

    /// <summary>The page's first text.</summary>
    string Heading() => stage.Canvas.Owner.Find("GDR_GUIDE_DATA_PML")!.Find("Content")!.GetBelow<PcText>()!.Text;

    void Unlock(byte bits)
    {
        var packet = new Packet(GuideRules.EventGuideResponse, encrypted: false, massive: false, [1, bits, 0, 0, 0, 0, 0, 0, 0]);
        packet.Lock();
        router.Dispatch(packet);
    }
}
