namespace ZyrMobile.Data;

/// <summary>Thieves and hunters that the server counts among the monsters look like players.</summary>
public static class PlayerLook
{
    const int Thief = 2, Hunter = 3, UsualWeapon = 2;

    public static bool Applies(TypeId t) => t is { Bionic: true, T1: 1, T2: 2, T3: 1, T4: Thief or Hunter };
    public static bool IsThief(TypeId t) => Applies(t) && t.T4 == Thief;

    /// <summary>-1 for people of neither race.</summary>
    public static int Race(int country) => country switch { 0 or 3 => ModelChange.RaceChina, 1 => ModelChange.RaceEurope, _ => -1 };

    /// <summary>Armour that goes with a weapon: 1 clothes, 2 light, 3 heavy; -1 for no such weapon.</summary>
    public static int ArmourFor(int weapon) => weapon switch
    {
        2 or 4 or 10 or 11 or 14 or 15 => 1,
        12 or 13 => 2,
        3 or 5 or 6 or 7 or 8 or 9 => 3,
        _ => -1,
    };

    public static int SuitDegree(int race, int level, Func<int, int>? random) => race == ModelChange.RaceEurope
        ? level switch { < 40 => 1, < 60 => 3, < 80 => 5, _ => 7 }
        : 2 + (random?.Invoke(2) ?? 0);

    public static string SuitCode(bool thief, int race, bool male, int degree) =>
        $"ITEM_{(race == ModelChange.RaceEurope ? "EU" : "CH")}_{(male ? "M" : "F")}_TRADE_{(thief ? "THIEF" : "HUNTER")}_{degree:00}";

    /// <summary>How a monster looks; null for those that look like monsters.</summary>
    /// <param name="appearance">Chooses among the bodies of its race.</param>
    public static Look? Build(RefObject? monster, byte appearance, Func<int, IReadOnlyList<uint>?>? raceModels, Func<uint, RefObject?>? characters,
        Func<uint, SkillInfo?>? skills, Func<string, RefObject?>? itemByCode, Func<int, int>? random, bool helmHa)
    {
        if (monster == null || !Applies(monster.Type) || raceModels == null || characters == null)
            return null;
        var race = Race(monster.Country);
        if (race < 0 || raceModels(race) is not { Count: > 0 } bodies || characters(bodies[appearance % bodies.Count]) is not { } body)
            return null;
        var weapon = monster.DefaultSkills is [not 0 and var first, ..] && skills?.Invoke(first) is { } skill ? skill.CastWeapon1 : UsualWeapon;
        var thief = IsThief(monster.Type);
        var armour = thief ? -1 : ArmourFor(weapon);
        var male = body.Gender != 0;
        return new(race, body.Id, weapon, armour,
            ModelChange.IllusionDress(race, male, monster.Level, armour, weapon, helmHa, itemByCode),
            itemByCode?.Invoke(SuitCode(thief, race, male, SuitDegree(race, monster.Level, random)))?.Id ?? 0);
    }

    /// <param name="Dress">Item ids.</param>
    /// <param name="Suit">Item id of what is worn over it, 0 for none.</param>
    public sealed record Look(int Race, uint BodyRef, int Weapon, int Armour, IReadOnlyList<uint> Dress, uint Suit);
}
