using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.Hud;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Calendar, rankings, account lock and war counters of a server with extra features.</summary>
[Collection("engine")]
public sealed class CalendarFeatureTests : IDisposable
{
    readonly HudStage stage = new();
    readonly PacketRouter router = new();
    readonly List<byte[]> sent = [];
    readonly List<string> errors = [];
    readonly WorldServices world;
    int region = 25000;

    public CalendarFeatureTests()
    {
        // What may be asked again after a second must not depend on how busy the computer is.
        Clock.FollowFrames();
        var me = new SceneObject("me").Add<ZyrEntity>();
        me.Init(1, SpawnKind.Player, "Rowan", "Rowan", null);
        world = new()
        {
            HudRoot = (UiRect)stage.Hud.Root.Transform, HudScale = ZyrHud.Scale, Data = GameData.Load(ClientFiles.Files), Ui = ZyrHud.SharedRegistry,
            Me = new() { UniqueId = 1, Name = "Rowan" }, Player = me, ClientSettings = new([new(ZyrFortressCounterFeature.ShowOnSpawnSetting, "1")]),
            TrySendPacket = Keep, SendPacket = packet => Keep(packet), SystemLineSource = (text, _) => errors.Add(text),
            RegionOfSource = (Vector3 scene, out Vector3 local) =>
            {
                local = scene;
                return region;
            },
        };
        world.AlarmGuides = ZyrAlarmGuides.Create(world.HudRoot, 1);
        router.Failed += static (_, failure) => throw new InvalidOperationException("a handler failed", failure);

        bool Keep(Packet packet)
        {
            sent.Add(packet.GetBytes());
            return true;
        }
    }

    public void Dispose()
    {
        stage.Dispose();
        Clock.FollowComputer();
    }

    [Fact]
    public void ADayIsMarkedOnceAndTheNextOneAgain()
    {
        var feature = new ZyrCalendarFeature();
        feature.Attach(world, router);
        byte[] day = [0xEA, 7, 12, 24], next = [0xEA, 7, 12, 25];
        Receive(CalendarProtocol.ServerTime, [0, .. day, 0, 0, 0, 0]);
        Receive(CalendarProtocol.Calendar, [0, 0, 0xEA, 7, 12, 1, 0xEA, 7, 12, 31, 0xEA, 7, 12, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
        feature.ToggleCalendar();
        Step();
        var attend = Find("Attend")!;
        stage.Tap(attend);
        Assert.Single(sent);
        Receive(CalendarProtocol.Calendar, [1, 0, .. day]);
        Step();
        stage.Tap(attend);
        Assert.Single(sent);
        Assert.True(Find("Day 25 stamp")!.Owner.Get<Picture>()!.IsEnabled);

        // After midnight the button works again by itself.
        Receive(CalendarProtocol.ServerTime, [0, .. next, 0, 0, 0, 0]);
        Step();
        stage.Tap(attend);
        Assert.Equal(2, sent.Count);

        // The last day of January stands in a sixth week.
        Assert.False(Find("Day 35")!.Owner.IsActive);
        stage.Tap(Find("Next")!);
        Step();
        Assert.True(Find("Day 35")!.Owner.IsActive);
        feature.Detach();

        void Step()
        {
            feature.Tick(0);
            stage.Frames();
        }
    }

    [Fact]
    public void AForcedLockStaysUntilTheServerIsContent()
    {
        var feature = new ZyrAccountLockFeature();
        feature.Attach(world, router);
        Receive(AccountLockProtocol.StateOpcode, 2, AccountLockProtocol.ReasonCreate);
        Step();
        Assert.True(Shows("CIFPAccountLock"));
        Assert.False(Find("Close")!.Owner.ActiveSelf);
        feature.Open();
        Assert.True(Shows("CIFPAccountLock"));
        Receive(AccountLockProtocol.StateOpcode, 0, 1, 0, 0, 6, 12);
        Assert.False(Shows("CIFPAccountLock"));
        feature.Detach();
    }

    [Fact]
    public void APasswordIsChangedInTwoStepsAndForgotten()
    {
        var feature = new ZyrAccountLockFeature();
        feature.Attach(world, router);
        Receive(AccountLockProtocol.StateOpcode, 0, 1, 0, 1, 6, 12);
        feature.Open();
        Step();
        stage.Tap(Find("Change")!);
        Step();
        Confirm("12345");
        Assert.Equal(AccountLockProtocol.NumericErrorText, Assert.Single(errors));
        Step();
        // What is typed next takes its place. Without a field it would be said aloud.
        stage.Host.Window.Script.Type("123456");
        Step();
        Assert.Equal("123456", Edit(1).Text);
        Confirm("123456");
        Step();
        Assert.Equal(("", true), (Edit(1).Text, Edit(1).Field.IsTyping));
        Edit(2).TypeText("654322");
        Confirm("654321");
        Assert.Equal((AccountLockProtocol.NoMatchText, 0), (errors[^1], sent.Count));
        Edit(2).TypeText("654321");
        Confirm("654321");
        Assert.Equal([3, 6, 0, .. "123456"u8, 6, 0, .. "654321"u8], Assert.Single(sent));
        Assert.Equal("", Edit(1).Text + Edit(2).Text);

        // What comes too soon doesn't go out, and nothing is lost.
        Receive(AccountLockProtocol.StateOpcode, 1, 1);
        Step();
        Confirm("654321");
        Assert.Equal((1, "654321"), (sent.Count, Edit(1).Text));
        feature.Open();
        Assert.Equal("", Edit(1).Text);
        feature.Detach();

        PcEdit Edit(int field) => Find($"Field {field}")!.Owner.GetBelow<PcEdit>(inactiveToo: true)!;

        void Confirm(string password)
        {
            Edit(1).TypeText(password);
            stage.Tap(Find("Main")!);
        }
    }

    /// <summary>The rest of it would be commands to the game, and then said aloud.</summary>
    [Fact]
    public void AfterAQuestionThePasswordGoesOn()
    {
        using var questions = new ZyrMessageBox(world.HudRoot, world.Ui, static _ => null, 1);
        var feature = new ZyrAccountLockFeature();
        feature.Attach(world, router);
        Receive(AccountLockProtocol.StateOpcode, 0, 1, 1, 0, 6, 12);
        feature.Open();
        Step();
        Type("bro");
        questions.Ask("Friends?", null, null, null);
        Step();
        stage.Tap(Find("GDR_MBIN_BTN_CANCEL")!);
        Step();
        Type("ok");
        questions.Ask("Really not?", null, null, null);
        Step();
        stage.Host.Window.Script.Press(Key.Escape);
        Step();
        Type("77");
        Assert.Equal((false, "brook77"), (questions.IsOpen, Find("Field 1")!.Owner.GetBelow<PcEdit>()!.Text));
        feature.Detach();

        void Type(string text)
        {
            stage.Host.Window.Script.Type(text);
            Step();
        }
    }

    [Fact]
    public void ScoresStayWithTheirEvent()
    {
        var feature = new ZyrRankingsFeature();
        feature.Attach(world, router);
        Receive(BattleLogPackets.LeagueShow, 1);
        Receive(BattleLogPackets.SoloShow, 1, 0, 0, 0, 0);
        world.RaiseTeleported();
        Assert.True(Shows("League battle log") && Shows("Solo battle log"));
        byte[] row = [1, 12, 0, .. "Wolfgangster"u8, 5, 0, 0, 0];
        Receive(BattleLogPackets.LeagueData, [0, 0, 0, 0, 0, 0, 0, 0, 1, .. row, 123, 0, 0, 0, .. row]);
        stage.Frames();
        var names = new List<PcText>();
        Find("League battle log")!.Owner.CollectBelow(names, inactiveToo: true);
        Assert.Equal(2, names.Count(static name => name.Text == "Wolfgangster"));
        Receive(BattleLogPackets.SoloShow, 0);
        Assert.False(Shows("Solo battle log"));
        region++;
        world.RaiseTeleported();
        Assert.False(Shows("League battle log"));
        feature.Detach();
        stage.Frames();
        Assert.Null(Find("League battle log"));
    }

    [Fact]
    public void ARankingStaysFullWhenTheServerOffersThemAnew()
    {
        var feature = new ZyrRankingsFeature();
        feature.Attach(world, router);
        const byte players = 1;
        byte[] offer = [1, players, 0, 0, 0, players, 0, 0, 0], request = RankingPackets.PageRequest(players, 0).GetBytes();
        Receive(RankingPackets.RankList, offer);
        Assert.Empty(sent);
        feature.Open();
        Receive(RankingPackets.RankList, offer);
        Assert.Equal([request, request], sent);
        feature.Detach();
    }

    [Fact]
    public void AWarIsCountedUntilThePlayerLeaves()
    {
        var feature = new ZyrFortressCounterFeature();
        feature.Attach(world, router);
        byte[] none = new byte[13], kills = [1, 1, 0, (byte)'A', 0, 0, 9, 0, 0, 0, 2, 0, 0, 0, .. none[1..], .. none, .. none];
        Receive(FortressCounterPackets.KillCounter, kills);
        Receive(FortressCounterPackets.HeartCounter, 0);
        Step();
        Assert.True(Shows("Fortress kill counter") && Shows("Fortress heart counter") && Reads("9 / 2"));
        Assert.True(world.AlarmGuides!.Has(AlarmGuideIds.FortressCounter));

        // The player has closed it: it doesn't come back by itself.
        feature.ToggleKillCounter();
        Receive(FortressCounterPackets.KillCounter, kills);
        Assert.False(Shows("Fortress kill counter"));
        world.RaiseTeleportStarted();
        Assert.False(world.AlarmGuides.Has(AlarmGuideIds.FortressCounter));
        Receive(FortressCounterPackets.KillCounter, kills);
        Assert.True(Shows("Fortress kill counter"));
        feature.Detach();
        Assert.Equal(0, world.AlarmGuides.Count);
    }

    // A window that opened by itself takes no click for a moment.
    void Step() => stage.Frames(2);

    void Receive(ushort opcode, params byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
    }

    bool Shows(string name) => Find(name) is { Owner.IsActive: true };

    bool Reads(string text)
    {
        List<PcText> all = [];
        world.HudRoot!.Owner.CollectBelow(all);
        return all.Exists(label => label.Text == text);
    }

    // The one in front: several windows have a close button.
    UiRect? Find(string name)
    {
        return Below(world.HudRoot!.Owner);

        UiRect? Below(SceneObject one) => one.Gone ? null : one.Name == name ? (UiRect)one.Transform : one.Children.Reverse().Select(Below).FirstOrDefault(static found => found != null);
    }
}
