using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What can be bought at NPCs, and how many at once. Further parts have selling, repairing, taxes and prices.</summary>
public static partial class StoreRules
{
    /// <summary>The most of what doesn't stack that is bought at once.</summary>
    public const int BuyLimit = 5;

    /// <summary>How many the question begins with; for a sale it begins with all that can go.</summary>
    public const int FirstToBuy = 1;

    const int PaidWithTokens = 0b111_1100_0000;

    public static bool IsEquipment(RefObject? row) => row is { Type.IsEquipment: true };

    public static int BuyMax(ShopGood? good) => good?.Item is not { } item ? 0 : EachTakesASlot(good) ? BuyLimit : MaxStack(item);

    public static int BuySlotsNeeded(ShopGood? good, int count) => good?.Item is null || count < 1 ? 0 : EachTakesASlot(good) ? count : 1;

    public static byte BuyOp(ShopGood? good) =>
        ((good?.PaymentMask ?? 0) & PaidWithTokens) != 0 ? InventoryProtocol.OpBuyWithTokens : InventoryProtocol.OpBuy;

    /// <summary>A product that stays at the largest number where it would pass it.</summary>
    public static ulong Times(long count, ulong unit) =>
        count < 1 ? 0 : Math.BigMul((ulong)count, unit, out var low) == 0 ? low : ulong.MaxValue;

    public static int MaxStack(RefObject item) => Math.Max(item.Item?.MaxStack ?? 1, 1);

    static bool EachTakesASlot(ShopGood good) => good.HoldsSeveral || good.Data != 0 || good.Item is not { Type.IsEtc: true };
}
