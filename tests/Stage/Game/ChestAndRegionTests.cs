using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx.Reverse;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The item chest, events to register for, rules of regions, and links to things in the chat.</summary>
[Collection("engine")]
public sealed class ChestAndRegionTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<ZyrEntity> all = [];
    readonly List<Packet> sent = [];
    readonly List<string> said = [];
    readonly WorldServices world;

    public ChestAndRegionTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var me = Somebody(1, SpawnKind.Player, "Rowan");
        var character = new MyCharacter { UniqueId = 1, Name = "Rowan", RefObjId = Names.Objects.ManEast };
        world = new()
        {
            HudRoot = stage.Canvas, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Me = character, Player = me, FindEntity = uid => uid == 1 ? me : all.Find(one => one.UniqueId == uid), EntitiesSource = () => all,
            Inventory = new(character) { Size = 15 }, SendPacket = sent.Add, SystemLineArgbSource = (text, _) => said.Add(text), SystemLineSource = (text, _) => said.Add(text),
        };
        world.AlarmGuides = ZyrAlarmGuides.Create(stage.Canvas, 1);
        router.Failed += static (_, failure) => throw new InvalidOperationException("a handler failed", failure);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void TheChestIsEmptiedWhileTheBagHasRoom()
    {
        Settings(ChestProtocol.IconSetting, ChestProtocol.IconOnlyWithItemsSetting);
        var chest = new ZyrChestFeature();
        chest.Attach(world, router);
        Assert.False(world.AlarmGuides!.Has(AlarmGuideIds.BrenxChest));
        Put(1);
        Put(2);
        Assert.True(world.AlarmGuides.Has(AlarmGuideIds.BrenxChest));
        Assert.Equal("Willow Bow lies in your chest.", said[0]);

        chest.Toggle();
        stage.Frames(1);
        Assert.Equal([ChestProtocol.PageRequest], Sent());
        // A double click asks once.
        chest.TakeAll();
        chest.TakeAll();
        chest.Toggle();
        world.Inventory!.Slots[13] = new() { RefItemId = Names.Objects.Bow };
        Receive(ChestProtocol.ItemRemoved, 2, 0, 0, 0);
        world.RaiseBagMoveAnswered(new() { Success = true });
        Assert.Single(sent);
        // It waits while nobody looks, and goes on with the bag's next answer.
        chest.Toggle();
        world.RaiseBagMoveAnswered(new() { Success = true });
        Assert.Equal([2, 1], sent.Select(static packet => (int)packet.GetBytes()[0]));
        // Something that the server refuses is not asked for again and again.
        world.RaiseBagMoveAnswered(new() { Refused = true });
        Assert.Equal((2, false), (Sent().Length, chest.Book.TakingAll));

        world.Inventory.Slots[14] = new() { RefItemId = Names.Objects.Bow };
        chest.Take(1);
        Assert.Equal("Your bag is full: the rest stays in the chest.", said[^1]);
        Assert.Empty(Sent());
        // The last place counts as free until the bag has answered.
        world.Inventory.Slots.Remove(14);
        Put(3);
        chest.TakeAll();
        Receive(ChestProtocol.ItemRemoved, 3, 0, 0, 0);
        world.Inventory.Slots[14] = new() { RefItemId = Names.Objects.Bow };
        world.RaiseBagMoveAnswered(new() { Success = true });
        Assert.Equal((1, "Your bag is full: the rest stays in the chest."), (Sent().Length, said[^1]));
        Receive(ChestProtocol.ItemRemoved, 1, 0, 0, 0);
        Assert.False(world.AlarmGuides.Has(AlarmGuideIds.BrenxChest));
        chest.Detach();

        void Put(byte id) => Receive(ChestProtocol.ItemAdded, [id, 0, 0, 0, (byte)(Names.Objects.Bow & 255), (byte)(Names.Objects.Bow >> 8), 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0]);
    }

    [Fact]
    public void PagesAreNotAskedForTooOften()
    {
        var chest = new ZyrChestFeature();
        chest.Attach(world, router);
        for (var page = 0; page < 4; page++)
            chest.RequestPage(ofLogs: false, page);
        chest.RequestPage(ofLogs: true, 0);
        chest.RequestPage(ofLogs: false, ChestProtocol.PageButtons);
        for (var end = Clock.Real + 2 * ChestProtocol.PageGapSeconds; Clock.Real < end;)
        {
            stage.Frames(1);
            chest.Tick(0);
        }
        Assert.Equal([(1, 0), (2, 0), (1, 3)], sent.Select(static packet => ((int)packet.GetBytes()[0], (int)packet.GetBytes()[1])));
        chest.Detach();
    }

    [Fact]
    public void EventsAskTheirFeeAndKeepTheChoice()
    {
        Action<bool>? answer = null;
        world.AskSimpleSink = (_, _, answered) => answer = answered;
        var feature = new ZyrEventRegistersFeature();
        feature.Attach(world, router);
        Receive(EventRegisterPackets.List, List(1));
        Assert.Empty(feature.Events);
        feature.Toggle();
        Receive(EventRegisterPackets.List, List(99, 1, 2));
        Assert.Equal("Event ID 99 not found in event registers", Assert.Single(said));
        stage.Wait(0.5f);
        Tap("Sack Race");
        Tap("Register");
        Assert.Equal([EventRegisterPackets.ListRequest], Sent());
        answer!(true);
        Assert.Equal([EventRegisterPackets.RegisterRequest], Sent());
        // The server tells another list by itself: the choice stays, and in sight.
        Receive(EventRegisterPackets.List, List(2, 2, 2, 2, 2, 2, 2, 1));
        Receive(EventRegisterPackets.Registered, 1, 0, 0, 0, 1);
        stage.Frames(1);
        Tap("Sack Race");
        Tap("Deregister");
        Assert.Equal([EventRegisterPackets.DeregisterRequest], Sent());
        world.RaiseTeleportStarted();
        Assert.False(IsListOpen());
        // Whoever closes the list before it has come keeps it closed.
        feature.Toggle();
        Assert.True(IsListOpen());
        feature.Toggle();
        Receive(EventRegisterPackets.List, List(1));
        Assert.False(IsListOpen());
        feature.Detach();

        bool IsListOpen() => stage.Canvas.Owner.Children.Any(static child => child is { Name: "Events register", IsActive: true });
        static byte[] List(params byte[] ids) => [(byte)ids.Length, .. ids.SelectMany(static id => new byte[] { id, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0 })];
    }

    [Fact]
    public void ARegionHidesWhoIsNotOnMySide()
    {
        var feature = new ZyrRegionViewFeature(static () => HideOthersRules.AfkState);
        feature.Attach(world, router);
        world.InPartySource = static () => true;
        world.PartyMemberSource = static name => name == "Alder";
        var (friend, stranger, beast) = (Somebody(2, SpawnKind.Player, "Alder"), Somebody(3, SpawnKind.Player, "Briar"), Somebody(4, SpawnKind.Monster, "Wolf"));
        all.AddRange([friend, stranger, beast]);
        stranger.SetGuild("Reeds", null, mine: false);
        Assert.False(ZyrRegionViewFeature.AfkHidden(friend));

        Rules(hideNames: RegionViewProtocol.ModeParty, suits: 4);
        Assert.Equal(["Alder", RegionViewProtocol.DefaultHiddenName, "Wolf", "Rowan"], new[] { friend, stranger, beast, world.Player! }.Select(static one => one.Plate!.Name));
        Assert.Null(stranger.Plate!.Guild);
        Assert.Equal((false, true, false), (ZyrRegionViewFeature.MenuRefused(friend), ZyrRegionViewFeature.MenuRefused(stranger), ZyrRegionViewFeature.MenuRefused(beast)));
        Assert.Equal((false, true, true), (ZyrRegionViewFeature.WhisperRefused("Alder"), ZyrRegionViewFeature.WhisperRefused("Briar"), ZyrRegionViewFeature.WhisperRefused("Vzyrplus")));
        Assert.Equal((true, false), (ZyrRegionViewFeature.AfkHidden(friend), ZyrRegionViewFeature.AfkHidden(world.Player)));

        // Whoever looks for him still finds him. Behind the region his guild shows again, and his name once he comes into sight anew.
        Assert.Equal("Briar", stranger.Name);
        Rules(hideNames: 0, suits: 0, region: 7);
        Assert.Equal(("[Reeds]", RegionViewProtocol.DefaultHiddenName, RegionViewProtocol.DefaultHiddenName), (stranger.Plate.Guild, stranger.Plate.Name, stranger.DisplayName));
        // Where nobody has a name, the player has none either, until he leaves, with another id.
        world.Player!.SetGuild("Oaks", null, mine: true);
        Rules(RegionViewProtocol.ModeSolo, suits: 0, region: 8);
        Assert.Equal((RegionViewProtocol.DefaultHiddenName, null), (world.Player.Plate!.Name, world.Player.Plate.Guild));
        world.Player.ChangeUniqueId(99);
        Rules(hideNames: 0, suits: 0, region: 7);
        Assert.Equal(("Rowan", "[Oaks]"), (world.Player.Plate.Name, world.Player.Plate.Guild));
        world.TeleportRegion = 6;
        world.RaiseTeleportStarted();
        Assert.Equal(4, ZyrRegionViewFeature.Now.Suits);
        // Who came into sight before the rules of the new place isn't judged by those of the last one.
        Rules(hideNames: 0, suits: 0, region: 7);
        Assert.Equal("Briar", stranger.Plate.Name);
        feature.Detach();
        Assert.Equal(default, ZyrRegionViewFeature.Now);

        void Rules(byte hideNames, byte suits, byte region = 6) => Receive(RegionViewProtocol.Opcode, region, 0, 1, 0, 0, hideNames, 0, suits, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0);
    }

    [Fact]
    public void ALineLeadsToTheThingForWhichItWasMade()
    {
        Settings(ChatAdvanced.ItemLink);
        var (texts, last) = (new ZyrTextNotificationFeature(), (byte)0);
        var chat = new ZyrChatAdvancedFeature(() => texts);
        texts.Attach(world, router);
        chat.Attach(world, router);
        world.Inventory!.Slots[14] = new() { RefItemId = Names.Objects.Bow, Ref = world.Data!.Items!.Get(Names.Objects.Bow) };
        Assert.Null(chat.TryLinkItem(13, "", false));
        Assert.Equal("sell <Willow Bow> ", chat.TryLinkItem(14, "sell", false));
        Assert.Null(chat.TryLinkItem(14, "sell <Willow Bow> ", false));

        Assert.Equal(1, Say("sell <Willow Bow>"));
        Assert.Equal(0, chat.StyleOfMine(ChatType.All, "said before").Link);
        Assert.NotEqual(0, chat.StyleOfMine(ChatType.All, "sell <Willow Bow>").Link);
        Assert.Equal((0, 0), (Say("sell <Willow Bow>"), chat.StyleOfMine(ChatType.All, "sell <Willow Bow>").Link));

        // A line that comes back still leads there.
        chat.TryLinkItem(14, "", false);
        Assert.Equal(1, Say("<Willow Bow>"));
        chat.KeepLink("<Willow Bow>");
        Assert.Equal((1, 0), (Say("<Willow Bow>"), Say("<Willow Bow>")));

        chat.TryLinkItem(14, "", false);
        Assert.Equal(0, Say("changed my mind"));
        Assert.Equal(0, Say("<later>"));

        // The bag was tidied while the player typed.
        chat.TryLinkItem(14, "", false);
        world.Inventory.Move(14, 20, 1);
        world.Inventory.Slots[14] = new() { RefItemId = Names.Objects.Sword };
        Assert.Equal((1, 20), (Say("<Willow Bow>"), last));
        chat.TryLinkItem(20, "", false);
        world.Inventory.Slots.Remove(20);
        Assert.Equal(0, Say("<Willow Bow>"));
        chat.Detach();
        texts.Detach();

        // Bytes behind the line itself.
        int Say(string text)
        {
            var request = ChatProtocol.Say(ChatType.All, 1, text);
            var before = request.GetBytes().Length;
            chat.AppendLink(request, ChatType.All, text);
            last = request.GetBytes()[^1];
            return request.GetBytes().Length - before;
        }
    }

    [Fact]
    public void AScrollLeadsToTheChosenMember()
    {
        var feature = new ZyrReverseExtraFeature();
        feature.Attach(world, router);
        world.PartyNamesSource = static () => ["Alder", "ROWAN", "Briar"];
        world.PartyLevelSource = static _ => 7;
        world.TrySendPacket = packet =>
        {
            sent.Add(packet);
            return true;
        };
        world.Inventory!.Slots[14] = new() { RefItemId = Names.Objects.Bow, Ref = world.Data!.Items!.Get(Names.Objects.Bow) };
        feature.OpenParty(14, Names.Objects.Bow);
        stage.Frames(2);
        var window = (UiRect)stage.Canvas.Owner.Children.First(static child => child.Name == "CIFReverseExtraWnd").Transform;
        Assert.InRange(Vector2.Distance(window.ScreenArea.Center, stage.Canvas.ScreenArea.Center), 0, 2);
        Tap("Briar (Lv. 7)");
        Assert.Equal("Briar"u8, Assert.Single(sent).GetBytes().AsSpan()[^5..]);
        Assert.False(window.Owner.IsActive);
        feature.Detach();
    }

    void Tap(string text)
    {
        const int height = 720;

        List<Label> labels = [];
        Scene.Current.Collect(labels);
        var middle = labels.First(label => label.Text == text && label.Owner.IsActive).Rect.ScreenArea.Center;
        stage.Tap(middle.X, height - middle.Y);
        stage.Frames(2);
    }

    ushort[] Sent()
    {
        ushort[] opcodes = [.. sent.Select(static packet => packet.Opcode)];
        sent.Clear();
        return opcodes;
    }

    void Settings(params string[] on) => world.ClientSettings = new(on.Select(static key => KeyValuePair.Create(key, (string?)"1")));

    void Receive(ushort opcode, params byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
    }

    static ZyrEntity Somebody(uint uid, SpawnKind kind, string name)
    {
        var one = new SceneObject(name).Add<ZyrEntity>();
        one.Init(uid, kind, name, name, null);
        return one;
    }
}
