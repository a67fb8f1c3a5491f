using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>An NPC's store, played by taps; what goes to the server is heard.</summary>
[Collection("engine")]
public sealed class StoreWindowTests
{
    const uint Smith = 10;

    static readonly RefObject potion = new() { Id = 3, CodeName = "POTION", Type = new(0, 0, 3, 3, 1, 1), Item = new() { MaxStack = 50 } };

    readonly List<string> heard = [];
    readonly Inventory bag = new(new() { InventorySize = 15, Gold = 90 });
    readonly PacketRouter router = new();
    readonly WorldServices world = new();
    readonly ZyrTradeFeature trade = new();

    [Fact]
    public void BuysWhatWasAskedAboutIfItCanBePaid()
    {
        using var stage = new KitStage();
        var window = Open(stage);
        // The first tap explains it, a slow second one doesn't buy.
        TapSlot(stage, window, 100);
        stage.Wait(0.5f);
        TapSlot(stage, window, 100);
        stage.Press(Key.Enter);
        Assert.Empty(heard);

        Buy(3);
        Assert.Equal(["08-04-00-03-00-0A-00-00-00"], heard);
        Buy(4);
        Assert.Equal("Not enough gold", heard[^1]);
        bag.Slots[13] = bag.Slots[14] = Potion(1);
        Buy(1);
        Assert.Equal("The inventory is full", heard[^1]);

        void Buy(int count)
        {
            TapSlot(stage, window, 100);
            TapSlot(stage, window, 100);
            stage.Type($"{count}");
            stage.Press(Key.Enter);
            stage.Wait(0.5f);
        }
    }

    [Fact]
    public void ADoubleClickBuysWhatACardLiesOver()
    {
        using var stage = new KitStage();
        var window = Open(stage, goods: 2);
        TapSlot(stage, window, 100);
        stage.Wait((float)UiInput.TapPause + 0.1f);
        var below = ((UiRect)window.Root!.Owner.Find("GDR_STORE_SLOT_101")!.Transform).ScreenArea.Center;
        Assert.NotNull(UiInput.HandlerAbove<ITap>(UiInput.TopAt(below)?.Object)?.Get<BubbleTouch>());
        TapSlot(stage, window, 101);
        TapSlot(stage, window, 101);
        stage.Press(Key.Enter);
        Assert.Equal(["08-04-01-01-00-0A-00-00-00"], heard);
    }

    [Fact]
    public void SellsOnlyTheItemThatWasAskedAbout()
    {
        using var stage = new KitStage();
        var window = Open(stage);
        var asked = bag.Slots[13] = Potion(5);
        window.OpenSell(asked, 13);
        bag.Slots[13] = Potion(5);
        stage.Press(Key.Enter);
        Assert.Empty(heard);
        stage.Wait(0.5f);
        window.OpenSell(bag.Get(13)!, 13);
        stage.Press(Key.Enter);
        Assert.Equal(["sell 13 5"], heard);
    }

    [Fact]
    public void GivesBackTheItemThatWasAskedAbout()
    {
        using var stage = new KitStage();
        var window = Open(stage);
        trade.Attach(world, router);
        (world.Inventory, world.TrySendPacket) = (bag, Send);
        for (byte slot = 13; slot < 15; slot++)
        {
            bag.Slots[slot] = Potion((ushort)(slot - 8));
            Answer(new() { Success = true, Understood = true, Op = StoreProtocol.OpSold, From = slot, Count = (ushort)(slot - 8), BuyBackIndex = 0 });
        }
        stage.Frames(2);
        Assert.True(trade.RequestBuyBack(Smith, 0));
        // Only one request at a time.
        Assert.False(trade.RequestBuyBack(Smith, 1));
        Assert.Equal(["0A-00-00-00-01"], heard);
        Answer(new() { Success = true, Understood = true, Op = StoreProtocol.OpBoughtBack, To = 14, Count = 5, BuyBackIndex = 1 });
        Assert.Equal((5, 6, 1), (bag.Get(14)!.Stack, trade.BuyBack.Item(0)!.Stack, trade.BuyBack.Count));

        trade.Detach();
        Assert.Null(ZyrTradeFeature.Current);
        Assert.Equal(0, trade.BuyBack.Count);
        window.Close();

        void Answer(ItemAction answer)
        {
            bag.Apply(answer);
            world.RaiseBagMoveAnswered(answer);
        }
    }

    ZyrStoreWindow Open(KitStage stage, byte goods = 1)
    {
        var window = new ZyrStoreWindow(new() { Root = stage.Canvas, Layouts = TradeBoxTests.Layouts(), Send = Send })
        {
            Bag = bag, Notice = heard.Add, SellSlot = (slot, count) => heard.Add($"sell {slot} {count}"),
        };
        window.Open(Smith, "Smith", [new() { Index = 4, Code = "Supplies", Goods = [.. Enumerable.Range(0, goods).Select(static place => Good((byte)place))] }]);
        stage.Frames(2);
        return window;

        static ShopGood Good(byte place)
        {
            var good = new ShopGood { Item = potion, Slot = place };
            good.Payment.Add(1 << PackagePayment.GoldBit, 30);
            return good;
        }
    }

    bool Send(Packet packet)
    {
        heard.Add(BitConverter.ToString(packet.GetBytes()));
        return true;
    }

    static ZyrItem Potion(ushort stack) => new() { RefItemId = 3, Stack = stack, Ref = potion };

    static void TapSlot(KitStage stage, ZyrStoreWindow window, int id)
    {
        var at = ((UiRect)window.Root!.Owner.Find($"GDR_STORE_SLOT_{id}")!.Transform).ScreenArea.Center;
        stage.Tap(at.X, 720 - at.Y);
    }
}
