using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What an NPC says and offers.</summary>
public static partial class NpcTalk
{
    /// <summary>A new selection ends the open talk, unless it is a pet or vehicle.</summary>
    public static bool SelectHidesDialog(TypeId type) => type is not { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 3 or 4 };

    /// <summary>A price with what a fortress adds to purchases and takes off sales.</summary>
    /// <param name="rate">Percent; a negative one does the reverse.</param>
    public static ulong TaxedPrice(ulong price, short rate, bool buying)
    {
        if (price == 0 || rate == 0)
            return price;
        var tax = Math.Abs(rate / 100.0 * price) is var amount && amount < ulong.MaxValue ? (ulong)amount : ulong.MaxValue;
        if (buying == rate > 0)
            return price > ulong.MaxValue - tax ? ulong.MaxValue : price + tax;
        return price > tax ? price - tax : 0;
    }
}
