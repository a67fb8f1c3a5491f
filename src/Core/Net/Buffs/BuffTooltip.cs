using System.Text;
using ZyrMobile.Data;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

/// <summary>What the tip of a buff's icon says, and how long the board shows it.</summary>
public static partial class BuffTooltip
{
    public const uint StopColor = 0xFFFF4A4A, White = 0xFFFFFFFF;

    /// <summary>The time of a buff without an end.</summary>
    public const long Endless = -1;

    const string PremiumAccessName = "SN_SKILL_MALL_PRE_APRU_GLOBAL_4W";

    // The text files spell it with a blank at its end.
    const string PremiumAccessKey = "UIIT_STT_PREMIUM_PREFERRED_GAME_ACCESS ";
    const byte PremiumService = 4;

    // Buffs whose title tells no level.
    static readonly HashSet<string> PlainTitleNames =
    [
        "SN_SKILL_MALL_PRE_APRU_4W", "SN_SKILL_ASSAULTING_SOILDER", "SN_SKILL_ELITE_ASSAULTING_SOILDER", "SN_SKILL_CENTURION",
        "SN_SKILL_ASSAULTING_LEADER", "SN_SKILL_ELITE_IMPERIAL_GUARD", "SN_SKILL_COMBAT_COMMANDER", "SN_SKILL_MALL_PET_GROWTH_POTION",
        "SN_SKILL_MALL_PET_SKILL_COLD", "SN_SKILL_MALL_PET_SKILL_FIRE", "SN_SKILL_MALL_PET_SKILL_LIGHTNING",
        "SN_SKILL_MALL_PET_WATCH_CHULHYEN", "SN_SKILL_MALL_PET_WATCH_AGOL",
    ];

    /// <summary>A state that shows as a buff.</summary>
    public static bool IsPseudoState(uint skillId) => skillId == BuffProtocol.PseudoStateId;

    public static string NameText(string? nameKey, Func<string, string?>? texts) =>
        string.IsNullOrEmpty(nameKey) ? "" : texts?.Invoke(nameKey) ?? "";

    public static string Title(string? name, string? nameKey, int level, Func<string, string?>? texts) =>
        nameKey != null && PlainTitleNames.Contains(nameKey) ? name ?? "" : $"{name} {Resolve(texts, "UIIT_STT_LEVEL_LV", "Lv")} {level}";

    /// <summary>Whether a skill's buff has an icon at all: not when it is over at once.</summary>
    public static bool OnBoard(SkillInfo? skill) => skill != null && (!skill.HasDura || skill.DurationMs != 0);

    public static long TotalMs(SkillInfo? skill, uint extraMs) =>
        skill is { HasDura: true, EndlessOnBoard: false } ? unchecked((uint)skill.DurationMs + extraMs) : Endless;

    /// <param name="msLeft">0 when the server didn't tell it.</param>
    public static long LeftMs(long total, uint msLeft) => total < 0 ? Endless : msLeft != 0 ? msLeft : total;

    /// <summary>The time left after the server told it anew. It may be above the total, which then rises.</summary>
    public static long RefreshedLeftMs(long total, long msLeft) => total < 0 ? Endless : Math.Max(0, msLeft);

    public static bool PseudoStateRunsOut(uint skillId, long total, double leftMs) => IsPseudoState(skillId) && total >= 0 && leftMs < 0;
    public static bool PseudoStateGoes(uint skillId, uint token) => IsPseudoState(skillId) && token == 0;

    public static string ViewerPseudoStateText(string? name, string? text) => name + text;

    /// <param name="parameterLines">What the skill does, line by line.</param>
    public static string Body(string? description, IEnumerable<string> parameterLines)
    {
        var body = new StringBuilder(256);
        if (!string.IsNullOrEmpty(description))
            body.Append(description).Append("\n\n");
        foreach (var line in parameterLines)
            body.Append(line).Append('\n');
        return body.ToString();
    }

    /// <summary>Replaces the lines by those of a buff's tip.</summary>
    /// <param name="stopped">The buff has no effect for now.</param>
    /// <param name="time">See <see cref="BuffProtocol.RemainingText"/>.</param>
    public static void Lines(
        string? title, bool stopped, string? body, string? target, string? time, bool premium, Func<string, string?>? texts, List<TooltipLine> lines)
    {
        lines.Clear();
        lines.Add(new(title ?? "", White));
        if (stopped)
            lines.Add(new($"({Resolve(texts, "UIIT_TOOLTIP_OPERATION_STOP", "Not affected")})", StopColor));
        lines.Add(new(" ", White));
        lines.Add(new(body ?? "", White));
        if (!string.IsNullOrEmpty(target))
            lines.Add(new(BuffViewerText.TargetLine(target, texts), White));
        if (time != null)
            lines.Add(new(time, White));
        if (premium)
            lines.Add(new(Resolve(texts, PremiumAccessKey, "Preferred game access"), White));
    }

    /// <summary>The same for a state that shows as a buff.</summary>
    public static void PseudoStateLines(
        string? name, string? text, string? target, string? time, bool premium, Func<string, string?>? texts, List<TooltipLine> lines) =>
        Lines(name, stopped: false, text, target, time, premium, texts, lines);

    public static bool PremiumAccess(string? nameKey, byte serviceMode) => serviceMode == PremiumService && nameKey == PremiumAccessName;
}
