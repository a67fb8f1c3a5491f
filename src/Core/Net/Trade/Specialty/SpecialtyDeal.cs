using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What trade goods cost and bring, while the player chooses how many.</summary>
public sealed partial class SpecialtyDeal
{
    public const ulong EditMax = 999_999_999_999_999_999;

    /// <summary>What the calculator begins with for goods that come in packages.</summary>
    public const int DefaultBuyCount = 5;

    /// <summary>What stolen goods bring of their price.</summary>
    const double StolenShare = 0.75;

    /// <summary>How much more they bring with each further member of the party, in the server's single precision.</summary>
    const double MemberBonus = 0.05f;

    /// <summary>How many share what stolen goods bring; null for a sale of the player's own.</summary>
    int? sharers;

    public bool Buying { get; private init; }
    public int Count { get; private set; }
    public ulong MaxCount { get; private init; }

    /// <summary>What one costs.</summary>
    public ulong Unit { get; private init; }

    /// <summary>What one fetches.</summary>
    public ulong SellUnit { get; private init; }
    public bool StolenGoodsNpc { get; private init; }

    // As the calculator shows them.
    public string BuySum { get; private set; } = "";
    public string ProfitSum { get; private set; } = "";
    public string SellSum { get; private set; } = "";

    /// <param name="gold">What the player has.</param>
    /// <param name="maxLevel">The highest level that the character had.</param>
    /// <param name="rarity">Of the transport.</param>
    /// <param name="slots">Of the transport.</param>
    /// <param name="maxStack">Of the good.</param>
    public static SpecialtyDeal ForBuy(ulong unit, int count, ulong gold, bool farm, SpecialtyTables? tables, int maxLevel, int rarity, int slots, int maxStack)
    {
        var deal = new SpecialtyDeal
        {
            Buying = true,
            Unit = unit,
            Count = Math.Max(0, count),
            MaxCount = unit == 0 ? EditMax : Math.Min(EditMax, gold / unit),
            GradeCount = farm ? FarmSteps : Steps,
            tables = tables ?? SpecialtyTables.Empty,
            level = maxLevel,
            rarity = rarity,
            capacity = (long)Math.Max(0, slots) * Math.Max(0, maxStack),
            hasSlots = slots > 0,
        };
        deal.BuySum = GoldText.Format(StoreRules.Times(deal.Count, unit));
        return deal;
    }

    /// <param name="stolenLock">The NPC buys stolen goods: the player's party shares what they bring.</param>
    public static SpecialtyDeal ForSell(int stack, int maxStack, ulong basePrice, ulong sellUnit, bool stolenLock, int partyMembers, bool stolenGoodsNpc)
    {
        var deal = new SpecialtyDeal
        {
            Count = Math.Max(0, stack),
            MaxCount = (ulong)Math.Max(0, Math.Min(stack, maxStack)),
            Unit = basePrice,
            SellUnit = stolenLock ? StolenUnit(basePrice) : sellUnit,
            StolenGoodsNpc = stolenGoodsNpc,
            sharers = stolenLock ? partyMembers : null,
        };
        deal.WriteSale();
        return deal;
    }

    public void SetCount(long count)
    {
        if (count < 0)
            return;
        Count = (int)Math.Min((ulong)count, Math.Min(MaxCount, int.MaxValue));
        if (Buying)
            (BuySum, Grade) = (GoldText.Format(StoreRules.Times(Count, Unit)), Math.Min(Math.Max(1, Scale), GradeCount) - 1);
        else
            WriteSale();
    }

    /// <summary>What one fetches: the market's price for a trade good that it knows.</summary>
    public static ulong SellUnitOf(RefObject? item, ulong listPrice, SpecialtyMarket? market) =>
        item != null && SpecialtyTrade.IsTradeGood(item.Type) && market?.TryGet(item.Id, out var price) == true ? price : listPrice;

    public static ulong StolenUnit(ulong price) => Whole(price * StolenShare);

    /// <summary>The player's part of what stolen goods bring. Each further member of the party adds to it.</summary>
    public static ulong StolenSum(ulong price, int count, int partyMembers)
    {
        var whole = Whole(price * StolenShare * Math.Max(0, count));
        return partyMembers < 1 ? whole : Whole(((partyMembers - 1) * MemberBonus + 1) * whole / partyMembers);
    }

    /// <summary>How many the next request asks for; 0 when all are done.</summary>
    /// <param name="perBatch">The most at once; below 1 for no limit.</param>
    public static int NextBatch(int requested, int done, int perBatch)
    {
        var left = Math.Max(0, requested - done);
        return perBatch < 1 ? left : Math.Min(left, perBatch);
    }

    void WriteSale()
    {
        var total = sharers is { } members ? StolenSum(Unit, Count, members) : StoreRules.Times(Count, SellUnit);
        SellSum = GoldText.Format(total);
        if (StolenGoodsNpc)
        {
            (BuySum, ProfitSum) = ("0", SellSum);
            return;
        }
        var cost = StoreRules.Times(Count, Unit);
        BuySum = GoldText.Format(cost);
        var profit = (Int128)total - cost;
        ProfitSum = GoldText.Format((long)Int128.Clamp(profit, long.MinValue, long.MaxValue));
    }

    static ulong Whole(double value) => !(value > 0) ? 0 : value >= ulong.MaxValue ? ulong.MaxValue : (ulong)value;
}
