using System.Runtime.CompilerServices;

namespace ZyrMobile.Data;

/// <summary>Dresses somebody as a chance player of either race.</summary>
static partial class ModelChange
{
    public const int RaceChina = 0, RaceEurope = 1;

    const int TopDegree = 14, LevelsWithoutOwn = 140;

    // The level from which on each degree is worn, from the second.
    static readonly int[] DegreeLevels = [8, 16, 24, 32, 42, 52, 64, 76, 90, 104, 120, 141, 164];
    static readonly string[] ArmourWords = ["", "CLOTHES", "LIGHT", "HEAVY"];
    static readonly int[] IllusionArmours = [3, 2, 1];
    static readonly int[] ChinaWeapons = [3, 2, 5, 4, 6], EuropeWeapons = [7, 8, 9, 15, 11, 12, 13, 14, 10];

    static readonly ConditionalWeakTable<RefObjectTable, Dictionary<string, RefObject>> CodeIndexes = [];

    /// <summary>Another kind of helmet; once drawn it stays for the run.</summary>
    public static bool HelmHa { get; private set; }

    /// <param name="draw">0 or 1, drawn for each look.</param>
    public static bool DrawHelmHa(int draw) => HelmHa |= draw == 1;

    /// <summary>Bodies that players of a race may have.</summary>
    public static List<uint> RaceModels(IEnumerable<uint>? usableIds, Func<uint, RefObject?> characters, int race) =>
        [.. (usableIds ?? []).Where(id => characters(id) is { Type.Bionic: true } body && body.Country == race)];

    public static int Degree(int level) => Array.FindIndex(DegreeLevels, from => level < from) is >= 0 and var degree ? degree + 1 : TopDegree;

    public static string? WeaponWord(int kind) => kind switch
    {
        2 or 7 => "SWORD", 3 => "BLADE", 4 => "SPEAR", 5 => "TBLADE", 6 => "BOW", 8 => "TSWORD", 9 => "AXE", 10 => "DARKSTAFF",
        11 => "TSTAFF", 12 => "CROSSBOW", 13 => "DAGGER", 14 => "HARP", 15 => "STAFF", _ => null,
    };

    public static bool TakesShield(int weapon) => weapon is 2 or 3 or 7 or 15;

    public static IReadOnlyList<string> ArmourParts(bool helmHa) => [helmHa ? "HA" : "CA", "SA", "BA", "LA", "AA", "FA"];

    /// <summary>Weapon, armour and shield, each of the best degree up to the level's that exists.</summary>
    /// <param name="armour">1 to 3, anything else for none.</param>
    public static List<uint> IllusionDress(int race, bool male, int level, int armour, int weapon, bool helmHa, Func<string, RefObject?>? byCode)
    {
        var items = new List<uint>();
        if (byCode == null)
            return items;
        var people = race == RaceEurope ? "EU" : "CH";
        if (WeaponWord(weapon) is { } word)
            Put(word, "");
        if (armour is >= 1 and <= 3)
            foreach (var part in ArmourParts(helmHa))
                Put($"{(male ? "M" : "W")}_{ArmourWords[armour]}", part + "_");
        if (TakesShield(weapon))
            Put("SHIELD", "");
        return items;

        void Put(string kind, string part)
        {
            for (var degree = Degree(level); degree > 0; degree--)
                if (byCode($"ITEM_{people}_{kind}_{degree:00}_{part}A") is { Type.IsEquipment: true } item)
                {
                    items.Add(item.Id);
                    return;
                }
        }
    }

    /// <summary>Draws a body, its clothes and its weapon; null when the race drawn has no bodies.</summary>
    /// <param name="random">Gives a number from 0 to below its argument.</param>
    public static Illusion? DrawIllusion(Func<int, int>? random, Func<int, IReadOnlyList<uint>?>? raceModels, int mschLevel)
    {
        if (random == null || raceModels == null)
            return null;
        var race = random(int.MaxValue) % 2 == 0 ? RaceEurope : RaceChina;
        if (raceModels(race) is not { Count: > 0 } bodies)
            return null;
        var weapons = race == RaceChina ? ChinaWeapons : EuropeWeapons;
        return new(race, bodies[random(bodies.Count)], IllusionArmours[random(IllusionArmours.Length)], weapons[random(weapons.Length)],
            random((mschLevel & 0xFF) is > 0 and var level ? level : LevelsWithoutOwn));
    }

    /// <summary>The first item of a code.</summary>
    public static RefObject? ItemByCode(RefObjectTable? items, string? code) => items == null || string.IsNullOrEmpty(code)
        ? null
        : CodeIndexes.GetValue(items, static table => RefObjectTable.IndexByCode(table.All, StringComparer.Ordinal)).GetValueOrDefault(code);

    /// <param name="Armour">1 to 3.</param>
    /// <param name="Weapon">Fourth level of its type.</param>
    public sealed record Illusion(int Race, uint RefObjId, int Armour, int Weapon, int Level);
}
