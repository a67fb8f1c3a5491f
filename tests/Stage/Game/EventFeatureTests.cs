using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Icons, windows and clocks of the server's events.</summary>
[Collection("engine")]
public sealed class EventFeatureTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string> told = [];
    readonly List<Packet> sent = [];
    readonly ZyrAlarmGuides guides;
    readonly WorldServices world;

    public EventFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        guides = ZyrAlarmGuides.Create(stage.Canvas, 1);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            AlarmGuides = guides, Me = new() { Name = "Wren", PkFlag = 1 }, Player = new SceneObject("me").Add<ZyrEntity>(),
            SystemLineSource = (text, _) => told.Add(text), SendPacket = sent.Add,
        };
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void ARegionHidesAllIconsAndTheirPlacesStay()
    {
        var (picture, glow) = AlarmGuidePictures.ServerEvent;
        Assert.True(guides.Add(AlarmGuideIds.ServerEvent, picture, glow, null));
        guides.SetRegionHidden(true);
        Assert.True(guides.AddButton(AlarmGuideIds.Reputation, ReputationIconProtocol.Picture, static () => "", null));
        Assert.False(guides.Add(42, picture, glow, null));
        Assert.False(guides.IsShown(AlarmGuideIds.ServerEvent) || guides.IsShown(AlarmGuideIds.Reputation));
        guides.SetRegionHidden(false);
        Assert.True(guides.IsShown(AlarmGuideIds.ServerEvent) && guides.IsShown(AlarmGuideIds.Reputation));
        Assert.Equal(-90, Left("Alarm 165"));
        guides.Remove(AlarmGuideIds.ServerEvent);
        Assert.Equal(-48, Left("Alarm 165"));

        float Left(string icon) => ((UiRect)guides.Owner.Find(icon)!.Transform).AnchoredPosition.X;
    }

    [Fact]
    public void AnEventHasItsIconAndWindow()
    {
        var feature = new ZyrAlarmIconsFeature();
        feature.Attach(world, router);
        Receive(ServerEventProtocol.Update, 3, 1, 0, 0, 0, 0); // a value of nothing that is known
        Receive(ServerEventProtocol.Update, 2, 3, 1, 0, 0, 0, 1, 0, 0, 0, 12, 0, 0, 0, 10, 0, 0, 0);
        Tap("Alarm 179");
        Assert.Contains("12/10", Texts());
        Tap("Alarm 179");
        Assert.DoesNotContain("12/10", Texts());
        Receive(ServerEventProtocol.Update, 6, 1, 0, 0, 0);
        Assert.Equal((false, "Market day: the stalls are closed."), (guides.Has(AlarmGuideIds.ServerEvent), Assert.Single(told)));

        Receive(ReputationIconProtocol.Icon, 1);
        Tap("Alarm 165");
        Assert.Equal(ReputationProtocol.Request, Assert.Single(sent).Opcode);
        feature.Detach();
        Assert.Equal(0, guides.Count);
    }

    [Fact]
    public void AHiddenClockComesBackWhileItsEventLasts()
    {
        var feature = new ZyrTimerWindowsFeature();
        feature.Attach(world, router);
        ZyrTimerWindowsFeature.ApplyEventTimer(90);
        Assert.True(Shown("Timer"));
        Receive(NoticeProtocol.FlagWorld, 9);
        Assert.False(Shown("Timer"));
        Thread.Sleep(5);
        feature.Tick(0);
        Assert.True(Shown("Timer"));
        // The player hides the whole interface.
        stage.Canvas.Owner.Find("Timer")!.Veiled = true;
        Thread.Sleep(5);
        feature.Tick(0);
        Assert.False(Shown("Timer"));
        feature.Detach();
        Assert.Null(stage.Canvas.Owner.Find("Timer"));
    }

    [Fact]
    public void TheFallenOfATeamWaitForTheirCamp()
    {
        var feature = new ZyrTimerWindowsFeature();
        feature.Attach(world, router);
        ZyrTimerWindowsFeature.RebirthBoxFirstButton();
        Assert.True(ZyrTimerWindowsFeature.CountdownUp && Shown("Countdown"));
        Assert.Contains("10s until you are back in your camp.", Texts());
        Receive(PkRules.State, 0, 0, 0, 0, 0, 1);
        stage.Frames();
        Assert.False(ZyrTimerWindowsFeature.CountdownUp || Shown("Countdown"));

        world.Me!.PkFlag = TimerWindowProtocol.NoTeam;
        ZyrTimerWindowsFeature.RebirthBoxFirstButton();
        Assert.False(ZyrTimerWindowsFeature.CountdownUp);
        feature.Detach();
    }

    bool Shown(string name) => stage.Canvas.Owner.Find(name) is { IsActive: true };

    List<string> Texts()
    {
        stage.Frames();
        List<Label> labels = [];
        stage.Canvas.Owner.CollectBelow(labels);
        return [.. labels.Where(static label => label.Owner.IsActive).Select(static label => label.Text)];
    }

    void Tap(string icon)
    {
        stage.Frames();
        guides.Owner.Find(icon)!.Get<Button>()!.Click();
    }

    void Receive(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, body);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
