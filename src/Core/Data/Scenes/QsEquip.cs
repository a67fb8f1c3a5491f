/*
 * Builds the item codes that a scene's actor wears, from a race number, a level and kinds of
 * weapon and armour. ItemCodes leads: it turns the level into a degree, settles the weapon kind,
 * then gathers weapon, shield and armour in that order. A race without a code or a kind without a
 * weapon name ends it with an empty list. The caller owns the helmet flag and hands it on from one
 * actor to the next.
 */
using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>Dresses the people of a scene as somebody of a level would be.</summary>
public static class QsEquip
{
    /// <summary>
    /// Kinds are indexes into WeaponNames: 2 to 6 belong to CH, 7 to 15 to EU. Change these bounds
    /// together with that table.
    /// </summary>
    const int FirstEast = 2, EastKinds = 5, FirstWest = 7, WestKinds = 9;

    static readonly string?[] WeaponNames =
        [null, null, "SWORD", "BLADE", "SPEAR", "TBLADE", "BOW", "SWORD", "TSWORD", "AXE", "DARKSTAFF", "TSTAFF", "CROSSBOW", "DAGGER", "HARP", "STAFF"];
    static readonly string?[] ArmourNames = [null, "CLOTHES", "LIGHT", "HEAVY"];
    static readonly string[] Pieces = ["CA", "SA", "BA", "LA", "AA", "FA"];

    public static string? Race(int race) => race switch { 0 or 3 => "CH", 1 => "EU", _ => null };

    /// <summary>From 1 to 14.</summary>
    public static int Degree(int level) => ModelChange.Degree(level);

    /// <summary>A weapon of another race is replaced by any of the own.</summary>
    /// <param name="rand">Gives a whole number from the first up to below the second.</param>
    public static int WeaponKind(int race, int weaponType, Func<int, int, int>? rand) => Race(race) switch
    {
        "CH" => weaponType is >= FirstEast and < FirstWest ? weaponType : FirstEast + Rand(rand) % EastKinds,
        "EU" => weaponType is >= FirstWest and < FirstWest + WestKinds ? weaponType : FirstWest + Rand(rand) % WestKinds,
        _ => 0,
    };

    /// <summary>
    /// Kind 3 of CH at degree 5, rare, gives ITEM_CH_BLADE_05_A_RARE.
    /// </summary>
    public static string? Weapon(string? race, int kind, int degree, bool rare) =>
        race != null && kind >= FirstEast && kind < WeaponNames.Length ? $"ITEM_{race}_{WeaponNames[kind]}_{Two(degree)}_A{Rare(rare)}" : null;

    public static string? Shield(string? race, int kind, int degree, bool rare) =>
        race != null && kind is 2 or 3 or 7 or 15 ? $"ITEM_{race}_SHIELD_{Two(degree)}_A{Rare(rare)}" : null;

    /// <param name="helmet">Set, never cleared: once somebody in a scene wears a helmet, those dressed after him do.</param>
    public static List<string> Armour(string? race, bool male, int degree, int armourKind, Func<int, int, int>? rand, ref bool helmet)
    {
        // A negative kind leaves before the draw, so it neither uses up a random number nor
        // touches the helmet.
        if (armourKind < 0)
            return [];
        // Drawn before the kind is checked, so even kind 0, which yields no armour, can set the
        // helmet for those after.
        helmet |= Rand(rand) % 2 == 1;
        if (race == null || armourKind < 1 || armourKind >= ArmourNames.Length)
            return [];
        var head = helmet ? "HA" : Pieces[0];
        // Only the first piece changes with the helmet: ITEM_EU_W_LIGHT_03_HA_A instead of
        // ITEM_EU_W_LIGHT_03_CA_A.
        return [.. Pieces.Select((piece, i) => $"ITEM_{race}_{(male ? "M" : "W")}_{ArmourNames[armourKind]}_{Two(degree)}_{(i == 0 ? head : piece)}_A")];
    }

    public static List<string> ItemCodes(int race, bool male, QsObjectEquipSetIndex? v, Func<int, int, int>? rand, ref bool helmet)
    {
        if (v == null || Race(race) is not { } code)
            return [];
        var (degree, kind) = (Degree(v.Level), WeaponKind(race, v.WeaponType, rand));
        if (Weapon(code, kind, degree, v.Rare) is not { } weapon)
            return [];
        List<string> items = [weapon];
        if (Shield(code, kind, degree, v.Rare) is { } shield)
            items.Add(shield);
        items.AddRange(Armour(code, male, degree, v.ArmourKind, rand, ref helmet));
        return items;
    }

    public static string Two(int n) => n.ToString("00", CultureInfo.InvariantCulture);
    /// <summary>
    /// The upper bound is exclusive, hence the + 1. Without a source it is 0, which picks the first
    /// weapon kind of the race and adds no helmet.
    /// </summary>
    public static int Rand(Func<int, int, int>? rand) => rand == null ? 0 : rand(0, QuestScript.RandMax + 1) & QuestScript.RandMax;

    static string Rare(bool rare) => rare ? "_RARE" : "";
}
