using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The juggler's machine, with three cards in the bag.</summary>
[Collection("engine")]
public sealed class GachaFeatureTests : IDisposable
{
    const byte FirstCard = 13;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly List<string> told = [];
    readonly WorldServices world;
    readonly Inventory bag = new(new() { InventorySize = 45 });
    readonly ZyrEntity juggler = new SceneObject("juggler").Add<ZyrEntity>();
    readonly ZyrGachaFeature gacha = new(static () => null);

    public GachaFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Inventory = bag,
            ShowNotice = told.Add, SystemLineSource = (line, _) => told.Add(line), SystemLineArgbSource = (line, _) => told.Add(line),
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return true;
            },
        };
        juggler.Init(0x0102, SpawnKind.Npc, "Pim", null, null);
        juggler.RefObjId = Names.Objects.Juggler;
        world.NpcWindow = new(world.Windows()!, told.Add);
        for (var i = 0; i < 3; i++)
            Put((byte)(FirstCard + i), Names.Objects.FairCard);
        // As in the game, the bag takes over a change after the machine has seen it: the newest watcher comes first.
        router.Observe(AlchemyProtocol.ItemUpdateOpcode, packet => AlchemyProtocol.ApplyItemUpdate(bag, AlchemyProtocol.ReadItemUpdate(packet), world.Data));
        gacha.Attach(world, router);
    }

    public void Dispose()
    {
        gacha.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ACardIsPlayedForTheChosenPrize()
    {
        Open(VivezAdaRules.ModeNormal);
        TapTwice("Slot 0");
        Tap("GDR_GHACHA_BTN_START");
        Pass(4.5);
        Assert.Empty(sent); // nothing was chosen yet
        Play();
        Assert.Equal([2, 1, 0, 0, 3, 0, 0, 0, FirstCard], Assert.Single(sent).GetBytes());
        Assert.True(gacha.EscClose() && gacha.WindowVisible);

        Win(FirstCard);
        Assert.Equal("It sings! You win: Reed Flute (1).", Guide);
        Assert.Equal([1, 2], gacha.ConsoleState!.CardSlots);
        Assert.True(gacha.EscClose() && !gacha.WindowExists);
        Assert.Equal(NpcProtocol.CloseRequest, sent[^1].Opcode);
        Assert.False(world.NpcWindow!.IsOpen);
    }

    [Fact]
    public void ARollEndsWhateverTheServerDoes()
    {
        Open(VivezAdaRules.ModeNormal);
        Play();
        Receive(GachaProtocol.DrawResponse, 2, 3);
        Assert.Equal("Everything is ready. Play!", Guide);
        Tap("GDR_GHACHA_BTN_START");
        Pass(4.5);
        Assert.Equal(2, sent.Count);
        Pass(11);
        Assert.True(gacha.EscClose() && !gacha.WindowExists);

        // Whoever takes his card away while the drums turn asks for nothing.
        Open(VivezAdaRules.ModeNormal);
        sent.Clear();
        TapTwice("Slot 0");
        Tap("GDR_GHACHA_BTN_START");
        bag.Slots.Remove(FirstCard);
        bag.NotifyChanged();
        Pass(4.5);
        Assert.Empty(sent);
        Assert.True(gacha.EscClose() && !gacha.WindowExists);
    }

    [Fact]
    public void TheMachineGoesOnByItselfUntilNoCardIsLeft()
    {
        world.ClientSettings = new([new(VivezAdaRules.Setting, "1")]);
        Open(VivezAdaRules.ModeNonStop);
        Play();
        Win(FirstCard);
        Pass(0.5);
        Assert.Single(sent); // the player still sees what he has won
        Pass(6);
        Assert.Equal(FirstCard + 1, sent[1].GetBytes()[^1]);
        Lose(FirstCard + 1);
        Assert.Equal("It sighs. Not this time.", Guide);
        Pass(5);
        Assert.Equal(FirstCard + 2, sent[2].GetBytes()[^1]);
        Lose(FirstCard + 2);
        Assert.Equal(VivezAdaRules.NoCardsText, told[^1]);
        Pass(6);
        Assert.Equal(3, sent.Count);
    }

    [Fact]
    public void TheBagHasATabForEachPage()
    {
        bag.Size = 13 + 99;
        Open(VivezAdaRules.ModeNormal);
        Assert.True(Scene.Current.Find("Tab 2") != null && Scene.Current.Find("Tab 3") == null);
    }

    [Fact]
    public void WonCardsBecomeTheirPrizes()
    {
        Assert.False(world.NpcWindow!.GachaOperatorHandler!(juggler));
        Assert.Empty(sent);
        Win(FirstCard);
        Pass(0.1);
        Assert.True(world.NpcWindow.GachaOperatorHandler(juggler));
        Assert.Equal([2, 1, 0, 0], Assert.Single(sent).GetBytes());
        for (var i = 0; i < 2; i++)
        {
            Change(FirstCard, Names.Objects.Flute, ItemUpdate.FlagRefId);
            Assert.Equal("The card has become: Reed Flute (1).", Assert.Single(told));
        }
        Assert.Empty(bag.Get(FirstCard)!.MagParams);
    }

    string Guide
    {
        get
        {
            stage.Frames();
            return Scene.Current.Find("GDR_GHACHA_GRADATION")!.GetBelow<PcText>()!.Text;
        }
    }

    void Open(int mode)
    {
        world.NpcWindow!.Open(juggler);
        Receive(NpcProtocol.OpenResponse, 1, GachaProtocol.NpcAction);
        Assert.True(gacha is { WindowExists: true, WindowVisible: false });
        gacha.Start(new(1, world.Data!.Items!.Get(Names.Objects.Flute)!.Type, "", 0), 0, mode);
        stage.Frames(2);
    }

    void Play()
    {
        Tap("GDR_GHACHA_SLOT_102");
        TapTwice("Slot 0");
        Tap("GDR_GHACHA_BTN_START");
        Pass(4.1);
    }

    void Win(byte place)
    {
        Change(place, Names.Objects.WonCard, ItemUpdate.FlagRefId | ItemUpdate.FlagMagParams, [2, .. BitConverter.GetBytes(Names.Objects.Flute), 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0]);
        Receive(GachaProtocol.DrawResponse, 1, 1);
    }

    void Lose(int place)
    {
        bag.Slots.Remove((byte)place);
        bag.NotifyChanged();
        Receive(GachaProtocol.DrawResponse, 1, 0);
    }

    void Change(byte place, uint item, byte flags, params byte[] rest) =>
        Receive(AlchemyProtocol.ItemUpdateOpcode, [place, flags, .. BitConverter.GetBytes(item), .. rest]);

    void Put(byte place, uint item)
    {
        bag.Slots[place] = new() { RefItemId = item, Ref = world.Data!.Items!.Get(item) };
        bag.NotifyChanged();
    }

    void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 0.1)
            gacha.Tick(0.1f);
        stage.Frames();
    }

    void Tap(string control)
    {
        var middle = ((UiRect)Scene.Current.Find(control)!.Transform).ScreenArea.Center;
        stage.Tap(middle.X, 720 - middle.Y);
    }

    void TapTwice(string control)
    {
        Tap(control);
        Tap(control);
        stage.Frames();
    }

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
