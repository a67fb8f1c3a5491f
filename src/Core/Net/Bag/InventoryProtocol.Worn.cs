using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Where things are worn.
public static partial class InventoryProtocol
{
    public const int SecondRing = 12;

    /// <param name="occupied">Which places are taken; a second ring then goes to the other hand.</param>
    /// <returns>−1 for what can't be worn.</returns>
    public static int EquipSlotFor(TypeId type, Func<int, bool>? occupied = null) => type switch
    {
        { IsEtc: true, T3: 4 } => AmmoSlot,
        { IsEquipment: false } => -1,
        { T3: 1 or 2 or 3 or 9 or 10 or 11 } => type.T4 switch { 1 => 0, 3 => 1, 2 => 2, 5 => 3, 4 => 4, 6 => 5, _ => -1 },
        { T3: 6 } => 6,
        { T3: 4 } => 7,
        { T3: 7 } => 8,
        { T3: 5 or 12, T4: 1 } => 9,
        { T3: 5 or 12, T4: 2 } => 10,
        { T3: 5 or 12, T4: 3 } => occupied != null && occupied(SecondRing - 1) && !occupied(SecondRing) ? SecondRing : SecondRing - 1,
        _ => -1,
    };

    public static int AvatarSlotFor(TypeId type) => type switch
    {
        { IsEquipment: true, T3: 13, T4: >= 1 and <= 4 } => type.T4 - 1,
        { IsEquipment: true, T3: 14 } => 4,
        _ => -1,
    };

    /// <summary>Where another player wears an item.</summary>
    public static int WornSlot(uint refItemId, Func<uint, RefObject?> itemOf) => itemOf(refItemId) is { } row ? EquipSlotFor(row.Type) : -1;

    public static void PutOnWorn(List<uint> worn, uint refItemId, Func<uint, RefObject?> itemOf)
    {
        TakeOffWorn(worn, WornSlot(refItemId, itemOf), itemOf);
        if (!worn.Contains(refItemId))
            worn.Add(refItemId);
    }

    public static void TakeOffWorn(List<uint> worn, int slot, Func<uint, RefObject?> itemOf)
    {
        for (var i = slot < 0 ? -1 : worn.Count - 1; i >= 0; i--)
            if (WornSlot(worn[i], itemOf) == slot)
                worn.RemoveAt(i);
    }
}
