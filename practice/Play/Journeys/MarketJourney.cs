/*
 * Uses the players' market from both sides: buys a bow, sells potions, collects gold in two parts,
 * takes back a bow nobody bought and gains a second page with a ticket. The local Register puts
 * goods up for both sales and returns without waiting for the server, so its callers wait for the
 * slot to empty. The amounts of gold build on each other, which makes the order of the steps
 * binding. The market's state is read from its Book, and the bag shows whether goods and gold have
 * really moved.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MarketJourney : Journey
{
    public override string Name => "market";
    public override string Shows => "finds a sword in the market and buys it, sells potions there, fetches the gold for more than a page holds, takes a bow back, and has more room with a ticket";
    public override string Servers => "Seller";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var services = WorldSteps.World!.Services;
        var bag = services.Inventory!;
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Tap("Show me the players' market.");
        await player.See("Find goods");
        await player.Pause(1);

        await player.Tap("Choose");
        await player.Picture("classes");
        await player.Tap("Arms");
        await player.Tap("Choose");
        await player.Tap("Weapons");
        await player.Tap("Choose");
        await player.Tap("1 Degree");
        await player.Tap("Search");
        var market = WorldSteps.World!.Feature<ZyrConsignmentFeature>()!;
        await player.Until(() => market.Book.Search.PageCount > 0, "there are some");
        await player.Pause(0.5);
        // The name comes from the game's data, so that it matches the text shown in the list.
        var found = (await player.See(services.Data!.DisplayName(services.Data.GetObject(Names.Objects.Bow)!)!)).ScreenArea.Center;
        await player.Tap(found);
        await player.Picture("found");
        // The chosen row ends with a button that tells more.
        var buttons = new List<Button>();
        Scene.Current.Collect(buttons);
        // Keeps active buttons whose centre is less than 6 away from the row's in height and which
        // begin to the right of the name. With the name at height 200, a button at 205 counts and
        // one at 206 doesn't.
        var ends = buttons.Where(static button => button.Owner.IsActive).Select(static button => ((UiRect)button.Transform).ScreenArea).Where(area => MathF.Abs(area.Center.Y - found.Y) < 6 && area.Min.X > found.X);
        // Of those that remain, the leftmost is the one that opens the details.
        await player.Tap(ends.MinBy(static area => area.Center.X).Center);
        await player.See("Item tooltip");
        await player.Picture("details");
        var (gold, free) = (bag.Gold, bag.FreeBagSlotCount);
        await player.Tap("Buy");
        await player.Picture("asked");
        await player.Press(Key.Enter);
        await player.Until(() => bag.Gold < gold && bag.FreeBagSlotCount == free - 1, "the bow is bought");

        var potions = VillageSteps.PlaceOf(Names.Objects.Potion);
        await Register(potions, "400");
        await player.Until(() => bag.Get(potions) == null, "the potions are in the market");
        // Thirteen things were sold before, and a page has ten rows.
        await player.See("[Yarrow Potion] is sold");
        // With the potions fourteen sales are waiting, but only the ten of the first page are
        // counted here.
        await player.Until(() => market.Book.Balance.Settled == 10, "somebody bought them");

        await player.Tap("Fetch gold");
        await player.Picture("sold");
        gold = bag.Gold;
        await player.Tap("Take the gold");
        // Ten old sales bring 95 each, so the first page adds 950.
        await player.Until(() => bag.Gold == gold + 10 * 95, "the gold is fetched");
        // Four are left: three of the old sales and the potions.
        await player.Until(() => market.Book.Balance.Settled == 4, "there is more behind it");
        await player.Picture("more");
        // The market counts its coins before it pays again.
        await player.Until(static () => Finder.Find("Take the gold")?.Owner.GetAbove<Button>() is { Interactable: true }, "it pays again");
        await player.Tap("Take the gold");
        // Still measured from before the first payment: 13 * 95 is 1235, and the potions add 380
        // of the 400 asked, 1615 in all.
        await player.Until(() => bag.Gold == gold + 13 * 95 + 380, "he has all of it");

        // Too dear for anybody, so it is taken back.
        var bow = VillageSteps.PlaceOf(Names.Objects.Bow);
        await Register(bow, "90000");
        await player.Until(() => bag.Get(bow) == null, "the bow is in the market");
        await player.Pause(0.5);
        await player.Tap("Take back");
        await player.Picture("back");
        await player.Tap("Yes");
        // He may get it back in another slot, so the whole bag is searched for the kind of item.
        await player.Until(() => bag.BagSlots.Any(slot => bag.Get(slot)?.RefItemId == Names.Objects.Bow), "the bow is back");
        await player.Press(Key.Escape);
        await player.Miss("Sell goods");

        // Whoever still talks can't use anything.
        await player.Press(Key.Escape);
        await player.Until(() => !services.NpcWindow!.IsOpen, "the talk is over");
        await player.Press(Key.I);
        await player.Tap($"Slot {VillageSteps.PlaceOf(Names.Objects.MarketTicket)}");
        await player.Tap("Use");
        await player.Until(() => market.Book.Registration is { Ticket: true, PageCount: 2 }, "a ticket gives him two pages");
        await player.Press(Key.I);
        await player.Tap("Alarm 198");
        await player.See("News from the market");
        await player.Tap("#58");
        await player.Picture("news");
        await player.Press(Key.Escape);
        await player.Miss("News from the market");

        // Expects the market's window open and the bag closed, and leaves them so. The price goes
        // in as typed text.
        async Task Register(byte slot, string price)
        {
            await player.Tap("Sell goods");
            await player.Pause(0.5);
            await player.Press(Key.I);
            var head = (await player.See("No.")).ScreenArea;
            // The goods are dropped 1.3 heights away from the centre of the heading "No."; with a
            // heading 20 high that is 26.
            await player.Drag((await player.See($"Slot {slot}")).ScreenArea.Center, head.Center - new Vector2(0, head.Height * 1.3f));
            await player.See("Confirm");
            await player.Pause(0.5);
            await player.Type(price);
            await player.Picture("price");
            await player.Press(Key.Enter);
            await player.Picture("waiting");
            // Closes the bag again before Register is tapped.
            await player.Press(Key.I);
            await player.Tap("Register");
            await player.See("Yes");
            await player.Picture("terms");
            await player.Tap("Yes");
        }
    }
}
