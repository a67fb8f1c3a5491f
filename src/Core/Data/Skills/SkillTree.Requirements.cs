namespace ZyrMobile.Data;

// What using a skill costs, what one has to wear for it, and what learning it takes, as tooltips say it.
public sealed partial class SkillTree
{
    /// <summary>Places of weapons, armour and jewels; armour comes first.</summary>
    public const int EquipmentSlots = 13, ArmourSlots = 6;

    const byte NoWeapon = 255;
    const int Shield = 4, Weapon = 6;

    static readonly string?[] weaponKeys =
    [
        null, null, "PARAM_WEAPON_SWORD", "PARAM_WEAPON_BLADE", "PARAM_WEAPON_SPEAR", "PARAM_WEAPON_TBLADE", "PARAM_WEAPON_BOW",
        "UIO_NEWCHAR_STT_EU_ONEHANDSWORD", "UIO_NEWCHAR_STT_EU_TWOHANDSWORD", "UIO_NEWCHAR_STT_EU_DUELAXE", "UIO_NEWCHAR_STT_EU_DARKSTAFF",
        "UIO_NEWCHAR_STT_EU_TWOHANDSTAFF", "UIO_NEWCHAR_STT_EU_CROSSBOW", "UIO_NEWCHAR_STT_EU_DAGGER", "UIO_NEWCHAR_STT_EU_HARP",
        "UIO_NEWCHAR_STT_EU_ONEHANDSTAFF",
    ];

    public enum ConditionKind : byte { MasteryLevel = 1, Strength, Intellect, SkillPoints, Skill }

    /// <summary>Something that learning a skill takes.</summary>
    public readonly record struct Condition(string Text, ConditionKind Kind, bool Met);

    /// <summary>The name of a kind of weapon, which is the fourth level of its type; null for others.</summary>
    public static string? TooltipWeaponKey(int kind) => (uint)kind < (uint)weaponKeys.Length ? weaponKeys[kind] : null;

    /// <summary>Adds what using the skill costs, and the weapon that it takes.</summary>
    public static void HeaderLines(TreeSkill skill, Func<string, string?>? text, List<string> lines)
    {
        Cost(skill.ConsumeHp, "PARAM_REQ_HP", "Consumed HP: %d");
        Cost(skill.ConsumeMp, "PARAM_REQ_MP", "Consumed MP: %d");
        Cost(skill.HpRatio, "PARAM_REQ_HP_RATIO", "Consumed HP: %d %%");
        Cost(skill.MpRatio, "PARAM_REQ_MP_RATIO", "Consumed MP: %d %%");
        if (skill.Weapon1 != NoWeapon)
            lines.Add($"{Say(text, "PARAM_REQ_WEAPON_TYPE", "Used weapon")}: {Name(skill.Weapon1)}{(skill.Weapon2 == NoWeapon ? "" : $", {Name(skill.Weapon2)}")}");

        void Cost(uint cost, string key, string fallback)
        {
            if (cost > 0)
                lines.Add(GameTextFormat.Fill(Say(text, key, fallback), [cost]));
        }

        string Name(byte weapon) => TooltipWeaponKey(weapon) is { } key ? Say(text, key, key) : "";
    }

    /// <summary>Names what one has to wear for a skill; null when it takes nothing.</summary>
    /// <param name="items">Gets type and subtype of each.</param>
    /// <param name="essential">All are needed, rather than any one.</param>
    public static string? RequiredItemsText(IReadOnlyList<int>? parameters, Func<string, string?>? text, List<(int Type, int Subtype)> items, out bool essential)
    {
        items.Clear();
        essential = SkillParams.RequiredItems(parameters, items);
        var names = new List<string>();
        var group = 0;
        for (var i = 0; i < items.Count; i++)
        {
            var (type, subtype) = items[i];
            if (type is >= 1 and <= 6 or >= 9 and <= 12)
                group = type;
            else if (subtype != 0 && group is Shield or Weapon)
                items[i] = (group, subtype); // another one of the kind before it
            else
                continue;
            if (ItemKey(group, subtype) is { } key)
                names.Add(Say(text, key, key));
        }
        var title = essential ? "UIIT_STT_EU_ESSENTIAL_ITEM" : "UIIT_STT_EU_REQUIRE_ITEM";
        return names.Count == 0 ? null : $"{Say(text, title, title)}: {string.Join(", ", names)}";
    }

    /// <param name="worn">What a place of the equipment holds.</param>
    public static bool RequiredItemsWorn(IReadOnlyList<(int Type, int Subtype)> items, bool essential, Func<int, TypeId?> worn) =>
        items.Count == 0 || (essential ? items.All(item => Worn(item.Type, item.Subtype, worn)) : items.Any(item => Worn(item.Type, item.Subtype, worn)));

    /// <param name="subtype">0 asks for a whole suit of armour.</param>
    public static bool Worn(int type, int subtype, Func<int, TypeId?> worn) => subtype == 0
        ? Enumerable.Range(0, ArmourSlots).All(slot => worn(slot)?.T3 == type)
        : Enumerable.Range(0, EquipmentSlots).Any(slot => worn(slot) is { } item && item.T3 == type && item.T4 == subtype);

    /// <summary>Adds what learning a skill takes.</summary>
    public void Conditions(TreeSkill skill, in SkillLearner who, Func<string, string?>? text, List<Condition> conditions)
    {
        if (Mastery(skill.Mastery) is { } mastery)
            conditions.Add(new($"{Say(text, "PARAM_MASTERY_LEVEL", "Mastery level")} : {Say(text, mastery.NameKey, $"#{mastery.Id}")} Lv {skill.MasteryLevel}",
                ConditionKind.MasteryLevel, who.LevelOf(mastery.Id) >= skill.MasteryLevel));
        Amount(skill.Strength, "PARAM_STR", "Str", ConditionKind.Strength, who.Strength);
        Amount(skill.Intellect, "PARAM_INT", "Int", ConditionKind.Intellect, who.Intellect);

        var number = 0;
        for (var i = 0; i < skill.RequiredChains.Count; i++)
        {
            var chain = skill.RequiredChains[i];
            if (chain == 0 || Level(chain, Math.Max((byte)1, skill.RequiredLevels[i])) is not { } needed)
                continue;
            number++;
            if (chain != skill.GroupId)
                conditions.Add(new(
                    $"{Say(text, "PARAM_REQ_PREV_SKILL", "Required skill")}{number} : {Say(text, needed.NameKey, needed.Code)} {Say(text, "UIIT_STT_LEVEL_LV", "Lv")} {needed.Level}",
                    ConditionKind.Skill, LearnedLevel(chain, who.Learned) >= needed.Level));
        }
        Amount(skill.Sp, "PARAM_REQ_SP", "Required skillpoint", ConditionKind.SkillPoints, who.SkillPoints);

        void Amount(uint needed, string key, string fallback, ConditionKind kind, long has)
        {
            if (needed > 0)
                conditions.Add(new($"{Say(text, key, fallback)} : {needed}", kind, has >= needed));
        }
    }

    static string Say(Func<string, string?>? text, string? key, string fallback) =>
        !string.IsNullOrEmpty(key) && text?.Invoke(key) is { Length: > 0 } found ? found : fallback;

    static string? ItemKey(int type, int subtype) => (type, subtype) switch
    {
        (1, 0) => "UIO_NEWCHAR_STT_CLOTHES",
        (2, 0) => "UIO_NEWCHAR_STT_LIGHT_ARMOR",
        (3, 0) => "UIO_NEWCHAR_STT_HEAVY_ARMOR",
        (Shield, 0) => "SN_TAB_SHIELD",
        (Shield, 1 or 2) => "UIIT_STT_SHIELD",
        (5, 0) => "UIIT_CTL_WNETWORK_CH_ACCESSORY",
        (Weapon, 0) => "SN_TAB_WEAPON",
        (Weapon, _) => TooltipWeaponKey(subtype),
        (9, 0) => "UIO_NEWCHAR_STT_EU_ROBE",
        (10, 0) => "UIO_NEWCHAR_STT_EU_LIGHT_ARMOR",
        (11, 0) => "UIO_NEWCHAR_STT_EU_HEAVY_ARMOR",
        (12, 0) => "UIIT_CTL_WNETWORK_EU_ACCESSORY",
        _ => null,
    };
}
