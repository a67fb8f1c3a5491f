using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Which of the player's buffs have no effect for now.
public static partial class BuffTooltip
{
    // Of hiding, a bit for each.
    const int Kinds = 32;

    /// <summary>One buff of the board's upper row, in its order.</summary>
    /// <param name="Params">Of its skill.</param>
    /// <param name="Decorated">Its look runs on the player.</param>
    public record struct StopEntry(IReadOnlyList<int>? Params, bool Decorated, bool Stopped);

    /// <summary>
    /// Hiding ends where somebody looks closely enough, and of all buffs of speed only the last one works.
    /// </summary>
    /// <param name="decorations">Parameters of what shows on the player.</param>
    /// <returns>Whether there was anything to judge by.</returns>
    public static bool OperationStops(Span<StopEntry> entries, IReadOnlyList<IReadOnlyList<int>>? decorations)
    {
        if (decorations is not { Count: > 0 })
            return false;
        Span<uint> detection = stackalloc uint[Kinds];
        var isDetected = Detect(decorations, detection);
        var lastSpeed = -1;
        for (var i = 0; i < entries.Length; i++)
        {
            ref var entry = ref entries[i];
            if (entry.Decorated)
                entry.Stopped = isDetected && SkillParams.Stealth(entry.Params) is { HasHide: true } hidden && !StaysHidden(hidden, detection);
            if (!SkillParams.SpeedBuff(entry.Params, out var speeds))
                continue;
            entry.Stopped = true;
            if (speeds)
                lastSpeed = i;
        }
        if (lastSpeed >= 0)
            entries[lastSpeed].Stopped = false;
        return true;
    }

    /// <summary>Whether a skill that hides somebody fails, since something that shows on him reveals him.</summary>
    /// <param name="decorations">Parameters of what shows on him.</param>
    public static bool IsRevealed(IReadOnlyList<int>? skillParams, IReadOnlyList<IReadOnlyList<int>>? decorations)
    {
        Span<uint> detection = stackalloc uint[Kinds];
        return SkillParams.Stealth(skillParams) is { HasHide: true } hidden && Detect(decorations, detection) && !StaysHidden(hidden, detection);
    }

    /// <summary>How closely each kind of hiding is looked for; false when nothing looks.</summary>
    static bool Detect(IReadOnlyList<IReadOnlyList<int>>? decorations, Span<uint> detection)
    {
        detection.Clear();
        var isDetected = false;
        for (var i = 0; i < decorations?.Count; i++)
            if (SkillParams.Stealth(decorations[i]) is { HasDetectOn: true, DetectOnMask: not 0 } seen)
            {
                isDetected = true;
                for (var kind = 0; kind < detection.Length; kind++)
                    if ((seen.DetectOnMask >> kind & 1) != 0)
                        detection[kind] = Math.Max(detection[kind], seen.DetectOnLevel);
            }
        return isDetected;
    }

    // The highest kind that it hides from decides.
    static bool StaysHidden(in SkillStealth hidden, ReadOnlySpan<uint> detection) =>
        hidden is { HideMask: not 0, HideLevel: not 0 } && detection[31 - int.LeadingZeroCount((int)hidden.HideMask)] < hidden.HideLevel;
}
