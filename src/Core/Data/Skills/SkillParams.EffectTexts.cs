namespace ZyrMobile.Data;

/// <summary>Writes what a skill's parameters do, for players to read.</summary>
public static partial class SkillParams
{
    const int MaxChain = 16;

    /// <summary>Where a parameter's line is written.</summary>
    enum Shown
    {
        Always,
        /// <summary>Not on a running buff, whose target already has it behind it.</summary>
        SkillOnly,
    }

    // A class of its own, since the codes it names must be there first.
    static class Effects
    {
        // Code, text key, English pattern for printf, the values that fill it, and where it shows.
        public static readonly (int Code, string Key, string English, int[] Values, Shown Shown)[] All =
        [
            (AttackCode, "PARAM_LINE_POWER", "Attack power %d ~ %d (%d%%)", [3, 4, 2], Shown.SkillOnly),
            (RangeCode, "PARAM_LINE_RANGE", "Effect range %d", [2], Shown.SkillOnly),
            (Code("heal"), "PARAM_LINE_HEAL", "Heals %d HP and %d MP", [1, 2], Shown.SkillOnly),
            (Code("rcur"), "PARAM_LINE_CURE_ALL", "Cures abnormal states", [], Shown.SkillOnly),
            (Code("resu"), "PARAM_LINE_RESURRECTION", "Brings the fallen back", [], Shown.SkillOnly),
            (Code("defp"), "PARAM_LINE_DEFENCE", "Physical defence +%d, magical defence +%d", [1, 2], Shown.Always),
            (HasteCode, "PARAM_LINE_HSTE", "Speed +%d%%", [1], Shown.Always),
            (Haste2Code, "PARAM_LINE_HSTE", "Speed +%d%%", [1], Shown.Always),
            (Code("hpi"), "PARAM_LINE_HP_INCREASE", "Maximum HP +%d", [1], Shown.Always),
            (Code("mpi"), "PARAM_LINE_MP_INCREASE", "Maximum MP +%d", [1], Shown.Always),
            (Code("hr"), "PARAM_LINE_HR_INCREASE", "Attack rate +%d", [1], Shown.Always),
            (Code("er"), "PARAM_LINE_ER_INCREASE", "Parry rate +%d", [1], Shown.Always),
            (Code("cr"), "PARAM_LINE_CR_INCREASE", "Critical +%d", [1], Shown.Always),
            (Code("bl"), "PARAM_LINE_BL_INCREASE", "Blocking rate +%d%%", [1], Shown.Always),
            (Code("stri"), "PARAM_LINE_STR_INCREASE", "Str +%d", [1], Shown.Always),
            (Code("inti"), "PARAM_LINE_INT_INCREASE", "Int +%d", [1], Shown.Always),
            (DetectCode, "PARAM_LINE_DETECT", "Reveals the hidden up to level %d", [2], Shown.Always),
            (DetectOnCode, "PARAM_LINE_DETECT", "Reveals the hidden up to level %d", [2], Shown.Always),
            (HideCode, "PARAM_LINE_HIDE", "Hides at level %d", [2], Shown.Always),
            (LinkCode, "PARAM_LINE_LINK", "Links up to %d", [2], Shown.SkillOnly),
        ];
    }

    /// <summary>Adds the lines of a skill; with successors, those of its whole chain without repeats.</summary>
    public static void Lines(
        SkillInfo? skill, Func<uint, SkillInfo?>? skills, Func<uint, uint>? chainNext, bool buff, Func<string, string?>? text, List<string>? lines)
    {
        if (lines is null)
            return;
        var seen = new HashSet<uint>();
        var written = new HashSet<string>();
        while (skill is not null && seen.Count < MaxChain && seen.Add(skill.Id))
        {
            var own = new List<string>();
            ParamLines(skill.Params, skill.NameStrId, buff, text, own);
            lines.AddRange(own.Where(written.Add));
            skill = chainNext?.Invoke(skill.Id) is > 0 and var next ? skills?.Invoke(next) : null;
        }
    }

    /// <summary>Adds the lines of a bare parameter list.</summary>
    public static void ParamLines(IReadOnlyList<int>? parameters, string? nameKey, bool buff, Func<string, string?>? text, List<string>? lines)
    {
        if (lines is null || parameters is null)
            return;
        foreach (var (code, key, english, values, shown) in Effects.All)
            if (Find(parameters, code) is >= 0 and var at && !(buff && shown == Shown.SkillOnly))
                lines.Add(GameTextFormat.Fill(Say(key, english), Array.ConvertAll(values, index => (object)Value(parameters, at, index))));
        if (!buff && BoardTime(parameters, out var duration, out var endless) && !endless)
            lines.Add($"{Say("PARAM_DURA", "Duration")} {Time(duration / 1000)}");

        string Say(string key, string fallback) => text?.Invoke(key) is { Length: > 0 } found && found != key ? found : fallback;

        string Time(int seconds) => seconds >= 60
            ? $"{seconds / 60} {Say("PARAM_MINUTE", "Minute")}{(seconds % 60 == 0 ? "" : $" {seconds % 60} {Say("PARAM_SECOND", "Second")}")}"
            : $"{seconds} {Say("PARAM_SECOND", "Second")}";
    }
}
