/*
 * Shows a stall and an exchange window side by side, filled with made-up goods and without a
 * server behind them. Build opens both; Step then plays the other side by calling the exchange
 * window as answers from the net would. At frame 50 the player's confirmation is accepted, and at
 * frame 60 the partner lowers his offer and confirms it. The pictures at 58 and 68 show the state
 * before and after.
 */
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Stage;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

public sealed class DealScene : PlayScene
{
    /// <summary>
    /// The frame at which the offer changes; the confirmation and both pictures are counted from
    /// it, so they move along with it.
    /// </summary>
    const int Changes = 60;

    GameData data = null!;
    ExchangeSide partner = null!;
    ZyrExchangeWindow exchange = null!;

    public override string Name => "deal";
    public override string Shows => "an exchange whose partner changes his offer after the player has confirmed, beside a stall";
    public override IReadOnlyList<int> Pictures => [Changes - 2, Changes + 8];

    public override void Build(EngineHost host, PlayOptions options)
    {
        var files = GameFileSystem.Open(PracticeFolder.Original());
        ClientFiles.Root = PracticeFolder.Original();
        // Has to be set before the first texture is asked for, which is the loading picture behind
        // the windows.
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        data = GameData.Load(files);
        var hud = ZyrUi.Fill(ZyrUi.Rect((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, "Hud"));
        hud.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        var context = new WindowContext
        {
            Root = hud, Layouts = InterfaceRegistry.Shared(files), Text = TextTable.Load(files, TextFiles.UiSystem).Get, Scale = 1.25f, Data = data, Send = static _ => true,
        };
        // These three serve both windows: the stall sells them all, while the player offers the
        // arrows and the partner the sword and potions.
        ZyrItem sword = Item(data, Names.Objects.Sword, 1), potions = Item(data, Names.Objects.Potion, 20), arrows = Item(data, Names.Objects.Arrows, 250);
        var bag = new Inventory(new() { InventorySize = 45, Gold = 50_000 });

        var stall = new Stall { OwnerUid = 1, Title = "Linnet's odds and ends", Message = "Have a look, it costs nothing!" };
        stall.Goods[0] = new() { Item = sword, BagSlot = 13, Count = 1, Price = 12_500 };
        stall.Goods[3] = new() { Item = potions, BagSlot = 14, Count = 20, Price = 75 };
        // This price does not fit into 32 bits, and it is long enough to try the width of its
        // column.
        stall.Goods[9] = new() { Item = arrows, BagSlot = 15, Count = 250, Price = 9_999_999_999 };
        stall.Visitors.AddRange([2, 3]);
        var window = new ZyrStallWindow(context, stall, bag, static _ => { }) { NameOf = static uid => uid == 2 ? "Ann" : "Bob", OfflineEnabled = static () => true };
        window.Open(mine: true, "Linnet");
        PcLayoutBuilder.Place(window.Root!, 22, 40, new(467, 490), 1.25f);
        window.AddChatLine("Ann:What a fine sword!");

        ExchangeSide mine = new() { Gold = 500, Items = { [0] = arrows } };
        partner = new() { Gold = 12_000, Items = { [0] = sword, [1] = potions } };
        exchange = new(context, mine, partner, bag, static _ => { }) { MyName = static () => "Bram" };
        exchange.Open("Linnet", null, ExchangeProtocol.NoJobSuit);
        PcLayoutBuilder.Place(exchange.Root!, 530, 40, new(365, 480), 1.25f);
    }

    public override void Step(int frame)
    {
        if (frame == Changes - 10)
        {
            exchange.ConfirmAnswered(ExchangeProtocol.Done, 0);
            exchange.Refresh();
        }
        if (frame != Changes)
            return;
        // The gold falls from 12,000 to 120 and the potions from 20 to 2.
        partner.Gold = 120;
        // Puts in a new item instead of lowering the old one's Stack, since the stall offers that
        // one too.
        partner.Items[1] = Item(data, Names.Objects.Potion, 2);
        // Comes after both changes, so that one notice covers them, and before the confirmation,
        // which then applies to the new offer.
        partner.NotifyChanged();
        exchange.PartnerConfirmed();
    }

    static ZyrItem Item(GameData data, uint id, ushort stack)
    {
        var row = data.Items!.Get(id)!;
        return new() { RefItemId = row.Id, Ref = row, Stack = stack, Plus = (byte)(row.Type.IsEquipment ? 3 : 0) };
    }
}
