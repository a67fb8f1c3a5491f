namespace ZyrMobile.Data;

public enum MacroSkillList { Attack, Buff, Party }

/// <summary>Which skills the bot can use, and for what.</summary>
public static class MacroSkills
{
    /// <summary>A list has places in rows.</summary>
    public const int Rows = 3, SlotsPerRow = 8;
    public const int MaxPartyNames = 20, MaxPartySkills = 16, PartyFirstUniqueId = 5000;

    // Seconds: between two looks at lost skills, until one is taken off the lists, and the pause after which that begins anew.
    public const float PruneEvery = 0.5f, PruneAfter = 3, PruneGap = 2;

    /// <summary>What the player has to do before the bot can fight for him.</summary>
    public const string Description = "Assign the skills and weapons (shields) to use the skills automatically.";

    /// <summary>In the code names of skills that enchant the next blows.</summary>
    public const string ImbueMark = "GIGONGTA";
    public const string AutoAttackCode = "SKILL_PUNCH_01";
    public const string AutoAttackIcon = @"icon\action\icon_cha_auto_attack.ddj";

    // Whom a skill may be cast on.
    public const int GroupSelf = 16, GroupAlly = 32, GroupParty = 64, GroupEnemyM = 128, GroupEnemyP = 256, SelectDeadBody = 2048;

    const int NeedsTarget = 0, SelectsEnemy = 1;
    const int FirstSlot = 9000, RowStep = 10;
    const int Weapon = 6, AnyItem = 14;
    const byte NoWeapon = byte.MaxValue;

    // Overlap groups that many skills share without replacing each other.
    const int SharedOverlap = 29, OtherSharedOverlap = 35;

    public static readonly int Tele = SkillParams.Code("tele"), Lnks = SkillParams.Code("lnks");

    [ThreadStatic]
    static List<(int Type, int Subtype)>? required;

    /// <summary>The keys of a list's places.</summary>
    public static IReadOnlyList<int> UseSlots { get; } =
        [.. Enumerable.Range(0, Rows * SlotsPerRow).Select(static at => FirstSlot + RowStep * (at / SlotsPerRow) + at % SlotsPerRow)];

    public static bool IsUseSlot(int id) => id >= FirstSlot && id - FirstSlot < Rows * RowStep && (id - FirstSlot) % RowStep < SlotsPerRow;

    public static bool IsImbue(SkillInfo? skill) => skill != null && skill.CodeName.Contains(ImbueMark, StringComparison.Ordinal);
    public static bool IsAutoAttack(SkillInfo? skill) => skill?.CodeName == AutoAttackCode;
    public static bool IsTeleport(SkillInfo? skill) => HasParam(skill, Tele);

    public static bool HasParam(SkillInfo? skill, int code) =>
        skill != null && skill.Params.AsSpan(0, Math.Min(skill.Params.Length, SkillParams.Most)).Contains(code);

    /// <param name="bit">Its number.</param>
    public static bool Col(SkillInfo? skill, int bit) => skill != null && (skill.TargetColumns >> bit & 1) != 0;

    /// <summary>It is cast on whoever is selected.</summary>
    public static bool TakesTarget(SkillInfo? skill) => Col(skill, NeedsTarget);
    public static bool ForDead(SkillInfo? skill) => Any(skill, SelectDeadBody);

    public static bool AttackListed(SkillInfo? skill) =>
        IsImbue(skill) || TakesTarget(skill) && Col(skill, SelectsEnemy) && !Any(skill, GroupSelf | SelectDeadBody | GroupParty);

    public static bool BuffListed(SkillInfo? skill) =>
        skill is { Activity: not 0 } && !Any(skill, GroupEnemyM | GroupEnemyP) && !IsImbue(skill) && !IsTeleport(skill);

    public static bool PartyListed(SkillInfo? skill) =>
        TakesTarget(skill) && (ForDead(skill) || skill is { Activity: not 0 } && Any(skill, GroupParty) && !Any(skill, GroupEnemyM | GroupEnemyP));

    /// <summary>The order in which skills are offered: those of worn items, then as the skill window has them.</summary>
    public static List<uint> ListOrder(IReadOnlyList<uint>? learned, IReadOnlyList<uint>? itemSkills, SkillTree? tree)
    {
        var (ordered, seen) = (new List<uint>(), new HashSet<uint> { 0 });
        foreach (var id in itemSkills ?? [])
            if (seen.Add(id))
                ordered.Add(id);
        var known = new List<((int Tab, uint Mastery, int Line, int Place) Key, uint Id)>();
        foreach (var id in learned ?? [])
            if (seen.Add(id))
                known.Add((PlaceOf(id), id));
        known.Sort();
        ordered.AddRange(known.Select(static skill => skill.Id));
        return ordered;

        (int, uint, int, int) PlaceOf(uint id) => tree?.Get(id) is { } skill && tree.Mastery(skill.Mastery) is { } mastery
            ? (mastery.TabId, skill.Mastery, skill.Line, skill.Place)
            : (int.MaxValue, uint.MaxValue, int.MaxValue, int.MaxValue);
    }

    /// <summary>Those that may go into a list.</summary>
    /// <param name="autoAttack">Comes first among the attacks.</param>
    public static List<uint> Acquired(MacroSkillList list, IReadOnlyList<uint>? ordered, Func<uint, SkillInfo?>? skill, SkillInfo? autoAttack)
    {
        var acquired = new List<uint>();
        if (list == MacroSkillList.Attack && IsAutoAttack(autoAttack))
            acquired.Add(autoAttack!.Id);
        foreach (var id in ordered ?? [])
            if (skill?.Invoke(id) is { } row && !IsAutoAttack(row) && Listed(row))
                acquired.Add(id);
        return acquired;

        bool Listed(SkillInfo row) => list switch
        {
            MacroSkillList.Attack => AttackListed(row),
            MacroSkillList.Buff => BuffListed(row),
            _ => PartyListed(row),
        };
    }

    public static bool NeedsGear(SkillInfo? skill) =>
        skill != null && (IsWeaponKind(skill.CastWeapon1) || IsWeaponKind(skill.CastWeapon2) || Required(skill).Count > 0);

    /// <summary>An item's part in casting a skill.</summary>
    public static bool ItemFits(SkillInfo? skill, TypeId? item)
    {
        if (skill == null || item is not { } type)
            return false;
        if (type.T3 == Weapon && (IsWeaponKind(skill.CastWeapon1) && type.T4 == skill.CastWeapon1 || IsWeaponKind(skill.CastWeapon2) && type.T4 == skill.CastWeapon2))
            return true;
        if (IsWeaponKind(skill.CastWeapon1) || IsWeaponKind(skill.CastWeapon2))
            return false;
        var pairs = Required(skill);
        foreach (var (kind, subtype) in pairs)
            if (kind == AnyItem || kind == type.T3 && subtype == type.T4)
                return true;
        return pairs.Count == 0;
    }

    /// <summary>Whether a skill can be cast with what is in both hands.</summary>
    public static bool WeaponFits(SkillInfo? skill, TypeId? weapon, TypeId? shield) => !NeedsGear(skill) || ItemFits(skill, shield) || ItemFits(skill, weapon);

    /// <summary>The items that a skill asks for. The list is used again by the next call.</summary>
    public static IReadOnlyList<(int Type, int Subtype)> Required(SkillInfo? skill)
    {
        (required ??= new(5)).Clear();
        SkillParams.RequiredItems(skill?.Params, required);
        return required;
    }

    /// <summary>Whether somebody with these buffs has the skill on him already, or one that takes its place.</summary>
    public static bool IsOn(SkillInfo? skill, IReadOnlyList<SkillInfo>? buffs)
    {
        if (skill == null || buffs == null)
            return false;
        var byGroup = !TakesTarget(skill) && !HasParam(skill, Lnks);
        for (var i = 0; i < buffs.Count; i++)
            if (buffs[i].Id == skill.Id
                || (byGroup ? OverlapBlocks(skill.ActionOverlap, buffs[i].ActionOverlap) : skill.ActionOverlap != 0 && skill.ActionOverlap == buffs[i].ActionOverlap))
                return true;
        return false;
    }

    /// <summary>Whether two skills share an overlap group; each has up to three, a byte for each.</summary>
    public static bool OverlapBlocks(int cast, int active)
    {
        for (var i = 0; i < 3; i++)
            if ((cast >> 8 * i & 0xFF) is not (0 or SharedOverlap or OtherSharedOverlap) and var group
                && (group == (active & 0xFF) || group == (active >> 8 & 0xFF) || group == (active >> 16 & 0xFF)))
                return true;
        return false;
    }

    static bool Any(SkillInfo? skill, int groups) => skill != null && (skill.TargetColumns & groups) != 0;
    static bool IsWeaponKind(byte kind) => kind is not (0 or NoWeapon);
}
