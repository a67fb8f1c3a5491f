using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The party on the screen, as the server's packets change it.</summary>
[Collection("engine")]
public sealed class PartyFeatureTests : IDisposable
{
    const uint Me = 1, Ada = 2, AdasUid = 77;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly List<string> lines = [];
    readonly WorldServices world;
    readonly ZyrPartyFeature feature = new();

    public PartyFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var ada = new SceneObject("Ada").Add<ZyrEntity>();
        ada.Init(AdasUid, SpawnKind.Player, "Ada", null, null);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Me = new() { Name = "Rowan", Level = 20 }, FindEntity = uid => uid == AdasUid ? ada : null, EntitiesSource = () => [ada],
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return true;
            },
        };
        router.Failed += (_, failure) => throw new InvalidOperationException("a handler failed", failure);
        feature.Attach(world, router);
        feature.SystemLine = lines.Add;
    }

    public void Dispose()
    {
        ZyrOptions.SetGame(OptionSet.GameIndex.PartyInvitation, true);
        stage.Dispose();
    }

    [Fact]
    public void TheBoardShowsTheOthersAndGoesWithTheParty()
    {
        var changes = 0;
        feature.Changed += () => changes++;
        Form(Me, Me, Ada);
        Assert.Equal((1, "Ada", true, true), (changes, feature.QuickMember(0)?.Name, feature.IAmLeader, world.IsPartyMemberJid(Ada)));
        Assert.True(Shows("QuickParty"));

        // Where somebody walks needs no drawing; that he is struck does.
        // The player, who has hidden the interface, doesn't see that either.
        var board = stage.Canvas.Owner.Find("QuickParty")!;
        board.Veiled = true;
        Receive(PartyProtocol.Update, 6, 2, 0, 0, 0, 4, 0xA5);
        Assert.Equal((1, 4 / 9f, false), (changes, feature.QuickMember(0)!.HpFraction, board.IsActive));
        board.Veiled = false;

        var folded = ((UiRect)board.Transform).AnchoredPosition;
        ScreenSpace.Of(stage.Canvas).Claim(ScreenPlace.Vitals, stage.Place("Vitals", 0, 0, 100, 90));
        stage.Frames(2);
        Form(Me, Me, Ada, 3, 4);
        board.Find("Party fold")!.Get<Button>()!.Click();
        SceneObject[] unfolded = [stage.Canvas.Owner.Find("Party window")!, stage.Canvas.Owner.Find("Party outside")!];
        Assert.All(unfolded, static panel => Assert.True(panel.IsActive));
        foreach (var panel in stage.Canvas.Owner.Children)
            panel.Veiled = panel.ActiveSelf;
        Receive(PartyProtocol.Update, 6, 2, 0, 0, 0, 4, 0xA6);
        Assert.All(unfolded, static panel => Assert.False(panel.IsActive));
        // With most of them gone it folds unseen.
        Form(Me, Me, Ada);
        foreach (var panel in stage.Canvas.Owner.Children)
            panel.Veiled = false;
        Assert.Equal((true, folded), (board.IsActive, ((UiRect)board.Transform).AnchoredPosition));

        world.RaiseTeleported();
        feature.Tick(0);
        Assert.False(Shows("QuickParty") || world.PartySharesItems);
        feature.Detach();
        Assert.Null(stage.Canvas.Owner.Find("QuickParty"));
        Assert.False(world.HasMenu("#83") || router.Owns(PartyProtocol.Info));
    }

    [Fact]
    public void OnlyWhoMayInviteDoes()
    {
        Assert.True(feature.Invite(world.Find(AdasUid)));
        Assert.Equal((PartyProtocol.CreateRequest, "77-0-0-0-7"), Last());
        Form(leader: 3, Me, 3);
        Assert.True(feature.MayInvite && feature.Invite(world.Find(AdasUid)));
        Assert.Equal((PartyProtocol.InviteRequest, "77-0-0-0"), Last());
        feature.Party.Settings = PartyProtocol.ExpShared;
        sent.Clear();
        Assert.False(feature.MayInvite || feature.Invite(world.Find(AdasUid)));
        Assert.Empty(sent);

        // A double click asks once; whoever is chosen next is asked at once.
        feature.Party.Clear();
        var ben = new SceneObject("Ben").Add<ZyrEntity>();
        ben.Init(78, SpawnKind.Player, "Ben", null, null);
        foreach (var target in new[] { world.Find(AdasUid), ben })
        {
            world.TargetSource = () => target;
            Assert.True(world.Perform(ActionProtocol.Party) && world.Perform(ActionProtocol.Party));
        }
        Assert.Equal(["77-0-0-0-1", "78-0-0-0-1"], sent.Select(static packet => string.Join('-', packet.GetBytes())));
    }

    [Fact]
    public void InvitationsAreShownUnlessThePlayerWantsNone()
    {
        feature.InviteBox = new(stage.Canvas, world.Ui, key => world.Text(key, ""), 1);
        Watch(PartyProtocol.Question, 2, 9, 9, 0, 0, 7);
        Assert.Equal(0, feature.InviteBox.Kind);
        Watch(PartyProtocol.Question, 2, (byte)AdasUid, 0, 0, 0, 7);
        Assert.Equal((ZyrInviteBox.KindParty, 0), (feature.InviteBox.Kind, sent.Count));

        ZyrOptions.SetGame(OptionSet.GameIndex.PartyInvitation, false);
        Watch(PartyProtocol.Question, 3, (byte)AdasUid, 0, 0, 0, 7);
        Assert.Equal((PartyProtocol.Question, "2-23-44"), Last());
    }

    [Theory]
    [InlineData(Ada, Names.Objects.Gold, new byte[] { 120, 0, 0, 0, 0, 0, 0, 0 }, "120 gold goes to Ada.", ExpMessages.TypeParty)]
    [InlineData(Ada, Names.Objects.Potion, new byte[] { 3, 0 }, "[it] (3) goes to Ada.", ExpMessages.TypeParty)]
    [InlineData(Me, Names.Objects.Sword, new byte[] { 1 }, "You get: [it] (1).", ExpMessages.TypeAcquisition)]
    [InlineData(9, Names.Objects.Sword, new byte[] { 1 }, null, 0)] // who has left
    public void WhatIsSharedIsTold(uint member, uint item, byte[] amount, string? line, byte type)
    {
        Form(Me, Me, Ada);
        (string?, byte) told = default;
        world.SystemLineSource = (text, of) => told = (text, of);
        Watch(PartyProtocol.Distributed, [.. BitConverter.GetBytes(member), .. BitConverter.GetBytes(item), .. amount]);
        Assert.Equal((line?.Replace("[it]", world.Data!.DisplayName(world.Data.GetObject(item))), type), told);
    }

    [Fact]
    public void AFullPartyLooksForNobody()
    {
        Form(Me, Me, 3, 4);
        feature.Party.Settings = PartyProtocol.ItemsShared; // four at most
        Receive(PartyProtocol.MatchRegisterResponse, 1, 9, 0, 0, 0, 0, 0, 0, 0, 2, 0, 1, 50, 0, 0);
        Assert.Equal((9u, 3), (feature.MatchingId, feature.Matching.Mine!.Members));
        Receive(PartyProtocol.Update, 2, 0x10, 5, 0, 0, 0);
        Assert.Equal((PartyProtocol.MatchDeleteRequest, "9-0-0-0"), Last());
        Receive(PartyProtocol.MatchDeleteResponse, 1, 9, 0, 0, 0);
        Assert.Equal(0u, feature.MatchingId);
    }

    [Fact]
    public void TheNextPartyIsAskedWhenOneRefuses()
    {
        feature.Matching.StartAuto([5, 6]);
        Assert.Equal(5u, feature.Matching.NextAuto());
        Receive(PartyProtocol.MatchJoinResponse, 1, 0, 0);
        Assert.Equal((PartyProtocol.MatchJoin, "6-0-0-0"), Last());
        Receive(PartyProtocol.MatchJoinResponse, 1, 2, 0);
        Assert.Equal((1, false, "Nobody has a place for you now."), (sent.Count, feature.Matching.AutoActive, lines[^1]));
    }

    [Fact]
    public void AnAutomaticSearchAsksOneLeaderAtATime()
    {
        feature.Matching.StartAuto([5, 6]);
        feature.Tick(0);
        Assert.Equal((PartyProtocol.MatchJoin, "5-0-0-0"), Last());
        feature.Tick(0);
        Assert.Single(sent);

        // Somebody else's invitation was quicker.
        Form(Ada, Me, Ada);
        Receive(PartyProtocol.MatchJoinResponse, 1, 2, 0);
        Assert.Single(sent);
    }

    [Fact]
    public void AClickMeantForOneApplicantLetsInNobodyElse()
    {
        Ask(5);
        stage.Wait(0.5f);
        var accept = ((UiRect)stage.Canvas.Owner.Find("GDR_PARTYMATCH_REQ_JOIN_OK_BTN")!.Transform).ScreenArea.Center;
        Ask(6);
        stage.Tap(accept.X, 720 - accept.Y);
        Assert.Empty(sent);
        stage.Wait(0.5f);
        stage.Tap(accept.X, 720 - accept.Y);
        Assert.StartsWith("6-0-0-0-6-", Last().Item2);

        void Ask(byte who) => Receive(PartyProtocol.MatchJoin,
            [who, 0, 0, 0, who, 0, 0, 0, .. new byte[13], (byte)(PartyFields.Id | PartyFields.Name), who, 0, 0, 0, 1, 0, (byte)'A', 0, 0, 0, 0]);
    }

    [Fact]
    public void WhoeverJoinsHasChosenAPartyWhereverTheListWasScrolled()
    {
        world.OpenMenu("#93");
        Receive(PartyProtocol.MatchListResponse,
            [1, 1, 0, 30, .. Enumerable.Range(1, 30).SelectMany(static number => new byte[] { (byte)number, 0, 0, 0, 0, 0, 0, 0, 1, 0, (byte)'A', 0, 1, 7, 0, 1, 50, 1, 0, (byte)'T' })]);
        stage.Frames();
        Find("GDR_PARTYMATCH_JOIN_BTN").Get<Button>()!.Click();
        Assert.DoesNotContain(sent, static request => request.Opcode == PartyProtocol.MatchJoin);

        var buttons = new List<Button>();
        Find("Party matching").CollectBelow(buttons);
        buttons.FindAll(static button => button.Owner.Name == "Tap")[^1].Click();
        Find("GDR_PARTYMATCH_SCROLL").Get<PcScrollBar>()!.Value = 10;
        stage.Frames();
        Find("GDR_PARTYMATCH_JOIN_BTN").Get<Button>()!.Click();
        Assert.Equal((PartyProtocol.MatchJoin, "1-0-0-0"), Last());

        SceneObject Find(string name) => stage.Canvas.Owner.Find(name)!;
    }

    [Fact]
    public void WhoeverCallsLastIsFollowed()
    {
        var travel = new ZyrNpcTravelFeature();
        travel.Attach(world, router);
        Receive(NpcTravelProtocol.SummonAsk, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, (byte)'A');
        Receive(NpcTravelProtocol.SummonAsk, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, (byte)'B');
        stage.Host.Frame(1f / 60);
        var boxes = new List<Label>();
        stage.Canvas.Owner.CollectBelow(boxes);
        Assert.Contains(boxes, static label => label.Text.StartsWith('B'));
        Assert.DoesNotContain(boxes, static label => label.Text.StartsWith("A "));
        travel.Detach();
        Assert.Empty(sent);
    }

    void Form(uint leader, params uint[] members)
    {
        var packet = new Packet(PartyProtocol.Info);
        packet.WriteUInt8(3);
        packet.WriteUInt32(1);
        packet.WriteUInt32(leader);
        packet.WriteUInt8Array([7, (byte)members.Length]);
        foreach (var member in members)
        {
            packet.WriteUInt8((byte)(PartyFields.Id | PartyFields.Name));
            packet.WriteUInt32(member);
            packet.WriteAscii(member switch { Me => "Rowan", Ada => "Ada", _ => $"Member {member}" });
            packet.WriteUInt32(0);
        }
        packet.Lock();
        router.Dispatch(packet);
        feature.Tick(0);
    }

    void Receive(ushort opcode, params byte[] bytes)
    {
        Assert.True(router.Dispatch(Of(opcode, bytes)));
        feature.Tick(0);
    }

    void Watch(ushort opcode, params byte[] bytes) => router.Notify(Of(opcode, bytes));

    (ushort, string) Last() => (sent[^1].Opcode, string.Join('-', sent[^1].GetBytes()));

    bool Shows(string name) => stage.Canvas.Owner.Find(name) is { ActiveSelf: true };

    static Packet Of(ushort opcode, byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        return packet;
    }
}
