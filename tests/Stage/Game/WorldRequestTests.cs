using System.Collections.Concurrent;
using System.Diagnostics;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Stage.Rendering;
using static ZyrMobile.Tests.Stage.Game.WorldPacketTests;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What the server is asked when the player acts.</summary>
[Collection("engine")]
public sealed class WorldRequestTests : IDisposable
{
    const ushort Last = 0x7FFE;
    const uint MyId = 77, Wolf = 500, Linnet = 503;
    const byte BodyState = 4, PvpState = 7, Untouchable = 2, Murderer = 2, Cape = 1, OtherCape = 2;

    readonly ModelStage stage = new();
    readonly ConcurrentQueue<(ushort Opcode, byte[] Body)> asked = [];
    readonly PacketServer server;
    readonly ZyrConnection connection;
    readonly ZyrWorld world;

    public WorldRequestTests()
    {
        server = new(ZyrConnection.AgentServerName, intercept: (_, packet) =>
        {
            asked.Enqueue((packet.Opcode, packet.GetBytes()));
            return packet.Opcode != ZyrConnection.OpcodeIdentity;
        });
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        Preferences.Current.Delete("zyr.starterbar.Rowan"); // he enters for the first time
        connection = new(PacketServer.Host, server.Port);
        Task.Run(() => connection.ConnectAsync()).Wait();
        var data = GameData.Load(ClientFiles.Files);
        var me = CharacterDataReader.Read(Locked(WorldProtocol.CharacterData, CharacterRecords.World(Rowan(MyId))), data, "Rowan");
        world = new SceneObject("World").Add<ZyrWorld>();
        world.Begin(connection, data, me, (UiRect)ZyrUi.CreateCanvas("UI").Transform, static _ => { });
        Until(() => world.IsReady && ZyrLoadingScreen.Current == null);
        Clock.FollowFrames();
        stage.Frames(3);
    }

    public void Dispose()
    {
        Clock.FollowComputer();
        world.Leave(null);
        server.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void AGameMasterRagesWhenHeSaysSo()
    {
        world.Services.GmAct(new(GmActionKind.Vuve, 3, 0, 0, 0, 0, null));
        Assert.True(ZyrBerserkFeature.InBerserk(world.Services.Player));
        world.Services.GmAct(new(GmActionKind.Vuve, 0, 0, 0, 0, 0, null));
        Assert.False(ZyrBerserkFeature.InBerserk(world.Services.Player));
    }

    [Fact]
    public void ASecondTapAttacksWhenTheRulesAllowIt()
    {
        // Attacking and picking up are put on the first buttons, and saved.
        Assert.Equal([53, 54], Asked(HotkeyProtocol.SaveRequest).Select(static body => (int)body[1]));

        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        Choose(Wolf);
        world.Handle(Locked(PkRules.State, [.. Id(MyId), BodyState, Untouchable]));
        Tap(Wolf);
        Assert.Empty(Asked(ActionProtocol.ActionRequest));
        world.Handle(Locked(PkRules.State, [.. Id(MyId), BodyState, 0]));
        Tap(Wolf);
        Assert.Equal(CombatProtocol.Attack(Wolf).GetBytes(), Assert.Single(Asked(ActionProtocol.ActionRequest)));

        // Even a murderer is too much for a beginner, unless both fight for teams.
        Meet(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(880, 960) });
        world.Handle(Locked(PkRules.State, [.. Id(Linnet), PvpState, Murderer]));
        Choose(Linnet);
        Tap(Linnet);
        Assert.Empty(Asked(ActionProtocol.ActionRequest));
        world.Handle(Locked(PkRules.PvpMode, [1, .. Id(MyId), Cape]));
        world.Handle(Locked(PkRules.PvpMode, [1, .. Id(Linnet), OtherCape]));
        Tap(Linnet);
        Assert.Equal(CombatProtocol.Attack(Linnet).GetBytes(), Assert.Single(Asked(ActionProtocol.ActionRequest)));
    }

    [Fact]
    public void ANumberThatIsUsedAgainIsSomebodyElses()
    {
        const uint gold = 520;

        world.Services.Me!.Level = 60;
        Meet(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(880, 960) });
        Force(() =>
        {
            var gone = SpawnRecords.Gone(Linnet);
            world.Handle(Locked(gone.Opcode, gone.GetBytes()));
            Meet(new PracticeCharacter(Linnet, "Sorrel", Names.Objects.WomanEast) { Walk = new(880, 960) });
        });
        Assert.Empty(Asked(ActionProtocol.ActionRequest));
        // Whoever stays is the one whom the question named, even where names are hidden by then.
        Force(() => world.Find(Linnet)!.SetMask("Somebody"));
        Assert.Equal(CombatProtocol.Attack(Linnet).GetBytes(), Assert.Single(Asked(ActionProtocol.ActionRequest)));

        // Its wolf is long dead.
        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        var drop = SpawnRecords.Single(new Drop(gold, new(Names.Objects.Gold, 120)) { Dropper = Wolf, Walk = new(900, 1000) });
        world.Handle(Locked(drop.Opcode, drop.GetBytes()));
        stage.Frames(60, 0.1f);
        Assert.False(world.Find(gold)!.Owner.Get<ZyrDropItem>()!.HiddenByDropper);

        void Force(Action meanwhile)
        {
            Choose(Linnet);
            Assert.True(((CombatPanel)Scene.Current.First<IconDrag>()!.Target!).On.ActionHeld(0));
            var question = world.Services.MessageBox!.ShownBox!.Owner;
            meanwhile();
            Click(question.Children.SelectMany(static child => child.Children).First(static child => child is { IsActive: true, Name: "GDR_MBIN_BTN_OK" }));
            Assert.False(world.Services.MessageBox.IsOpen);
        }
    }

    /// <summary>Half a second after he has seen which is left, he means that one, however long a frame takes.</summary>
    [Theory]
    [InlineData(0.7)]
    [InlineData(1 / 60.0)]
    public void AKeyOnItsWayIsForThePetThatWasThereBefore(double frame)
    {
        const uint horse = 510, pet = 511;

        var pets = world.Services.Models.Pets;
        pets.Add(new() { UniqueId = horse, Kind = CosKind.Horse });
        pets.Add(new() { UniqueId = pet, Kind = CosKind.AttackPet });
        server.Clients[^1].Send(CosProtocol.Update, [.. Id(pet), (byte)CosChange.Gone]);
        Assert.True(SpinWait.SpinUntil(() => connection.QueuedCount > 0, TimeSpan.FromSeconds(20)));
        PressAt(Clock.UnscaledTime + frame / 2);
        Assert.Equal(horse, pets.SelectedUid);
        var seen = Clock.UnscaledTime + frame;
        PressAt(seen + 0.4);
        Assert.Empty(Asked(CosProtocol.TerminateRequest));
        PressAt(seen + 0.6);
        Assert.Equal(Id(horse), Assert.Single(Asked(CosProtocol.TerminateRequest)));

        void PressAt(double time)
        {
            while (Clock.UnscaledTime + frame < time)
                stage.Frames(1, (float)frame);
            var script = EngineHost.Current.Window.Script;
            script.Ago = Clock.UnscaledTime + frame - time;
            script.Press(Key.PageUp);
            script.Ago = 0;
            stage.Frames(1, (float)frame);
        }
    }

    [Fact]
    public void OnlyWhatIsOrderedOnTheWayEndsAWalk()
    {
        var (services, place) = (world.Services, Walk.OnLand(1100, 1000));
        services.Send(CombatProtocol.Attack(Wolf));
        stage.Frames(1);
        services.AutoPathTo(place.Region, 1100, 1000);
        Attacks(true);
        Assert.True(services.AutoPathBusy);
        Attacks(false);
        services.Send(CombatProtocol.Attack(Wolf));
        Attacks(true);
        Assert.False(services.AutoPathBusy);

        void Attacks(bool begins)
        {
            world.Handle(Locked(CombatProtocol.ActionAnswer, 1, (byte)(begins ? 1 : 0)));
            stage.Frames(2);
        }
    }

    [Fact]
    public void WhoeverTalksOrTradesStaysThere()
    {
        const uint smith = 510;

        var (services, place) = (world.Services, Walk.OnLand(1100, 1000));
        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(900, 900) });
        Meet(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(880, 960) });

        // A double click asks once.
        Choose(Linnet);
        Assert.True(services.Perform(ActionProtocol.Exchange) && services.Perform(ActionProtocol.Exchange));
        Assert.Equal(Id(Linnet), Assert.Single(Asked(ExchangeProtocol.Request)));

        // A way that leads him would take him off again.
        SetOut();
        Tap(smith);
        Assert.False(services.AutoPathBusy);
        Assert.Equal(Id(smith), Assert.Single(Asked(CombatProtocol.SelectRequest)));

        SetOut();
        world.Handle(Locked(ExchangeProtocol.Started, Id(Linnet)));
        stage.Frames(2);
        Assert.False(services.AutoPathBusy);
        // By the map he may leave all the same. The trade goes on while he hides the interface.
        SetOut();
        foreach (var hides in new[] { true, false })
        {
            EngineHost.Current.Window.Script.Press(Key.F12);
            stage.Frames(2);
            Assert.Equal((!hides, true, true), (services.IsHeld(Holds.Actions), services.IsHeld(Holds.UseByItself), services.AutoPathBusy));
        }

        void SetOut()
        {
            services.AutoPathTo(place.Region, 1100, 1000);
            stage.Frames(2);
            Assert.True(services.AutoPathBusy);
        }
    }

    [Fact]
    public void WhoeverWalksUpToAnNpcTalksToHimWhenThatWalkEndsUnlessHeDoesSomethingElse()
    {
        const uint smith = 510;

        var services = world.Services;
        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(900, 740) });
        foreach (var (instead, talks) in new (Action, int)[]
        {
            (() => services.Send(CombatProtocol.Attack(Wolf)), 0), (() => services.WalkTo(services.Player!.Position + Vector3.UnitX * 20), 0), (static () => { }, 1),
        })
        {
            Tap(smith);
            Assert.Single(Asked(MovementProtocol.MoveRequest));
            // An earlier walk ends before the server lets him set out.
            services.Player!.MoveTo(services.Player.Position + Vector3.UnitX * 20);
            Stands();
            Assert.Empty(Asked(CombatProtocol.SelectRequest));
            var answer = Notices.WalksTo(Rowan(MyId), Walk.OnLand(900, 1000));
            world.Handle(Locked(answer.Opcode, answer.GetBytes()));
            stage.Frames(2);
            instead();
            Stands();
            Assert.Equal(talks, Asked(CombatProtocol.SelectRequest).Count);
            Asked(MovementProtocol.MoveRequest);
        }

        void Stands()
        {
            Until(() => !services.Player!.IsMoving);
            stage.Frames(3);
        }
    }

    /// <summary>Of two taps in the same direction the second one waits, since he already goes there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsLedToSomethingDoesNotRunPastItUnlessHeHasTappedSince(bool hasTappedSince)
    {
        const uint drop = 510;

        var begin = world.Services.Player!.Position;
        Scene.Current.First<ZyrCameraRig>()!.TurnToward(begin + Vector3.UnitZ * 300);
        stage.Frames(20);
        Tap(begin + Vector3.UnitZ * 220);
        world.Handle(Locked(MovementProtocol.MoveUpdate, [.. Id(MyId), .. Assert.Single(Asked(MovementProtocol.MoveRequest)), 0]));
        stage.Frames(5);
        if (hasTappedSince)
            world.Services.Send(CombatProtocol.Pickup(drop));
        Tap(begin + Vector3.UnitZ * 300);
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        if (!hasTappedSince)
            world.Services.Send(CombatProtocol.Pickup(drop));

        var toDrop = Notices.WalksTo(Rowan(MyId), Walk.OnLand(begin.X + 30, begin.Z + 100));
        world.Handle(Locked(toDrop.Opcode, toDrop.GetBytes()));
        stage.Frames(2);
        Until(() => !world.Services.Player.IsMoving);
        stage.Frames(3);
        Assert.Equal(hasTappedSince ? 1 : 0, Asked(MovementProtocol.MoveRequest).Count);
    }

    /// <summary>Unless he taps elsewhere meanwhile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATapAheadOutlastsTheSkillsThatHeTriesOnTheRun(bool tapsElsewhere)
    {
        var (me, begin) = (world.Services.Player!, world.Services.Player!.Position);
        Scene.Current.First<ZyrCameraRig>()!.TurnToward(begin + Vector3.UnitZ * 300);
        stage.Frames(20);
        Tap(begin + Vector3.UnitZ * 220);
        world.Handle(Locked(MovementProtocol.MoveUpdate, [.. Id(MyId), .. Assert.Single(Asked(MovementProtocol.MoveRequest)), 0]));
        stage.Frames(5);
        Tap(begin + Vector3.UnitZ * 300);
        Until(() =>
        {
            world.Services.ActionSent();
            return !me.IsMoving;
        });
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        if (tapsElsewhere)
            Tap(begin + Vector3.UnitZ * 200);
        stage.Frames(2, MoveGate.CooldownMs / 1000);
        Assert.Single(Asked(MovementProtocol.MoveRequest));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void RuinsAndOpenGatesAreNotInTheWayOfWhoStandsThere(bool ruins)
    {
        const uint tower = 510;

        Meet(new Fortification(tower, Names.Objects.Tower, Names.Zones.WestTower) { Walk = new(920, 960) });
        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        if (ruins)
            world.Find(tower)!.Die(fell: true);
        else
            world.Handle(Locked(FortressBook.Opcode, [FortressBook.StructureChanged, .. Id(1), .. Id(tower), .. Id(1), (byte)FortressAttackRules.StateOpen, 0]));
        Choose(Wolf);
    }

    /// <summary>There is no point to walk to, but he goes that way.</summary>
    [Fact]
    public void ATapOnTheSkyTakesOverFromWhateverWalksForHim()
    {
        var (services, place) = (world.Services, Walk.OnLand(1100, 1000));
        services.AutoPathTo(place.Region, 1100, 1000);
        stage.Frames(2);
        Assert.True(services.AutoPathBusy);
        TapSky();
        Assert.False(services.AutoPathBusy);

        var (stick, mouse) = (services.Joystick!, EngineHost.Current.Window.Script);
        var ring = stick.Base.ScreenArea;
        var spot = ring.Center + new Vector2(0, AutoRunLock.SpotDistance / OriginHud.StickBase * ring.Height);
        mouse.MouseButton(ring.Center, down: true);
        foreach (var on in new[] { ring.Center * 3, spot })
        {
            stage.Frames();
            mouse.MoveMouse(on);
        }
        stage.Frames();
        mouse.MouseButton(spot, down: false);
        stage.Frames(2);
        Assert.True(stick.Locked);
        TapSky();
        Assert.False(stick.Locked);
        Assert.Empty(Asked(KeyWalkProtocol.StopRequest));

        void TapSky()
        {
            var eye = Cameras.Main!.Transform;
            Tap(eye.Position + 100 * (eye.Forward + 0.4f * eye.Up));
        }
    }

    [Fact]
    public void APressThatATeleportInterruptsIsNoTap()
    {
        var seen = Cameras.Main!.ToScreen(world.Services.Player!.Position + new Vector3(40, 0, 40));
        EngineHost.Current.Window.Script.MouseButton(new(seen.X, seen.Y), down: true);
        stage.Frames();
        world.Handle(Locked(WorldProtocol.TeleportBegins, BitConverter.GetBytes(Walk.OnLand(900, 1000).Region)));
        stage.Frames();
        EngineHost.Current.Window.Script.MouseButton(new(seen.X, seen.Y), down: false);
        stage.Frames(2);
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
    }

    /// <summary>The loading picture doesn't cover the world yet, and never keeps keys from it.</summary>
    [Fact]
    public void ATapOrKeyAfterATeleportHasBegunLeadsNowhere()
    {
        world.Handle(Locked(WorldProtocol.TeleportBegins, BitConverter.GetBytes(Walk.OnLand(900, 1000).Region)));
        Tap(world.Services.Player!.Position + new Vector3(40, 0, 40));
        EngineHost.Current.Window.Script.Press(Key.N);
        stage.Frames(2);
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        Assert.Empty(Asked(ActionProtocol.StateRequest));
    }

    /// <summary>On a slow line he still sits, or rides, for a while after he has asked otherwise.</summary>
    [Fact]
    public void ATapWaitsUntilHeHasGotUpOrOnOrOff()
    {
        const byte motion = 1, mounted = 1;
        const uint horse = 510;

        var services = world.Services;
        var place = services.Player!.Position + new Vector3(40, 0, 40);
        GetUp(() => Tap(place));
        Assert.Single(Asked(MovementProtocol.MoveRequest));
        // Who sits down again doesn't run off when he gets up later.
        GetUp(() =>
        {
            Tap(place);
            Assert.True(services.ExternalAction!(ActionProtocol.SitStand));
        });
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        Assert.Equal(3, Asked(ActionProtocol.StateRequest).Count);

        // Strangers get on, too.
        services.Send(CosProtocol.Ride(horse, mount: true));
        Tap(place);
        world.Handle(Locked(CosProtocol.RideResponse, [1, .. Id(Linnet), mounted, .. Id(horse)]));
        stage.Frames(2);
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        world.Handle(Locked(CosProtocol.RideResponse, 2, 4, 0));
        stage.Frames(2);
        Assert.Single(Asked(MovementProtocol.MoveRequest));
        // That one is never answered.
        services.Send(CosProtocol.Ride(horse, mount: true));
        Tap(place);
        stage.Frames(2, 1);
        Assert.Single(Asked(MovementProtocol.MoveRequest));

        void GetUp(Action meanwhile)
        {
            Take(MotionRules.MotionSit);
            Assert.True(services.ExternalAction!(ActionProtocol.SitStand));
            meanwhile();
            stage.Frames(2);
            Assert.Empty(Asked(MovementProtocol.MoveRequest));
            Take(MotionRules.MotionStand);
        }

        void Take(byte pose)
        {
            world.Handle(Locked(PkRules.State, [.. Id(MyId), motion, pose]));
            stage.Frames(2);
        }
    }

    [Fact]
    public void ATalkThatHeLeavesBeforeItOpensDoesNotShow()
    {
        const uint smith = 510;
        const byte unlearning = 10;

        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(920, 1040) });
        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        var talk = world.Services.NpcWindow!;
        Tap(smith);
        Tap(world.Services.Player!.Position + new Vector3(-40, 0, 40));
        Assert.Equal(Id(smith), Assert.Single(Asked(NpcProtocol.CloseRequest)));
        Choose(Wolf);
        Answer();
        Assert.False(talk.TalkShown);
        // He turns back before its end is confirmed.
        Tap(smith);
        world.Handle(Locked(NpcProtocol.CloseResponse, 1));
        Answer();
        Assert.True(talk.TalkShown);
        // The same with one that still shows.
        Asked(CombatProtocol.SelectRequest);
        world.Services.RaiseGroundTapped();
        Tap(smith);
        Assert.Single(Asked(CombatProtocol.SelectRequest));

        void Answer()
        {
            world.Handle(Locked(CombatProtocol.SelectAnswer, [1, .. Id(smith), 0, 1, unlearning, 0]));
            stage.Frames(2);
        }
    }

    [Fact]
    public void WhoeverJoinsAPartySeesTheGateThatItHasOpened()
    {
        const uint gate = 510, party = 5;

        var packet = SpawnRecords.Single(new DeepDoor(gate, new(Linnet, "Linnet", Names.Objects.WomanEast), party));
        world.Handle(Locked(packet.Opcode, packet.GetBytes()));
        Assert.Null(world.Find(gate));
        world.Handle(Locked(PartyProtocol.Info, [0, .. Id(party)]));
        Assert.NotNull(world.Find(gate));
    }

    [Fact]
    public void WhoeverAttacksAgainStaysInTheFight()
    {
        var me = world.Services.Player!;
        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        Choose(Wolf);
        Tap(Wolf);
        Assert.Single(Asked(ActionProtocol.ActionRequest));
        // In the middle of a blow he taps beside the wolf, and on it again.
        world.Handle(Locked(CombatProtocol.SkillBegin, [1, 0, 0x30, .. Id(Names.Skills.Cut), .. Id(MyId), .. Id(9), .. Id(Wolf), 1, 1, 1, .. Id(Wolf), 0, .. Id(5 << 8 | 1), .. Id(0)]));
        Tap(me.Position + new Vector3(-40, 0, -20));
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
        Tap(Wolf);
        Assert.Single(Asked(ActionProtocol.ActionRequest));
        stage.Frames(40);
        Assert.Empty(Asked(MovementProtocol.MoveRequest));
    }

    [Fact]
    public void WhoeverGoesLetsGoOfThePlayer()
    {
        const uint smith = 510;
        const byte unlearning = 10;

        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(920, 1040) });
        Assert.True(world.Services.Select(smith));
        world.Handle(Locked(CombatProtocol.SelectAnswer, [1, .. Id(smith), 0, 1, unlearning, 0]));
        // He goes on talking with whom he has no longer selected.
        Click(Scene.Current.Find("TargetWindow")!.Find("GDR_TW_CLOSE")!);
        Assert.Null(world.Services.Target);
        world.Services.Send(NpcProtocol.Open(smith, unlearning));
        world.Handle(Locked(NpcProtocol.OpenResponse, [1, unlearning]));
        Assert.True(world.Services.MainPopup!.NpcLockHeld!());
        world.Handle(Locked(SpawnReader.SingleDespawn, Id(smith)));
        Assert.False(world.Services.MainPopup.NpcLockHeld());
    }

    [Fact]
    public void AnUnansweredTapHoldsTheNextOneBackForAMomentOnly()
    {
        Meet(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(880, 960) });
        Tap(Linnet);
        Tap(Linnet);
        Assert.Single(Asked(CombatProtocol.SelectRequest));
        stage.Frames(5, 1);
        Tap(Linnet);
        Assert.Single(Asked(CombatProtocol.SelectRequest));
    }

    [Fact]
    public void AnAttackIsForWhomeverThePlayerHasJustChosen()
    {
        const uint next = 501;

        Meet(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 });
        Meet(new Creature(next, Names.Objects.Wolf) { Walk = new(880, 960), Rarity = 0 });
        Choose(Wolf);
        Assert.True(world.Services.Select(next));
        // Of two clicks, the first one's answer comes late.
        world.Handle(Locked(CombatProtocol.SelectAnswer, [1, .. Id(Wolf), 1, 100, 0, 0, 0, 0, 0]));
        Assert.True(world.Services.ExternalAction!(ActionProtocol.AutoAttack));
        Assert.Equal(CombatProtocol.Attack(next).GetBytes(), Assert.Single(Asked(ActionProtocol.ActionRequest)));
    }

    [Fact]
    public void ATalkEndsForBothAndAStoreMayAskFirst()
    {
        const uint smith = 510, warden = 511;
        const byte unlearning = 10;

        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(920, 1040) });
        Meet(new Creature(warden, Names.Objects.Warden) { Walk = new(930, 1040) });
        var talk = world.Services.NpcWindow!;
        var hidden = 0;
        talk.Hidden += () => hidden++;
        Open();
        Click(Scene.Current.Find("NPC window")!.Find("Close")!);
        Assert.Equal((false, 1), (talk.IsOpen, hidden));
        Assert.Equal(Id(smith), Assert.Single(Asked(NpcProtocol.CloseRequest)));

        Open();
        world.Services.RaiseGroundTapped();
        Assert.Equal(Id(smith), Assert.Single(Asked(NpcProtocol.CloseRequest)));
        world.Handle(Locked(NpcProtocol.CloseResponse, [1]));
        Assert.False(talk.IsOpen);

        // The end of one talk is confirmed when he is in the next already.
        Open(warden);
        world.Services.RaiseGroundTapped();
        Open();
        world.Handle(Locked(NpcProtocol.CloseResponse, [1]));
        Assert.Equal(smith, talk.TalksTo);

        Open();
        talk.Store!.Open(smith, "Smith", []);
        talk.Store.CloseAsked = static () => true;
        Assert.True(world.Services.CloseNext() && talk.CanSell);
        talk.Store.CloseAsked = static () => false;
        Assert.True(world.Services.CloseNext() && !talk.IsOpen);

        // A talk that ended while the interface was hidden doesn't come back.
        Open();
        Press(Key.F12);
        world.Handle(Locked(SpawnReader.SingleDespawn, Id(smith)));
        Press(Key.F12);
        Assert.False(Scene.Current.Find("NPC window")!.IsActive);

        void Press(Key key)
        {
            EngineHost.Current.Window.Script.Press(key);
            stage.Frames(2);
        }

        void Open(uint npc = smith)
        {
            world.Handle(Locked(CombatProtocol.SelectAnswer, [1, .. Id(npc), 0, 1, unlearning, 0]));
            stage.Frames(2);
            Assert.True(talk.TalkShown);
        }
    }

    [Fact]
    public void TradesGoOnWhileTheInterfaceIsHidden()
    {
        const uint smith = 510;
        const byte tradeGoods = 12, sold = 3, endOfGoods = 0xFF;

        Meet(new Creature(smith, Names.Objects.Smith) { Walk = new(920, 1040) });
        var services = world.Services;
        var talk = services.NpcWindow!;
        talk.Open(world.Find(smith));
        talk.Store!.Open(smith, "Smith", []);
        world.Handle(Locked(NpcProtocol.OpenResponse, 1, tradeGoods, 0));
        services.MainPopup!.Open();
        Asked(NpcProtocol.CloseRequest);
        Press(Key.F12);
        // What opens now shows, and Escape closes that alone.
        Press(Key.Escape);
        Assert.True(Scene.Current.Find("System window")!.IsActive);
        Press(Key.Escape);
        Assert.False(Scene.Current.Find("System window")!.IsActive);
        Press(Key.F12);
        Assert.True(talk.CanSell && ZyrSpecialtyFeature.Current!.SpecialtyLocked && services.MainPopup.Root.Owner.IsActive);
        Assert.Empty(Asked(NpcProtocol.CloseRequest));
        talk.Hide();

        // The bot doesn't leave a stall, whose owner reads later what was sold meanwhile.
        var stall = services.Models.Stall;
        stall.OwnerUid = MyId;
        stall.Goods[0] = new() { Item = new() { RefItemId = Names.Objects.Bow, Ref = services.Data!.Items!.Get(Names.Objects.Bow), Stack = 1 }, Count = 1, Price = 10 };
        services.StallWindow!.Open(mine: true, "Rowan");
        Press(Key.F12);
        Assert.True(services.IsHeld(Holds.Bot));
        world.Handle(Locked(StallProtocol.Event, sold, 0, 1, 0, (byte)'X', endOfGoods));
        Press(Key.F12);
        Assert.Equal(1, services.StallWindow.Root!.Owner.Find("GDR_CHAT_CHATMESSAGE")!.GetBelow<PcTextList>()!.LineCount);

        void Press(Key key)
        {
            EngineHost.Current.Window.Script.Press(key);
            stage.Frames(2);
        }
    }

    [Fact]
    public void EachAnswerAboutTheBagCountsHoweverLikeTheLastOne()
    {
        const byte one = 20, other = 21;

        var bag = world.Services.Inventory!;
        (bag.Slots[one], bag.Slots[other]) = (new() { RefItemId = Names.Objects.Sword }, new() { RefItemId = Names.Objects.Bow });
        foreach (var first in new[] { Names.Objects.Bow, Names.Objects.Sword })
        {
            world.Handle(Locked(InventoryProtocol.MoveResponse, 1, InventoryProtocol.OpMove, one, other, 0, 0, 0));
            Assert.Equal(first, bag.Get(one)!.RefItemId);
        }

        // Whoever reaches for something twice with a full bag is told so twice.
        var refusals = 0;
        world.Services.BagMoveAnswered += answer => refusals += answer.Refused ? 1 : 0;
        for (var taps = 0; taps < 2; taps++)
            world.Handle(Locked(InventoryProtocol.MoveResponse, 2, 7, 0x18));
        Assert.Equal(2, refusals);
    }

    /// <summary>Each sale changes the numbers by which things are bought back.</summary>
    [Fact]
    public void NothingIsBoughtBackWhileASaleIsOnItsWay()
    {
        const byte place = 20;

        var trade = ZyrTradeFeature.Current!;
        for (ushort count = 5; count < 7; count++)
            trade.BuyBack.Sold(0, new() { RefItemId = Names.Objects.Potion }, count);
        Assert.True(trade.RequestBuyBack(MyId, 0));
        Assert.True(world.Services.TrySend(InventoryProtocol.Sell(place, 1, MyId)));
        // That answers the first request, not the sale.
        world.Handle(Locked(InventoryProtocol.MoveResponse, 1, StoreProtocol.OpBoughtBack, place + 1, 0, 5, 0));
        Assert.False(trade.RequestBuyBack(MyId, 0));
        // The line stands still.
        stage.Frames(5, seconds: 1);
        Assert.False(trade.RequestBuyBack(MyId, 0));
        world.Handle(Locked(InventoryProtocol.MoveResponse, [1, StoreProtocol.OpSold, place, 1, 0, .. Id(MyId), 1]));
        Assert.True(trade.RequestBuyBack(MyId, 0));
    }

    /// <summary>The stall's visitors hear of each sale before the buyer has his answer.</summary>
    [Fact]
    public void WhoeverBuysTwoThingsQuicklyGetsBoth()
    {
        var (services, stall) = (world.Services, world.Services.Models.Stall);
        var bag = services.Inventory!;
        stall.OwnerUid = Linnet;
        foreach (var (slot, id) in new (byte, uint)[] { (0, Names.Objects.Bow), (3, Names.Objects.Potion) })
            stall.Goods[slot] = new() { Item = new() { RefItemId = id, Ref = services.Data!.Items!.Get(id), Stack = 1 }, Count = 1, Price = 10 };
        services.StallWindow!.Open(mine: false, "Linnet");
        var had = bag.FreeBagSlotCount;
        foreach (var slot in new[] { 0, 3 })
        {
            stage.Frames(2);
            for (var taps = 0; taps < 2; taps++)
                services.StallWindow.Root!.Owner.Find($"CIFStallSlot {slot}")!.GetBelow<Button>()!.Click();
            stage.Frames(2);
            EngineHost.Current.Window.Script.Press(Key.Enter);
            stage.Frames(2);
            stage.Frames(1, 0.5f);
        }
        Assert.Equal(2, Asked(StallProtocol.BuyRequest).Count);
        stall.Goods.Clear();
        world.Handle(Locked(StallProtocol.BuyResponse, 1, 0));
        world.Handle(Locked(StallProtocol.BuyResponse, 1, 3));
        Assert.Equal(had - 2, bag.FreeBagSlotCount);
    }

    /// <summary>On a belt lies a potion, a scroll or a sword, and mana comes to its place in the same frame: who lacks health still drinks health.</summary>
    [Fact]
    public void ABeltFollowsWhatLeavesItsPlace()
    {
        const byte belt = 1, elsewhere = 14, spare = 20, pet = 8, dropped = 7;

        var (me, bag) = (world.Services.Me!, world.Services.Inventory!);
        world.Feature<ZyrCosFeature>()!.Roster.Add(new() { UniqueId = pet, Kind = CosKind.PickPet, InventorySize = 28 });
        byte place = 30;
        foreach (var thing in new[] { Names.Objects.Potion, Names.Objects.ReturnScroll, Names.Objects.Sword })
            foreach (var road in new Func<byte[]>[]
            {
                () => [1, InventoryProtocol.OpPetTakes, pet, 0, 0, 0, place, place],
                () => [1, dropped, place],
                () => [1, InventoryProtocol.OpMove, place, thing == Names.Objects.Sword ? WeaponSetRules.WeaponSlot : elsewhere, 0, 0, 0],
            })
            {
                bag.Slots.Clear();
                Lay(place, thing);
                Lay(spare, Names.Objects.Potion);
                me.Hotkeys.Clear();
                me.Hotkeys.AddRange([new(belt, HotkeyProtocol.KindInventory, (uint)place - InventoryProtocol.FirstBagSlot),
                    new((byte)WeaponSetLayout.PotionSlot(0), WeaponSetsProtocol.KindItem, Names.Objects.Potion << WeaponSetsProtocol.RefItemShift | spare)]);
                stage.Frames(1);
                world.Handle(Locked(InventoryProtocol.MoveResponse, road()));
                Lay(place, Names.Objects.ManaPotion);
                stage.Frames(1);
                Assert.True(AutoPotionBrain.TryQuickSlotItem(me, bag, belt, out _, out var drunk));
                Assert.Equal(Names.Objects.Potion, drunk.RefItemId);
                place++;
            }

        void Lay(byte slot, uint item)
        {
            bag.Slots[slot] = new() { RefItemId = item, Ref = world.Services.Data!.GetObject(item), Stack = 5, Durability = 50 };
            bag.NotifyChanged();
        }
    }

    /// <summary>The time of a spare one would begin to run.</summary>
    [Fact]
    public void AQuickPlaceCallsThePetThatWasPutThere()
    {
        const byte spare = 30, mine = 31;

        var (bag, panel) = (world.Services.Inventory!, (CombatPanel)Scene.Current.First<IconDrag>()!.Target!);
        foreach (var slot in new[] { spare, mine })
            bag.Slots[slot] = new() { RefItemId = Names.Objects.Acorns, Ref = world.Services.Data!.GetObject(Names.Objects.Acorns), Stack = 1 };
        Assert.True(panel.On.ItemDropped(0, mine));
        panel.On.UseItem(0);
        Assert.Equal(mine, Assert.Single(Asked(InventoryProtocol.UseRequest))[0]);
    }

    [Fact]
    public void AQuickPlaceLeavesTheWornSwordOn()
    {
        const byte hand = WeaponSetRules.WeaponSlot, plain = 20, mine = 30;

        var (bag, panel) = (world.Services.Inventory!, (CombatPanel)Scene.Current.First<IconDrag>()!.Target!);
        bag.Slots.Remove(hand);
        foreach (var slot in new[] { plain, mine })
            bag.Slots[slot] = new() { RefItemId = Names.Objects.Sword, Ref = world.Services.Data!.GetObject(Names.Objects.Sword), Durability = 50 };
        Assert.True(panel.On.ItemDropped(0, mine));
        panel.On.UseItem(0);
        Assert.Equal(mine, Assert.Single(Asked(InventoryProtocol.MoveRequest))[1]);
        world.Handle(Locked(InventoryProtocol.MoveResponse, 1, InventoryProtocol.OpMove, mine, hand, 0, 0, 0));
        panel.On.UseItem(0);
        Assert.Empty(Asked(InventoryProtocol.MoveRequest));
    }

    [Fact]
    public void AChangeOfWeaponsWaitsForItsOwnAnswer()
    {
        const byte hand = WeaponSetRules.WeaponSlot, place = 20;

        var bag = world.Services.Inventory!;
        (bag.Slots[hand], bag.Slots[place]) = (new() { RefItemId = Names.Objects.Bow }, new() { RefItemId = Names.Objects.Sword });
        foreach (var (set, lies) in new[] { (0, hand), (1, place) })
            world.Services.MainPopup!.PutOnBar!(WeaponSetLayout.MainSlot(set), WeaponSetsProtocol.KindItem, bag.Get(lies)!.RefItemId << 8 | lies);

        // Who tidies goes on with each answer to his own moves, once the weapon has had its turn.
        var (answers, hasWeaponGone) = (0, false);
        world.Services.MainPopup!.MoveAnswered += _ => (answers, hasWeaponGone) = (answers + 1, bag.IsLocked(Clock.Real));
        var move = InventoryProtocol.Move(place, hand, 0).GetBytes();
        Press(Key.F2);
        Assert.Equal(move, Assert.Single(Asked(InventoryProtocol.MoveRequest)));
        // What a pet fetches meanwhile answers nothing: the same move again would bring the bow back.
        world.Handle(Locked(InventoryProtocol.MoveResponse, [1, InventoryProtocol.OpPickUpFor, .. Id(MyId), InventoryProtocol.GoldSlot, 9, 0, 0, 0]));
        Press(Key.F1);
        Assert.Empty(Asked(InventoryProtocol.MoveRequest));
        Assert.Equal(0, answers);
        world.Handle(Locked(InventoryProtocol.MoveResponse, 1, InventoryProtocol.OpMove, place, hand, 0, 0, 0));
        Assert.Equal(Names.Objects.Sword, bag.Get(hand)!.RefItemId);
        Assert.Equal(move, Assert.Single(Asked(InventoryProtocol.MoveRequest)));
        Assert.Equal((1, true), (answers, hasWeaponGone));

        // That one is never answered, and isn't taken up again by what comes later.
        stage.Frames(5, 1);
        world.Handle(Locked(InventoryProtocol.MoveResponse, 1, InventoryProtocol.OpMove, 30, 31, 0, 0, 0));
        Assert.Empty(Asked(InventoryProtocol.MoveRequest));

        void Press(Key key)
        {
            EngineHost.Current.Window.Script.Press(key);
            stage.Frames(2);
        }
    }

    [Fact]
    public void TradesAndServicesEndThoughTheServerNeverAgrees()
    {
        Meet(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(880, 960) });
        var services = world.Services;
        world.Handle(Locked(ExchangeProtocol.Started, Id(Linnet)));
        Assert.True(services.IsHeld(Holds.Actions));
        Assert.True(services.CloseNext());
        Assert.Single(Asked(ExchangeProtocol.CancelRequest));
        world.Handle(Locked(StallProtocol.OpenResponse, 1));
        Assert.True(services.StallWindow!.IsOpen && services.CloseNext());
        Assert.Single(Asked(StallProtocol.CloseRequest));
        Assert.True(services.IsHeld(Holds.Actions));
        Until(() => !services.IsHeld(Holds.Actions), step: 1);
        // It may still sell there; whoever looks again finds it, and one that stays open by the server's word doesn't close.
        Assert.True(services.Perform(ActionProtocol.Stall));
        Assert.True(services.StallWindow.IsOpen && services.CloseNext());
        world.Handle(Locked(StallProtocol.CloseResponse, 2, 0, 0));
        stage.Frames(8, 1);
        Assert.True(services.StallWindow.IsOpen);
        world.Handle(Locked(StallProtocol.CloseResponse, 1));
        Assert.False(services.StallWindow.IsOpen);

        // Nothing shows what the smith does: Escape asks him to let go, and only once.
        services.MainPopup!.Close();
        services.Send(NpcProtocol.Open(510, 1));
        world.Handle(Locked(NpcProtocol.OpenResponse, 1, 1));
        Assert.True(services.IsHeld(Holds.Actions) && services.CloseNext());
        Assert.False(services.CloseNext());
        Assert.Equal(Id(510), Assert.Single(Asked(NpcProtocol.CloseRequest)));
        Until(() => !services.IsHeld(Holds.Actions), step: 1);
    }

    [Fact]
    public void ATeleportThatNeverEndsLosesTheLine()
    {
        world.Handle(Locked(WorldProtocol.TeleportBegins, BitConverter.GetBytes(Walk.OnLand(900, 1000).Region)));
        stage.Frames(25, 1);
        Assert.False(world.Disconnected);
        stage.Frames(10, 1);
        Assert.True(world.Disconnected);
    }

    [Fact]
    public void AFloodIsTakenUpABitAFrame()
    {
        const int flood = 99_000;

        var client = Assert.Single(server.Clients);
        for (var i = 0; i < flood; i++)
            client.Send(CelestialProtocol.Clock, 0, 0, 12, 0);
        client.Send(SpawnRecords.Single(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 }));
        EngineHost.Current.DrawEvery = int.MaxValue;
        var began = Clock.Frame;
        Until(() => world.Find(Wolf) != null);
        Assert.True(Clock.Frame - began >= flood / ZyrWorld.PacketsPerFrame);
    }

    void Meet(Inhabitant one)
    {
        var packet = SpawnRecords.Single(one);
        world.Handle(Locked(packet.Opcode, packet.GetBytes()));
        // Workers build him, for whom the game's time stands still.
        Until(() => world.Find(one.Id)?.Model != null, step: 0);
        stage.Frames(3);
    }

    void Choose(uint id)
    {
        Tap(id);
        Assert.Equal(Id(id), Asked(CombatProtocol.SelectRequest)[^1]);
        byte[] offers = id == Wolf ? [1, 100, 0, 0, 0, 0, 0] : [0, 4];
        world.Handle(Locked(CombatProtocol.SelectAnswer, [1, .. Id(id), .. offers]));
        Assert.Equal(id, ZyrNameplates.SelectedUid);
    }

    void Tap(uint id) => Tap(world.Find(id)!.Position + new Vector3(0, 4, 0));

    void Tap(Vector3 place)
    {
        var seen = Cameras.Main!.ToScreen(place);
        foreach (var down in new[] { true, false })
        {
            EngineHost.Current.Window.Script.MouseButton(new(seen.X, seen.Y), down);
            stage.Frames();
        }
        stage.Frames(1, (DoubleClickRules.TimeMs + 50) / 1000f); // two taps, not a double one
    }

    void Click(SceneObject control)
    {
        // What opened by itself takes no click at once, counted from its first frame on.
        stage.Frames(2);
        var opened = Clock.UnscaledTime;
        Until(() => Clock.UnscaledTime > opened + ClickGuard.Seconds);
        stage.Frames(2);
        var at = ((UiRect)control.Transform).ScreenArea.Center;
        foreach (var down in new[] { true, false })
        {
            EngineHost.Current.Window.Script.MouseButton(at, down);
            stage.Frames();
        }
    }

    /// <summary>What arrived since the last question about that opcode.</summary>
    List<byte[]> Asked(ushort opcode)
    {
        // It arrives after everything that was sent before.
        connection.Send(new(Last));
        Assert.True(SpinWait.SpinUntil(() => asked.Any(static request => request.Opcode == Last), TimeSpan.FromSeconds(20)));
        var found = new List<byte[]>();
        for (var left = asked.Count; left > 0 && asked.TryDequeue(out var request); left--)
            if (request.Opcode == opcode)
                found.Add(request.Body);
            else if (request.Opcode != Last)
                asked.Enqueue(request);
        return found;
    }

    /// <param name="step">Seconds that pass with each look.</param>
    void Until(Func<bool> holds, float step = 0.05f)
    {
        for (var began = Stopwatch.GetTimestamp(); !holds(); stage.Frames(1, step))
            Assert.True(Stopwatch.GetElapsedTime(began).TotalSeconds < 60, "It did not come to pass");
    }
}
