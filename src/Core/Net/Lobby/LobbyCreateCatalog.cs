using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The bodies and first things among which a new character of one race can choose.</summary>
public sealed class LobbyCreateCatalog
{
    /// <summary>Indexes into the lists below.</summary>
    public const int Female = 0, Male = 1;
    public const int RaceChina = 0, RaceEurope = 1;
    public const int MaxIds = 4096;

    const string FemaleMark = "_WOMAN_";
    const int Weapon = 6, Shield = 4, Either = 2;
    // Sets of armour, as the table orders them.
    const int Heavy = 1, Light = 2, Robe = 3;

    LobbyCreateCatalog(int race) => Race = race;

    public int Race { get; }
    public List<uint>[] Models { get; } = [[], []];
    public List<uint>[] Chests { get; } = [[], []];
    public List<uint>[] Legs { get; } = [[], []];
    public List<uint>[] Boots { get; } = [[], []];
    public List<uint>[] Weapons { get; } = [[], []];
    public List<uint>[] Shields { get; } = [[], []];

    /// <summary>Reads the ids of everything that new characters may be, wear and hold.</summary>
    public static List<uint> ParseUsableIds(IEnumerable<string?>? lines)
    {
        var ids = new List<uint>();
        foreach (var line in lines ?? [])
        {
            if (ids.Count >= MaxIds)
                break;
            if (string.IsNullOrEmpty(line) || line.StartsWith("//"))
                continue;
            if (line.Split('\t') is [var inService, var id, ..] && inService.Trim() == "1"
                && uint.TryParse(id.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var value))
                ids.Add(value);
        }
        return ids;
    }

    /// <param name="lookup">Gives the object of an id.</param>
    public static LobbyCreateCatalog Build(IEnumerable<uint>? usableIds, Func<uint, RefObject?>? lookup, int race)
    {
        var catalog = new LobbyCreateCatalog(race);
        if (usableIds == null || lookup == null)
            return catalog;
        foreach (var id in usableIds)
            if (Find(id) is { } row && row.Country == race && catalog.ListOf(row.Type) is { } list)
            {
                var gender = row.Type.Bionic ? (IsFemaleCode(row.CodeName) ? Female : Male) : row.Item?.Gender ?? Either;
                if (gender != Male)
                    list[Female].Add(id);
                if (gender != Female)
                    list[Male].Add(id);
            }
        return catalog;

        RefObject? Find(uint id)
        {
            try
            {
                return lookup(id);
            }
            catch (Exception)
            {
                return null; // One bad row doesn't take the others away.
            }
        }
    }

    public static bool IsFemaleCode(string? codeName) => codeName?.Contains(FemaleMark, StringComparison.OrdinalIgnoreCase) ?? false;

    /// <param name="t3">Third type level of an item.</param>
    public static bool IsArmourKind(int t3) => t3 is 1 or 2 or 3 or 9 or 10 or 11;

    /// <param name="index">From 1.</param>
    /// <returns>0 when there is none.</returns>
    public static uint Pick(IReadOnlyList<uint>? list, int index) => index >= 1 && index <= list?.Count ? list[index - 1] : 0;

    /// <summary>How many sets of armour go with a European weapon.</summary>
    /// <param name="weaponT4">The weapon's fourth type level, 0 for none.</param>
    public static int EuropeProtectorMax(int weaponT4) => weaponT4 switch
    {
        7 or 8 or 9 or 15 => 2,
        >= 10 and <= 14 => 1,
        _ => 0,
    };

    /// <returns>Which set a European's choice is: 1 heavy, 2 light, 3 robe, 0 none.</returns>
    public static int EuropeArmourSet(int weaponT4, int sliderValue) => (weaponT4, sliderValue) switch
    {
        (7 or 8 or 9, 1) => Heavy,
        (7 or 8 or 9, 2) => Light,
        (10 or 11 or 14, 1) => Robe,
        (12 or 13 or 15, 1) => Light,
        (15, 2) => Robe,
        _ => 0,
    };

    List<uint>[]? ListOf(TypeId type)
    {
        if (type.Bionic)
            return type.T1 == 1 ? Models : null;
        if (!type.IsEquipment)
            return null;
        return (type.T3, type.T4) switch
        {
            (Weapon, _) => Weapons,
            (Shield, 1 or 2) => Shields,
            var (t3, t4) when IsArmourKind(t3) => t4 switch
            {
                3 => Chests,
                4 => Legs,
                6 => Boots,
                _ => null,
            },
            _ => null,
        };
    }
}
