using ZyrMobile.Engine.Drawing;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Small things of the HUD that follow the bag and the place.</summary>
[Collection("engine")]
public sealed class HudFeatureTests : IDisposable
{
    readonly KitStage stage = new();
    readonly GameData data;
    readonly PacketRouter router = new();
    readonly WorldServices world;

    public HudFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        data = GameData.Load(ClientFiles.Files);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = data, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), Player = new SceneObject("me").Add<ZyrEntity>(),
        };
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void WornDownEquipmentLightsUp()
    {
        var feature = Attach(new ZyrEquipStateFeature());
        Assert.Empty(Lit());
        Put(6, Names.Objects.Sword, durability: 3);
        Put(0, Names.Objects.Jerkin, durability: 0);
        feature.Tick(0);
        Assert.Equal(["com_re_avatar", "com_re_avatar01_r", "com_re_sword_y"], Lit());
        Put(0, 0);
        Put(6, Names.Objects.Sword, durability: 7);
        feature.Tick(0);
        Assert.Empty(Lit());
        feature.Detach();
        Assert.Null(stage.Canvas.Owner.Find("Equip state"));

        string[] Lit() => Pictures("Equip state");
    }

    [Fact]
    public void ASleepingScreenDrawsAndPlaysNothingUntilItWakes()
    {
        world.Me = new() { Name = "Rowan", Level = 5 };
        Camera view = new SceneObject("view").Add<Camera>(), off = new SceneObject("off").Add<Camera>(static camera => camera.IsEnabled = false);
        var rate = EngineHost.Current.DrawEvery;
        var feature = new ZyrSleepFeature(static () => null);
        Attach(feature);
        for (var i = 0; i < 2; i++)
        {
            feature.Enter();
            Assert.Equal((false, false, true, true), (view.IsEnabled, off.IsEnabled, Sounds.IsSilent, world.ScreenAsleep));
            Assert.True(stage.Canvas.Owner.Find("Asleep")!.IsActive);
            if (i == 0)
                feature.Wake();
            else
                feature.Detach();
            Assert.Equal((true, false, false, rate), (view.IsEnabled, off.IsEnabled, Sounds.IsSilent, EngineHost.Current.DrawEvery));
        }
        Assert.Null(stage.Canvas.Owner.Find("Sleep Mode"));
        Assert.False(world.ScreenAsleep);
    }

    [Fact]
    public void CollectedLettersShowInTheirBoxes()
    {
        var feature = Attach(new ZyrEventWordFeature());
        Assert.False(stage.Canvas.Owner.Find("Event word")!.ActiveSelf);
        Put(20, Names.Objects.FirstLetter + 2);
        Put(21, Names.Objects.FirstLetter + 2);
        feature.Tick(0);
        Assert.Equal(["event_news_box", "event_news_l"], Pictures("Event word"));
        Put(20, 0);
        Put(21, 0);
        feature.Tick(0);
        Assert.False(stage.Canvas.Owner.Find("Event word")!.ActiveSelf);
    }

    [Fact]
    public void EachAreaIsNamedOnce()
    {
        int region = Names.Regions.Village;
        world.RegionOfSource = (_, out local) =>
        {
            local = default;
            return region;
        };
        var fortress = 0u;
        var feature = Attach(new ZyrRegionBannerFeature(() => fortress));
        Assert.Equal("Vale of Hollowbrook", Title());
        Forget();
        feature.Tick(0);
        Assert.Equal("", Title());

        world.RaiseTeleportStarted();
        region = Names.Regions.FarHill;
        feature.Tick(0);
        Assert.Equal("", Title());
        world.RaiseTeleported();
        feature.Tick(0);
        Assert.Equal("Far Hill", Title());

        Forget();
        Notice(1);
        Assert.Equal("", Title());
        fortress = 1;
        Notice(0);
        Assert.Equal("", Title());
        fortress = 0;
        Notice(0);
        Assert.Equal("Far Hill", Title());
        feature.Detach();
        Assert.Null(stage.Canvas.Owner.Find("Region banner"));

        string Title() => Label().Text;
        void Forget() => Label().Text = "";
        PcText Label() => stage.Canvas.Owner.Find("Region banner")!.Find("ifregionview")!.Find("GDR_REGION_NAME")!.GetBelow<PcText>(inactiveToo: true)!;

        void Notice(byte first)
        {
            var packet = new KestravaSecurityApi.Packet(FortressBook.Opcode, false, false, [first]);
            packet.Lock();
            router.Notify(packet);
            feature.Tick(0);
        }
    }

    [Fact]
    public void MyPartyAndMyPreyHaveGaugesOverTheirHeads()
    {
        const uint me = 1, friend = 2, wolf = 3;
        var party = world.Models.Party;
        party.Members.Add(new() { Name = "Tansy", Hp = 5, Mp = 10 });
        var (tansy, prey) = (new SceneObject("Tansy").Add<ZyrEntity>(), new SceneObject("Wolf").Add<ZyrEntity>());
        tansy.Init(friend, SpawnKind.Player, "Tansy", null, null);
        prey.Init(wolf, SpawnKind.Monster, "Wolf", null, null);
        (prey.Hp, prey.MaxHp) = (20, 80);
        world.Me = new() { UniqueId = me };
        world.FindEntity = uid => uid switch { friend => tansy, wolf => prey, _ => null };
        world.VitalsSink = static (out uint hp, out uint maxHp, out uint mp, out uint maxMp) => (hp, maxHp, mp, maxMp) = (30, 40, 10, 40);
        var feature = Attach(new ZyrQuickStateFeature(static () => null));
        var ask = ZyrNameplates.QuickState!;

        Assert.Equal(new(QuickStateWindow.Full, true, 0.75f, 0.25f), ask(me, PlateKind.Me));
        Assert.Equal(new(QuickStateWindow.Full, true, 0.5f, 1), ask(friend, PlateKind.Player));
        Assert.Equal(default, ask(wolf, PlateKind.Monster));
        ZyrNameplates.SelectedUid = wolf;
        Assert.Equal(new(QuickStateWindow.Half, true, 0.25f, 0), ask(wolf, PlateKind.Monster));
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            _ = (ask(me, PlateKind.Me), ask(friend, PlateKind.Player), ask(wolf, PlateKind.Monster));
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        party.Clear();
        Assert.Equal(default, ask(friend, PlateKind.Player));
        world.InterfaceHidden = true;
        Assert.Equal(default, ask(me, PlateKind.Me));
        feature.Detach();
        Assert.Null(ZyrNameplates.QuickState);
        ZyrNameplates.SelectedUid = 0;
    }

    [Fact]
    public void BundlesOfferWhatTheyHoldAndTimedItemsPause()
    {
        const uint bundle = 77;
        var sent = new List<string>();
        Action<bool>? answer = null;
        world.Buffs = new(stage.Canvas, data, static _ => null, static () => 1);
        (world.TrySendPacket, world.SendPacket) = (Take, packet => Take(packet));
        world.AskSimpleSink = (_, _, asked) => answer = asked;
        var feature = (ZyrBoardItemsFeature)Attach(new ZyrBoardItemsFeature(static (_, _) => true, static () => false));
        var board = world.Buffs.Board!;
        var package = new BoardItemEntry { Kind = BoardTimers.Bundle, ItemId = bundle };
        Assert.Null(board.ItemAction!(package));
        world.Buffs.Linked.Add(bundle, Names.Objects.Potion, 2);
        world.Buffs.Linked.Add(bundle, Names.Objects.Sword, 0);
        Assert.Equal("Open", board.ItemAction(package));

        board.ItemClicked!(package);
        Assert.Equal((true, null, 3), (feature.WindowOpen, board.ItemAction(package), Buttons().Length));
        Assert.Equal(1, Buttons().Count(static button => !button.Interactable));
        Buttons()[^1].Click();
        Assert.False(feature.WindowOpen);
        board.ItemClicked(package);
        Buttons().First(static button => button.Interactable).Click();
        Assert.False(feature.WindowOpen);

        board.ItemClicked(new() { Kind = BoardTimers.TimedItem, ItemId = 5, Category = 2, Off = 1 });
        answer!(true);
        Assert.Equal(["715F bundle item or energy use: 4D000000" + Convert.ToHexString(BitConverter.GetBytes(Names.Objects.Potion)), "34BF pause timed item: 0200"], sent);
        feature.Detach();
        Assert.Null(board.ItemClicked);

        bool Take(KestravaSecurityApi.Packet packet)
        {
            sent.Add(Requests.Line(packet));
            return true;
        }
        Button[] Buttons()
        {
            stage.Host.Frame(0.4f);
            return [.. stage.Canvas.Owner.Children.Last(static child => child.Name == "CompositeItem").Children
                .Where(static child => child.Name.StartsWith("Button ")).Select(static child => child.Get<Button>()!)];
        }
    }

    [Fact]
    public void TheCastingBarStaysAboveTheChat()
    {
        var chat = UiRect.New("Compact chat", stage.Canvas);
        chat.Hang(default, default, new(300, 40));
        var feature = (ZyrDelayInfoFeature)Attach(new ZyrDelayInfoFeature());
        var isDone = false;
        feature.OpenItemCast("Camp", 60_000, () => isDone = true, static () => { });
        Assert.Equal(53, Bottom());
        chat.SizeDelta = new(300, 120);
        feature.Tick(0);
        Assert.Equal(124, Bottom());
        chat.Owner.ActiveSelf = false;
        feature.Tick(0);
        Assert.Equal(53, Bottom());
        feature.CloseItemCast();
        Assert.False(isDone);
        feature.Detach();

        float Bottom() => ((UiRect)stage.Canvas.Owner.Find("Delay info")!.Transform).AreaIn(stage.Canvas).Bottom - stage.Canvas.Area.Bottom;
    }

    [Fact]
    public void ALateAnswerShowsNobodysThingsOnAnother()
    {
        var target = new TargetWindow(stage.Canvas, new(1, world.Ui), null, null, null, null, null);
        target.Root.Owner.ActiveSelf = true;
        ZyrEntity tansy = new SceneObject("Tansy").Add<ZyrEntity>(), yarrow = new SceneObject("Yarrow").Add<ZyrEntity>(), looked = tansy;
        tansy.Init(2, SpawnKind.Player, "Tansy", null, null);
        yarrow.Init(3, SpawnKind.Player, "Yarrow", null, null);
        (world.TargetSource, world.TrySendPacket) = (() => looked, static _ => true);
        world.ServerConfig = new() { EnableInspectCharItems = true };
        var feature = Attach(new ZyrInspectFeature());
        var ask = stage.Canvas.Owner.Find("GDR_TARGET_ITEM_INFO_BTN")!.Get<Button>()!;

        ask.Click();
        looked = yarrow;
        world.RaiseTargetChanged(yarrow);
        ask.Click();
        Answer("Tansy");
        Assert.Null(stage.Canvas.Owner.Find("CIFTargetPlayerEquip"));
        Answer("Yarrow");
        Assert.True(stage.Canvas.Owner.Find("CIFTargetPlayerEquip")!.IsActive);
        feature.Detach();

        void Answer(string name)
        {
            var packet = new KestravaSecurityApi.Packet(InspectProtocol.Answer);
            packet.WriteUInt8(0);
            packet.WriteAscii(name);
            packet.WriteInt32(40);
            packet.Lock();
            router.Dispatch(packet);
        }
    }

    WorldFeature Attach(WorldFeature feature)
    {
        feature.Attach(world, router);
        feature.Tick(0);
        return feature;
    }

    void Put(byte slot, uint item, uint durability = 50)
    {
        if (item == 0)
            world.Inventory!.Slots.Remove(slot);
        else
            world.Inventory!.Slots[slot] = new() { RefItemId = item, Ref = data.GetObject(item), Durability = durability };
        world.Inventory.NotifyChanged();
    }

    string[] Pictures(string root) => [.. stage.Canvas.Owner.Find(root)!.Children.Select(static part => part.Get<Picture>()).OfType<Picture>()
        .Where(static picture => picture.IsEnabled).Select(static picture => Path.GetFileNameWithoutExtension(picture.Texture!.Name.Replace('\\', '/')))];
}
