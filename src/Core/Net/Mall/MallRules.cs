using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How packages of the mall are shown, bought and tried on.</summary>
public static partial class MallRules
{
    /// <summary>What one pays with.</summary>
    public const int DeviceGold = 1, DeviceMirel = 2, DeviceGiftMirel = 4, DeviceGuildPoint = 8, DevicePoint = 16, DeviceHonorPoint = 32;
    public const int DeviceBits = PackagePayment.Bits;

    /// <summary>Refusals as the server names them, among its messages about items.</summary>
    public const ushort BagFull = ServerMessages.InventoryFull, NotEnoughMirel = ServerMessages.NotEnoughMirel;

    /// <summary>The row of the purchase box that shows how much room the bag has.</summary>
    public const int BagRow = 700;

    const string Unit = "UIIT_STT_ROLL_OF_CLOTH", Points = "UIIT_STT_MIRELMALL_P_POINT";

    static readonly MallPaymentRow[] rows =
    [
        new(DeviceGold, 0, "UIIT_CTL_WARENETWORK_RESULT_PRICE", "UIIT_STT_GOLD"),
        new(DeviceMirel, 1, "UIIT_STT_MIRELMALL_MIREL", Unit),
        new(DeviceGiftMirel, 2, "UIIT_CTL_MIREL_INQUIRY_GIFT_MIREL", Unit),
        new(DeviceGuildPoint, 3, "UIIT_STT_GUILD_POINT", "UIIT_STT_GUILD_POINT_GP"),
        new(0, BagRow, "UIIT_STT_MIRELMALL_INVENTORY_MOD", "UIIT_STT_MIRELMALL_INVENTORY_SPACE"),
        new(DevicePoint, 4, "UIIT_CTL_MIREL_INQUIRY_POINT", Points),
        new(DeviceHonorPoint, 5, "UIIT_STT_TC_HONOR_POINT", Points),
    ];

    public static int BitIndex(int device) => PackagePayment.BitIndex(device);
    public static int DeviceType(int bit) => PackagePayment.DeviceType(bit);

    /// <summary>The count that a package's cell shows.</summary>
    public static int CountOf(MallPackage? package) =>
        package is { IsBundle: false, First: { Data: not 0, Item: not { HidesCount: true } } first } ? first.Data : 1;

    /// <summary>The most in one purchase.</summary>
    public static int BuyMax(MallPackage? package) => package?.First is not { } first ? 0
        : !package.IsBundle && IsLooseStack(first) ? Math.Max(1, first.Item!.Item?.MaxStack ?? 1) : MostAtOnce;

    /// <summary>Sold by the piece: the count of the purchase is the size of the stack.</summary>
    public static bool IsLooseStack(MallPackageItem? item) => item is { Item.Type.IsEtc: true, Data: < 1 };

    /// <summary>The least room that the bag must have before one asks; the server knows better what a bundle needs.</summary>
    public static int SlotsNeeded(MallPackage? package, int count) =>
        package?.First is not { } first || count <= 0 ? 0 : !package.IsBundle && IsLooseStack(first) ? 1 : count;

    public static bool EnoughMirel(ulong mirel, ulong giftMirel, ulong points, MallPackage? package, int count) =>
        package != null && count > 0 && (UInt128)mirel + giftMirel + points >= (UInt128)package.Mirel * (uint)count;

    /// <summary>What the purchase box tells of a package.</summary>
    public static List<MallPaymentRow> PaymentRows(MallPackage? package) =>
        [.. rows.Where(row => row.Device == 0 || package?.HasDevice(row.Device) == true)];

    public static ulong RowValue(MallPackage? package, MallPaymentRow row, int count, ulong pointsUsed, int freeSlots)
    {
        if (row.RowType == BagRow)
            return (ulong)Math.Max(0, freeSlots);
        if (row.Device == DevicePoint)
            return pointsUsed;
        var cost = Cost(package?.CostOf(row.Device) ?? 0, count);
        return row.Device == DeviceMirel ? cost - Math.Min(cost, pointsUsed) : cost;
    }

    /// <summary>How many of the typed points a purchase takes.</summary>
    public static ulong PointsToUse(ulong typed, ulong balance, MallPackage? package, int count) =>
        Math.Min(Math.Min(typed, balance), Cost(package?.Mirel ?? 0, count));

    /// <summary>Where in the bag the server put what was bought.</summary>
    public static List<MallPlacement> Placements(MallPackage? package, IReadOnlyList<byte>? slots, int count)
    {
        List<MallPlacement> placed = [];
        if (package?.First is not { } first || slots == null || count <= 0)
            return placed;
        if (!package.IsBundle && IsLooseStack(first))
        {
            if (slots.Count > 0)
                placed.Add(new(slots[0], 0, (ushort)Math.Min(count, ushort.MaxValue)));
            return placed;
        }
        // All copies of the first item come first, then those of the next.
        for (var at = 0; at < slots.Count && at / count < package.Items.Count; at++)
        {
            var item = package.Items[at / count];
            var stack = item.Item?.Type.IsEtc == true ? Math.Clamp(item.Data, 0, ushort.MaxValue) : 1;
            if (stack > 0)
                placed.Add(new(slots[at], at / count, (ushort)stack));
        }
        return placed;
    }

    /// <summary>The large picture of a package, or of an item by its own icon's path.</summary>
    public static string? IconPath(MallPackage? package) => IconPath(package?.Icon);
    public static string? IconPath(string? icon) => string.IsNullOrEmpty(icon) ? null : @"icon64\" + icon.TrimStart('\\').ToLowerInvariant();

    public static string Number(ulong value) => value.ToString(CultureInfo.InvariantCulture);

    public static List<string> PriceLines(MallPackage? package, Func<string, string?>? text, Func<ulong, ulong>? goldTax) =>
        PackagePrice.Lines(package?.Payment, text, goldTax);

    public static List<TooltipLine> PriceTooltipLines(MallPackage? package, Func<string, string?>? text, Func<ulong, ulong>? goldTax) =>
        PackagePrice.TooltipLines(package?.Payment, text, goldTax);

    /// <summary>The text of a key, empty where there is none or asking for it fails.</summary>
    internal static string TextOf(Func<string, string?>? texts, string? key)
    {
        try
        {
            return string.IsNullOrEmpty(key) ? "" : texts?.Invoke(key) ?? "";
        }
        catch (Exception)
        {
            return "";
        }
    }

    static ulong Cost(ulong price, int count) => (ulong)UInt128.Min((UInt128)price * (uint)Math.Max(0, count), ulong.MaxValue);
}

/// <summary>A line of the purchase box.</summary>
/// <param name="Device">What one pays with, 0 for the bag's room.</param>
public readonly record struct MallPaymentRow(int Device, int RowType, string LabelKey, string UnitKey);

/// <summary>A bought item in the bag.</summary>
/// <param name="ItemIndex">Its place in the package.</param>
public readonly record struct MallPlacement(byte Slot, int ItemIndex, ushort Stack);
