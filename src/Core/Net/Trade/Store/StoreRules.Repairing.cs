/*
 * Prices repairs, for one item and for everything at once, and holds the box that asks before the
 * latter. RepairAllCost walks the inventory, lets CountsForRepairAll and IsRepairable filter the
 * items and sums RepairCost over the rest. RepairCost doesn't look at the magic options itself, so
 * its callers ask IsRepairable first. The maximum durability comes from the caller, as the item
 * carries only its present one.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What repairs cost, and the question before everything is repaired.
public static partial class StoreRules
{
    /// <summary>Worn items that are repaired together with the bag's.</summary>
    public const int RepairAllEquipmentSlots = 8;

    /// <summary>
    /// Null and whatever isn't equipment count as repairable. UnitOf relies on that: it pays the
    /// normal sell price for them, and 1 only for equipment that an option here rules out.
    /// </summary>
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
        // Counting at least 1 point as left also ends the method for a maximum of 1 or less,
        // before the division by it. A broken item with a maximum of 50 pays for 49 points.
        var left = Math.Max(item.Durability, 1);
        if (left >= maxDurability)
            return 0;
        // A point costs at least 1. With CostRepair 1000 and a maximum of 50 it costs 20, so an
        // item at durability 20 pays 30 × 20 = 600.
        var perPoint = Math.Clamp((float)((double)row.CostRepair / maxDurability), 1, most);
        var cost = (maxDurability - left) * (double)perPoint;
        // The cap leaves room of uint.MaxValue below the largest long for CostRevive, which is
        // added only at durability 0.
        return (cost < long.MaxValue - (double)uint.MaxValue ? (long)cost : long.MaxValue - uint.MaxValue) + (item.Durability == 0 ? row.CostRevive : 0);
    }

    /// <summary>
    /// A negative maximum counts as 0, and an item exactly at its maximum needs nothing.
    /// </summary>
    public static bool NeedsRepair(ZyrItem? item, int maxDurability) => item is { IsEmpty: false } && item.Durability < Math.Max(0, maxDurability);

    /// <summary>The cursor stays until the one item that was picked is repaired.</summary>
    public static bool RepairCursorEnds(bool oneItemRepairSent, bool ok) => oneItemRepairSent && ok;

    public static bool CountsForRepairAll(ZyrItem? item) => item is { IsEmpty: false, Ref.Type: { IsEquipment: true, IsAccessory: false } };

    public static long RepairAllCost(Inventory? inventory, ItemPriceTable? prices, MagicOptionTable? options, Func<ZyrItem, int>? maxDurability)
    {
        long cost = 0;
        if (inventory == null || prices == null || maxDurability == null)
            return cost;
        // Takes slots 0 to 7 and the bag, and skips the rest. The filters stand before the sum, so
        // maxDurability is called only for items that passed them.
        foreach (var (slot, item) in inventory.Slots)
            if ((slot < RepairAllEquipmentSlots || inventory.IsBagSlot(slot)) && CountsForRepairAll(item) && IsRepairable(item, options))
                cost += RepairCost(item, maxDurability(item), prices);
        return cost;
    }
}

/// <summary>Asks before everything is repaired for its price. Places are desktop pixels.</summary>
public static class RepairAllBox
{
    public const int Box = 12, Width = 400, Height = 210, FromCentreX = -200, FromCentreY = -107;
    public const string TitleKey = "UIIT_STT_AGREEMENT_BOX", TitleFallback = "Agreement window";

    public const int HeaderX = 94, HeaderY = 46, HeaderWidth = 212, HeaderHeight = 26;
    public const string HeaderDdj = @"interface\messagebox\msgbox_skillname.ddj", HeaderKey = "UIIT_CTL_REPAIR_ALL", HeaderFallback = "Repair all";

    public const int TextX = 0, TextY = 100, TextWidth = 400, TextHeight = 12;
    public const string TextKey = "UIIT_MSG_MSGBOX_REPAIR_ITEM", TextFallback = "Repair all equipment in the inventory and weaponry slots.";

    public const int PriceX = 149, PriceY = 124, PriceWidth = 124, PriceHeight = 24;
    public const int PricePadLeft = 0, PricePadTop = 2, PricePadRight = 9, PricePadBottom = 0;
    public const string PriceDdj = @"interface\messagebox\msgbox_blackbox_04.ddj";

    public const int GoldX = 278, GoldY = 131, GoldWidth = 30, GoldHeight = 12;
    public const string GoldKey = "UIIT_STT_GOLD", GoldFallback = "Gold";

    /// <summary>
    /// The first button ends in 1 for yes, the second in 0 for no.
    /// </summary>
    public static readonly BoxButton[] Buttons =
        [new(200, 123, 168, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1), new(201, 203, 168, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0)];

    /// <summary>What costs nothing needs no question.</summary>
    public static bool Asks(long cost) => cost != 0;
    public static string Price(long cost) => cost.ToString(CultureInfo.InvariantCulture);
}
