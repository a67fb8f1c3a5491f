namespace ZyrMobile.Data;

/// <summary>
/// Which items a character wears where, and whether they make a whole set: its armour then shows the set's second model.
/// </summary>
/// <param name="items">Gives the row of an item.</param>
/// <param name="sets">Gives the row of a set.</param>
public sealed class SetModelState(Func<uint, RefObject?>? items, Func<int, ItemSetRow?>? sets)
{
    public const int Slots = 13, ArmourSlots = 6, VisualSlots = 9;

    const int FirstRing = 11, SecondRing = 12;

    readonly uint[] worn = new uint[Slots];
    /// <summary>By set, the places that worn pieces of it take.</summary>
    readonly Dictionary<int, int> places = [];

    /// <summary>The item in a slot, 0 for none.</summary>
    public uint this[int slot] => slot is >= 0 and < Slots ? worn[slot] : 0;

    public bool Complete { get; private set; }
    /// <summary>The last change made a set whole.</summary>
    public bool Activated { get; private set; }
    /// <summary>The last change broke one.</summary>
    public bool Deactivated { get; private set; }

    /// <summary>The lowest slot with that item, -1 for none.</summary>
    public int SlotOf(uint itemId) => itemId == 0 ? -1 : Array.IndexOf(worn, itemId);

    /// <summary>The model that an item shows in a slot.</summary>
    public string? ModelFor(RefObject? item, int slot) =>
        Complete && slot is >= 0 and < ArmourSlots && item?.Models is [_, var second, ..] ? second : item?.ModelPath;

    public bool IsComplete(RefObject? item) =>
        SetOf(item) is not 0 and var set && places.TryGetValue(set, out var mask) && sets?.Invoke(set) is { } row &&
        int.PopCount(mask) == row.Parts;

    public static int SetOf(RefObject? item) => item?.Item?.SetId ?? 0;

    /// <summary>Puts an item into a slot, or takes the one there off with 0.</summary>
    public void Set(int slot, uint itemId)
    {
        Activated = Deactivated = false;
        if (slot is < 0 or >= Slots)
            return;
        var item = itemId == 0 ? null : items?.Invoke(itemId);
        if (slot >= VisualSlots)
        {
            // A set keeps counting jewels that were taken off. It has one place for rings, whichever hand wears them.
            worn[slot] = itemId;
            Count(item, slot == SecondRing ? FirstRing : slot);
            Activated = !Complete && IsComplete(item);
            Complete |= Activated;
            return;
        }
        TakeOff(slot);
        if (itemId == 0)
            return;
        Count(item, item == null ? -1 : ItemSetTable.EquipSlot(item.Type));
        Complete |= IsComplete(item);
        worn[slot] = itemId;
        Activated = Complete && SetOf(item) != 0;
    }

    /// <summary>Wears exactly these items, each in the slot of its type; a second ring goes to the other hand.</summary>
    public void Dress(IEnumerable<uint>? ids)
    {
        var wanted = new uint[Slots];
        foreach (var id in ids ?? [])
        {
            var slot = items?.Invoke(id) is { } item ? ItemSetTable.EquipSlot(item.Type) : -1;
            if (slot == FirstRing && wanted[FirstRing] != 0)
                slot = SecondRing;
            if (slot >= 0 && wanted[slot] == 0)
                wanted[slot] = id;
        }
        var (activated, deactivated) = (false, false);
        for (var slot = 0; slot < Slots; slot++)
            if (worn[slot] != 0 && wanted[slot] == 0)
                Change(slot, 0);
        for (var slot = 0; slot < Slots; slot++)
            if (wanted[slot] != 0 && wanted[slot] != worn[slot])
                Change(slot, wanted[slot]);
        (Activated, Deactivated) = (activated, deactivated);

        void Change(int slot, uint id)
        {
            Set(slot, id);
            activated |= Activated;
            deactivated |= Deactivated;
        }
    }

    void TakeOff(int slot)
    {
        if (worn[slot] == 0)
            return;
        var item = items?.Invoke(worn[slot]);
        worn[slot] = 0;
        Complete |= IsComplete(item);
        var set = SetOf(item);
        if (set == 0)
            return;
        if (places.TryGetValue(set, out var mask))
            places[set] = mask & ~(1 << ItemSetTable.EquipSlot(item!.Type));
        Deactivated = Complete;
        Complete = false;
    }

    void Count(RefObject? item, int place)
    {
        if (place >= 0 && SetOf(item) is not 0 and var set)
            places[set] = places.GetValueOrDefault(set) | 1 << place;
    }
}
