using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What can be repaired, what that costs, and how long the pointer repairs. The question before everything is repaired stands in RepairAllBoxView.
public static partial class StoreRules
{
    /// <summary>Worn items that are repaired together with the bag's.</summary>
    public const int RepairAllEquipmentSlots = 8;

    public static bool IsRepairable(ZyrItem? item, MagicOptionTable? options)
    {
        if (item is null || !IsEquipment(item.Ref))
            return true;
        foreach (var (option, value) in MagicOptionText.Ordered(item.MagParams, options))
            if (option is { Negative: true, Name: "MATTR_NOT_REPARABLE" } || option.Name == "MATTR_REPAIR" && value <= 1)
                return false;
        return true;
    }

    public static long RepairCost(ZyrItem? item, int maxDurability, ItemPriceTable? prices)
    {
        const float most = 1e38f;

        if (item is null || !IsEquipment(item.Ref) || prices?.TryGet(item.RefItemId, out var row) != true)
            return 0;
        var left = Math.Max(item.Durability, 1);
        if (left >= maxDurability || !WearsOut(maxDurability))
            return 0;
        var perPoint = Math.Clamp((float)((double)row.CostRepair / maxDurability), 1, most);
        var cost = (maxDurability - left) * (double)perPoint;
        return (cost < long.MaxValue - (double)uint.MaxValue ? (long)cost : long.MaxValue - uint.MaxValue) + (item.Durability == 0 ? row.CostRevive : 0);
    }

    public static bool NeedsRepair(ZyrItem? item, int maxDurability) => item is { IsEmpty: false } && WearsOut(maxDurability) && item.Durability < maxDurability;

    /// <summary>A durability without a limit reads as the largest number.</summary>
    static bool WearsOut(int maxDurability) => maxDurability is > 0 and < int.MaxValue;

    /// <summary>The cursor stays until the one item that was picked is repaired.</summary>
    public static bool RepairCursorEnds(bool oneItemRepairSent, bool ok) => oneItemRepairSent && ok;

    public static bool CountsForRepairAll(ZyrItem? item) => item is { IsEmpty: false, Ref.Type: { IsEquipment: true, IsAccessory: false } };

    public static long RepairAllCost(Inventory? inventory, ItemPriceTable? prices, MagicOptionTable? options, Func<ZyrItem, int>? maxDurability)
    {
        long cost = 0;
        if (inventory == null || prices == null || maxDurability == null)
            return cost;
        foreach (var (slot, item) in inventory.Slots)
            if ((slot < RepairAllEquipmentSlots || inventory.IsBagSlot(slot)) && CountsForRepairAll(item) && IsRepairable(item, options))
                cost += RepairCost(item, maxDurability(item), prices);
        return cost;
    }
}
