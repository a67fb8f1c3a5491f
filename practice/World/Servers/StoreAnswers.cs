using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What the shops of the village sell, buy, give back and mend.</summary>
sealed class StoreAnswers(Village village, GuildAnswers guilds) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const int Remembers = BuyBackList.Capacity;
    const ushort BagFull = 6151, NotEnoughGold = 6159, InvalidTarget = 3, NothingToMend = 0x1C11, TooPoorToMend = 0x1C07, TooFewTokens = 0x184A, NotGuildMaster = 0x18BB, TooFewGuildPoints = 0x18C5;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(StoreProtocol.BuyBackRequest, GiveBack);
        server.OnPlayer(StoreProtocol.RepairRequest, Mend);
    }

    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte buy = 8, sell = 9, buyForTokens = 43;

        switch (request.GetBytes()[0])
        {
            case buy or buyForTokens:
                Sell(client, who, request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt16(), request.ReadUInt32());
                return true;
            case sell:
                Buy(client, who, request.ReadUInt8(), request.ReadUInt16(), request.ReadUInt32());
                return true;
            default:
                return false;
        }
    }

    void Sell(ServerClient client, PracticeCharacter who, byte tab, byte slot, ushort count, uint shop)
    {
        var belongings = who.Belongings;
        if (count == 0 || !Has(shop, Creature.Store, out var keeper) || ShopTables.Find(keeper.Body, tab, slot) is not { } offer)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return;
        }
        // As many as fit into one place lie together; packages and what calls pets take a place for each piece.
        List<Goods> bought = offer.Pieces is [(var item, 0)] && new Goods(item).Type.IsEtc ? [new(item, count)] : [.. offer.Pieces.SelectMany(piece => Enumerable.Repeat(Made(piece), count))];
        var free = belongings.Free.Take(bought.Count).ToArray();
        if (bought.Exists(static goods => goods.Count > goods.Most) || free.Length < bought.Count)
            BagAnswers.Refuse(client, BagFull);
        else if (offer.IsForTokens)
        {
            var purse = belongings.Places.FirstOrDefault(each => each.Value.Item == Names.Objects.Token && each.Value.Count >= offer.Price * count);
            if (purse.Value.Count == 0)
            {
                BagAnswers.Refuse(client, TooFewTokens);
                return;
            }
            var left = purse.Value.Count - (uint)offer.Price * count;
            belongings.TakeSome(purse.Key, (uint)offer.Price * count);
            foreach (var (place, goods) in free.Zip(bought))
                belongings.Put(place, goods);
            client.Send(InventoryProtocol.MoveResponse, [Accepted, 43, tab, slot, (byte)free.Length, .. free, (byte)count, (byte)(count >> 8), 1, purse.Key, (byte)left, (byte)(left >> 8)]);
        }
        else if (Charge(who, offer, count) is var why && why != 0)
            BagAnswers.Refuse(client, why);
        else
        {
            foreach (var (place, goods) in free.Zip(bought))
                belongings.Put(place, goods);
            client.Send(InventoryProtocol.MoveResponse, [Accepted, 8, tab, slot, (byte)free.Length, .. free, (byte)count, (byte)(count >> 8)]);
            client.Send(Notices.Gold(who));
        }

        static Goods Made((uint Item, uint Count) piece) => new Goods(piece.Item) is { Type.IsEtc: false } whole ? whole : new(piece.Item, piece.Count);
    }

    /// <summary>Takes gold, or points of his guild, which its master spends.</summary>
    /// <returns>Why he can't pay; 0 if he has paid.</returns>
    ushort Charge(PracticeCharacter who, ShopTables.Offer offer, ushort count)
    {
        var price = offer.Price * count;
        if (!offer.IsForGuildPoints)
        {
            if (who.Belongings.Gold < price)
                return NotEnoughGold;
            who.Belongings.Gold -= price;
            return 0;
        }
        if (guilds.GuildOf(who) is not { } guild || !guild.Find(who.Name)!.IsMaster)
            return NotGuildMaster;
        if (guild.Points < price)
            return TooFewGuildPoints;
        guilds.Spend(guild, who, (uint)price, PracticeGuild.ForGoods);
        return 0;
    }

    void Buy(ServerClient client, PracticeCharacter who, byte place, ushort count, uint shop)
    {
        var belongings = who.Belongings;
        if (!Has(shop, Creature.Store, out _) || !belongings.Places.TryGetValue(place, out var goods) || count == 0 || count > goods.Count)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return;
        }
        var sold = goods with { Count = count };
        belongings.TakeSome(place, count);
        belongings.Gold += sold.Worth;
        if (!sold.IsSoldForGood)
            belongings.Sold.Add(sold);
        if (belongings.Sold.Count > Remembers)
            belongings.Sold.RemoveAt(0);
        client.Send(InventoryProtocol.MoveResponse, [Accepted, 9, place, (byte)count, (byte)(count >> 8), .. BitConverter.GetBytes(shop), sold.IsSoldForGood ? StoreProtocol.NoBuyBack : (byte)(belongings.Sold.Count - 1)]);
        client.Send(Notices.Gold(who));
    }

    void GiveBack(ServerClient client, PracticeCharacter who, Packet request)
    {
        var belongings = who.Belongings;
        var (shop, newest) = (request.ReadUInt32(), request.ReadUInt8());
        var index = belongings.Sold.Count - 1 - newest;
        if (!Has(shop, Creature.Store, out _) || index < 0)
            Refuse(InvalidTarget);
        else if (belongings.Sold[index] is var goods && belongings.Gold < goods.Worth)
            Refuse(NotEnoughGold);
        else if (belongings.Add(goods) is not { } place)
            Refuse(BagFull);
        else
        {
            belongings.Sold.RemoveAt(index);
            belongings.Gold -= goods.Worth;
            client.Send(StoreProtocol.BuyBackResponse, Accepted);
            client.Send(InventoryProtocol.MoveResponse, Accepted, StoreProtocol.OpBoughtBack, place, (byte)index, (byte)goods.Count, (byte)(goods.Count >> 8));
            client.Send(Notices.Gold(who));
        }

        void Refuse(ushort reason) => client.Send(StoreProtocol.BuyBackResponse, Refused, (byte)reason, (byte)(reason >> 8));
    }

    void Mend(ServerClient client, PracticeCharacter who, Packet request)
    {
        var belongings = who.Belongings;
        var shop = request.ReadUInt32();
        byte? only = request.ReadUInt8() == StoreProtocol.RepairOne ? request.ReadUInt8() : null;
        var worn = belongings.Places.Where(each => each.Value.Wear > 0 && !ItemSlotRules.IsDevilSpirit(each.Value.Type) && (only == null || only == each.Key)).ToList();
        var cost = worn.Aggregate(0ul, static (sum, each) => sum + each.Value.RepairCost);
        if (!Has(shop, Creature.Repairs, out _) && !Has(shop, FortressNpc.ModeSmith, out _) || worn.Count == 0 || belongings.Gold < cost)
        {
            client.Send(StoreProtocol.RepairResponse, [Refused, .. BitConverter.GetBytes(belongings.Gold < cost ? TooPoorToMend : NothingToMend)]);
            return;
        }
        belongings.Gold -= cost;
        client.Send(StoreProtocol.RepairResponse, Accepted);
        foreach (var (place, goods) in worn)
        {
            belongings.Put(place, goods with { Wear = 0 });
            client.Send(StoreProtocol.DurabilityChanged, [place, .. BitConverter.GetBytes(belongings.Places[place].Durability)]);
        }
        client.Send(Notices.Gold(who));
    }

    bool Has(uint shop, byte offer, out Creature keeper)
    {
        keeper = (village.Find(shop) as Creature)!;
        return keeper?.Offers.Contains(offer) == true && !keeper.Offers.Contains(Creature.Caravans); // those load packhorses only
    }
}
