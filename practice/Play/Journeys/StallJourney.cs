using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StallJourney : Journey
{
    public override string Name => "stall";
    public override string Shows => "buys in a pedlar's stall, opens one of his own, sells to the neighbour, and leaves it open when he goes";

    public override string Servers => "Passes";

    static ZyrWorld Here => Scene.Current.First<ZyrWorld>()!;
    static Inventory Bag => Here.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrEntity? pedlar = null;
        await player.Until(() => (pedlar = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.Pedlar)) is { StallTitle: not null, Booth: not null }, "the pedlar has a stall");
        await player.Pause(1);
        await player.Picture("street");
        Here.Services.Send(StallProtocol.Visit(pedlar!.UniqueId));
        await player.See("GDR_STALL_GREETING");
        await player.Picture("pedlar");
        var gold = Bag.Gold;
        await player.Tap("CIFStallSlot 0");
        await player.Picture("goods");
        await player.Tap("Buy");
        await player.See("Do you agree?");
        await player.Pause(0.5);
        await player.See("200 Gold = Yarrow");
        await player.Picture("price");
        await player.Tap("GDR_MBS_BTN_OK");
        await player.Until(() => Bag.Gold == gold - 200, "five draughts are paid");
        await player.Fill("GDR_CHAT_INPUTBOX", "Thank you!");
        await player.Press(Key.Enter);
        await player.See("Rowan:Thank you!");
        await player.See($"{Names.People.Pedlar}:Come again!");
        await player.Picture("bought");
        Here.Services.Send(StallProtocol.Leave());
        await player.Miss("GDR_STALL_GREETING");

        // One of his own. The neighbour comes by as soon as it is open.
        await player.Press(Key.A);
        await player.Tap("Action 1009");
        await player.See("You own a fine pavilion.");
        await player.Picture("pavilion");
        await player.Tap("GDR_SIMPLE_BTN_OK");
        await player.Picture("name");
        await player.Press(Key.Enter);
        await player.See("GDR_STALL_GREETING");
        await player.Pause(0.5);
        await player.Drag("Slot 13", "CIFStallSlot 0");
        await player.See("GDR_MBS_EDIT_PRICE");
        // A click beside the box doesn't take the price out of his hands.
        await player.Tap((await player.See("GDR_STALL_GREETING")).ScreenArea.Center);
        await player.Type("30");
        await player.Picture("register");
        await player.Press(Key.Enter);
        await player.See("30 Gold");
        gold = Bag.Gold;
        await player.Tap("GDR_BTN_TRADINGSTATE");
        await player.See("Yes");
        await player.Picture("network");
        await player.Tap("Yes");
        await player.See("Open for business");
        await player.Picture("open");
        await player.Until(() => Bag.Gold > gold, "the neighbour bought it");
        await player.Miss("GDR_STALL_GREETING");
        await player.Picture("sold");
    }
}
