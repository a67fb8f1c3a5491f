/*
 * Lets a player load wares on his packhorse, sell them to a trader, and sell the horse itself.
 * AddTo answers quote requests and the sale of a horse, Open tells the prices, and Change passes
 * the two store operations on to Load and Unload. HorseOf and TraderOf look up both sides afresh
 * for each trade, and nothing is moved or paid until both are found. Found cloth is held back
 * after a bargain: Load notes the buyer, and Welcome starts his wait when he leaves the store.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What packhorses are loaded with, and what the traders of the two towns pay for it.</summary>
sealed class CaravanAnswers(Village village) : ISubject
{
    const byte Accepted = 1, Refused = 2, Fame = 3;
    const ushort InvalidTarget = 3, NoPackHorse = 0x4406, NotEnoughGold = 6159, HorseIsFull = 6151, HasLoad = 0x440B;

    // Percent of the price: at home there is plenty of it. Found cloth costs little where it was found.
    const uint AtHome = 80, Abroad = 150, FoundAbroad = 200;

    /// <summary>
    /// Keyed by the trader's body. What stands in a trader's own list is cheap with him and dear
    /// with the others; all lists together are what quotes and prices name.
    /// </summary>
    static readonly Dictionary<uint, uint[]> Wares = new()
    {
        [Names.Objects.Trader] = [Names.Objects.Wool, Names.Objects.Flour, Names.Objects.FoundCloth],
        [Names.Objects.HillTrader] = [Names.Objects.Honey],
    };

    /// <summary>Who has had a bargain at the store that he is still in, and until when others have to wait for the next.</summary>
    readonly HashSet<PracticeCharacter> bargained = [];
    readonly Dictionary<PracticeCharacter, DateTime> waits = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(SpecialtyTrade.QuoteRequest, static (client, _, request) =>
        {
            var centre = request.ReadUInt32();
            var answer = new Packet(SpecialtyTrade.QuoteResponse);
            answer.WriteUInt16(Wares.Values.Sum(static goods => goods.Length));
            foreach (var ware in Wares.Values.SelectMany(static goods => goods))
            {
                answer.WriteUInt32(ware);
                answer.WriteUInt16(Share(centre, ware));
            }
            client.Send(answer);
        });
        server.OnPlayer(CosSaleRules.SellRequest, BuyHorse);
    }

    /// <summary>He leaves a store, or comes into the world. Whoever has had a bargain waits for the next, and is told how long.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // Removing succeeds once after a visit with a bargain, so the wait starts on leaving and
        // not with the purchase, and he can load more found cloth while he stays.
        if (bargained.Remove(who))
            waits[who] = ServerTime.UtcNow.AddSeconds(BargainGoods.BoardSeconds);
        // Without an entry the time is DateTime's lowest and the difference far below zero, so
        // nothing is sent. Rounding up tells 1 for the last part of a second instead of 0.
        if (Math.Ceiling((waits.GetValueOrDefault(who) - ServerTime.UtcNow).TotalSeconds) is > 0 and var left)
            client.Send(BargainGoods.StateOpcode, [BargainGoods.StateKind, .. BitConverter.GetBytes((int)left)]);
    }

    /// <summary>What a trader tells whoever opens his store.</summary>
    public static void Open(ServerClient client, Creature trader)
    {
        client.Send(SpecialtyTrade.TradeLevel, Fame);
        var prices = new Packet(SpecialtyTrade.MarketPrices);
        prices.WriteUInt8(Wares.Values.Sum(static goods => goods.Length));
        foreach (var ware in Wares.Values.SelectMany(static goods => goods))
            prices.WriteUInt32Array<uint>([ware, PriceAt(trader.Body, ware)]);
        client.Send(prices);
    }

    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        switch (request.GetBytes()[0])
        {
            case SpecialtyTrade.OpBuy:
                // These four bytes aren't used, as the horse is found by its owner. The arguments
                // below are evaluated from left to right, so their order is the order of the
                // fields in the packet.
                request.ReadUInt32();
                Load(client, who, request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt16(), request.ReadUInt32());
                return true;
            case SpecialtyTrade.OpSell:
                request.ReadUInt32();
                Unload(client, who, request.ReadUInt8(), request.ReadUInt16(), request.ReadUInt32());
                return true;
            default:
                return false;
        }
    }

    void Load(ServerClient client, PracticeCharacter who, byte tab, byte slot, ushort count, uint trader)
    {
        // Adding to the load is the last check because it already changes the horse; gold is taken
        // only when it has worked. An offer must consist of a single piece, and the count runs
        // from 1 to the most that such goods allow.
        if (HorseOf(who) is not { } horse)
            BagAnswers.Refuse(client, NoPackHorse);
        else if (TraderOf(trader) is not { } seller || ShopTables.Find(seller.Body, tab, slot) is not { Pieces: [var (item, _)] } offer || count == 0 || count > new Goods(item).Most)
            BagAnswers.Refuse(client, InvalidTarget);
        else if (item == Names.Objects.FoundCloth && waits.GetValueOrDefault(who) > ServerTime.UtcNow)
            BagAnswers.Refuse(client, InvalidTarget);
        else if (who.Belongings.Gold < offer.Price * count)
            BagAnswers.Refuse(client, NotEnoughGold);
        else if (horse.Load.Add(new(item, count)) is not { } place)
            BagAnswers.Refuse(client, HorseIsFull);
        else
        {
            if (item == Names.Objects.FoundCloth)
                bargained.Add(who);
            who.Belongings.Gold -= offer.Price * count;
            Answer(client, horse, SpecialtyTrade.OpBuy, [tab, slot, 1, place, .. BitConverter.GetBytes(count)]);
            client.Send(Notices.Gold(who));
        }
    }

    void Unload(ServerClient client, PracticeCharacter who, byte place, ushort count, uint trader)
    {
        // Take comes last, so nothing leaves the horse unless there is a trader to pay for it.
        if (HorseOf(who) is not { } horse || TraderOf(trader) is not { } buyer || horse.Load.Take(place, count) is not { } sold)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return;
        }
        who.Belongings.Gold += (ulong)PriceAt(buyer.Body, sold.Item) * sold.Count;
        Answer(client, horse, SpecialtyTrade.OpSell, [place, .. BitConverter.GetBytes(count), .. BitConverter.GetBytes(trader)]);
        client.Send(Notices.Gold(who));
    }

    void BuyHorse(ServerClient client, PracticeCharacter who, Packet request)
    {
        var horse = HorseOf(who);
        if (horse == null || TraderOf(request.ReadUInt32()) == null || !horse.Load.IsEmpty)
        {
            // A loaded horse is named as the reason even when the trader isn't valid; a missing
            // horse and a wrong trader share the other code. It goes out low byte first: 0x440B as
            // 0B, 44.
            var reason = horse is { Load.IsEmpty: false } ? HasLoad : NoPackHorse;
            client.Send(CosSaleRules.SellResponse, Refused, (byte)reason, (byte)(reason >> 8));
            return;
        }
        village.Remove(horse);
        who.Belongings.Gold += PackHorse.Worth;
        client.Send(CosSaleRules.SellResponse, Accepted);
        PetAnswers.TellGone(client, horse);
        client.Send(Notices.Gold(who));
        village.Look();
    }

    static void Answer(ServerClient client, PackHorse horse, byte operation, ReadOnlySpan<byte> what) =>
        client.Send(InventoryProtocol.MoveResponse, [Accepted, operation, .. BitConverter.GetBytes(horse.Id), .. what]);

    /// <summary>
    /// A centre without a list of its own has nothing at home, so all wares count as abroad there.
    /// </summary>
    static uint Share(uint centre, uint ware) =>
        Wares.GetValueOrDefault(centre)?.Contains(ware) == true ? AtHome : ware == Names.Objects.FoundCloth ? FoundAbroad : Abroad;
    /// <summary>
    /// Multiplies before dividing, as 80 / 100 would be 0 in whole numbers; the fraction is
    /// dropped. A ware priced 33 brings 33 * 80 / 100 = 26 at home and 49 abroad.
    /// </summary>
    static uint PriceAt(uint centre, uint ware) => Goods.PriceOf(ware) * Share(centre, ware) / 100;

    PackHorse? HorseOf(PracticeCharacter who) => village.All.OfType<PackHorse>().FirstOrDefault(horse => horse.Owner == who);
    /// <summary>
    /// The id comes from the client, so anything but a creature that offers caravans counts as no
    /// trader.
    /// </summary>
    Creature? TraderOf(uint id) => village.Find(id) is Creature trader && trader.Offers.Contains(Creature.Caravans) ? trader : null;
}
