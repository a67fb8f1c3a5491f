namespace ZyrMobile.Formats;

/// <summary>Which particles a model's motion starts, and when.</summary>
public static class ObjectParticles
{
    const string DefaultGroup = "default";

    /// <summary>The particles of a motion in a group, else those of the same motion in the group "default".</summary>
    public static BsrParticleSet? MotionSet(IReadOnlyList<BsrParticleSet>? sets, string? group, int type)
    {
        if (sets == null || type < 0)
            return null;
        BsrParticleSet? fallback = null;
        for (var i = 0; i < sets.Count; i++)
        {
            var set = sets[i];
            if (set.List != BsrParticleSet.MotionList || set.AnimType != type)
                continue;
            if (set.Group == group)
                return set;
            if (set.Group == DefaultGroup)
                fallback ??= set;
        }
        return fallback;
    }

    /// <summary>The whole millisecond of a one-shot's time, short of its end.</summary>
    public static uint StepTime(float timeMs, uint durationMs)
    {
        if (!(timeMs >= 0))
            return 0;
        var time = timeMs >= uint.MaxValue ? uint.MaxValue : (uint)timeMs;
        return durationMs > 0 && time >= durationMs ? durationMs - 1 : time;
    }

    /// <summary>Whether something that starts then starts within this step.</summary>
    public static bool StartsIn(float start, float from, float to, float duration) =>
        from < to && from <= duration && from <= start && start < to;

    /// <summary>
    /// The two ranges of milliseconds that a loop passed; the second is empty unless it began anew, both are when it
    /// stood still.
    /// </summary>
    public static ((uint From, uint To) First, (uint From, uint To) Second) LoopSteps(uint from, uint now, uint duration)
    {
        if (duration == 0 || now == from)
            return default;
        var end = now > from ? now : (long)now + duration;
        return ((from, (uint)Math.Min(end, duration)), (0, (uint)Math.Max(0, end - duration)));
    }

    /// <summary>
    /// The box of a model of several resources: the first one's, widened by the others' unless the first stands for itself.
    /// </summary>
    public static float[]? CompoundBox(IReadOnlyList<BsrResource> resources)
    {
        if (resources.Count == 0 || !IsBox(resources[0].BoundingBox))
            return null;
        var box = (float[])resources[0].BoundingBox!.Clone();
        for (var i = 1; i < resources.Count && resources[0].Type != 0; i++)
            if (resources[i].BoundingBox is var other && IsBox(other))
                for (var side = 0; side < 3; side++)
                {
                    box[side] = Math.Min(box[side], other![side]);
                    box[side + 3] = Math.Max(box[side + 3], other[side + 3]);
                }
        return box;
    }

    static bool IsBox(float[]? box) => box is { Length: 6 } && FormatReading.FirstNotFinite(box) < 0;
}
