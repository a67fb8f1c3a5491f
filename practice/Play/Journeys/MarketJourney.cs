using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MarketJourney : Journey
{
    public override string Name => "market";
    public override string Shows => "finds a sword in the market and buys it, sells potions there and fetches the gold";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var services = WorldSteps.World!.Services;
        var bag = services.Inventory!;
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Tap("What do people sell here?");

        await player.Tap("#80");
        await player.Pause(0.5);
        await player.Picture("classes");
        await player.Tap("Arms");
        await player.Tap("#81");
        await player.Pause(0.5);
        await player.Tap("Weapons");
        await player.Tap("#82");
        await player.Pause(0.5);
        await player.Tap("1 Degree");
        await player.Tap("#50");
        var market = WorldSteps.World!.Feature<ZyrConsignmentFeature>()!;
        await player.Until(() => market.Book.Search.PageCount > 0, "there are some");
        await player.Pause(0.5);
        await player.Tap("#101");
        await player.Pause(0.5);
        await player.Picture("found");
        var (gold, free) = (bag.Gold, bag.FreeBagSlotCount);
        await player.Tap("#18");
        await player.See("#16");
        await player.Picture("asked");
        await player.Press(Key.Enter);
        await player.Until(() => bag.Gold < gold && bag.FreeBagSlotCount == free - 1, "the bow is bought");

        await player.Tap("#95");
        await player.Pause(0.5);
        var potions = bag.BagSlots.First(slot => bag.Get(slot)?.RefItemId == Names.Objects.Potion);
        // As long as the bag's window offers no registration.
        market.BagAction(potions, bag.Get(potions)!);
        await player.See("#16");
        await player.Type("400");
        await player.Picture("price");
        await player.Press(Key.Enter);
        await player.Pause(0.5);
        await player.Picture("waiting");
        await player.Tap("#53");
        await player.See("Yes");
        await player.Picture("terms");
        await player.Tap("Yes");
        await player.Until(() => bag.Get(potions) == null, "the potions are in the market");
        await player.Until(() => market.Book.Balance.Settled == 1, "somebody bought them");

        await player.Tap("#96");
        await player.Pause(0.5);
        await player.Picture("sold");
        gold = bag.Gold;
        await player.Tap("#55");
        await player.Until(() => bag.Gold == gold + 380, "the gold is fetched");
        await player.Press(Key.Escape);
        await player.Miss("#95");
    }
}
