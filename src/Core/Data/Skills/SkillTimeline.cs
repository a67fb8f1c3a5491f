namespace ZyrMobile.Data;

/// <summary>The caster's motion in one phase of a cast.</summary>
/// <param name="Present">False for a phase without a motion.</param>
/// <param name="HitTimesMs">When its hits land.</param>
public readonly record struct PhaseClip(bool Present, float DurationMs, uint[]? HitTimesMs)
{
    public static PhaseClip None => default;

    public static PhaseClip Of(float durationMs, uint[]? hitTimesMs) => new(true, durationMs, hitTimesMs);
}

/// <summary>Shows what a timeline comes to. It is called from within the timeline's own methods.</summary>
public interface ISkillTimelineSink
{
    void OnPhase(int phase, bool hasMotion);

    /// <param name="eventIndex">0 for the start of the phase, k for its k-th hit.</param>
    /// <param name="damageEvent">Counts the cast's moments with damage from 0; -1 for one without.</param>
    void OnEvent(int phase, int eventIndex, SkillEventList list, int damageEvent);

    /// <summary>Once, and nothing follows it.</summary>
    void OnFinished();
}

/// <summary>
/// One running cast: ready, wait until released, shot. A phase without a motion passes at once.
/// </summary>
public sealed class SkillTimeline
{
    public const float MaxClipMs = 30_000;

    const int NotStarted = -1, Ready = 0, Wait = 1, Phases = 3;
    const int MaxPhaseChanges = 8;
    const float BlendMs = 200, MostSpeed = 100;

    readonly SkillScript script;
    readonly PhaseClip[] clips = new PhaseClip[Phases];
    int eventIndex, nextHit;
    float phaseMs;
    // Real time until the phase's own runs: the body still blends into its motion.
    float blendMs;

    public SkillTimeline(SkillScript? script, PhaseClip[]? clips)
    {
        this.script = script ?? SkillScript.Empty;
        for (var phase = 0; phase < Math.Min(clips?.Length ?? 0, Phases); phase++)
            if (clips![phase] is { Present: true } clip)
                this.clips[phase] = PhaseClip.Of(clip.DurationMs > 0 ? Math.Min(clip.DurationMs, MaxClipMs) : 0, InOrder(clip.HitTimesMs ?? []));
    }

    public int Phase { get; private set; } = NotStarted;
    public bool Done { get; private set; }
    public int DamageEventsFired { get; private set; }

    /// <summary>Until the cast is released.</summary>
    public bool Waiting => !Done && Phase == Wait && clips[Wait].Present;

    public void Start(ISkillTimelineSink? sink)
    {
        if (!Done && Phase == NotStarted)
            NextPhase(sink);
    }

    public void Advance(float dtMs, ISkillTimelineSink? sink) => Advance(dtMs, 1, sink);

    /// <param name="speed">Of the motions.</param>
    public void Advance(float dtMs, float speed, ISkillTimelineSink? sink)
    {
        if (Phase == NotStarted)
            return;
        speed = speed > 0 && float.IsFinite(speed) ? Math.Min(speed, MostSpeed) : 1;
        dtMs = dtMs > 0 ? dtMs : 0;
        for (var pass = 0; pass < MaxPhaseChanges && !Done && Phase != Wait; pass++)
        {
            var (_, duration, hits) = clips[Phase];
            var blended = Math.Min(dtMs, blendMs);
            blendMs -= blended;
            phaseMs += speed * (dtMs - blended);
            while (nextHit < hits!.Length && phaseMs >= Math.Min(hits[nextHit], duration))
            {
                nextHit++;
                RunNextEvent(sink);
                if (Done)
                    return;
            }
            if (phaseMs < duration)
                return;
            dtMs = (phaseMs - duration) / speed;
            NextPhase(sink);
        }
    }

    /// <summary>Goes on to the shot, also out of the ready phase.</summary>
    public void Release(ISkillTimelineSink? sink) => Release(sink, clips[Wait].Present);

    /// <param name="waitNamed">The skill has motions to wait with, whether or not the caster has.</param>
    public void Release(ISkillTimelineSink? sink, bool waitNamed)
    {
        if (Done || !waitNamed || Phase is not (Ready or Wait))
            return;
        Phase = Wait;
        NextPhase(sink);
    }

    public void Abort(ISkillTimelineSink? sink)
    {
        if (Done)
            return;
        Done = true;
        sink?.OnFinished();
    }

    void NextPhase(ISkillTimelineSink? sink)
    {
        while (!Done)
        {
            var left = Phase;
            if (left == Phases - 1)
            {
                Abort(sink);
                return;
            }
            Phase++;
            var hasMotion = clips[Phase].Present;
            (nextHit, phaseMs, eventIndex) = (0, 0, 0);
            blendMs = hasMotion && left != Ready ? BlendMs : 0;
            sink?.OnPhase(Phase, hasMotion);
            if (!Done)
                RunNextEvent(sink);
            if (hasMotion)
                return;
        }
    }

    void RunNextEvent(ISkillTimelineSink? sink)
    {
        var moments = script.Phases[Phase];
        var index = eventIndex++;
        if (index < moments.Length && moments[index] is { } list)
            sink?.OnEvent(Phase, index, list, list.Damage ? DamageEventsFired++ : -1);
    }

    static uint[] InOrder(uint[] times)
    {
        if (times.Length > SkillScript.MaxEvents)
            times = times[..SkillScript.MaxEvents];
        for (var i = 1; i < times.Length; i++)
            if (times[i] < times[i - 1])
                return [.. times.Order()];
        return times;
    }
}
