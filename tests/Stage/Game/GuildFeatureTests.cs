using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What the guild's feature makes of odd answers.</summary>
[Collection("engine")]
public sealed class GuildFeatureTests : IDisposable
{
    const uint Keeper = 77;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly List<string> told = [];
    readonly WorldServices world;
    readonly ZyrGuildFeature feature = new();
    readonly ZyrEntity keeper;

    public GuildFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), Me = new() { Name = "Rowan" }, SendPacket = sent.Add, ShowNotice = told.Add,
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return true;
            },
        };
        world.NpcWindow = new(new() { Root = stage.Canvas, Layouts = world.Ui }, static _ => { });
        keeper = Somebody(Keeper, SpawnKind.Npc);
        feature.Attach(world, router);
    }

    public void Dispose()
    {
        feature.Detach();
        stage.Dispose();
    }

    [Fact]
    public void AGuildThatIsToldAtTooGreatLengthChangesNothing()
    {
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        Assert.Equal("Larks", feature.Guild.Name);

        Receive(GuildProtocol.InfoBegin);
        for (var i = 0; i < 5; i++)
            Receive(GuildProtocol.InfoData, new byte[60_000]);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        Assert.Equal(("Larks", 1), (feature.Guild.Name, feature.Guild.Members.Count));
    }

    [Fact]
    public void AStorageThatWasClosedStaysClosed()
    {
        OpenStorage();
        Assert.True(feature.EscClose());
        Assert.Equal(GuildKeeperProtocol.StorageCloseRequest, sent[^1].Opcode);
        Receive(GuildKeeperProtocol.StorageBegin, new byte[8]);
        Receive(GuildKeeperProtocol.StorageChunk, 30, 0);
        Receive(GuildKeeperProtocol.StorageEnd);
        Assert.False(feature.EscClose());

        // The talk holds the player: it ends even if the server minds the closing.
        Receive(GuildKeeperProtocol.StorageCloseResponse, 2, 0x1E, 0x4C);
        Assert.Equal(NpcProtocol.CloseRequest, sent[^1].Opcode);
    }

    [Fact]
    public void WhoUsesTheStorageIsNamed()
    {
        world.NpcWindow!.GuildOption!(keeper, GuildKeeperProtocol.OptionStorage);
        Receive(NpcProtocol.OpenResponse, 1, GuildKeeperProtocol.NpcActionStorage);
        Receive(GuildKeeperProtocol.StorageOpenResponse, [2, 0x48, 0x4C, 4, 0, .. "Ella"u8]);
        Assert.Contains("Ella", told[^1]);
        Assert.Equal(NpcProtocol.CloseRequest, sent[^1].Opcode);
        Assert.False(feature.EscClose());

        // The talk ends also when nobody is named.
        world.NpcWindow!.GuildOption!(keeper, GuildKeeperProtocol.OptionStorage);
        Receive(NpcProtocol.OpenResponse, 1, GuildKeeperProtocol.NpcActionStorage);
        Receive(GuildKeeperProtocol.StorageOpenResponse, 2, 0x48, 0x4C);
        Assert.Equal(NpcProtocol.CloseRequest, sent[^1].Opcode);
    }

    [Fact]
    public void OneInvitationWaitsForItsAnswer()
    {
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        var other = Somebody(9, SpawnKind.Player);
        world.TargetSource = () => other;

        feature.InviteTarget();
        feature.InviteTarget();
        Assert.Single(sent, static packet => packet.Opcode == GuildProtocol.InviteRequest);
        Receive(GuildProtocol.InviteResponse, 2, 0x16, 0x4C);
        feature.InviteTarget();
        Assert.Equal(2, sent.Count(static packet => packet.Opcode == GuildProtocol.InviteRequest));
    }

    [Fact]
    public void TheAnswerGoesToWhoeverInvitedLast()
    {
        using var box = world.MessageBox = new(stage.Canvas, world.Ui, null, 1);
        world.AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer);
        world.FindEntity = static uid =>
        {
            var asker = Somebody(uid, SpawnKind.Player);
            asker.SetGuild(uid == 8 ? "Owls" : "Larks", null, mine: false);
            return asker;
        };
        Receive(SimpleQuestionProtocol.Opcode, GuildProtocol.QuestionInvite, 8, 0, 0, 0);
        Receive(SimpleQuestionProtocol.Opcode, GuildProtocol.QuestionInvite, 9, 0, 0, 0);
        stage.Frames();
        Assert.Contains("Larks", string.Join(' ', Texts()), StringComparison.Ordinal);
        Assert.DoesNotContain("Owls", string.Join(' ', Texts()), StringComparison.Ordinal);
        box.CloseQuestion();
        Assert.Single(sent);
        Assert.False(box.IsOpen);

        var academy = new ZyrAcademyFeature();
        academy.Attach(world, router);
        Receive(SimpleQuestionProtocol.Opcode, [AcademyProtocol.QuestionInvite, 8, 0, 0, 0, 4, 0, .. "Ella"u8]);
        Receive(SimpleQuestionProtocol.Opcode, [AcademyProtocol.QuestionInvite, 9, 0, 0, 0, 4, 0, .. "Finn"u8]);
        stage.Frames();
        Assert.Contains("Finn", string.Join(' ', Texts()), StringComparison.Ordinal);
        box.CloseQuestion();
        Assert.Equal((2, false), (sent.Count, box.IsOpen));
        academy.Detach();

        List<string> Texts()
        {
            var texts = new List<PcText>();
            stage.Canvas.Owner.Find("CIFMessageBox")!.CollectBelow(texts);
            return texts.ConvertAll(static text => text.Text);
        }
    }

    [Theory]
    [InlineData(GuildProtocol.QuestionInvite)]
    [InlineData(GuildProtocol.QuestionUnionInvite)]
    public void WhoIsAskedAgainAndAgainCanAnswer(byte question)
    {
        feature.Detach();
        using var box = BoxForQuestions();
        feature.Attach(world, router);
        var questions = new ZyrQuestionBoxesFeature();
        questions.Attach(world, router);
        for (var asked = 0; asked < 5; asked++)
        {
            Receive(SimpleQuestionProtocol.Opcode, question, 8, 0, 0, 0);
            stage.Wait(0.2f);
        }
        stage.Press(Key.Escape);
        Assert.Single(sent);
        questions.Detach();
    }

    /// <summary>Answers don't say what they are for: an old "Accept" would begin the war and pay its stake.</summary>
    [Fact]
    public void OnlyTheLatestQuestionOfOthersCanBeAnswered()
    {
        using var box = BoxForQuestions();
        using var offers = world.InviteBox = new(stage.Canvas, world.Ui, null, 1);
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        var (wars, questions) = (new ZyrGuildWarFeature(), new ZyrQuestionBoxesFeature());
        wars.Attach(world, router);
        questions.Attach(world, router);

        Receive(SimpleQuestionProtocol.Opcode, GuildProtocol.QuestionInvite, 8, 0, 0, 0);
        Assert.True(box.IsOpen);
        offers.AskTrade("Finn", yes => world.SendPacket!(SimpleQuestionProtocol.Answer(yes)));
        Receive(GuildWarProtocol.Request, GuildWarProtocol.BuildRequest("Owls", 1, GuildWarRules.PackPeriod(1, 0, 0), 0).GetBytes());
        Assert.Equal((false, 0, true), (box.IsOpen, offers.Kind, wars.Request!.IsOpen));

        Receive(SimpleQuestionProtocol.Opcode, GuildProtocol.QuestionInvite, 8, 0, 0, 0);
        Assert.Equal((true, false), (box.IsOpen, wars.Request.IsOpen));

        var lives = new ZyrResurrectFeature();
        lives.Attach(world, router);
        Receive(SimpleQuestionProtocol.Opcode, ResurrectProtocol.QuestionSkill, 8, 0, 0, 0);
        Assert.Equal((false, ZyrInviteBox.KindResurrection), (box.IsOpen, offers.Kind));
        Receive(SimpleQuestionProtocol.Opcode, ResurrectProtocol.QuestionMutation, 8, 0, 0, 0);
        Assert.Equal((0, 1), (offers.Kind, BeastForms()));
        Receive(SimpleQuestionProtocol.Opcode, ResurrectProtocol.QuestionSkill, 8, 0, 0, 0);
        Assert.Equal((ZyrInviteBox.KindResurrection, 0), (offers.Kind, BeastForms()));
        Assert.Empty(sent);
        lives.Detach();
        questions.Detach();
        wars.Detach();

        int BeastForms() => stage.Canvas.Owner.Children.Count(static box => box is { Gone: false, Name: "CIFMessageBox (simple)" });
    }

    [Fact]
    public void AWarThatWasOfferedAndRanOutIsNotAnswered()
    {
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        var wars = new ZyrGuildWarFeature();
        wars.Attach(world, router);
        byte[] offer = GuildWarProtocol.BuildRequest("Owls", 1, GuildWarRules.PackPeriod(1, 0, 0), 0).GetBytes();
        byte[] ranOut = [GuildWarProtocol.KindRequestAnswer, 2, 4, 0, .. "Owls"u8];

        Receive(GuildWarProtocol.Request, offer);
        Assert.Equal(GuildWarRequestWindow.ModeAgree, wars.Request!.Mode);
        Receive(GuildProtocol.Update, ranOut);
        Assert.False(wars.Request.IsOpen);
        // Nor is the first of two: the answer would count for the second.
        Receive(GuildWarProtocol.Request, offer);
        Receive(GuildWarProtocol.Request, offer);
        Assert.DoesNotContain(sent, static packet => packet.Opcode == GuildWarProtocol.Answer);

        // Whoever is expelled has no wars any more.
        wars.Book.Add(new(1, 60, 0, 0, 5, 6, 0, 0), "Owls", 5);
        Receive(GuildProtocol.Update, GuildProtocol.KindLeft, 7, 0, 0, 0, 2);
        Assert.False(wars.Book.AtWar);
        wars.Detach();
    }

    [Fact]
    public void AWarThatIsWonIsCountedDownNoMore()
    {
        string? warning = null;
        world.NotifySource = (_, text) => warning = text;
        world.TakeBackWarningSink = text => warning = text == warning ? null : warning;
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        var wars = new ZyrGuildWarFeature();
        wars.Attach(world, router);
        wars.Book.Add(new(1, 60, 0, 0, 5, 6, 0, 0), "Owls", 5);

        Receive(GuildProtocol.Update, GuildWarProtocol.KindEnding, 1, 0, 0, 0);
        Assert.NotNull(warning);
        Receive(GuildProtocol.Update, GuildWarProtocol.KindEnded, 1, 0, 0, 0, 5, 0, 0, 0);
        Assert.Null(warning);
        wars.Detach();
    }

    [Fact]
    public void AWarMayPayMoreThanOneThrowsAway()
    {
        world.Inventory = new(new() { InventorySize = 45, Gold = 300_000_000 });
        var wars = new ZyrGuildWarFeature();
        wars.Attach(world, router);
        wars.OpenDeclare();
        Find<Button>("GDR_MONEY").Click();
        var amount = Find<PcEdit>("GDR_MBS_EDIT_AMOUNT");
        amount.TypeText("450000000");
        Assert.Equal("300000000", amount.Text);
        wars.Detach();

        T Find<T>(string name) where T : Component
        {
            List<T> found = [];
            stage.Canvas.Owner.CollectBelow(found);
            return found.Find(one => one.Owner.Name == name)!;
        }
    }

    /// <summary>Where the player has clicked, the box may have its "Yes".</summary>
    [Fact]
    public void ADoubleClickNeitherEndsAGuildNorExpelsAnybody()
    {
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        using var box = world.MessageBox = new(stage.Canvas, world.Ui, null, 1);
        world.AskQuestion = (text, answer) => box.Ask(text, null, null, answer);
        world.AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer);
        foreach (var (ask, request) in new (Action, ushort)[]
        {
            (() => world.NpcWindow!.GuildOption!(keeper, GuildKeeperProtocol.OptionBreak), GuildProtocol.DisbandRequest),
            (() => feature.AskExpel(new() { Name = "Ella" }), GuildProtocol.ExpelRequest),
        })
        {
            var line = stage.Place("Line", 600, 300, 80, 20);
            line.Owner.Add<Picture>();
            line.Owner.Add<Button>().Clicked += ask;
            WaitAndTap();
            Assert.True(box.IsOpen);
            var shown = (UiRect)stage.Canvas.Owner.Find("CIFMessageBox")!.Transform;
            List<Button> buttons = [];
            shown.Owner.CollectBelow(buttons);
            shown.AnchoredPosition += KitStage.At(640, 310) - ((UiRect)buttons[0].Transform).ScreenArea.Center;
            stage.Tap(640, 310);
            Assert.Empty(sent);
            WaitAndTap();
            Assert.Equal(request, Assert.Single(sent).Opcode);
            sent.Clear();
            line.Owner.Destroy();
        }

        void WaitAndTap()
        {
            stage.Wait((float)UiInput.TapPause + 0.1f);
            stage.Tap(640, 310);
        }
    }

    /// <summary>Both windows stand in the same place, and each has a tab for the other.</summary>
    [Fact]
    public void TheCommunitysTabLeadsThereAlsoWhereItIsOpenAlready()
    {
        var community = new ZyrCommunityFeature();
        community.Attach(world, router);
        community.Open();
        feature.OpenWindow();
        feature.OpenCommunity();
        Assert.Equal((true, false), (Shows("Community"), Shows("Guild")));
        feature.OpenWindow();
        Assert.True(community.OpenGuild());
        Assert.True(Shows("Guild"));
        community.Detach();

        bool Shows(string window) => Scene.Current.Find(window)?.IsActive == true;
    }

    /// <summary>Shows what others ask; whoever does belongs to a guild.</summary>
    ZyrMessageBox BoxForQuestions()
    {
        var box = world.MessageBox = new(stage.Canvas, world.Ui, null, 1);
        world.AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer);
        world.FindEntity = static uid =>
        {
            var asker = Somebody(uid, SpawnKind.Player);
            asker.SetGuild("Owls", null, mine: false);
            return asker;
        };
        return box;
    }

    static ZyrEntity Somebody(uint uid, SpawnKind kind)
    {
        var entity = new SceneObject($"{kind} {uid}").Add<ZyrEntity>();
        entity.Init(uid, kind, "Somebody", null, null);
        return entity;
    }

    void OpenStorage()
    {
        world.NpcWindow!.GuildOption!(keeper, GuildKeeperProtocol.OptionStorage);
        Receive(NpcProtocol.OpenResponse, 1, GuildKeeperProtocol.NpcActionStorage);
        Receive(GuildKeeperProtocol.StorageOpenResponse, 1);
        Assert.Equal(GuildKeeperProtocol.StorageDataRequest, sent[^1].Opcode);
    }

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    /// <summary>Each request buys one more, and each costs more than the last.</summary>
    [Fact]
    public void AGuildRisesOnceForThePriceThatShows()
    {
        Receive(GuildProtocol.InfoBegin);
        Receive(GuildProtocol.InfoData, Info());
        Receive(GuildProtocol.InfoEnd);
        Ask();
        Agree();
        Ask();
        Agree();
        Ask();
        Receive(GuildProtocol.LevelUpResponse, 1);
        feature.Guild.Level++;
        Agree();
        Assert.Equal(GuildProtocol.LevelUpRequest, Assert.Single(sent).Opcode);
        Ask();
        Agree();
        Assert.Equal(2, sent.Count);

        void Ask() => world.NpcWindow!.GuildOption!(keeper, GuildKeeperProtocol.OptionLevelUp);
        void Agree() => stage.Canvas.Owner.Find("GDR_GUILD_LEVEL_UP_BTN_OK")!.Get<Button>()!.Click();
    }

    // One member, who leads it.
    static byte[] Info()
    {
        var packet = new Packet(GuildProtocol.InfoData);
        packet.WriteUInt32(5);
        packet.WriteAscii("Larks");
        packet.WriteUInt8(1);
        packet.WriteUInt32(0);
        packet.WriteUInt32(0); // no notice
        packet.WriteUInt32(0);
        packet.WriteUInt8Array([0, 1]);
        packet.WriteUInt32(7);
        packet.WriteAscii("Rowan");
        packet.WriteUInt8Array(new byte[2 + 5 * 4 + 2 + 4 + 2]);
        return packet.GetBytes();
    }
}
