namespace ZyrMobile.Data;

/// <summary>Icons and heights of names over heads.</summary>
public static class NameplateRules
{
    /// <summary>Above the head, on foot and on a mount.</summary>
    const float Gap = 2, RidingGap = 7;

    /// <param name="jobState">1 trader, 2 thief, 3 hunter.</param>
    public static string? JobIcon(byte jobState) => jobState switch
    {
        1 => @"interface\ifcommon\com_job_merchant.ddj",
        2 => @"interface\ifcommon\com_job_thief.ddj",
        3 => @"interface\ifcommon\com_job_hunter.ddj",
        _ => null,
    };

    /// <param name="effectSize">Size of the character as the table of effects has it.</param>
    public static float NameHeight(float effectSize, int scalePercent, bool riding = false) =>
        (riding ? RidingGap : Gap) + effectSize * 10 * Math.Max(0, scalePercent) / 100;

    public static float SpawnNameHeight(float effectSize, SpawnKind kind, int scalePercent, byte rarity) => NameHeight(
        kind == SpawnKind.Monster ? effectSize * MonsterRarity.ModelScale(rarity) : effectSize, kind == SpawnKind.Npc ? 100 : scalePercent);
}

/// <summary>Whom the pointer can mark.</summary>
public static class PointerHover
{
    public static bool Hovers(SpawnKind kind, bool dead, bool structureBroken) =>
        !dead && (kind < SpawnKind.Structure || kind == SpawnKind.Structure && !structureBroken);
}
