namespace ZyrMobile.Data;

/// <summary>Writes the magic options of items.</summary>
public static class MagicOptionText
{
    /// <summary>Options that an item's record is read for.</summary>
    const int Most = 255;

    /// <summary>What the names of options end with that only sets give.</summary>
    const string OfASet = "_SET";

    // What an option is called, with keys of words in braces, and how its value is written.
    static readonly Dictionary<string, (string Words, Unit Unit)> texts = new()
    {
        ["MATTR_STR"] = ("{PARAM_STR}", Unit.None),
        ["MATTR_INT"] = ("{PARAM_INT}", Unit.None),
        ["MATTR_HP"] = ("{PARAM_HP}", Unit.None),
        ["MATTR_MP"] = ("{PARAM_MP}", Unit.None),
        ["MATTR_DUR"] = ("{PARAM_DUR}", Unit.Percent),
        ["MATTR_HR"] = ("{PARAM_HR}", Unit.Percent),
        ["MATTR_ER"] = ("{PARAM_ER}", Unit.Percent),
        ["MATTR_CRITICAL"] = ("{PARAM_CRITICAL}", Unit.None),
        ["MATTR_BLOCKRATE"] = ("{PARAM_BLOCKING}", Unit.None),
        ["MATTR_EVADE_BLOCK"] = ("{PARAM_IGNORE_BLOCKING}", Unit.None),
        ["MATTR_EVADE_CRITICAL"] = ("{PARAM_EVADE_CRITICAL}", Unit.None),
        ["MATTR_REGENHPMP"] = ("{PARAM_HEAL_HP}/{PARAM_HEAL_MP}", Unit.Percent),
        ["MATTR_LUCK"] = ("{PARAM_LUCK}", Unit.None),
        ["MATTR_SOLID"] = ("{PARAM_SOLID}", Unit.None),
        ["MATTR_ASTRAL"] = ("{PARAM_ASTRAL}", Unit.None),
        ["MATTR_ATHANASIA"] = ("{PARAM_ATHANASIA}", Unit.None),
        ["MATTR_REPAIR"] = ("{PARAM_REPAIR}", Unit.None),
        ["MATTR_APE"] = ("{PARAM_ATTR_ASSIMILATION}", Unit.None),
        ["MATTR_NOT_REPARABLE"] = ("Can't be repaired", Unit.None), // said in the program's own words
        ["MATTR_NASRUN_HPNA"] = ("{PARAM_NASRUN_HPNA}", Unit.Percent),
        ["MATTR_NASRUN_MPNA"] = ("{PARAM_NASRUN_MPNA}", Unit.Percent),
        ["MATTR_NASRUN_UMDU"] = ("{PARAM_NASRUN_UMDU}", Unit.Percent),
        ["MATTR_RESIST_FROSTBITE"] = ("{PARAM_FZ}, {PARAM_FB}", Unit.PercentLess),
        ["MATTR_RESIST_ESHOCK"] = ("{PARAM_ES}", Unit.PercentLess),
        ["MATTR_RESIST_BURN"] = ("{PARAM_BU}", Unit.PercentLess),
        ["MATTR_RESIST_POISON"] = ("{PARAM_PS}", Unit.PercentLess),
        ["MATTR_RESIST_ZOMBIE"] = ("{PARAM_ZB}", Unit.PercentLess),
        ["MATTR_RESIST_STUN"] = ("{PARAM_STUN}", Unit.PercentLess),
        ["MATTR_RESIST_SLEEP"] = ("{PARAM_SLEEP}", Unit.PercentLess),
        ["MATTR_RESIST_FEAR"] = ("{PARAM_FEAR}", Unit.PercentLess),
        ["MATTR_RESIST_DISEASE"] = ("{PARAM_DISEASE}", Unit.PercentLess),
        ["MATTR_RESIST_CSMP"] = ("{PARAM_CURSIE_MP}", Unit.PercentLess),
    };

    enum Unit
    {
        None,
        Percent,
        /// <summary>So much less of a bad state: "Burn -5%".</summary>
        PercentLess,
    }

    /// <summary>What an option is called, with keys of words in braces; null for an unknown one.</summary>
    public static string? Words(string option) => texts.TryGetValue(option, out var known) ? known.Words : null;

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
        if (!texts.TryGetValue(name.EndsWith(OfASet) ? name[..^OfASet.Length] : name, out var known))
            known = (name, percentByDefault ? Unit.Percent : Unit.None);
        var words = TipWords.Fill(known.Words, key => TipWords.Say(key, text));
        if (known.Unit == Unit.PercentLess)
            value = -value;
        return value == 0 ? words : $"{words} {(value > 0 ? "+" : "")}{value}{(known.Unit == Unit.None ? "" : "%")}";
    }
}
