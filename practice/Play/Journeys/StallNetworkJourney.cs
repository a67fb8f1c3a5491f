using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StallNetworkJourney : Journey
{
    public override string Name => "stall-network";
    public override string Shows => "finds draughts in a stall at the other end of the village, and buys them from where he stands";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("Menu");
        await player.Tap("Stall network");
        await player.See("Search");
        await player.Pause(0.5);
        await player.Tap("Choose");
        await player.Tap("Supplies");
        await player.Tap("Choose");
        await player.Tap("Potions");
        await player.Tap("Search");
        var draught = WorldSteps.World!.Services.Data!.DisplayName(WorldSteps.World.Services.Data.GetObject(Names.Objects.Potion)!)!;
        await player.Tap(draught);
        await player.See(Names.People.Pedlar);
        await player.Picture("found");
        var (gold, free) = (Bag.Gold, Bag.FreeBagSlotCount);
        await player.Tap("Buy");
        await player.See("Confirm");
        await player.Picture("asked");
        await player.Tap("Confirm");
        await player.Until(() => Bag.Gold == gold - 200 && Bag.FreeBagSlotCount == free - 1, "the draughts are paid and in his bag");
        await player.Miss(draught);
        await player.Picture("bought");
        await player.Press(Key.Escape);
        await player.Miss("Search");
    }
}
