namespace ZyrMobile.Data;

/// <summary>What the player's things and state mean to the guide.</summary>
public static class EventGuideTriggers
{
    public const uint ItemNone = 0, ItemEquipment = 1, ItemVehicle = 2, ItemCart = 3;
    public const uint StateNone = 0, StateVuveFull = 1, StateHpLow = 2, StateAbnormal = 3, StateSkillPoints = 4;
    public const byte VuveFull = 5;
    public const double HpLowRatio = 0.99;
    public const int MaxLevels = 64, MaxStates = 4;

    public static bool IsSummonScroll(TypeId type) => type is { IsEtc: true, T3: 3, T4: 2 };
    public static bool IsVehicle(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 1 };
    public static bool IsCart(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 2 };

    /// <param name="summoned">What a scroll calls.</param>
    public static uint ItemCondition(TypeId item, TypeId? summoned) =>
        item.IsEquipment ? ItemEquipment
        : !IsSummonScroll(item) || summoned is not { } called ? ItemNone
        : IsVehicle(called) ? ItemVehicle
        : IsCart(called) ? ItemCart : ItemNone;

    /// <summary>The creature that a scroll calls: some have one for each range of levels.</summary>
    /// <param name="levels">Its levels, each with a comma after it; the best that the player has reached counts.</param>
    public static string? SummonedCode(string? name, string? levels, byte myLevel, Func<string, bool>? exists)
    {
        if (string.IsNullOrEmpty(name) || exists == null)
            return null;
        if (string.IsNullOrEmpty(levels))
            return exists(name) ? name : null;
        string? found = null;
        var rest = levels.AsSpan();
        for (var i = 0; i < MaxLevels && rest.IndexOf(',') is > 0 and var comma; i++)
        {
            var level = Net.ItemPointsChat.Atoi(rest[..comma]);
            rest = rest[(comma + 1)..];
            if ((found == null || (byte)level <= myLevel) && $"{name}_{level}" is var code && exists(code))
                found = code;
        }
        return found;
    }

    public static bool SkillPointsRose(uint before, uint after) => after > before;

    /// <summary>All that holds of the player now, the most important first.</summary>
    /// <param name="condition">Not 0: exactly this has happened.</param>
    /// <returns>How many of <paramref name="into"/> were filled.</returns>
    public static int StateCandidates(uint condition, bool havePlayer, byte vuveCount, uint skillPoints, uint hp, uint maxHp, bool abnormal, Span<uint> into)
    {
        var count = 0;
        if (condition == StateNone && havePlayer)
        {
            if (vuveCount == VuveFull)
                into[count++] = StateVuveFull;
            if (skillPoints != 0)
                into[count++] = StateSkillPoints;
            if (maxHp != 0 && Math.Min(hp, maxHp) / (double)maxHp <= HpLowRatio)
                into[count++] = StateHpLow;
            if (abnormal)
                into[count++] = StateAbnormal;
        }
        if (count == 0)
            into[count++] = condition;
        return count;
    }
}
