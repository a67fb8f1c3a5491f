namespace ZyrMobile.Data;

/// <summary>Writes the magic options of items.</summary>
public static class MagicOptionText
{
    /// <summary>Options that an item's record is read for.</summary>
    const int Most = 255;

    // Name to text key, English, and whether the value is a percentage.
    static readonly Dictionary<string, (string Key, string English, bool Percent)> Texts = new()
    {
        ["MATTR_STR"] = ("PARAM_STR", "Str", false),
        ["MATTR_INT"] = ("PARAM_INT", "Int", false),
        ["MATTR_HP"] = ("PARAM_HP", "HP", false),
        ["MATTR_MP"] = ("PARAM_MP", "MP", false),
        ["MATTR_DUR"] = ("PARAM_DUR", "Durability", true),
        ["MATTR_HR"] = ("PARAM_HR", "Attack rate", true),
        ["MATTR_ER"] = ("PARAM_ER", "Parry rate", true),
        ["MATTR_CRITICAL"] = ("PARAM_CRITICAL", "Critical", true),
        ["MATTR_BLOCKRATE"] = ("PARAM_BLOCKING", "Blocking rate", true),
        ["MATTR_EVADE_BLOCK"] = ("PARAM_IGNORE_BLOCKING", "Ignores blocking", true),
        ["MATTR_EVADE_CRITICAL"] = ("PARAM_EVADE_CRITICAL", "Evades critical hits", true),
        ["MATTR_REGENHPMP"] = ("PARAM_REGENHPMP", "HP and MP recovery", true),
        ["MATTR_LUCK"] = ("PARAM_LUCK", "Lucky", false),
        ["MATTR_SOLID"] = ("PARAM_SOLID", "Steady", false),
        ["MATTR_ASTRAL"] = ("PARAM_ASTRAL", "Astral", false),
        ["MATTR_ATHANASIA"] = ("PARAM_ATHANASIA", "Immortal", false),
        ["MATTR_REPAIR"] = ("PARAM_REPAIR", "Repaired", false),
        ["MATTR_NOT_REPARABLE"] = ("PARAM_NOT_REPARABLE", "Cannot be repaired", false),
        ["MATTR_RESIST_FROSTBITE"] = ("PARAM_RESIST_FROSTBITE", "Resists frostbite", true),
        ["MATTR_RESIST_ESHOCK"] = ("PARAM_RESIST_ESHOCK", "Resists electric shock", true),
        ["MATTR_RESIST_BURN"] = ("PARAM_RESIST_BURN", "Resists burns", true),
        ["MATTR_RESIST_POISON"] = ("PARAM_RESIST_POISON", "Resists poison", true),
        ["MATTR_RESIST_ZOMBIE"] = ("PARAM_RESIST_ZOMBIE", "Resists zombies", true),
        ["MATTR_RESIST_STUN"] = ("PARAM_RESIST_STUN", "Resists stunning", true),
        ["MATTR_RESIST_SLEEP"] = ("PARAM_RESIST_SLEEP", "Resists sleep", true),
        ["MATTR_RESIST_FEAR"] = ("PARAM_RESIST_FEAR", "Resists fear", true),
        ["MATTR_RESIST_DISEASE"] = ("PARAM_RESIST_DISEASE", "Resists disease", true),
        ["MATTR_RESIST_CSMP"] = ("PARAM_RESIST_CSMP", "Resists mana curses", true),
    };

    /// <summary>An item's options by id; of several of one id the first counts, unknown ones are left out.</summary>
    public static List<(MagicOption Option, uint Value)> Ordered(IReadOnlyList<MagParam>? parameters, MagicOptionTable? table)
    {
        var found = new SortedDictionary<ushort, (MagicOption, uint)>();
        for (var i = 0; i < Math.Min(parameters?.Count ?? 0, Most); i++)
            if (table?.Get((ushort)parameters![i].Type) is { } option)
                found.TryAdd((ushort)option.Id, (option, parameters[i].Value));
        return [.. found.Values];
    }

    /// <summary>What an item's options add to its durability, parry rate and attack rate.</summary>
    public static void StatPercents(IReadOnlyList<MagParam>? options, MagicOptionTable? table, out int durability, out int parry, out int attackRate)
    {
        (durability, parry, attackRate) = (0, 0, 0);
        foreach (var (option, value) in Ordered(options, table))
            switch (option.Name)
            {
                case "MATTR_DUR":
                    durability += Signed(option, value);
                    break;
                case "MATTR_ER":
                    parry += Signed(option, value);
                    break;
                case "MATTR_HR":
                    attackRate += Signed(option, value);
                    break;
            }
    }

    public static string Text(MagicOption option, uint value, Func<string, string?>? text) =>
        Write(option.Name, Signed(option, value), text, percentByDefault: false);

    /// <summary>The same for avatars, whose options are percentages but for stats and HP and MP.</summary>
    public static string AvatarText(string name, int value, Func<string, string?>? text) =>
        Write(name, value, text, percentByDefault: name is not ("MATTR_STR" or "MATTR_INT" or "MATTR_HP" or "MATTR_MP"));

    static int Signed(MagicOption option, uint value) => option.Negative ? -(int)value : (int)value;

    static string Write(string name, int value, Func<string, string?>? text, bool percentByDefault)
    {
        if (!Texts.TryGetValue(name, out var known))
            known = (name, name, percentByDefault);
        var label = text?.Invoke(known.Key) is { Length: > 0 } translated ? translated : known.English;
        return value == 0 ? label : $"{label} {(value > 0 ? "+" : "")}{value}{(known.Percent || percentByDefault ? "%" : "")}";
    }
}
