using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Actions, capes and marks, with the practice world's files.</summary>
[Collection("engine")]
public sealed class PagesFeatureTests : IDisposable
{
    const uint Me = 7, Ada = 8;
    const byte Blue = 3;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string> sent = [], told = [];
    readonly WorldServices world;
    readonly ZyrPagesFeature feature = new();
    readonly ZyrEntity me = Player(Me), ada = Player(Ada);

    public PagesFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = data, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), Me = new() { UniqueId = Me, Name = "Rowan" }, Player = me, ShowNotice = told.Add,
            SendPacket = packet => sent.Add(Requests.Line(packet)),
            FindEntity = uid => uid == Me ? me : uid == Ada ? ada : null, EntitiesSource = () => [ada],
        };
        var windows = world.Windows()!;
        world.MainPopup = new(windows, world.Inventory, told.Add, static (_, _) => { });
        feature.ExternalAction = id => Done($"world {id}");
        feature.Attach(world, router);
    }

    public void Dispose()
    {
        feature.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ActionsGoToTheServerOrToTheWorldUnlessThePlayerIsHeldBack()
    {
        foreach (uint action in (uint[])[1001, 1003, 1004, 4001, 4007, 1002, 1011])
            feature.PerformAction(action);
        Assert.Equal(["704F walk, run or sit: 02", "7074 action request: 01030100000000", "3091 emotion: 06", "world 4007", "world 1002", "7402 head marks request: 02"], sent);

        feature.PerformAction(ActionProtocol.FortressReturn);
        Assert.Contains("no fortress", told.Single());
        sent.Clear();
        using (world.Hold(Holds.Actions, static () => true))
            feature.PerformAction(1001);
        Assert.Empty(sent);

        var changes = 0;
        feature.ActionIconsChanged += () => changes++;
        var sit = feature.ActionIcon(1000);
        me.SetMotionState(4);
        ada.SetMotionState(0);
        Assert.Equal(1, changes);
        Assert.True(sit != null && sit != feature.ActionIcon(1000));
        me.SpawnMotion(walking: false, MotionRules.MotionStand);
        world.RaiseTeleported();
        Assert.Equal((2, sit), (changes, feature.ActionIcon(1000)));
        me.SetMotionState(4);
        me.Die(fell: true);
        Assert.Equal((4, sit), (changes, feature.ActionIcon(1000)));
        Receive(ItemReuseDelays.WarpState, 2, 5, 60, 0, 0, 0);
        Assert.Equal((5, 0.1f), (changes, feature.ActionSweep(ActionProtocol.FortressReturn)));
    }

    [Fact]
    public void ACapeIsChosenWornAndLaidAside()
    {
        feature.ToggleFreePvp(fortressWarHere: true);
        Assert.False(TeamsShown());
        feature.ToggleFreePvp(fortressWarHere: false);
        Assert.True(TeamsShown());
        Radio(Blue).On = true;
        Assert.Equal("7516 free fight, inspection or bot settings request: 03", sent.Single());
        stage.Frames();
        Assert.False(Radio(1).Interactable);

        Receive(FreePvpProtocol.StateBegin, (byte)Me, 0, 0, 0, 2, 1, 5);
        Assert.True(feature.ModeChanging);
        Receive(FreePvpProtocol.ModeAnswer, 1, (byte)Me, 0, 0, 0, Blue);
        stage.Frames();
        Assert.Equal((true, false), (Radio(Blue).On, Radio(1).On));

        // The window and its button go together, also by Escape.
        stage.Press(Key.Escape);
        Assert.False(TeamsShown());
        feature.ToggleFreePvp(fortressWarHere: false);
        Assert.True(TeamsShown());

        // What the server puts on can't be laid aside.
        Receive(FreePvpProtocol.ModeAnswer, 1, (byte)Me, 0, 0, 0, 1);
        Assert.False(TeamsShown());
        feature.ToggleFreePvp(fortressWarHere: false);
        Assert.Equal((false, "You keep this cape until the fight is over."), (TeamsShown(), told[^1]));
    }

    [Fact]
    public void WhoComesWithHisCapeCanTakeItOff()
    {
        feature.Detach();
        world.Me!.FreePvp = Blue;
        feature.Attach(world, router);
        stage.Frames();
        Assert.True(TeamsShown() && Radio(Blue).On);
        Radio(Blue).On = false;
        Assert.Equal("7516 free fight, inspection or bot settings request: 00", sent[^1]);
    }

    [Fact]
    public void ATeamThatIsNotJoinedAfterAllLeavesNoMark()
    {
        var marks = new List<uint>();
        ZyrHeadMark.SuitOf = (_, mark) =>
        {
            marks.Add(mark);
            return null;
        };
        try
        {
            feature.Detach();
            world.Me!.FreePvp = Blue;
            feature.Attach(world, router);
            foreach (Action ends in (Action[])[() => Receive(FreePvpProtocol.ModeAnswer, 2, 0x0B, 0x80), ZyrPagesFeature.RebirthBoxFirstButton])
            {
                stage.Frames();
                Radio(1).On = true;
                Receive(FreePvpProtocol.StateBegin, (byte)Me, 0, 0, 0, 2, 1, 5);
                Assert.Equal(FreePvpProtocol.JoiningMark(1), marks[^1]);
                ends();
                Assert.Equal(FreePvpProtocol.CapeMark(Blue), marks[^1]);
            }
        }
        finally
        {
            ZyrHeadMark.SuitOf = null;
        }
    }

    [Fact]
    public void MarksFollowWhatTheServerSaysOfSomebody()
    {
        var beginners = new List<string>();
        feature.MarkInputsOf = entity => (entity != null, new(entity == me ? world.Me!.AutoInvestExp : (byte)0, 0, JobSuitRules.None, false));
        feature.ShowBeginner = (entity, on) => beginners.Add($"{entity.UniqueId} {on}");
        feature.Tick(0);
        Assert.Null(ada.Owner.Get<ZyrHeadMark>());
        const byte both = PlayerMarkByte.Beginner | PlayerMarkByte.Helper;
        Receive(ActionProtocol.MarkAnswer, (byte)Ada, 0, 0, 0, both);
        Receive(ActionProtocol.MarkAnswer, (byte)Ada, 0, 0, 0, both);
        Receive(ActionProtocol.MarkAnswer, (byte)Me, 0, 0, 0, both);
        feature.Tick(0);
        Assert.True(ada.Owner.Has<ZyrHeadMark>(out _) && me.Owner.Has<ZyrHeadMark>(out _));
        Assert.Equal(["8 True", "7 True"], beginners);
        Assert.Equal(both, feature.MyMarkByte);
    }

    [Fact]
    public void AFinerStallIsOfferedToWhoHasTheItem()
    {
        var asked = new List<string?>();
        world.AskSimpleSink = (_, lines, answer) =>
        {
            asked.AddRange(lines!.Select(static line => line.Text));
            answer!(true);
        };
        var answers = new List<bool>();
        Assert.False(feature.AskAvatarStall(answers.Add, interfaceHidden: false));
        world.Data!.Items!.Get(Names.Objects.Potion)!.Type = new(0, 0, 3, 3, 3, 4);
        Receive(BoothBuffs.Added, [9, 0, 0, 0, 0, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.Potion)]);
        Assert.True(feature.AskAvatarStall(answers.Add, interfaceHidden: true));
        Assert.Empty(asked);
        Assert.True(feature.AskAvatarStall(answers.Add, interfaceHidden: false));
        Assert.Equal((1, true), (asked.Count, answers.Single()));
        feature.SendAvatarStallUse();
        Assert.StartsWith("7160 use a paid item: 09000000", sent.Single());
    }

    [Fact]
    public void RowsScrollAsTheyAreDragged()
    {
        var list = stage.Place("rows", 100, 100, 200, 120);
        list.Owner.Add<Picture>();
        var bar = PcScrollBar.CreateVertical(stage.Place("bar", 300, 100, 16, 120), null, 1)!;
        bar.SetRange(0, 9, 1, keepValue: true);
        PageDragScroll.OnRows(stage.Place("1", 0, 0, 200, 38, list), stage.Place("2", 0, 40, 200, 38, list), bar);
        stage.Down(150, 210);
        stage.Move(150, 200);
        stage.Move(150, 110); // two and a half rows in all
        Assert.Equal(2, bar.Value);
        stage.Move(150, 90);
        Assert.Equal(3, bar.Value);
        stage.Move(150, 130);
        Assert.Equal(2, bar.Value);
        stage.Up(150, 130);
    }

    bool Done(string what)
    {
        sent.Add(what);
        return true;
    }

    bool TeamsShown() => stage.Canvas.Owner.Find("Free PvP") is { IsActive: true };

    PcCheck Radio(int team) => stage.Canvas.Owner.Find("Free PvP")!.Find($"#{8 + team}")!.Get<PcCheck>()!;

    static ZyrEntity Player(uint uid)
    {
        var entity = new SceneObject($"player {uid}").Add<ZyrEntity>();
        entity.Init(uid, SpawnKind.Player, "Somebody", null, null);
        return entity;
    }

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
