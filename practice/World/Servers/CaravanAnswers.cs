using KestravaSecurityApi;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Packhorses that follow their owners, what they are loaded with, and what the traders of the two towns pay for it.</summary>
sealed class CaravanAnswers(Village village)
{
    const byte Accepted = 1, Refused = 2, Fame = 3;
    const ushort InvalidTarget = 3, NoPackHorse = 0x4406, NotEnoughGold = 6159, HorseIsFull = 6151, HasLoad = 0x440B;
    const float Near = 50, Beside = 32;

    // Percent of the price: at home there is plenty of it.
    const uint AtHome = 80, Abroad = 150;

    static readonly Dictionary<uint, uint[]> Wares = new()
    {
        [Names.Objects.Trader] = [Names.Objects.Wool, Names.Objects.Flour],
        [Names.Objects.HillTrader] = [Names.Objects.Honey],
    };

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

    /// <summary>All that follows somebody goes where he goes, and goes for good when he does.</summary>
    public void Live()
    {
        foreach (var horse in village.All.OfType<PackHorse>().ToList())
        {
            if (!village.Knows(horse.Owner))
                village.Remove(horse);
            else if (village.ClientOf(horse.Owner) != null && Walk.Distance(horse.Walk.Place, horse.Owner.Walk.Place) > Near)
            {
                horse.Walk.To(horse.Owner.Walk.Place, shortOf: Beside);
                if (horse.Walk.Goal is { } goal)
                    village.Tell(horse, Notices.WalksTo(horse, goal));
            }
        }
    }

    /// <summary>Somebody came into the world or through a gate: his packhorse is with him.</summary>
    public void Arrive(ServerClient client, PracticeCharacter who)
    {
        if (HorseOf(who) is not { } horse)
            return;
        horse.Walk.Leap(BesideOf(who));
        Describe(client, horse);
    }

    /// <summary>Whistles for a packhorse; false for anything else in the bag.</summary>
    public bool Call(ServerClient client, PracticeCharacter who, byte place)
    {
        if (!who.Belongings.Places.TryGetValue(place, out var goods) || goods.Item != Names.Objects.Whistle || HorseOf(who) != null)
            return false;
        var answer = new Packet(InventoryProtocol.UseResponse);
        answer.WriteUInt8Array([Accepted, place]);
        answer.WriteUInt16(who.Belongings.UseOne(place));
        answer.WriteUInt16(goods.Type.Value);
        client.Send(answer);
        var horse = new PackHorse(village.NewId(), who);
        horse.Walk.Leap(BesideOf(who));
        village.Add(horse);
        village.Look();
        Describe(client, horse);
        return true;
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

    /// <summary>Answers a request about items, whose kind has been read.</summary>
    /// <returns>False when packhorses have nothing to do with it.</returns>
    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte move = 16;

        switch (request.GetBytes()[0])
        {
            case move:
                request.ReadUInt32();
                Move(client, who, request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt16());
                return true;
            case SpecialtyTrade.OpBuy:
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

    void Move(ServerClient client, PracticeCharacter who, byte from, byte to, ushort count)
    {
        if (HorseOf(who) is { } horse && horse.Load.Move(from, to, count))
            Answer(client, horse, 16, [from, to, .. BitConverter.GetBytes(count)]);
        else
            BagAnswers.Refuse(client, InvalidTarget);
    }

    void Load(ServerClient client, PracticeCharacter who, byte tab, byte slot, ushort count, uint trader)
    {
        if (HorseOf(who) is not { } horse)
            BagAnswers.Refuse(client, NoPackHorse);
        else if (TraderOf(trader) is not { } seller || ShopTables.Find(seller.Body, tab, slot) is not { Pieces: [var (item, _)] } offer || count == 0 || count > new Goods(item).Most)
            BagAnswers.Refuse(client, InvalidTarget);
        else if (who.Belongings.Gold < offer.Price * count)
            BagAnswers.Refuse(client, NotEnoughGold);
        else if (horse.Load.Add(new(item, count)) is not { } place)
            BagAnswers.Refuse(client, HorseIsFull);
        else
        {
            who.Belongings.Gold -= offer.Price * count;
            Answer(client, horse, SpecialtyTrade.OpBuy, [tab, slot, 1, place, .. BitConverter.GetBytes(count)]);
            client.Send(Notices.Gold(who));
        }
    }

    void Unload(ServerClient client, PracticeCharacter who, byte place, ushort count, uint trader)
    {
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
        const uint worth = 800;

        var horse = HorseOf(who);
        if (horse == null || TraderOf(request.ReadUInt32()) == null || !horse.Load.IsEmpty)
        {
            var reason = horse is { Load.IsEmpty: false } ? HasLoad : NoPackHorse;
            client.Send(CosSaleRules.SellResponse, Refused, (byte)reason, (byte)(reason >> 8));
            return;
        }
        village.Remove(horse);
        who.Belongings.Gold += worth;
        client.Send(CosSaleRules.SellResponse, Accepted);
        var gone = new Packet(CosProtocol.Update);
        gone.WriteUInt32(horse.Id);
        gone.WriteUInt8((byte)CosChange.Gone);
        client.Send(gone);
        client.Send(Notices.Gold(who));
        village.Look();
    }

    static void Answer(ServerClient client, PackHorse horse, byte operation, ReadOnlySpan<byte> what) =>
        client.Send(InventoryProtocol.MoveResponse, [Accepted, operation, .. BitConverter.GetBytes(horse.Id), .. what]);

    static void Describe(ServerClient client, PackHorse horse)
    {
        var packet = new Packet(CosProtocol.Information);
        packet.WriteUInt32Array<uint>([horse.Id, horse.Body, 600, 0]);
        horse.Load.Write(packet);
        packet.WriteUInt32(0);
        client.Send(packet);
    }

    // On the side that is in the same region.
    static Position BesideOf(PracticeCharacter who) =>
        who.Walk.Place with { X = who.Walk.Place.X + (who.Walk.Place.X > MapConstants.RegionSize / 2 ? -Beside : Beside) };

    static uint Share(uint centre, uint ware) => Wares.GetValueOrDefault(centre)?.Contains(ware) == true ? AtHome : Abroad;
    static uint PriceAt(uint centre, uint ware) => Goods.PriceOf(ware) * Share(centre, ware) / 100;

    PackHorse? HorseOf(PracticeCharacter who) => village.All.OfType<PackHorse>().FirstOrDefault(horse => horse.Owner == who);
    Creature? TraderOf(uint id) => village.Find(id) is Creature trader && trader.Offers.Contains(Creature.Caravans) ? trader : null;
}
