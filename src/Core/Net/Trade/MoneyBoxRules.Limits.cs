using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The amount that the box shows at first, and the most gold that can be typed at once.
public static partial class MoneyBoxRules
{
    /// <summary>Gold that is thrown on the ground at once, and put into a storage or taken out.</summary>
    public const ulong DropMost = 100_000_000, MoveMost = 1_000_000_000;

    public const ulong StallPriceMost = Stall.MaxPrice, StallBuyPriceMost = uint.MaxValue;

    /// <summary>The server may allow more than usual.</summary>
    public static ulong ExchangeMost { get; private set; } = ExchangeProtocol.MaxGold;
    public static ulong StallMost { get; private set; } = Stall.MaxPrice;

    /// <summary>What the box shows at first.</summary>
    public static ulong FirstAmount(MoneyBoxKind kind) => kind == MoneyBoxKind.Exchange ? 1UL : 0;

    public static ulong MostAmount(MoneyBoxKind kind, ulong held) => Math.Min(held, kind switch
    {
        MoneyBoxKind.Drop => DropMost,
        MoneyBoxKind.Exchange => ExchangeMost,
        _ => MoveMost,
    });

    /// <summary>Takes the server's own limits; null restores the usual ones.</summary>
    public static void ApplyBrenx(ClientSettings? settings)
    {
        ExchangeMost = BrenxSwitches.IsOne(settings, BrenxSwitches.ExchangeGoldRow) ? (ulong)BrenxSwitches.ExchangeGoldBrenx : ExchangeProtocol.MaxGold;
        StallMost = BrenxSwitches.IsOne(settings, BrenxSwitches.StallGoldRow) ? (ulong)BrenxSwitches.StallGoldBrenx : Stall.MaxPrice;
    }
}
