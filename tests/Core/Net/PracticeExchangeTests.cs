using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What two players who exchange and sell to each other believe to have, against the books of the practice village.</summary>
public sealed class PracticeExchangeTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    readonly Random random = new(11);

    [Fact]
    public async Task GoldAndThingsAddUpOnBothSides()
    {
        using var servers = new PracticeServers();
        var (one, other) = (await Trader.Enter(servers, practice, "a"), await Trader.Enter(servers, practice, "b"));
        await one.Player.Meet(who => who.UniqueId == other.Player.Uid);
        await other.Player.Meet(who => who.UniqueId == one.Player.Uid);
        var (gold, potions) = (one.Gold + other.Gold, one.Potions + other.Potions);
        var deals = 0;
        for (var step = 0; step < 120; step++)
        {
            var (first, second) = random.Next(2) == 0 ? (one, other) : (other, one);
            await Split(first);
            if (random.Next(3) == 0 ? await Sell(first, second) : await Exchange(first, second))
                deals++;
            Assert.Equal((step, gold, potions), (step, one.Gold + other.Gold, one.Potions + other.Potions));
        }
        Assert.True(deals > 60, $"{deals} deals");

        var believed = (one.Things, other.Things, one.Gold, other.Gold);
        one.Player.Dispose();
        other.Player.Dispose();
        await Task.Delay(50);
        (one, other) = (await Trader.Enter(servers, practice, "a"), await Trader.Enter(servers, practice, "b"));
        Assert.Equal((one.Things, other.Things, one.Gold, other.Gold), believed);
        one.Player.Dispose();
        other.Player.Dispose();
    }

    async Task Split(Trader who)
    {
        if (who.Find(static item => item.Stack > 2) is not { } from || who.Bag.FirstFreeBagSlot is not { } free)
            return;
        who.Player.Send(InventoryProtocol.Split(from, free, who.Bag.Get(from), (ushort)random.Next(1, who.Bag.Get(from)!.Stack))!);
        await who.Until(InventoryProtocol.MoveResponse);
    }

    async Task<bool> Exchange(Trader asks, Trader asked)
    {
        asks.Player.Send(ExchangeProtocol.Ask(asked.Player.Uid));
        await asked.Until(SimpleQuestionProtocol.Opcode);
        var agrees = random.Next(8) > 0;
        asked.Player.Send(SimpleQuestionProtocol.Answer(agrees));
        var isOpen = ExchangeProtocol.ReadAnswer(await asks.Until(ExchangeProtocol.RequestResponse), out _) == ExchangeProtocol.Done;
        Assert.Equal(agrees, isOpen);
        if (!isOpen)
            return false;
        await asked.Until(ExchangeProtocol.Started);

        for (var changes = random.Next(1, 6); changes > 0; changes--)
        {
            var (who, sees) = random.Next(2) == 0 ? (asks, asked) : (asked, asks);
            var slots = who.Bag.BagSlots.Where(slot => who.Bag.Get(slot) != null).ToList();
            var isGold = random.Next(3) == 0;
            who.Player.Send(isGold ? ExchangeProtocol.OfferGold((ulong)random.Next(1, 4000))
                : who.Mine.Items.Count > 0 && random.Next(4) == 0 ? ExchangeProtocol.TakeBack(who.Mine.Items.Keys.First())
                : ExchangeProtocol.Offer(slots.Count == 0 ? (byte)13 : slots[random.Next(slots.Count)]));
            if (await who.Until(InventoryProtocol.MoveResponse) is var answer && answer.GetBytes()[0] != ExchangeProtocol.Done)
                continue;
            if (!isGold)
                await who.Until(ExchangeProtocol.ItemList);
            await sees.Until(isGold ? ExchangeProtocol.PartnerChanged : ExchangeProtocol.ItemList);
        }
        Assert.Equal((Trader.Say(asks.Mine), Trader.Say(asked.Mine)), (Trader.Say(asked.Partner), Trader.Say(asks.Partner)));

        if (random.Next(5) == 0)
            return await CallOff();
        foreach (var (who, sees) in new[] { (asked, asks), (asks, asked) })
        {
            who.Player.Send(ExchangeProtocol.Confirm());
            await who.Until(ExchangeProtocol.ConfirmResponse);
            await sees.Until(ExchangeProtocol.PartnerConfirmed);
        }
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
            var expected = who.Gold - who.Mine.Gold + who.Partner.Gold;
            await who.Until(ExchangeProtocol.Completed);
            await who.Until(StateProtocol.Points);
            Assert.Equal(expected, who.Gold);
        }
        return true;

        async Task<bool> CallOff()
        {
            asks.Player.Send(ExchangeProtocol.Cancel());
            await asks.Until(ExchangeProtocol.CancelResponse);
            await asked.Until(ExchangeProtocol.Cancelled);
            return false;
        }
    }

    async Task<bool> Sell(Trader seller, Trader buyer)
    {
        if (seller.Find(static _ => true) is not { } place)
            return false;
        var (count, price) = ((ushort)random.Next(1, seller.Bag.Get(place)!.Stack + 1), (ulong)random.Next(1, 400));
        seller.Stall.Clear();
        seller.Player.Send(StallProtocol.Open("Odds"));
        await seller.Until(StallProtocol.OpenResponse);
        seller.Player.Send(StallProtocol.Add(0, place, count, price, 1, network: false));
        await seller.Until(StallProtocol.UpdateResponse);
        seller.Player.Send(StallProtocol.SetSelling(true, network: false));
        await seller.Until(StallProtocol.UpdateResponse);
        Assert.Equal((true, count, price), (seller.Stall.Selling, seller.Stall.Get(0)!.Count, seller.Stall.Get(0)!.Price));

        buyer.Player.Send(StallProtocol.Visit(seller.Player.Uid));
        await buyer.Until(StallProtocol.VisitResponse);
        var good = buyer.Stall.Get(0)!;
        buyer.Player.Send(StallProtocol.Buy(0));
        var isSold = ServerResult.Read(await buyer.Until(StallProtocol.BuyResponse), out _);
        Assert.Equal(buyer.Gold >= count * price && buyer.Bag.FirstFreeBagSlot != null, isSold);
        if (isSold)
        {
            var item = good.Item.Copy();
            item.Stack = good.Count;
            buyer.Bag.Slots[buyer.Bag.FirstFreeBagSlot!.Value] = item;
            await buyer.Until(StateProtocol.Points);
            await seller.Until(StateProtocol.Points);
        }
        seller.Player.Send(StallProtocol.Close());
        await seller.Until(StallProtocol.CloseResponse);
        await buyer.Until(StallProtocol.Closed);
        return isSold;
    }

    /// <summary>Keeps his books by the game's own readers.</summary>
    sealed class Trader(Visitor player)
    {
        public Visitor Player => player;
        public Inventory Bag { get; } = new(player.Me);
        public ulong Gold { get; private set; } = player.Me.Gold;
        public ExchangeSide Mine { get; } = new();
        public ExchangeSide Partner { get; } = new();
        public Stall Stall { get; } = new();
        public int Potions => Bag.Slots.Values.Where(static item => item.RefItemId == Practice.Names.Objects.Potion).Sum(static item => item.Stack);
        public string Things => string.Join(", ", Bag.Slots.OrderBy(static each => each.Key).Select(static each => $"{each.Key}: {each.Value.Stack} × {each.Value.RefItemId}"));

        public static async Task<Trader> Enter(PracticeServers servers, PracticeFiles practice, string user) => new(await Visitor.Enter(servers, practice, user));

        public static string Say(ExchangeSide side) =>
            $"{side.Gold} gold, " + string.Join(", ", side.Items.OrderBy(static each => each.Key).Select(static each => $"{each.Key}: {each.Value.Stack} × {each.Value.RefItemId}"));

        public byte? Find(Func<ZyrItem, bool> wanted)
        {
            foreach (var slot in Bag.BagSlots)
                if (Bag.Get(slot) is { } item && wanted(item))
                    return slot;
            return null;
        }

        public async Task<Packet> Until(ushort opcode)
        {
            while (true)
            {
                var packet = await player.Receive();
                Follow(packet);
                if (packet.Opcode != opcode)
                    continue;
                packet.SeekRead(0, SeekOrigin.Begin);
                return packet;
            }
        }

        void Follow(Packet packet)
        {
            switch (packet.Opcode)
            {
                case InventoryProtocol.MoveResponse when InventoryProtocol.ReadMove(packet, player.Data) is { Success: true } answer:
                    Bag.Apply(answer);
                    if (answer.Op == ExchangeProtocol.OpGold)
                        Mine.Gold = answer.Gold;
                    break;
                case ExchangeProtocol.RequestResponse or ExchangeProtocol.Started:
                    Mine.Clear();
                    Partner.Clear();
                    break;
                case ExchangeProtocol.ItemList:
                    ExchangeProtocol.ReadItemList(packet, player.Data, player.Uid, Mine, Partner);
                    break;
                case ExchangeProtocol.PartnerChanged:
                    ExchangeProtocol.ReadPartnerChange(packet, player.Data, Partner);
                    break;
                case ExchangeProtocol.Completed:
                    ExchangeProtocol.Complete(Bag, Mine, Partner);
                    break;
                case StateProtocol.Points:
                    packet.ReadUInt8();
                    Gold = packet.ReadUInt64();
                    break;
                case StallProtocol.UpdateResponse when ServerResult.Read(packet, out _):
                    StallProtocol.ReadUpdate(packet, player.Data, Stall);
                    break;
                case StallProtocol.VisitResponse when ServerResult.Read(packet, out _):
                    StallProtocol.ReadVisit(packet, player.Data, Stall);
                    break;
                case StallProtocol.Event:
                    StallProtocol.ReadEvent(packet, player.Data, Stall, Stall.OwnerUid == 0 ? Bag : null, [], -1);
                    break;
            }
        }
    }
}
