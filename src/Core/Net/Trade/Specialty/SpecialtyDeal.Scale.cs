namespace ZyrMobile.Net;

// The scale of a load: one to five stars.
public sealed partial class SpecialtyDeal
{
    public const int ScaleConstant = 348, Steps = 5, FarmSteps = 3;

    const int FullLoad = 4;

    SpecialtyTables tables = SpecialtyTables.Empty;
    int level, rarity;
    long capacity;
    bool hasSlots;

    /// <summary>The scale from 0; −1 before a count was chosen.</summary>
    public int Grade { get; private set; } = -1;
    public int GradeCount { get; private init; }

    /// <summary>The scale of the count from 1, also past what the calculator offers; 0 when it can't be told.</summary>
    public int Scale
    {
        get
        {
            if (Divisor is not (> 0 and var divisor))
                return 0;
            var rating = (ulong)((ulong)Count * ScaleConstant / divisor / TransportFactor);
            if (rating == 0)
                return 0;
            for (var i = 0; i < tables.MaxTradeScale.Count - 1; i++)
                if (tables.MaxTradeScale[i] >= rating)
                    return i;
            return tables.MaxTradeScale.Count - 1;
        }
    }

    // Transports of better kinds carry more for the same scale.
    double TransportFactor => rarity switch { 1 => 1, 2 => 4 / 3.0, _ => 40 };

    ulong? Divisor => tables.TryLevelGold(level, out var gold) ? gold * 10UL / 8 : null;

    /// <summary>The most goods that still count as a scale, as far as the transport holds them; −1 when it can't be told.</summary>
    public long CountForScale(int grade)
    {
        if (!Buying || grade < 0 || grade >= GradeCount)
            return -1;
        if (grade == FullLoad)
            return capacity;
        if (Unit == 0 || Divisor is not { } divisor)
            return -1;
        var end = grade + 1 < tables.MaxTradeScale.Count ? tables.MaxTradeScale[grade + 1] + 1.0 : 1;
        var gold = Whole(TransportFactor * (end / ScaleConstant * Unit * divisor));
        var count = gold == 0 ? 0 : (long)Math.Min((gold - 1) / Unit, long.MaxValue);
        return hasSlots ? Math.Min(count, capacity) : count;
    }
}
