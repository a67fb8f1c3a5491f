using System.Globalization;
using System.Text;

namespace ZyrMobile.Data;

/// <summary>What stats, states and seals are called wherever an item, a skill or a buff explains itself.</summary>
public static class TipWords
{
    /// <summary>The seals, from the common to the rare one. Each degree of items has all three.</summary>
    public static readonly string[] Seals = ["PARAM_RARE_FIRST", "PARAM_RARE_SECOND", "PARAM_RARE_THIRD"];

    /// <summary>Where people and their things come from, by country.</summary>
    public static readonly string[] Countries = ["UIO_NEWCHAR_CTL_CHINESE", "UIO_NEWCHAR_CTL_EUROPEAN", "UIO_NEWCHAR_CTL_ARABIAN"];

    // For game files whose texts lack the word.
    static readonly Dictionary<string, string> english = new()
    {
        ["PARAM_PA"] = "Physical attack",
        ["PARAM_MA"] = "Magical attack",
        ["PARAM_PD"] = "Physical defence",
        ["PARAM_MD"] = "Magical defence",
        ["PARAM_PR"] = "Physical absorption",
        ["PARAM_MR"] = "Magical absorption",
        ["PARAM_PHYSICAL_SPECIALIZE"] = "Physical reinforce",
        ["PARAM_MAGICAL_SPECIALIZE"] = "Magical reinforce",
        ["PARAM_HR"] = "Attack rate",
        ["PARAM_ER"] = "Parry rate",
        ["PARAM_CRITICAL"] = "Critical",
        ["PARAM_BLOCKING"] = "Blocking rate",
        ["PARAM_IGNORE_BLOCKING"] = "Ignores shields",
        ["PARAM_EVADE_CRITICAL"] = "Evades critical hits",
        ["PARAM_DUR"] = "Durability",
        ["PARAM_STR"] = "Str",
        ["PARAM_INT"] = "Int",
        ["PARAM_HP"] = "HP",
        ["PARAM_MP"] = "MP",
        ["PARAM_HEAL_HP"] = "HP recovery",
        ["PARAM_HEAL_MP"] = "MP recovery",
        ["PARAM_HSTE"] = "Speed",
        ["PARAM_LUCK"] = "Lucky",
        ["PARAM_SOLID"] = "Steady",
        ["PARAM_ASTRAL"] = "Astral",
        ["PARAM_ATHANASIA"] = "Immortal",
        ["PARAM_REPAIR"] = "Repaired",
        ["PARAM_ATTR_ASSIMILATION"] = "Keeps its qualities",
        ["PARAM_NASRUN_HPNA"] = "HP",
        ["PARAM_NASRUN_MPNA"] = "MP",
        ["PARAM_NASRUN_UMDU"] = "Damage",
        ["PARAM_FZ"] = "Freezing",
        ["PARAM_FB"] = "Frostbite",
        ["PARAM_ES"] = "Electric shock",
        ["PARAM_BU"] = "Burn",
        ["PARAM_PS"] = "Poison",
        ["PARAM_ZB"] = "Zombie",
        ["PARAM_STUN"] = "Stun",
        ["PARAM_SLEEP"] = "Sleep",
        ["PARAM_FEAR"] = "Fear",
        ["PARAM_DISEASE"] = "Disease",
        ["PARAM_CURSIE_MP"] = "Combustion",
        ["PARAM_RARE_FIRST"] = "Seal",
        ["PARAM_RARE_SECOND"] = "Greater seal",
        ["PARAM_RARE_THIRD"] = "Greatest seal",
        ["UIO_NEWCHAR_CTL_CHINESE"] = "Eastern",
        ["UIO_NEWCHAR_CTL_EUROPEAN"] = "Western",
        ["UIO_NEWCHAR_CTL_ARABIAN"] = "Southern",
    };

    public static string Say(string key, Func<string, string?>? text) =>
        text?.Invoke(key) is { Length: > 0 } found && found != key ? found : english.GetValueOrDefault(key, key);

    /// <summary>The seal of a sealed item; null without a class.</summary>
    public static string? SealKey(int itemClass) => (itemClass & 0xFF) is > 0 and var grade ? Seals[(grade - 1) % Seals.Length] : null;

    /// <summary>Puts words in the place of their keys, which stand in braces, and the values one after another in that of "#".</summary>
    public static string Fill(string pattern, Func<string, string> word, params ReadOnlySpan<int> values)
    {
        var line = new StringBuilder();
        for (int at = 0, taken = 0; at < pattern.Length; at++)
            if (pattern[at] == '{')
            {
                var end = pattern.IndexOf('}', at);
                line.Append(word(pattern[(at + 1)..end]));
                at = end;
            }
            else if (pattern[at] == '#')
                line.Append(CultureInfo.InvariantCulture, $"{values[taken++]}");
            else
                line.Append(pattern[at]);
        return line.ToString();
    }
}
