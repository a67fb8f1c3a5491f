/*
 * Words gains and losses of experience, skill points and job experience for the player. Each
 * method compares or checks amounts, chooses a text key with an English fallback, and leaves the
 * wording to Fill, which asks the caller's lookup first. Gained wraps the result as a line of the
 * acquisition type, while SkillPoints gives its line TypeAlways.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Words what the player wins and loses.</summary>
public static partial class ExpMessages
{
    /// <summary>Types of system lines.</summary>
    public const byte TypeAlways = SystemLineKind.Plain, TypeAcquisition = SystemLineKind.Acquisition, TypeParty = SystemLineKind.Party;

    public readonly record struct Line(string Text, byte Type);

    /// <summary>Adds a line for the experience, then one for that of skills.</summary>
    public static void ExpLines(in ExpGain gain, Func<string, string?> text, List<Line> into)
    {
        // The sign chooses the text and the amount is shown without it; zero adds no line.
        // long.MinValue has no positive counterpart, so long.MaxValue stands in for it.
        if (gain.Exp > 0)
            into.Add(Gained(text, "UIIT_MSG_STATE_GAIN_EXP", "[%I64d]Experience Points gained.", gain.Exp));
        else if (gain.Exp < 0)
            into.Add(Gained(text, "UIIT_MSG_STATE_LOSE_EXP", "[%I64d]Experience Points lost.", gain.Exp == long.MinValue ? long.MaxValue : -gain.Exp));
        if (gain.SkillExp >= 1)
            into.Add(Gained(text, "UIIT_MSG_STATE_GET_SKILL_EXP", "[%u]skill experience point gained.", (uint)gain.SkillExp));
    }

    public static string LevelUp(int level, Func<string, string?> text) => Fill(text, "UIIT_MSG_STRGERR_LEVEL", "You have advanced to level [%d].", level);

    /// <summary>
    /// The smaller count is taken from the larger, because an unsigned difference would wrap
    /// otherwise: 10 before and 7 now reads as 3 lost.
    /// </summary>
    public static Line SkillPoints(uint before, uint now, Func<string, string?> text) => new(now < before
        ? Fill(text, "UIIT_MSG_JSERR_SINCE_YOU_DIE_IN_MURDERER_SP_DEPRIVED_BY_SERVER", "[%u]of Skill Exp. is lost.", before - now)
        : Fill(text, "UIIT_STT_SKILL_POINT_RECOVER_RESULT", "[%d]skill point(s) gained.", now - before), TypeAlways);

    /// <summary>What the player won or lost in his job; null when that is nothing.</summary>
    /// <param name="before">His level in it and the experience there.</param>
    public static Line? JobExp(byte job, (byte Level, uint Exp) before, (byte Level, uint Exp) now, LevelTable levels, Func<string, string?> text)
    {
        if (NoticeProtocol.JobWord(job) is not { } word)
            return null;
        // Experience starts over with a level, so a level change needs the table's figure for the
        // lower one. If that is 1000, going from 900 to 50 one level up gives 50 - 900 + 1000 =
        // 150 won.
        var won = (long)now.Exp - before.Exp;
        if (now.Level > before.Level)
            won += levels.JobExp(job, before.Level);
        else if (now.Level < before.Level)
            won -= levels.JobExp(job, now.Level);
        return won == 0 ? null : won > 0
            ? Gained(text, $"UIIT_STT_JOB_EXP_{word}_GET", "Job Experience Point [%d] gained.", won)
            : Gained(text, $"UIIT_STT_JOB_EXP_{word}_LOST", "Job Experience Point [%d] lost.", -won);
    }

    public static string SkillExecuted(string? caster, string? skill, Func<string, string?> text) =>
        Fill(text, "UIIT_MSG_SKILL_EXECUTE", "[%s] used [%s] skill.", caster, skill);

    static Line Gained(Func<string, string?> text, string key, string fallback, params object?[] values) =>
        new(Fill(text, key, fallback, values), TypeAcquisition);

    /// <summary>
    /// An empty text counts as a missing one and gives way to the fallback.
    /// </summary>
    static string Fill(Func<string, string?> text, string key, string fallback, params object?[] values) =>
        GameTextFormat.Fill(text(key) is { Length: > 0 } found ? found : fallback, values);
}
