/*
 * Shows a row of trade boxes over one background, driven by the frame count alone. Build loads the
 * game's files, makes the shared interface and sample items, and fills a list with actions that
 * each open one box or tooltip. Step then gives every entry a turn of 20 frames: it opens early in
 * the turn, is pictured near the end and gets an Escape on the last frame. The callbacks handed to
 * the boxes do nothing, so answers change no gold or goods here.
 */
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>A storage, the boxes in which one buys, stores and offers things, one after the other, and a tooltip with buttons.</summary>
public sealed class TradeScene : PlayScene
{
    const int Turn = 20;

    readonly List<Action> boxes = [];
    EngineHost host = null!;

    public override string Name => "trade";
    public override string Shows => "a storage, and the boxes for gold, counts and prices; Escape brings the next one";
    /// <summary>
    /// Gives 18, 38 and so on to 178, the frame before each Escape. The 9 must match the number of
    /// actions in boxes, or an entry is missed or pictured twice.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [.. Enumerable.Range(1, 9).Select(static turn => turn * Turn - 2)];

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        var files = GameFileSystem.Open(PracticeFolder.Original());
        ClientFiles.Root = PracticeFolder.Original();
        // The reader has to be in place before the first ZyrUiTextures.Get, which comes a few
        // lines below for the background.
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        var data = GameData.Load(files);
        var hud = ZyrUi.Fill(ZyrUi.Rect((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, "Hud"));
        hud.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        var ui = new TradeUi(hud, data, InterfaceRegistry.Shared(files), TextTable.Load(files, TextFiles.UiSystem).Get, 1.25f);
        var sword = Item(data, static row => row.Type.IsEquipment, 1);
        // A row without an Item fails the test too, since comparing null with 20 gives false. A
        // match can stack at least 21, so 20 fit.
        var potion = Item(data, static row => row.Type.IsEtc && row.Item?.MaxStack > 20, 20);

        var payment = new PackagePayment();
        payment.Add(1, 1200);
        payment.Add(1 << PackagePayment.MirelBit, 30);
        payment.Add(1 << PackagePayment.PointBit, 15);
                var tooltip = new TradeTooltip(PcLayoutBuilder.Place(hud, "Window", 300, 100, 100, 100, ui.Scale), ui.Scale);
        var slot = PcLayoutBuilder.Place(hud, "Slot", 400, 100, 32, 32, ui.Scale);
        var context = new WindowContext { Root = hud, Layouts = ui.Layouts, Text = ui.TextLookup, Scale = ui.Scale, Data = data };
        var divide = new DivideBox(context);
        var storage = new Storage { Capacity = 40, Gold = 1_204_500, Items = { [0] = potion, [7] = sword, [29] = Item(data, static row => row.Item?.MaxStack > 200, 250) } };
        var room = new ZyrStorageWindow(context, storage, new(new() { InventorySize = 45 }), static _ => { });
        // These only run when Step calls them, in this order. They share the one room, divide and
        // tooltip made above, so a later round opens the same objects again.
        boxes.AddRange(
        [
            () => room.Open(1),
            () => ui.Money.OpenMoney(MoneyBoxKind.Deposit, 12_500, static _ => { }),
            () => ui.Money.OpenStall(MoneyBoxKind.StallRegister, potion, ui.ItemName(potion), 5, 20, true, 150, MoneyBoxRules.StallMost, static (_, _) => { }),
            () => ui.Confirm.Open(StoreConfirmBox.Kind.Sell, potion, ui.Describe(potion), 3, 20, static count => (ulong)count * 40, static _ => { }),
            () => ui.Confirm.OpenBuy(potion, ui.ItemName(potion), 50, payment, 1260, ui.PriceLookup, static () => 500, static _ => { }),
            () => divide.Open(potion, ui.ItemName(potion), static _ => { }),
            () => ui.AskNumber("How many?", 12_345, null, static _ => { }, null, NumPadKind.Quantity),
            () => tooltip.Show(slot, ui.TooltipText(sword, ui.PriceLine(1200)), ("Take out", static () => { }), (null, null), ("To the chat", static () => { })),
            () => tooltip.ShowItem(slot, [new("Potion", uint.MaxValue, true), new("Heals <fast>", 0xFF6CE675)], [new("Set of the vale", 0xFFFFD953)]),
        ]);
    }

    public override void Step(int frame)
    {
        // Frame 2 opens entry 0, frame 19 sends Escape and frame 22 opens entry 1. After nine
        // turns the remainder leads back to entry 0, at frame 182.
        if (frame % Turn == Turn - 1)
            host.Window.Script.Press(Key.Escape);
        else if (frame % Turn == 2)
            boxes[frame / Turn % boxes.Count]();
    }

    static ZyrItem Item(GameData data, Func<RefObject, bool> wanted, ushort stack)
    {
        // Takes the first row that fits, in the table's own order, and throws if there is none.
        // Equipment gets a plus of 3, other things 0.
        var row = data.Items!.All.First(wanted);
        return new() { RefItemId = row.Id, Ref = row, Stack = stack, Plus = (byte)(row.Type.IsEquipment ? 3 : 0) };
    }
}
