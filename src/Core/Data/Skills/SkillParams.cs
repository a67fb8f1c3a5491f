namespace ZyrMobile.Data;

/// <summary>
/// Reads a skill's parameter list: codes of one to four letters packed into a number, each followed by
/// its values. Value n of a parameter stands n places after its code.
/// </summary>
public static partial class SkillParams
{
    /// <summary>Parameters that a skill row holds at most.</summary>
    public const int Most = 50;

    // Flags of the attack parameter.
    public const int PhysicalAttack = 4, MagicalAttack = 8;

    static readonly int
        AttackCode = Code("att"), DurationCode = Code("dura"), LinkCode = Code("lnks"), FlagCode = Code("pmhp"), MomentCode = Code("mom"),
        HasteCode = Code("hste"), Haste2Code = Code("hst2"), ItemCode = Code("reqi"), AllItemsCode = Code("reqn"),
        DetectCode = Code("dttp"), DetectOnCode = Code("dtto"), HideCode = Code("hidn"), RangeCode = Code("efr");

    /// <summary>Packs a code, its first letter in the highest byte used; 0 for none or more than four letters.</summary>
    public static int Code(string? letters)
    {
        var code = 0;
        if (letters?.Length <= 4)
            foreach (var letter in letters)
                code = code << 8 | (byte)letter;
        return code;
    }

    public static bool HasAny(IReadOnlyList<int>? parameters, params IReadOnlyList<int> codes)
    {
        for (var i = 0; i < parameters?.Count; i++)
            for (var k = 0; k < codes.Count; k++)
                if (parameters[i] == codes[k] && codes[k] != 0)
                    return true;
        return false;
    }

    public static bool HasMom(IReadOnlyList<int>? parameters) => Find(parameters, MomentCode) >= 0;

    public static bool SelfDestructs(IReadOnlyList<int>? parameters) =>
        Find(parameters, FlagCode) is >= 0 and var at && Value(parameters, at, 2) == 100;

    /// <summary>How an action marks its target: 1 for a sacrifice, 2 for a moment's skill, else 0.</summary>
    public static int ActionMark(IReadOnlyList<int>? parameters) => SelfDestructs(parameters) ? 1 : HasMom(parameters) ? 2 : 0;

    /// <summary>How many may be linked, 0 without a link.</summary>
    public static int LinkMax(IReadOnlyList<int>? parameters) => Value(parameters, Find(parameters, LinkCode), 2);

    public static bool Link(IReadOnlyList<int>? parameters, out int fourth)
    {
        var at = Find(parameters, LinkCode);
        fourth = Value(parameters, at, 3);
        return at >= 0;
    }

    public static bool SpeedBuff(IReadOnlyList<int>? parameters, out bool speeds)
    {
        int first = Find(parameters, HasteCode), second = Find(parameters, Haste2Code);
        speeds = Value(parameters, first, 1) != 0 || Value(parameters, second, 1) != 0;
        return first >= 0 || second >= 0;
    }

    /// <summary>The attack of a skill; its flags tell physical from magical power.</summary>
    public static bool Attack(IReadOnlyList<int>? parameters, out int flags, out int minimum, out int maximum)
    {
        var at = Find(parameters, AttackCode);
        (flags, minimum, maximum) = (Value(parameters, at, 1), Value(parameters, at, 3), Value(parameters, at, 4));
        return at >= 0;
    }

    /// <summary>How long a skill lasts; a duration of 0 or less never ends.</summary>
    public static bool BoardTime(IReadOnlyList<int>? parameters, out int durationMs, out bool endless)
    {
        var at = Find(parameters, DurationCode);
        durationMs = Value(parameters, at, 1);
        endless = at >= 0 && durationMs <= 0;
        return at >= 0;
    }

    public static SkillStealth Stealth(IReadOnlyList<int>? parameters)
    {
        int detect = Find(parameters, DetectCode), detectOn = Find(parameters, DetectOnCode),
            hide = Find(parameters, HideCode), range = Find(parameters, RangeCode);
        return new(
            detect >= 0, (uint)Value(parameters, detect, 1), (uint)Value(parameters, detect, 2),
            detectOn >= 0, (uint)Value(parameters, detectOn, 1), (uint)Value(parameters, detectOn, 2),
            hide >= 0, (uint)Value(parameters, hide, 1), (uint)Value(parameters, hide, 2),
            range >= 0, Value(parameters, range, 1), (uint)Value(parameters, range, 2));
    }

    /// <summary>Adds type and subtype of each item that a skill asks for.</summary>
    /// <returns>Whether all of them are needed, rather than any one.</returns>
    public static bool RequiredItems(IReadOnlyList<int>? parameters, List<(int Type, int Subtype)> into)
    {
        for (var at = 0; at < Math.Min(parameters?.Count ?? 0, Most); at++)
            if (parameters![at] == ItemCode)
                into.Add((Value(parameters, at, 1), Value(parameters, at, 2)));
        return Find(parameters, AllItemsCode) >= 0;
    }

    static int Find(IReadOnlyList<int>? parameters, int code)
    {
        for (var i = 0; i < parameters?.Count; i++)
            if (parameters[i] == code)
                return i;
        return -1;
    }

    static int Value(IReadOnlyList<int>? parameters, int at, int index) =>
        at >= 0 && at + index < Math.Min(parameters!.Count, Most) ? parameters[at + index] : 0;
}
