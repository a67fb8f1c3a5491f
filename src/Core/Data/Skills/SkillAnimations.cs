/*
 * Turns motion names from the cells of the skill file into numbers, and a weapon's type into the
 * name of a motion group. Names fills the lookup table once, during static initialization, and
 * after that it is only read. SkillEffects.Reader calls ParseList for six columns of an animation
 * row, and ParseList looks up each part with TryType. WeaponGroup works without the table and
 * gives null for a type that has no group.
 */
using System.Collections.Frozen;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Names of motions, and of the groups in which models keep them.</summary>
public static class SkillAnimations
{
    public const string DefaultGroup = "default", CartGroup = "cart";

    /// <summary>
    /// Lookup ignores letter case and takes a span, so no string is made for it. Building throws if
    /// Names yields a name twice.
    /// </summary>
    static readonly FrozenDictionary<string, uint>.AlternateLookup<ReadOnlySpan<char>> Types =
        Names().ToFrozenDictionary(static each => each.Name, static each => each.Type, StringComparer.OrdinalIgnoreCase)
            .GetAlternateLookup<ReadOnlySpan<char>>();

    /// <summary>
    /// An unknown name leaves the type at 0, which is also the number of ANI_STAND, so go by the
    /// result.
    /// </summary>
    public static bool TryType(ReadOnlySpan<char> name, out uint type) => Types.TryGetValue(name, out type);

    /// <summary>The known motions of a comma-separated list, as many as count.</summary>
    public static uint[] ParseList(ReadOnlySpan<char> cell)
    {
        Span<uint> types = stackalloc uint[SkillEffects.MaxMotionsPerColumn];
        var count = 0;
        // Unknown names take no place: if the second of three is unknown, two numbers come back. A
        // longer list is cut when the buffer is full.
        for (var parts = new CellParts(cell); !parts.Ended && count < types.Length;)
            if (TryType(parts.Next(), out var type))
                types[count++] = type;
        return types[..count].ToArray();
    }

    /// <summary>The motions that a weapon asks for.</summary>
    /// <param name="weapon">The fourth level of its type.</param>
    public static string? WeaponGroup(int weapon, bool european) => weapon switch
    {
        2 or 3 => "sword",
        4 or 5 => "spear",
        6 or 12 => "bow",
        7 => "onehand_sword",
        8 => "twohand_sword",
        9 => "dual_axe",
        10 or 15 => "onehand_staff",
        11 => "twohand_staff",
        13 => "dagger",
        14 => "harf",
        16 => european ? "onehand_sword" : "sword",
        _ => null,
    };

    static IEnumerable<(string Name, uint Type)> Names()
    {
        (string Name, uint Type)[] named =
        [
            ("STAND", 0), ("WALK", 1), ("ATTACK1", 2), ("DAMAGE1", 3), ("DIE1", 4), ("ATTACK2", 5), ("ATTREADY", 6), ("RUN", 7),
            ("DAMAGE2", 9), ("CLICK", 10), ("CB_YEONHWAN", 11), ("CB_2", 12), ("SIT_DOWN", 13), ("SIT", 14), ("STAND_UP", 15),
            ("ATTACK3", 16), ("ATTACK4", 17), ("DIE2", 18), ("MG_SSELF", 19), ("MG_SOTHER", 20), ("ET_BYE", 21), ("DEFENCE", 22),
            ("WALK_BACK", 23), ("TURN_L", 24), ("TURN_R", 25), ("DIE1_RM", 36), ("DIE2_RM", 37), ("PICK", 38), ("REVOLUTION", 39),
            ("DOWN", 62), ("DOWN_RM", 63), ("DOWN_DAMAGE", 64), ("DOWN_UP", 65), ("DOWN_DIE", 66), ("HELP", 67), ("FIND", 78),
            ("STUN", 79), ("VENDOR01", 80), ("REVIVAL", 121), ("ATTACK5", 183), ("ATTACK6", 184), ("ATTACK7", 185), ("ATTACK8", 186),
            ("HAMMER", 187), ("HANDLOOF", 188), ("TROW", 189), ("ATTACK9", 190), ("SHOT", 191),
        ];
        foreach (var (name, type) in named)
            yield return ("ANI_" + name, type);
        yield return ("before", 1000);
        yield return ("after", 1001);

        // The offset is added to the number in the name: ANI_SKILL_11 gives 11 + 57 = 68, and
        // ANI_READY01, padded to two digits, 1 + 39 = 40.
        foreach (var (name, first, last, offset) in new[]
        {
            ("ANI_ATTACK{0}", 10u, 16u, 182u),
            ("ANI_SKILL_{0}", 1u, 10u, 25u), ("ANI_SKILL_{0}", 11u, 20u, 57u), ("ANI_SKILL_{0}", 21u, 40u, 80u), ("ANI_SKILL_{0}", 41u, 100u, 82u),
            ("ANI_READY{0:00}", 1u, 5u, 39u), ("ANI_WAIT{0:00}", 1u, 5u, 90u), ("ANI_EMOTION{0:00}", 1u, 10u, 49u),
        })
            for (var number = first; number <= last; number++)
                yield return (string.Format(System.Globalization.CultureInfo.InvariantCulture, name, number), number + offset);
    }
}
