using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The server's own book of what somebody wears, carries and has in gold.</summary>
public sealed class Belongings
{
    public const byte Size = 45;

    readonly SortedDictionary<byte, Goods> places = [];

    public ulong Gold { get; set; } = 5000;
    public IReadOnlyDictionary<byte, Goods> Places => places;
    public IEnumerable<KeyValuePair<byte, Goods>> Worn => places.Where(static each => each.Key < InventoryProtocol.FirstBagSlot);

    public void Put(byte place, Goods goods) => places[place] = goods;

    public Goods? Take(byte place) => places.Remove(place, out var goods) ? goods : null;

    /// <summary>The place that took it, null when the bag is full.</summary>
    public byte? Add(Goods goods)
    {
        for (var place = InventoryProtocol.FirstBagSlot; place < Size; place++)
            if (places.TryAdd(place, goods))
                return place;
        return null;
    }

    /// <summary>Joins stacks, splits them or swaps. False when it can't be, and nothing changed.</summary>
    /// <param name="count">0 for all.</param>
    public bool Move(byte from, byte to, ushort count)
    {
        if (from == to || to >= Size || !places.TryGetValue(from, out var moved) || !Fits(moved, to) || count > moved.Count)
            return false;
        var part = count == 0 ? moved.Count : count;
        if (places.TryGetValue(to, out var there) && there.Item == moved.Item && moved.Most > 1)
        {
            part = Math.Min(part, moved.Most - there.Count);
            if (part == 0)
                return false;
            places[to] = there with { Count = there.Count + part };
            Keep(from, moved, moved.Count - part);
        }
        else if (part < moved.Count)
        {
            if (places.ContainsKey(to))
                return false;
            places[to] = moved with { Count = part };
            Keep(from, moved, moved.Count - part);
        }
        else
        {
            if (there.Item != 0 && !Fits(there, from))
                return false;
            places[to] = moved;
            Keep(from, there, there.Count);
        }
        return true;
    }

    /// <summary>Uses one up; gives how many are left.</summary>
    public uint UseOne(byte place)
    {
        var goods = places[place];
        Keep(place, goods, goods.Count - 1);
        return goods.Count - 1;
    }

    void Keep(byte place, Goods goods, uint count)
    {
        if (count == 0)
            places.Remove(place);
        else
            places[place] = goods with { Count = count };
    }

    static bool Fits(Goods goods, byte place) => place >= InventoryProtocol.FirstBagSlot || ItemSetTable.EquipSlot(goods.Type) == place;
}
