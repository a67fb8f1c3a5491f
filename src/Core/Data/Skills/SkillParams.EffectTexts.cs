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
        // Code, which of its values the line tells (0 for none), the line, and where it shows. Words in braces are the game's, whole lines the program's own.
        public static readonly (int Code, int Value, string Line, Shown Shown)[] All =
        [
            (RangeCode, 2, "Reaches # around", Shown.SkillOnly),
            (Code("heal"), 1, "{PARAM_HEAL_HP} +#", Shown.SkillOnly),
            (Code("heal"), 2, "{PARAM_HEAL_MP} +#", Shown.SkillOnly),
            (Code("rcur"), 0, "Heals all bad states", Shown.SkillOnly),
            (Code("resu"), 0, "Brings the fallen back", Shown.SkillOnly),
            (Code("fz"), 0, "{PARAM_FZ}", Shown.SkillOnly),
            (Code("fb"), 0, "{PARAM_FB}", Shown.SkillOnly),
            (Code("es"), 0, "{PARAM_ES}", Shown.SkillOnly),
            (Code("bu"), 0, "{PARAM_BU}", Shown.SkillOnly),
            (Code("ps"), 0, "{PARAM_PS}", Shown.SkillOnly),
            (Code("zb"), 0, "{PARAM_ZB}", Shown.SkillOnly),
            (Code("defp"), 1, "{PARAM_PD} +#", Shown.Always),
            (Code("defp"), 2, "{PARAM_MD} +#", Shown.Always),
            (HasteCode, 1, "{PARAM_HSTE} +#%", Shown.Always),
            (Haste2Code, 1, "{PARAM_HSTE} +#%", Shown.Always),
            (Code("hpi"), 1, "{PARAM_HP} +#", Shown.Always),
            (Code("mpi"), 1, "{PARAM_MP} +#", Shown.Always),
            (Code("hr"), 1, "{PARAM_HR} +#", Shown.Always),
            (Code("er"), 1, "{PARAM_ER} +#", Shown.Always),
            (Code("cr"), 1, "{PARAM_CRITICAL} +#", Shown.Always),
            (Code("stri"), 1, "{PARAM_STR} +#", Shown.Always),
            (Code("inti"), 1, "{PARAM_INT} +#", Shown.Always),
            (DetectCode, 2, "Sees the hidden up to level #", Shown.Always),
            (DetectOnCode, 2, "Sees the hidden up to level #", Shown.Always),
            (HideCode, 2, "Hidden from others (level #)", Shown.Always),
            (LinkCode, 2, "At most # at a time", Shown.SkillOnly),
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
        if (!buff && Attack(parameters, out var flags, out var least, out var most))
        {
            var (power, share) = ((flags & MagicalAttack) != 0 ? "{PARAM_MA}" : "{PARAM_PA}", Value(parameters, Find(parameters, AttackCode), 2));
            // Some have no power of their own, only more or less than that of the weapon.
            lines.Add(most > 0 ? TipWords.Fill(power + " # ~ # (#%)", Word, least, most, share) : TipWords.Fill(power + " #%", Word, share));
        }
        foreach (var (code, value, line, shown) in Effects.All)
            if (Find(parameters, code) is >= 0 and var at && !(buff && shown == Shown.SkillOnly) && (value == 0 || Value(parameters, at, value) != 0))
                lines.Add(TipWords.Fill(line, Word, Value(parameters, at, value)));
        if (!buff && BoardTime(parameters, out var duration, out var endless) && !endless)
            lines.Add($"{Say("PARAM_DURA", "Duration")} {Time(duration / 1000)}");

        string Word(string key) => TipWords.Say(key, text);
        string Say(string key, string fallback) => text?.Invoke(key) is { Length: > 0 } found && found != key ? found : fallback;

        string Time(int seconds) => seconds >= 60
            ? $"{seconds / 60} {Say("PARAM_MINUTE", "Minute")}{(seconds % 60 == 0 ? "" : $" {seconds % 60} {Say("PARAM_SECOND", "Second")}")}"
            : $"{seconds} {Say("PARAM_SECOND", "Second")}";
    }
}
