using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Follows the server and the bag.
public sealed partial class WeaponSets
{
    bool selectedOnce;

    /// <summary>Takes the places that the server has saved.</summary>
    public void Load(byte version, IReadOnlyList<Hotkey> hotkeys)
    {
        Array.Clear(kinds);
        Array.Clear(data);
        pending.Clear();
        ResetNeeded = version != HotkeyProtocol.ListVersion;
        if (ResetNeeded)
            return;
        foreach (var key in hotkeys)
            if (key.Type != HotkeyProtocol.KindEmpty)
                Adopt(key.Slot, key.Type, key.Data);
    }

    /// <summary>Finds items again that lie elsewhere now, and forgets those that are gone.</summary>
    public void Validate(Func<int, ZyrItem?> itemAt, int bagEnd)
    {
        if (!HasAnyItem)
            return;
        for (var slot = WeaponSetLayout.FirstSlot; slot < WeaponSetLayout.SlotEnd; slot++)
        {
            if (RefAt(slot) is not (> 0 and var id) || IsThere(PlaceAt(slot), id, itemAt, bagEnd))
                continue;
            var isPotion = WeaponSetLayout.RoleOf(slot) == WeaponSetLayout.Role.Potion;
            // Clothes that he has put on stay his: others of the kind may be plain.
            if (isPotion && PlaceAt(slot) is < InventoryProtocol.FirstBagSlot and var on && itemAt(on) is { Ref.Type.IsEtc: false } worn && worn.RefItemId == id)
                continue;
            // Of several pets' scrolls, none is taken for his: a spare pet's time would begin to run.
            var first = isPotion ? FirstInBag(id, itemAt, bagEnd) : -1;
            Point(slot, first >= 0 && itemAt(first) is { Ref.Type.IsEtc: true } ? first : OnlyPlace(id, itemAt, bagEnd), id);
        }
    }

    /// <summary>Selects the set that the character wears.</summary>
    public void SelectAtLogin(Func<int, ZyrItem?> itemAt)
    {
        if (selectedOnce)
            return;
        selectedOnce = true;
        Array.Clear(pages);
        Selected = 0;
        if (itemAt(WeaponSetRules.WeaponSlot) is not { IsEmpty: false } weapon)
            return;
        for (var set = 0; set < WeaponSetLayout.SetCount; set++)
            if (IsAt(WeaponSetLayout.MainSlot(set), WeaponSetRules.WeaponSlot, weapon))
            {
                Selected = set;
                return;
            }
    }

    /// <summary>The next move towards wearing a set.</summary>
    public bool NextEquip(int set, Func<int, ZyrItem?> itemAt, int bagEnd, out byte from, out byte to)
    {
        (from, to) = (0, 0);
        if (!WeaponSetLayout.IsSet(set))
            return false;
        foreach (var (slot, worn) in Hands(set))
        {
            if (IsSatisfied(slot, worn, itemAt))
                continue;
            var place = PlaceAt(slot);
            // Without its weapon a set isn't put on at all.
            if (place < InventoryProtocol.FirstBagSlot || !IsThere(place, RefAt(slot), itemAt, bagEnd))
                return false;
            (from, to) = (place, worn);
            return true;
        }
        return false;
    }

    public bool IsWorn(int set, Func<int, ZyrItem?> itemAt) =>
        WeaponSetLayout.IsSet(set) && Array.TrueForAll(Hands(set), hand => IsSatisfied(hand.Slot, hand.Worn, itemAt));

    /// <summary>The server changed a place: there is nothing to save.</summary>
    public void Adopt(int slot, byte kind, uint value)
    {
        if (WeaponSetsProtocol.CanSave(slot, kind, value))
            Store(slot, kind, value);
    }

    /// <param name="before">The bag as it was before the moves.</param>
    public void OnMoves(IReadOnlyDictionary<byte, ZyrItem> before, IReadOnlyList<ItemMove> moves)
    {
        if (!HasAnyItem)
            return;
        var bag = before.ToDictionary(static each => each.Key, static each => each.Value.Copy());
        foreach (var (from, to, count) in moves)
        {
            if (from == to)
                continue;
            var joined = ItemSlots.Stackable(bag.GetValueOrDefault(from), bag.GetValueOrDefault(to));
            var (moved, displaced) = (SlotsOf(from), SlotsOf(to));
            ItemSlots.Move(bag, from, to, count);
            Follow(moved, to);
            Follow(displaced, joined ? to : from);
        }

        void Follow(List<int> slots, byte place)
        {
            foreach (var slot in slots)
                PutItem(slot, place, bag.GetValueOrDefault(place) is { IsEmpty: false } item ? item.RefItemId : RefAt(slot));
        }
    }

    /// <summary>An item left the bag.</summary>
    public void OnLeft(byte place)
    {
        foreach (var slot in SlotsOf(place))
            Clear(slot);
    }

    /// <summary>The last of a stack was used: another stack takes its place.</summary>
    public void OnUsedUp(byte place, uint refItemId, Func<int, ZyrItem?> itemAt, int bagEnd)
    {
        if (place < InventoryProtocol.FirstBagSlot || refItemId == 0 || SlotsOf(place) is not { Count: > 0 } slots)
            return;
        var next = FirstInBag(refItemId, itemAt, bagEnd);
        foreach (var slot in slots)
            Point(slot, next, refItemId);
    }

    static (int Slot, byte Worn)[] Hands(int set) =>
        [(WeaponSetLayout.MainSlot(set), WeaponSetRules.WeaponSlot), (WeaponSetLayout.SecondSlot(set), WeaponSetRules.SecondSlot)];

    bool IsSatisfied(int slot, byte worn, Func<int, ZyrItem?> itemAt) => RefAt(slot) == 0 || IsAt(slot, worn, itemAt(worn));
    bool IsAt(int slot, byte place, ZyrItem? item) => RefAt(slot) != 0 && PlaceAt(slot) == place && item?.RefItemId == RefAt(slot);

    /// <summary>In the bag or in a hand.</summary>
    static bool IsThere(int place, uint id, Func<int, ZyrItem?> itemAt, int bagEnd) =>
        (place is WeaponSetRules.WeaponSlot or WeaponSetRules.SecondSlot || place >= InventoryProtocol.FirstBagSlot && place < bagEnd) &&
        itemAt(place)?.RefItemId == id;

    static int FirstInBag(uint id, Func<int, ZyrItem?> itemAt, int bagEnd)
    {
        for (int place = InventoryProtocol.FirstBagSlot; place < bagEnd; place++)
            if (itemAt(place)?.RefItemId == id)
                return place;
        return -1;
    }

    /// <summary>−1 also when there are two: nobody knows which one was meant. Of arrows, one stack is as good as another.</summary>
    static int OnlyPlace(uint id, Func<int, ZyrItem?> itemAt, int bagEnd)
    {
        var found = -1;
        for (int place = WeaponSetRules.WeaponSlot; place < Math.Max(bagEnd, InventoryProtocol.FirstBagSlot); place++)
            if (IsThere(place, id, itemAt, bagEnd))
            {
                if (found >= 0)
                    return itemAt(place)?.Ref is { } row && WeaponSetRules.IsAmmo(row.Type) ? found : -1;
                found = place;
            }
        return found;
    }

    void Point(int slot, int place, uint id)
    {
        if (place < 0)
            Clear(slot);
        else
            PutItem(slot, (byte)place, id);
    }

    List<int> SlotsOf(byte place)
    {
        var slots = new List<int>();
        for (var slot = WeaponSetLayout.FirstSlot; slot < WeaponSetLayout.SlotEnd; slot++)
            if (RefAt(slot) != 0 && PlaceAt(slot) == place)
                slots.Add(slot);
        return slots;
    }
}
