using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The server's own book of what somebody wears, carries and has in gold.</summary>
public sealed class Belongings
{
    public const byte Size = 45, StorageSize = 150;

    readonly SortedDictionary<byte, Goods> avatars = [], places = [], stored = new() { [0] = new(Names.Objects.Potion, 12), [31] = new(Names.Objects.Arrows, 250) };

    static uint lastThing;

    IReadOnlyDictionary<byte, Goods> seen = new Dictionary<byte, Goods>();

    public ulong Gold { get; set; } = 5000;

    /// <summary>For the item mall.</summary>
    public MirelBalance Mirel { get; set; } = new(500, 20, 30);

    /// <summary>What he has left with the innkeeper.</summary>
    public ulong StoredGold { get; set; } = 1200;
    public IReadOnlyDictionary<byte, Goods> Stored => stored;

    /// <summary>What he has sold to shops since he entered the world and can have back, oldest first.</summary>
    public List<Goods> Sold { get; } = [];

    public IReadOnlyDictionary<byte, Goods> Places => places;

    /// <summary>The same as it is now and stays, whatever happens to it.</summary>
    public IReadOnlyDictionary<byte, Goods> Seen
    {
        get
        {
            foreach (var (place, fresh) in places.Where(static each => each.Value.Which == 0).ToList())
                places[place] = fresh with { Which = ++lastThing };
            return seen.Count == places.Count && places.All(each => seen.TryGetValue(each.Key, out var goods) && (goods.Which, goods.Plus) == (each.Value.Which, each.Value.Plus))
                ? seen : seen = new Dictionary<byte, Goods>(places);
        }
    }

    public IEnumerable<KeyValuePair<byte, Goods>> Worn => places.Where(static each => each.Key < InventoryProtocol.FirstBagSlot);

    /// <summary>The kind of weapon that he holds; null for bare hands.</summary>
    public TypeId? Weapon => places.TryGetValue(PracticeServers.SlotWeapon, out var held) ? held.Type : null;

    public int FreePlaces => Size - InventoryProtocol.FirstBagSlot - places.Keys.Count(static place => place >= InventoryProtocol.FirstBagSlot);

    /// <summary>As a file has kept them.</summary>
    internal void Fill(Dictionary<byte, Goods> places, Dictionary<byte, Goods> stored, Dictionary<byte, Goods> avatars)
    {
        foreach (var (own, kept) in new[] { (this.places, places), (this.stored, stored), (this.avatars, avatars) })
        {
            own.Clear();
            foreach (var (place, goods) in kept)
                // Another build may have other goods.
                if (Goods.Exists(goods.Item))
                    own[place] = goods.Pet == Goods.PetIsOut ? goods with { Pet = Goods.PetRests } : goods;
        }
    }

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

    /// <summary>The same, but it joins a stack that has room for all of it. Gives what lies there then.</summary>
    public (byte Place, Goods Whole)? Join(Goods goods)
    {
        foreach (var (place, there) in places)
            if (place >= InventoryProtocol.FirstBagSlot && there.Item == goods.Item && there.Count + goods.Count <= there.Most)
                return (place, places[place] = there with { Count = there.Count + goods.Count });
        return Add(goods) is { } free ? (free, goods) : null;
    }

    /// <summary>Moves things among the places on the body and in the bag. False when it can't be, and nothing changed.</summary>
    /// <param name="count">0 for all.</param>
    /// <param name="freed">From where to where something else went that one can't wear beside it.</param>
    public bool Move(byte from, byte to, uint count, out (byte From, byte To)? freed)
    {
        freed = null;
        return to < Size && (IsInBag(from) && to < InventoryProtocol.FirstBagSlot ? PutOn(from, to, out freed) : Shift(places, from, places, to, count));
    }

    /// <summary>The same in the storage.</summary>
    public bool Arrange(byte from, byte to, uint count) => to < StorageSize && Shift(stored, from, stored, to, count);

    public bool Store(byte place, byte shelf) => shelf < StorageSize && Store(place, stored, shelf);
    public bool Fetch(byte shelf, byte place) => Fetch(stored, shelf, place);

    // The same with what else holds things, such as the bag of a pet.
    internal bool Store(byte place, SortedDictionary<byte, Goods> shelves, byte shelf) => IsInBag(place) && Shift(places, place, shelves, shelf, 0);
    internal bool Fetch(SortedDictionary<byte, Goods> shelves, byte shelf, byte place) => IsInBag(place) && Shift(shelves, shelf, places, place, 0);

    /// <summary>What his avatar wears.</summary>
    public IReadOnlyDictionary<byte, Goods> Avatars => avatars;

    /// <summary>Puts something from the bag on the avatar; what it wore there comes back.</summary>
    public bool PutOnAvatar(byte place, byte avatarPlace)
    {
        if (!IsInBag(place) || !places.TryGetValue(place, out var goods) || InventoryProtocol.AvatarSlotFor(goods.Type) != avatarPlace)
            return false;
        avatars.TryGetValue(avatarPlace, out var before);
        Keep(places, place, before, before.Count);
        avatars[avatarPlace] = goods;
        return true;
    }

    public bool TakeOffAvatar(byte avatarPlace, byte place)
    {
        if (!IsInBag(place) || places.ContainsKey(place) || !avatars.Remove(avatarPlace, out var goods))
            return false;
        places[place] = goods;
        return true;
    }

    /// <summary>Uses one up; gives how many are left.</summary>
    public uint UseOne(byte place)
    {
        TakeSome(place, 1);
        return places.GetValueOrDefault(place).Count;
    }

    /// <summary>Takes some of what lies somewhere.</summary>
    public void TakeSome(byte place, uint count) => Keep(places, place, places[place], places[place].Count - count);

    /// <summary>Free places of the bag.</summary>
    public IEnumerable<byte> Free => Enumerable.Range(InventoryProtocol.FirstBagSlot, Size - InventoryProtocol.FirstBagSlot).Select(static place => (byte)place).Where(place => !places.ContainsKey(place));

    /// <summary>What was worn there comes into the bag; arrows change places, too, and join no others.</summary>
    bool PutOn(byte from, byte to, out (byte From, byte To)? freed)
    {
        freed = null;
        if (!places.TryGetValue(from, out var moved) || !Fits(moved, to))
            return false;
        var before = places.GetValueOrDefault(to);
        var other = to == WeaponSetRules.WeaponSlot ? WeaponSetRules.SecondSlot : WeaponSetRules.WeaponSlot;
        if (places.TryGetValue(other, out var beside) && ShootsOthers(beside, moved))
            return false;
        if (beside.Count > 0 && (TakeAllHands(moved, beside) || TakeAllHands(beside, moved) || ShootsOthers(moved, beside)))
        {
            // In a full bag a shield still finds the place of the arrows that come into the hand.
            if ((before.Count == 0 ? from : Free.Select(static place => (byte?)place).FirstOrDefault() ?? AmmoFor(moved)) is not { } spare)
                return false;
            freed = (other, spare);
        }
        Keep(places, from, before, before.Count);
        places[to] = moved;
        if (freed is var (hand, free))
        {
            var back = places.GetValueOrDefault(free);
            places[free] = beside;
            Keep(places, hand, back, back.Count);
        }
        return true;
    }

    byte? AmmoFor(Goods weapon)
    {
        foreach (var (place, goods) in places)
            if (IsInBag(place) && WeaponSetRules.IsAmmo(goods.Type) && WeaponSetRules.AmmoFor(weapon.Type) == goods.Type.T4)
                return place;
        return null;
    }

    static bool TakeAllHands(Goods weapon, Goods shield) => weapon.IsTwoHanded && WeaponSetRules.IsShield(shield.Type);

    /// <summary>Whether it is a crossbow with arrows, or a bow with bolts.</summary>
    static bool ShootsOthers(Goods weapon, Goods ammo) => WeaponSetRules.IsAmmo(ammo.Type) && WeaponSetRules.AmmoFor(weapon.Type) is not 0 and var needed && needed != ammo.Type.T4;

    bool Shift(SortedDictionary<byte, Goods> from, byte at, SortedDictionary<byte, Goods> to, byte target, uint count) =>
        (to != places || Fits(from.GetValueOrDefault(at), target)) && Shift(from, at, to, target, count, back => from != places || Fits(back, at));

    /// <summary>Joins stacks, splits them or lets two things change places, as the game expects.</summary>
    /// <param name="fits">Whether something may come back to where the moved thing was.</param>
    internal static bool Shift(SortedDictionary<byte, Goods> from, byte at, SortedDictionary<byte, Goods> to, byte target, uint count, Func<Goods, bool> fits)
    {
        if (from == to && at == target || !from.TryGetValue(at, out var moved) || count > moved.Count)
            return false;
        to.TryGetValue(target, out var there);
        if (there.Item == moved.Item && moved.Most > 1 && there.Count < moved.Most)
        {
            var part = Math.Min(moved.Count, moved.Most - there.Count);
            Keep(to, target, there, there.Count + part);
            Keep(from, at, moved, moved.Count - part);
        }
        else if (there.Count == 0 && count > 0 && count < moved.Count)
        {
            Keep(to, target, moved, count);
            Keep(from, at, moved, moved.Count - count);
        }
        else
        {
            if (there.Count > 0 && !fits(there))
                return false;
            Keep(to, target, moved, moved.Count);
            Keep(from, at, there, there.Count);
        }
        return true;
    }

    internal static void Keep(SortedDictionary<byte, Goods> shelf, byte place, Goods goods, uint count)
    {
        if (count == 0)
            shelf.Remove(place);
        else
            shelf[place] = goods with { Count = count };
    }

    static bool IsInBag(byte place) => place is >= InventoryProtocol.FirstBagSlot and < Size;

    static bool Fits(Goods goods, byte place) => place >= InventoryProtocol.FirstBagSlot || goods.Item != 0 && (ItemSetTable.EquipSlot(goods.Type) == place || place == InventoryProtocol.AmmoSlot && WeaponSetRules.IsAmmo(goods.Type));
}
