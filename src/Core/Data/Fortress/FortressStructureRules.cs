namespace ZyrMobile.Data;

/// <summary>What can be done with a structure of a fortress, and what that costs.</summary>
public static class FortressStructureRules
{
    public const string StatusNormal = "UIIT_STT_FORT_BATTLEAIDE_STRUCTSTATUS_01", StatusRepair = "UIIT_STT_FORT_BATTLEAIDE_STRUCTSTATUS_02",
        StatusDestroyed = "UIIT_STT_FORT_BATTLEAIDE_STRUCTSTATUS_03", MaxKey = "UIIT_STT_FORT_BATTLEAIDE_UPGRADE_MAX", RankKey = "UIIT_STT_RANK";

    const double MostForPoint = 1e18;

    /// <summary>A structure of such a fourth type level.</summary>
    public static bool Family(TypeId type, int fourth) => type is { Bionic: true, T1: 1, T2: 2, T3: 5 } && type.T4 == fourth;

    public static bool IsTower(TypeId type) => Family(type, 2);
    public static bool IsDefensivePosition(TypeId type) => Family(type, 4);
    public static bool IsHeadquarters(TypeId type) => Family(type, 5);

    /// <summary>Gold for all the strength that it lacks.</summary>
    /// <param name="repair">Price of its whole strength.</param>
    /// <param name="revive">What ruins cost beside that.</param>
    public static long RepairCost(uint maxHp, uint hp, uint repair, uint revive)
    {
        var missing = (long)maxHp - Math.Max(hp, 1);
        if (missing <= 0)
            return 0;
        // A point costs at least one gold.
        return (long)(Math.Clamp((double)repair / maxHp, 1, MostForPoint / missing) * missing) + (hp == 0 ? revive : 0);
    }

    /// <summary>The text of its condition; null for something that was never built.</summary>
    public static string? StatusKey(uint hp, uint maxHp, byte level, uint defense) =>
        hp > 0 && hp == maxHp ? StatusNormal : level == 0 || defense == 0 ? null : hp == 0 ? StatusDestroyed : StatusRepair;

    /// <summary>What can be asked for a structure that is chosen.</summary>
    /// <param name="isPosition">It has to be built before anything else.</param>
    /// <param name="next">What it would become; 0 for nothing better.</param>
    public static (bool Build, bool Repair, bool Upgrade) Buttons(bool isPosition, byte level, uint hp, uint maxHp, uint next)
    {
        var stands = !isPosition || level != 0;
        return (!stands, stands && hp != maxHp, stands && hp == maxHp && next != 0);
    }
}
