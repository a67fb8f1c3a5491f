using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ExchangeJourney : Journey
{
    public override string Name => "exchange";
    public override string Shows => "an exchange with the neighbour, who changes her offer at the last moment until he calls it off, and one that she keeps to";

    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;

    static int Draughts => World.Inventory!.Slots.Values.Where(static item => item.RefItemId == Names.Objects.Potion).Sum(static item => item.Stack);

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var gold = World.Inventory!.Gold;
        World.Send(ChatProtocol.Say(ChatType.Private, 0, "trick me", Names.People.Neighbour));
        await Ask(player);
        await player.Picture("offers");
        await player.Tap("GDR_EXCHANGE_BUTTON_MONEYBTN");
        await player.Pause(0.5);
        await player.Type("50");
        await player.Picture("gold");
        await player.Press(Key.Enter);
        await player.Drag("Slot 13", "GDR_EXCHANGE_MY_SLOT_0");
        await player.Until(static () => World.IsSlotLocked(13), "he offers the draughts");
        await player.Drag("GDR_EXCHANGE_MY_SLOT_0", "Slot 13");
        await player.Until(static () => !World.IsSlotLocked(13), "he takes them back");
        await player.Drag("Slot 13", "GDR_EXCHANGE_MY_SLOT_0");
        await player.Pause(1);

        // She waits until he has confirmed, and then keeps the gold.
        await player.Tap("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.See("Approve");
        await player.Until(static () => Offered("3"), "she takes her gold back");
        await player.Picture("changed");
        await player.Tap("GDR_EXCHANGE_BUTTON_CANCEL");
        await player.Miss("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Until(() => World.Inventory!.Gold == gold, "nothing has changed hands");

        var (draughts, free) = (Draughts, World.Inventory!.FreeBagSlotCount);
        await Ask(player);
        await player.Pause(0.5);
        await player.Tap("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.See("Approve");
        await player.Pause(2);
        await player.Picture("agreed");
        await player.Tap("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Miss("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Until(() => World.Inventory!.Gold == gold + 300, "her gold is his");
        await player.Until(() => Draughts > draughts && World.Inventory!.FreeBagSlotCount == free - 1, "her draughts are in his bag");
        await player.Picture("done");
    }

    static async Task Ask(Player player)
    {
        ZyrEntity? neighbour = null;
        await player.Until(() => (neighbour = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.Neighbour)) != null, "the neighbour is there");
        World.Select(neighbour!.UniqueId);
        await player.Tap("Exchange");
        await player.See("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Until(static () => Offered("300"), "she offers gold");
    }

    static bool Offered(string gold) => Finder.Find("GDR_EXCHANGE_STATIC_OTHERMONEY")?.Owner.GetBelow<ZyrMobile.Stage.UI.PcText>()?.Text == gold;
}
