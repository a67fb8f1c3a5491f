/*
 * Plays a thousand random deals between two players on a practice server and checks after each
 * that what both believe to have adds up to the totals kept here. Sell, Register, GoToSmith and
 * Exchange each carry out one kind of deal and tell whether it came about. A Trader reads his
 * packets through Until, which passes them to Follow, so his bag, gold, offers and stall keep step
 * with the server's messages. Each deal therefore waits for the messages that change the books, or
 * the sums would be compared too early. A second test takes a player away before and during an
 * exchange.
 */
using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>
/// What two players believe to have who exchange, sell to each other in stalls and at the market, and deal with the smith,
/// against the books of the practice village.
/// </summary>
public sealed class PracticeExchangeTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    /// <summary>
    /// The fixed seed draws the same row of numbers in each run, so a step number from a failed
    /// check can be found again.
    /// </summary>
    readonly Random random = new(11);

    // What the two have together.
    ulong gold;
    /// <summary>
    /// Changed by the smith alone, as he makes and takes draughts. Gold changes with him too, and
    /// by the market's share of a sale; whatever else the two do must leave both sums as they were.
    /// </summary>
    int potions;

    [Fact]
    public async Task GoldAndThingsAddUpOnBothSides()
    {
        using var servers = new PracticeServers("NeighbourAway"); // she would buy in their stalls
        var (one, other) = (await Trader.Enter(servers, practice, "a"), await Trader.Enter(servers, practice, "b"));
        // Both have to know of each other before the first step, since either may be the one who
        // asks or visits.
        await one.Player.Meet(who => who.UniqueId == other.Player.Uid);
        await other.Player.Meet(who => who.UniqueId == one.Player.Uid);
        (gold, potions) = (one.Gold + other.Gold, one.Potions + other.Potions);
        // Counts the steps that ended in a deal; refused and cancelled ones are left out.
        var deals = 0;
        for (var step = 0; step < 1000; step++)
        {
            // Who begins is drawn anew, so both play seller and buyer, asking and asked.
            var (first, second) = random.Next(2) == 0 ? (one, other) : (other, one);
            // Splitting moves things within one bag and so changes no sum, but it fills slots.
            // That is how bags become too full for some of the deals below.
            await Split(first);
            // Of the six numbers, 0, 1 and 2 stand for one kind of deal each, while 3, 4 and 5 all
            // lead to an exchange: about half of the steps.
            var isDone = random.Next(6) switch
            {
                0 => await Sell(first, second),
                1 => await Register(first, second),
                2 => await GoToSmith(first),
                _ => await Exchange(first, second),
            };
            if (isDone)
                deals++;
            // The step stands on both sides, so it cannot make the check fail, but it is shown in
            // the message when gold or potions differ.
            Assert.Equal((step, gold, potions), (step, one.Gold + other.Gold, one.Potions + other.Potions));
        }
        // The sums would also hold if every deal were refused, so enough of them must have come
        // about for the check above to mean something.
        Assert.True(deals > 300, $"{deals} deals");

        // Text and numbers are kept rather than the traders themselves, so nothing that happens
        // later can change them.
        var believed = (one.Things, other.Things, one.Gold, other.Gold);
        one.Player.Dispose();
        other.Player.Dispose();
        // The same two users enter again next, so their first visits have to be over.
        await Visitor.AllGone(servers);
        (one, other) = (await Trader.Enter(servers, practice, "a"), await Trader.Enter(servers, practice, "b"));
        // The new traders begin with what the server tells at entry. This compares the books
        // followed over a thousand steps, slot by slot, with the server's own.
        Assert.Equal((one.Things, other.Things, one.Gold, other.Gold), believed);
        one.Player.Dispose();
        other.Player.Dispose();
    }

    /// <summary>
    /// Ada is taken away twice: first while her question is still open, so that bo's yes comes too
    /// late, and then after the exchange has begun, which bo must be told.
    /// </summary>
    [Fact]
    public async Task NobodyExchangesWithWhoeverIsTakenAway()
    {
        using var servers = new PracticeServers();
        using var ada = await Visitor.Enter(servers, practice, "a");
        using var bo = await Visitor.Enter(servers, practice, "b");
        await Ask();
        servers.Summon(ada.Me.Name!, Practice.Names.Gates.FarHill);
        await ada.Arrives();
        await ada.Meet(static one => one.RefObjId == Practice.Names.Objects.Wolf);
        Assert.False(await Agree());

        servers.Summon(ada.Me.Name!, Practice.Names.Gates.Village);
        await ada.Arrives();
        // The first question was used up by the failed answer, so a new one is needed.
        await Ask();
        Assert.True(await Agree());
        servers.Summon(ada.Me.Name!, Practice.Names.Gates.FarHill);
        await bo.Receive(ExchangeProtocol.Cancelled);

        // Returns once bo has the question, which stays open until Agree answers it.
        async Task Ask()
        {
            await ada.Meet(one => one.UniqueId == bo.Uid);
            ada.Send(ExchangeProtocol.Ask(bo.Uid));
            await bo.Receive(SimpleQuestionProtocol.Opcode);
        }

        // Bo says yes, but whether an exchange opens is read from the answer that reaches ada.
        async Task<bool> Agree()
        {
            bo.Send(SimpleQuestionProtocol.Answer(true));
            return ExchangeProtocol.ReadAnswer(await ada.Receive(ExchangeProtocol.RequestResponse), out _) == ExchangeProtocol.Done;
        }
    }

    /// <summary>
    /// Makes two stacks of one where there is a stack of three or more and a free slot; otherwise
    /// it does nothing.
    /// </summary>
    async Task Split(Trader who)
    {
        if (who.Find(static item => item.Stack > 2) is not { } from || who.Bag.FirstFreeBagSlot is not { } free)
            return;
        // The upper bound is exclusive, so at least one piece stays behind: of a stack of 5,
        // between 1 and 4 are moved.
        who.Player.Send(InventoryProtocol.Split(from, free, who.Bag.Get(from), (ushort)random.Next(1, who.Bag.Get(from)!.Stack))!);
        await who.Until(InventoryProtocol.MoveResponse);
    }

    /// <summary>
    /// Asks, changes the offers a few times, compares both views, then confirms and accepts. It
    /// returns true when the exchange is completed, and false when it is declined or called off.
    /// </summary>
    async Task<bool> Exchange(Trader asks, Trader asked)
    {
        asks.Player.Send(ExchangeProtocol.Ask(asked.Player.Uid));
        await asked.Until(SimpleQuestionProtocol.Opcode);
        // No is drawn once in eight times.
        var agrees = random.Next(8) > 0;
        asked.Player.Send(SimpleQuestionProtocol.Answer(agrees));
        // Until has already passed this answer to Follow, which cleared both sides of the one who
        // asks. The other's are cleared by Started below.
        var isOpen = ExchangeProtocol.ReadAnswer(await asks.Until(ExchangeProtocol.RequestResponse), out _) == ExchangeProtocol.Done;
        Assert.Equal(agrees, isOpen);
        if (!isOpen)
            return false;
        await asked.Until(ExchangeProtocol.Started);

        // One to five changes are tried, and refused ones count as well.
        for (var changes = random.Next(1, 6); changes > 0; changes--)
        {
            var (who, sees) = random.Next(2) == 0 ? (asks, asked) : (asked, asks);
            var slots = who.Bag.BagSlots.Where(slot => who.Bag.Get(slot) != null).ToList();
            var isGold = random.Next(3) == 0;
            // A third of the changes offer gold, from 1 to 3999, whether he has that much or not.
            // Otherwise one of his offered things is taken back once in four times, if there is
            // any, or a filled slot is offered. With an empty bag he still asks, for slot 13.
            who.Player.Send(isGold ? ExchangeProtocol.OfferGold((ulong)random.Next(1, 4000))
                : who.Mine.Items.Count > 0 && random.Next(4) == 0 ? ExchangeProtocol.TakeBack(who.Mine.Items.Keys.First())
                : ExchangeProtocol.Offer(slots.Count == 0 ? (byte)13 : slots[random.Next(slots.Count)]));
            // After a refusal no list or change is waited for, as the wait might not end.
            if (await who.Until(InventoryProtocol.MoveResponse) is var answer && answer.GetBytes()[0] != ExchangeProtocol.Done)
                continue;
            // A change of things sends the list to both. For gold, Follow takes his own amount
            // from the move answer, and just the partner is sent a change.
            if (!isGold)
                await who.Until(ExchangeProtocol.ItemList);
            await sees.Until(isGold ? ExchangeProtocol.PartnerChanged : ExchangeProtocol.ItemList);
        }
        // What each believes to offer must be what the other sees as the partner's side, hence the
        // crossed order.
        Assert.Equal((Trader.Say(asks.Mine), Trader.Say(asked.Mine)), (Trader.Say(asked.Partner), Trader.Say(asks.Partner)));

        if (random.Next(5) == 0)
            return await CallOff();
        // One after the other confirms, and the other's notice is awaited each time, so both know
        // of both before anybody accepts.
        foreach (var (who, sees) in new[] { (asked, asks), (asks, asked) })
        {
            who.Player.Send(ExchangeProtocol.Confirm());
            await who.Until(ExchangeProtocol.ConfirmResponse);
            await sees.Until(ExchangeProtocol.PartnerConfirmed);
        }
        // The first refusal calls the whole exchange off. It is allowed only if a bag lacks room,
        // where slots of things given away count as free: with 1 free, 2 given and 4 to come, 3
        // are fewer than 4.
        foreach (var who in new[] { asks, asked })
        {
            who.Player.Send(ExchangeProtocol.Accept());
            if (ExchangeProtocol.ReadAnswer(await who.Until(ExchangeProtocol.AcceptResponse), out _) == ExchangeProtocol.Done)
                continue;
            // Somebody's bag is too full for it.
            Assert.True(asks.Bag.FreeBagSlotCount + asks.Mine.Items.Count < asks.Partner.Items.Count || asked.Bag.FreeBagSlotCount + asked.Mine.Items.Count < asked.Partner.Items.Count);
            return await CallOff();
        }
        foreach (var who in new[] { asks, asked })
        {
            // Reckoned before reading on, because Points overwrites Gold. Who has 1000, gives 300
            // and gets 50 must end with 750.
            var expected = who.Gold - who.Mine.Gold + who.Partner.Gold;
            await who.Until(ExchangeProtocol.Completed);
            await who.Until(StateProtocol.Points);
            Assert.Equal(expected, who.Gold);
        }
        return true;

        // The one who asked cancels, and both ends are awaited. The offers stay in the traders'
        // books until the next request clears them.
        async Task<bool> CallOff()
        {
            asks.Player.Send(ExchangeProtocol.Cancel());
            await asks.Until(ExchangeProtocol.CancelResponse);
            await asked.Until(ExchangeProtocol.Cancelled);
            return false;
        }
    }

    /// <summary>
    /// The seller opens a stall with one good, the buyer visits and tries to buy it, and the stall
    /// is closed again. Returns whether it was sold.
    /// </summary>
    async Task<bool> Sell(Trader seller, Trader buyer)
    {
        if (seller.Find(static _ => true) is not { } place)
            return false;
        // The count runs from 1 to the whole stack, hence the added one. The price is for one
        // piece: 5 pieces at 300 cost 1500.
        var (count, price) = ((ushort)random.Next(1, seller.Bag.Get(place)!.Stack + 1), (ulong)random.Next(1, 400));
        // He may have visited the other's stall in an earlier step, and those goods would still be
        // in here.
        seller.Stall.Clear();
        seller.Player.Send(StallProtocol.Open("Odds"));
        await seller.Until(StallProtocol.OpenResponse);
        seller.Player.Send(StallProtocol.Add(0, place, count, price, 1, network: false));
        // Adding and opening the sale are both answered by UpdateResponse, so each is awaited
        // before the next is sent; otherwise the two could be mixed up.
        await seller.Until(StallProtocol.UpdateResponse);
        seller.Player.Send(StallProtocol.SetSelling(true, network: false));
        await seller.Until(StallProtocol.UpdateResponse);
        Assert.Equal((true, count, price), (seller.Stall.Selling, seller.Stall.Get(0)!.Count, seller.Stall.Get(0)!.Price));

        buyer.Player.Send(StallProtocol.Visit(seller.Player.Uid));
        await buyer.Until(StallProtocol.VisitResponse);
        // Taken before buying, since events read while waiting may change the stall.
        var good = buyer.Stall.Get(0)!;
        buyer.Player.Send(StallProtocol.Buy(0));
        var isSold = ServerResult.Read(await buyer.Until(StallProtocol.BuyResponse), out _);
        // The purchase must succeed exactly when he has the gold and a free slot. Gold and bag are
        // still the old ones here, as both are changed further down.
        Assert.Equal(buyer.Gold >= count * price && buyer.Bag.FirstFreeBagSlot != null, isSold);
        if (isSold)
        {
            // Follow has no case for BuyResponse, so the buyer's bag is written by hand. The thing
            // is expected in the first free slot; if the server put it elsewhere, the comparison
            // after the second login would show it.
            var item = good.Item.Copy();
            item.Stack = good.Count;
            buyer.Bag.Slots[buyer.Bag.FirstFreeBagSlot!.Value] = item;
            await buyer.Until(StateProtocol.Points);
            // The seller's gold comes by its own message. What left his bag is followed through
            // the stall's events.
            await seller.Until(StateProtocol.Points);
        }
        else
        {
            // His next stall would begin with it.
            seller.Player.Send(StallProtocol.SetSelling(false, network: false));
            await seller.Until(StallProtocol.UpdateResponse);
            seller.Player.Send(StallProtocol.Remove(0, network: false));
            await seller.Until(StallProtocol.UpdateResponse);
        }
        seller.Player.Send(StallProtocol.Close());
        await seller.Until(StallProtocol.CloseResponse);
        await buyer.Until(StallProtocol.Closed);
        return isSold;
    }

    /// <summary>Draughts are bought, or some are sold.</summary>
    async Task<bool> GoToSmith(Trader who)
    {
        // Both trades name the smith by his unique id, which is known from meeting him.
        var smith = (await who.Player.Meet(static one => one.RefObjId == Practice.Names.Objects.Smith)).UniqueId;
        var count = (ushort)random.Next(1, 20);
        if (random.Next(2) == 0)
        {
            var (tab, good) = who.Shop.SelectMany(static tab => tab.Goods.Select(good => (tab, good))).First(static each => each.good.Item?.Id == Practice.Names.Objects.Potion);
            // Asked before the purchase, as the answer changes the bag. A free slot is demanded
            // even if he has draughts already.
            var canBuy = who.Gold >= good.Gold * count && who.Bag.FirstFreeBagSlot != null;
            who.Player.Send(InventoryProtocol.Buy(tab.Index, good.Slot, count, smith, StoreRules.BuyOp(good)));
            Assert.Equal(canBuy, (await who.Until(InventoryProtocol.MoveResponse)).GetBytes()[0] == ExchangeProtocol.Done);
            // Nothing was paid, so no Points is waited for.
            if (!canBuy)
                return false;
            (gold, potions) = (gold - good.Gold * count, potions + count);
        }
        else
        {
            if (who.Find(static item => item.RefItemId == Practice.Names.Objects.Potion) is not { } place)
                return false;
            // Limited to what the stack has: 12 drawn from a stack of 5 become 5. The price is
            // reckoned before the sale, while the item is still in its slot.
            count = Math.Min(count, who.Bag.Get(place)!.Stack);
            (gold, potions) = (gold + StoreRules.SellPrice(who.Bag.Get(place), count, who.Player.Data.ItemExtras!.Prices, null, 0), potions - count);
            who.Player.Send(InventoryProtocol.Sell(place, count, smith));
            await who.Until(InventoryProtocol.MoveResponse);
        }
        await who.Until(StateProtocol.Points);
        return true;
    }

    /// <summary>One registers something at the market. The other buys it, and the market keeps its share; or it comes back.</summary>
    async Task<bool> Register(Trader seller, Trader buyer)
    {
        // Nothing to register is no failure; the step just does not count as a deal.
        if (seller.Find(static _ => true) is not { } place || seller.Bag.Get(place) is not { } item)
            return false;
        var price = (ulong)random.Next(600, 3000); // too dear for the neighbour
        // The whole stack goes as one lot, and the price is for all of it, unlike in a stall.
        seller.Player.Send(ConsignmentProtocol.Register([new(place, item.Stack, item.RefItemId, 0, price)])!);
        var answer = await seller.Until(ConsignmentProtocol.RegisterResponse);
        Assert.True(ConsignmentProtocol.ReadResult(answer, out _));
        var lot = ConsignmentProtocol.ReadRegistered(answer).Single();
        // The market counts from the first bag slot, the inventory from its own beginning, so the
        // offset has to be added to compare them.
        Assert.Equal(place, lot.BagIndex + InventoryProtocol.FirstBagSlot);
        // Follow does not handle the market's answers, so this method changes the bag itself here
        // and below.
        seller.Bag.Slots.Remove(place);
        await seller.Until(StateProtocol.Points);

        // Settled before the purchase, from the gold and slots he has now.
        var canBuy = buyer.Gold >= price && buyer.Bag.FirstFreeBagSlot != null;
        buyer.Player.Send(ConsignmentProtocol.Buy(seller.Player.Me.Name, lot.Id, lot.RefItemId));
        answer = await buyer.Until(ConsignmentProtocol.BuyResponse);
        Assert.Equal(canBuy, ConsignmentProtocol.ReadResult(answer, out _));
        if (!canBuy)
        {
            seller.Player.Send(ConsignmentProtocol.Cancel(lot.Id));
            answer = await seller.Until(ConsignmentProtocol.CancelResponse);
            Assert.True(ConsignmentProtocol.ReadResult(answer, out _));
            var back = ConsignmentProtocol.ReadCancelled(answer, seller.Player.Data).Single();
            // The thing must be back in the books before reading on, because a move that joins it
            // to a stack is applied to this bag.
            seller.Bag.Slots[back.Slot] = back.Item;
            // It may join a stack now; this answer comes after that.
            seller.Player.Send(ConsignmentProtocol.Settle([lot.Id])!);
            await seller.Until(ConsignmentProtocol.SettleResponse);
            return false;
        }
        // Here the answer names the slot, so it need not be guessed as in a stall.
        var bought = ConsignmentProtocol.ReadBought(answer, buyer.Player.Data, out _, out var slot);
        buyer.Bag.Slots[slot] = bought;
        await buyer.Until(StateProtocol.Points);
        // The seller gets his gold when he settles, not when the lot is bought; without this the
        // sum would lack the price.
        seller.Player.Send(ConsignmentProtocol.Settle([lot.Id])!);
        await seller.Until(ConsignmentProtocol.SettleResponse);
        await seller.Until(StateProtocol.Points);
        // What the buyer paid reaches the seller less this share. If it were 100 of 2000, one
        // loses 2000, the other gains 1900, and together they have 100 less.
        gold -= lot.Commission;
        return true;
    }

    /// <summary>Keeps his books by the game's own readers.</summary>
    sealed class Trader(Visitor player)
    {
        public Visitor Player => player;
        public Inventory Bag { get; } = new(player.Me);
        /// <summary>
        /// Begins with the amount at entry and is then replaced by each Points message; it is not
        /// reckoned from prices.
        /// </summary>
        public ulong Gold { get; private set; } = player.Me.Gold;
        public ExchangeSide Mine { get; } = new();
        public ExchangeSide Partner { get; } = new();
        /// <summary>
        /// Holds his own stall or the one he visits, whichever came last.
        /// </summary>
        public Stall Stall { get; } = new();
        public IReadOnlyList<ShopTab> Shop { get; } = player.Data.Shops!.For(Practice.Names.Objects.SmithCode)!;
        public int Potions => Bag.Slots.Values.Where(static item => item.RefItemId == Practice.Names.Objects.Potion).Sum(static item => item.Stack);
        /// <summary>
        /// Ordered by slot, so that equal bags give equal text.
        /// </summary>
        public string Things => string.Join(", ", Bag.Slots.OrderBy(static each => each.Key).Select(static each => $"{each.Key}: {each.Value.Stack} × {each.Value.RefItemId}"));

        public static async Task<Trader> Enter(PracticeServers servers, PracticeFiles practice, string user) => new(await Visitor.Enter(servers, practice, user));

        public static string Say(ExchangeSide side) =>
            $"{side.Gold} gold, " + string.Join(", ", side.Items.OrderBy(static each => each.Key).Select(static each => $"{each.Key}: {each.Value.Stack} × {each.Value.RefItemId}"));

        /// <summary>
        /// The first match in the order of the bag slots, or null. What lies in other slots is not
        /// looked at and so is not sold.
        /// </summary>
        public byte? Find(Func<ZyrItem, bool> wanted)
        {
            foreach (var slot in Bag.BagSlots)
                if (Bag.Get(slot) is { } item && wanted(item))
                    return slot;
            return null;
        }

        /// <summary>
        /// Reads on until the wanted packet comes and follows all that arrive before it, and that
        /// one too. Whoever skipped Follow for a packet would lose a change to the books.
        /// </summary>
        public async Task<Packet> Until(ushort opcode)
        {
            while (true)
            {
                var packet = await player.Receive();
                Follow(packet);
                if (packet.Opcode != opcode)
                    continue;
                // Follow may have read part of it, and the caller has to begin at the start.
                packet.SeekRead(0, SeekOrigin.Begin);
                return packet;
            }
        }

        void Follow(Packet packet)
        {
            switch (packet.Opcode)
            {
                // The guards let successful answers through; a refused one matches no case and
                // leaves the books alone.
                case InventoryProtocol.MoveResponse when InventoryProtocol.ReadMove(packet, player.Data) is { Success: true } answer:
                    // The answer tells the tab and place in the shop, not the good itself. It is
                    // looked up before Apply, which works on the completed answer.
                    answer.BoughtGood = ShopData.BoughtGood(Shop, answer.Tab, answer.From);
                    Bag.Apply(answer);
                    if (answer.Op == ExchangeProtocol.OpGold)
                        Mine.Gold = answer.Gold;
                    break;
                case ExchangeProtocol.RequestResponse or ExchangeProtocol.Started:
                    Mine.Clear();
                    Partner.Clear();
                    break;
                case ExchangeProtocol.ItemList:
                    // His uid is passed along so that the list can be told apart into his own side
                    // and the partner's.
                    ExchangeProtocol.ReadItemList(packet, player.Data, player.Uid, Mine, Partner);
                    break;
                case ExchangeProtocol.PartnerChanged:
                    ExchangeProtocol.ReadPartnerChange(packet, player.Data, Partner);
                    break;
                case ExchangeProtocol.Completed:
                    ExchangeProtocol.Complete(Bag, Mine, Partner);
                    break;
                case StateProtocol.Points:
                    // One byte stands before the gold and has to be skipped.
                    packet.ReadUInt8();
                    Gold = packet.ReadUInt64();
                    break;
                // The guard reads the result, and the update itself is read when that says
                // success.
                case StallProtocol.UpdateResponse when ServerResult.Read(packet, out _):
                    StallProtocol.ReadUpdate(packet, player.Data, Stall);
                    break;
                case StallProtocol.VisitResponse when ServerResult.Read(packet, out _):
                    StallProtocol.ReadVisit(packet, player.Data, Stall);
                    break;
                case StallProtocol.Event:
                    // The bag is passed on when the stall has no other owner's uid. In a visited
                    // stall it is null, so that a sale there does not touch this trader's things.
                    StallProtocol.ReadEvent(packet, player.Data, Stall, Stall.OwnerUid == 0 ? Bag : null, [], -1);
                    break;
            }
        }
    }
}
