using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Trade goods between a store and the player's cart.</summary>
[Collection("engine")]
public sealed class SpecialtyFeatureTests
{
    static readonly RefObject spice = new() { Id = 5, CodeName = "SPICE", Type = new(0, 0, 3, 3, 8, 1), Item = new() { MaxStack = 20 } };

    readonly List<string> heard = [];
    readonly PacketRouter router = new();
    readonly CosInfo cart = new() { UniqueId = 77, Kind = CosKind.Transport, InventorySize = 40, Ref = new() { Rarity = 1 } };

    [Fact]
    public void GoodsAreBoughtStackByStackIntoTheCart()
    {
        using var stage = new KitStage();
        var good = new ShopGood { Item = spice };
        good.Payment.Add(1 << PackagePayment.GoldBit, 10);
        var tab = new ShopTab { Index = 1, Code = "Spices", Goods = [good] };
        var context = new WindowContext { Root = stage.Canvas, Layouts = TradeBoxTests.Layouts() };
        var talk = new ZyrNpcWindow(context, heard.Add);
        var world = new WorldServices
        {
            NpcWindow = talk, HudRoot = stage.Canvas, Ui = context.Layouts, Inventory = new(new() { InventorySize = 20, Gold = 450 }), TrySendPacket = Send,
            SystemLineSource = (text, _) => heard.Add(text),
        };
        var pets = new ZyrCosFeature();
        pets.Attach(world, router);
        pets.Roster.Add(cart);
        var feature = new ZyrSpecialtyFeature(() => pets);
        feature.Attach(world, router);
        var store = new ZyrStoreWindow(context);
        talk.StoreBuilt!(store);
        store.Open(10, "Trader", [tab]);

        // An ordinary store sells by itself.
        Assert.False(store.BuyRequested!(tab, good));
        Hear(NpcProtocol.OpenResponse, 1, 12, 0);
        Assert.True(feature.SpecialtyLocked && store.BuyRequested!(tab, good));
        stage.Frames(2);
        Assert.Same(cart, pets.Window!.Shown);
        // With 450 pieces of gold one can pay for 45.
        var count = Find<PcEdit>(stage, "COUNT_EDIT");
        count.TypeText("50");
        Assert.Equal("45", count.Text);
        var ok = Find<Button>(stage, "BTN_OK");
        Confirm();
        Answer(20);
        Answer(20);
        Answer(5);
        Answer(5);
        Assert.Equal(["13-00-00-00-00-01-00-14-00-0A-00-00-00", "13-00-00-00-00-01-00-14-00-0A-00-00-00", "13-00-00-00-00-01-00-05-00-0A-00-00-00"], heard);

        // A refusal ends the purchase, and whoever leaves the store leaves no calculator open.
        store.BuyRequested(tab, good);
        Confirm();
        Assert.True(ok.Owner.IsActive);
        world.RaiseBagMoveAnswered(new() { Refused = true });
        Assert.False(ok.Owner.IsActive);
        store.BuyRequested(tab, good);
        Assert.True(ok.Owner.IsActive);
        Hear(NpcProtocol.CloseResponse, 1);
        Assert.False(ok.Owner.IsActive);

        // Whoever has just bought bargains and left must wait.
        heard.Clear();
        Assert.False(store.CloseAsked!());
        feature.Detach();
        Assert.True(store.BuyRequested == null && pets.Window.SellAll == null);
        pets.Detach();

        void Confirm()
        {
            var at = ((UiRect)ok.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }

        void Hear(ushort opcode, params byte[] body)
        {
            var packet = new Packet(opcode, false, false, body);
            packet.Lock();
            router.Notify(packet);
        }

        void Answer(ushort count) => world.RaiseBagMoveAnswered(new() { Success = true, Op = SpecialtyTrade.OpBuy, CosUid = 77, Count = count });
    }

    static T Find<T>(KitStage stage, string name) where T : Component
    {
        List<T> found = [];
        stage.Canvas.Owner.CollectBelow(found);
        return found.Single(one => one.Owner.Name == "GDR_SPECIALTY_DEAL_" + name);
    }

    bool Send(Packet packet)
    {
        heard.Add(BitConverter.ToString(packet.GetBytes()));
        return true;
    }
}
