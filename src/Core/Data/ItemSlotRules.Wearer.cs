namespace ZyrMobile.Data;

// Whether the player can use what lies in a slot.
public static partial class ItemSlotRules
{
    /// <summary>What the slot warns of.</summary>
    public static ItemSlotMark SlotMark(ZyrItem item, ItemWearer wearer, ItemTooltipData? data) => ItemSlotMark.None;

    /// <param name="flags">Which checks count; −1 for all.</param>
    public static bool CanUse(ZyrItem? item, ItemWearer wearer, int flags, ItemTooltipData? data) => false;

    /// <param name="flags">1 authority, 2 region, 4 war; −1 for all.</param>
    public static bool FortressUsable(ZyrItem item, FortressState? state, int flags) => false;

    public static bool IsDevilSpirit(TypeId type) => type is { IsEquipment: true, T3: 14 };

    /// <summary>Whether the slot shows that the item takes no magic options.</summary>
    public static bool LocksBadge(RefObject? row, MagicOptionGroups groups) => false;
}
