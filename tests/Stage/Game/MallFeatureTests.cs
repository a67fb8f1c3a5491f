using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Purchases in the item mall, on the practice world's tables. Its first shop has a cape and pets, the second one supplies.</summary>
[Collection("engine")]
public sealed class MallFeatureTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly List<string> told = [];
    readonly WorldServices world;
    readonly ZyrMallFeature mall = new();
    bool isBusy;

    public MallFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 17 }), Me = new() { Name = "Rowan", Level = 5 },
            NotifySource = (_, text) => told.Add(text), MessageStateSource = static () => MessageState.ItemMallOpen,
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return !isBusy;
            },
        };
        mall.Attach(world, router);
    }

    public void Dispose()
    {
        mall.Detach();
        stage.Dispose();
    }

    [Fact]
    public void AnAnsweredPurchaseLiesInTheBagAndTheNextOneGoesOut()
    {
        Enter();
        Receive(MallProtocol.Mirel, 200, 0, 0, 0, 0, 0, 0, 0, 30, 0, 0, 0);
        var (cape, parcel) = (mall.Data!.Find(0, 0, 0)!, mall.Data.Find(1, 1, 0)!);
        mall.Reserve(cape);
        Assert.False(mall.Reserve(cape));
        mall.BuyAll([cape, parcel], 50);
        mall.BuyAll([parcel], 0);
        Assert.Equal((40ul, 1), (Points(sent[^1]), sent.Count(static packet => packet.Opcode == InventoryProtocol.MoveRequest)));
        // Whoever buys waits for the answer.
        stage.Press(Key.Escape);
        Assert.True(mall.EscClose() && mall.IsOpen);

        Receive(InventoryProtocol.MoveResponse, 1, MallProtocol.OpBuy, 132, 3, 0, 0, 0, 1, 14, 1, 0, 0, 0, 0, 0);
        Assert.Equal(Names.Objects.Cape, world.Inventory!.Get(14)!.RefItemId);
        Assert.Empty(mall.Basket);
        Assert.Equal((10ul, 1), (Points(sent[^1]), mall.Dealing));

        // A parcel holds draughts and arrows. The first are lent for a day.
        Receive(InventoryProtocol.MoveResponse, 1, MallProtocol.OpBuy, 132, 3, 1, 1, 0, 2, 15, 16, 1, 0, 1, 0, 0, 0, 0, 0, 5, 0, 0, 0, 6, 0, 0, 0, 0, 0, 0, 0);
        Assert.Equal((20, 6u, 250, 0u), (world.Inventory.Get(15)!.Stack, world.Inventory.Get(15)!.RentPeriodEnd, world.Inventory.Get(16)!.Stack, world.Inventory.Get(16)!.RentType));
        Assert.False(mall.IsDealing);
        Assert.True(mall.EscClose() && !mall.IsOpen);
    }

    [Fact]
    public void AMallThatIsHiddenWithTheInterfaceOpensNoSecondOne()
    {
        Enter();
        sent.Clear();
        foreach (var panel in stage.Canvas.Owner.Children.ToArray())
            panel.Veiled = true;
        Assert.False(mall.IsOpen);
        world.OpenMenu("#9");
        stage.Frames(2);
        // It isn't asked for, so there is nothing to agree to.
        stage.Press(Key.Enter);
        Assert.Empty(sent);
    }

    [Fact]
    public void ARefusalEndsAllThatWaits()
    {
        Enter();
        var (cape, parcel) = (mall.Data!.Find(0, 0, 0)!, mall.Data.Find(1, 1, 0)!);
        mall.BuyAll([cape, parcel, cape], 0);
        // Another answer about items isn't ours.
        Receive(InventoryProtocol.MoveResponse, 1, 7, 13);
        Assert.True(mall.IsDealing);
        var before = sent.Count;
        Receive(InventoryProtocol.MoveResponse, 2, 0x80, 0x18);
        Assert.Equal((before, 0), (sent.Count, mall.Dealing));

        // What waited for an answer that got lost doesn't come along with a later purchase.
        mall.BuyAll([cape, parcel], 0);
        mall.Dealing = 0;
        Assert.True(mall.Buy(cape, 1, 0));
        Receive(InventoryProtocol.MoveResponse, 1, MallProtocol.OpBuy, 132, 3, 0, 0, 0, 1, 14, 1, 0, 0, 0, 0, 0);
        Assert.Equal((before + 2, 0), (sent.Count, mall.Dealing));
    }

    [Fact]
    public void NothingIsAskedForThatCantBePaidOrCarried()
    {
        Enter();
        var before = sent.Count;
        Receive(MallProtocol.Mirel, 60, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
        Buy(0, 0, 0, 2);
        Buy(1, 0, 0, 50);
        Assert.Equal(["You do not have enough mirel.", "You do not have enough mirel."], told);
        // Four places are free.
        Buy(1, 0, 1, 5);
        Assert.Equal(("Your bag is full.", before), (told[^1], sent.Count));
        Buy(1, 0, 0, 22);
        Assert.Equal((before + 1, 22), (sent.Count, mall.Dealing));

        void Buy(byte shop, byte tab, byte slot, int count)
        {
            mall.Boxes.ConfirmBuy(mall.Data!.Find(shop, tab, slot)!);
            stage.Frames(2);
            stage.Type($"{count}");
            stage.Press(Key.Enter);
            stage.Wait(0.5f);
        }
    }

    [Fact]
    public void ALongPageMakesWhatThePlayerScrollsTo()
    {
        const string cell = "CIFNewItemMallShopItemSlot MALL_CAPE";
        Enter();
        var window = Scene.Current.Find("CIFNewItemMall")!;
        var page = window.Find("Column 1")!.Find("Page")!;
        mall.Window!.ShowGoods([.. Enumerable.Repeat(mall.Data!.Find(0, 0, 0)!, 60)]);
        Assert.Equal(14, Made());

        // A drag that begins on a good moves the page in steps of 20 pixels and explains nothing.
        stage.Down(500, 500);
        stage.Move(500, 450);
        stage.Move(500, 331);
        stage.Up(500, 331);
        Assert.Equal((160, 18), (((UiRect)page.Transform).AnchoredPosition.Y, Made()));
        Assert.False(Scene.Current.Find("Item tooltip") is { IsActive: true });
        stage.Host.Window.Script.Wheel(KitStage.At(500, 331), -1);
        stage.Frames(2);
        Assert.Equal(240, ((UiRect)page.Transform).AnchoredPosition.Y);

        int Made() => page.Children.Count(static child => child.Name == cell && !child.Gone);
    }

    /// <summary>The open shop above it closes, and "Empty" comes under the pointer.</summary>
    [Fact]
    public void ADoubleClickOnTheBasketOnlyOpensIt()
    {
        Enter();
        mall.Reserve(mall.Data!.Find(0, 0, 0)!);
        var basket = Row(MallMenuKind.Basket);
        Tap(Row(MallMenuKind.Shop).ScreenArea.Center);
        stage.Skip(1);
        var at = basket.ScreenArea.Center;
        Tap(at);
        Tap(at);
        Assert.NotEqual(at, basket.ScreenArea.Center);
        Assert.Single(mall.Basket);

        UiRect Row(MallMenuKind kind) =>
            (UiRect)Scene.Current.Find($"CIFNewItemMallShopMainSlot {mall.Data.Menu.First(entry => entry.Kind == kind).Id}")!.Transform;

        void Tap(Vector2 at) => stage.Tap(at.X, 720 - at.Y);
    }

    [Fact]
    public void TheWheelScrollsWhatIsBoughtTogether()
    {
        Enter();
        mall.Boxes.AllBuy([.. Enumerable.Repeat(mall.Data!.Find(0, 0, 0)!, 9)], isBasket: false);
        stage.Frames(2);
        var row = (UiRect)Scene.Current.Find("Row 1")!.Transform;
        stage.Host.Window.Script.Wheel(row.ScreenArea.Center, -2);
        stage.Frames(2);
        Assert.Equal(2, row.Owner.Parent!.Parent!.GetBelow<PcScrollBar>()!.Value);
    }

    [Fact]
    public void AClosedMallSaysSoAndGiftsAreListedThatCameBeforeAnybodyAsked()
    {
        Receive(MallProtocol.MirelListResponse, 2, 0, 0, 1, 0, 7, 0, 0, 0, 0, 0, 0, 0);
        AskToEnter();
        Receive(MallProtocol.StockResponse, 2);
        Assert.Equal((false, "The item mall is closed at the moment."), (mall.IsOpen, Assert.Single(told)));

        sent.Clear();
        stage.Wait(0.5f);
        Enter();
        mall.ShowMirelList(isBought: false);
        stage.Frames(2);
        Assert.Equal("7mir", Scene.Current.Find("#401")!.GetBelow<PcText>()!.Text);
    }

    [Fact]
    public void WhatIsSoldOutKeepsNothingElseInTheBasket()
    {
        Enter();
        mall.Reserve(mall.Data!.Find(1, 1, 0)!);
        mall.Reserve(mall.Data.Find(0, 0, 0)!);
        Receive(MallProtocol.Mirel, 200, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
        Receive(MallProtocol.StockResponse, 1, 132, 3, 1, 7, 0, 0, 0, 0, 0);
        mall.Window!.BuyBasket();
        stage.Frames(2);
        var buy = ((UiRect)Scene.Current.Find("GDR_ITEMMALL_CONFIRM_ZZIM_LUMP_BUY_BTN_BUY")!.Transform).ScreenArea.Center;
        stage.Tap(buy.X, 720 - buy.Y);
        Receive(InventoryProtocol.MoveResponse, 1, MallProtocol.OpBuy, 132, 3, 0, 0, 0, 1, 14, 1, 0, 0, 0, 0, 0);
        Assert.Equal("MALL_PARCEL", Assert.Single(mall.Basket).Package.CodeName);
        Assert.False(mall.IsDealing);
        told.Clear();
        mall.Window.BuyBasket();
        Assert.Equal("Sold out", Assert.Single(told));
    }

    [Fact]
    public void APurchaseThatCantGoOutYetSaysSo()
    {
        Enter();
        isBusy = true;
        mall.BuyAll([mall.Data!.Find(0, 0, 0)!], 0);
        Assert.Equal((false, "The item mall is busy. Try again in a moment."), (mall.IsDealing, Assert.Single(told)));
    }

    void Enter()
    {
        AskToEnter();
        Assert.False(mall.IsOpen);
        Receive(MallProtocol.StockResponse, 1, 132, 3, 0);
        Assert.True(mall.IsOpen);
        stage.Wait(0.5f);
    }

    void AskToEnter()
    {
        Assert.True(world.OpenMenu("#9"));
        stage.Frames(2);
        stage.Press(Key.Enter);
        for (var end = Clock.Real + 60; sent.Count == 0 && Clock.Real < end; Thread.Sleep(1))
            stage.Frames();
        Assert.Equal(MallProtocol.StockRequest, Assert.Single(sent).Opcode);
    }

    static ulong Points(Packet purchase) => BitConverter.ToUInt64(purchase.GetBytes().AsSpan()[^12..]);

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
