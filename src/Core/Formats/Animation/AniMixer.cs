/*
 * Decides which clips of a model run, how much each weighs and at what time each is sampled;
 * AniPose reads the result. The Play methods and Stop only set a motion's goals, and Update
 * carries them out: one-shots first, then the loops' weights, then the shared clock that those
 * weights steer, and last the loops' sample times. Each list holds a clip at most once, so playing
 * it again restarts its motion. Removed motions go to a spare stack and come back for other clips,
 * so a reference to one means nothing once it has left its list.
 */
using System.Runtime.InteropServices;

namespace ZyrMobile.Formats;

/// <summary>
/// The motions of one model: one-shots over loops. Loops share a clock, so that feet stay in step while a walk
/// turns into a run. Advancing allocates nothing.
/// </summary>
public sealed class AniMixer
{
    /// <summary>
    /// MaxSpare is twice MaxEach, enough to take back the motions of both full lists.
    /// </summary>
    const int MaxEach = 8, MaxSpare = 16, MaxKeyHits = 64;
    const float MaxStepMs = 3000, MaxBlendMs = 60000, MaxSpeed = 100;

    readonly List<AniMotion> oneShots = new(MaxEach), loops = new(MaxEach);
    readonly Stack<AniMotion> spare = new(MaxSpare);
    long serial;
    /// <summary>
    /// The place within the common round of the synced loops, and the length of that round.
    /// </summary>
    double clockMs, clockDurationMs;

    public IReadOnlyList<AniMotion> OneShots => oneShots;
    public IReadOnlyList<AniMotion> Loops => loops;
    public int Count => oneShots.Count + loops.Count;

    public AniMotion? Newest
    {
        // Both lists are searched in full: a restarted motion gets a new serial but keeps its
        // place in the list.
        get
        {
            AniMotion? newest = null;
            foreach (var motion in oneShots)
                if (newest == null || motion.Serial > newest.Serial)
                    newest = motion;
            foreach (var motion in loops)
                if (newest == null || motion.Serial > newest.Serial)
                    newest = motion;
            return newest;
        }
    }

    public AniMotion? Find(BanAnimation? clip) => clip == null ? null : Find(oneShots, clip) ?? Find(loops, clip);

    /// <summary>Plays one clip in place of everything else; a one-shot then stays on its last frame.</summary>
    public void PlayAlone(BanAnimation? clip, bool loop, float startMs)
    {
        // The clock keeps its place here, unlike in Clear; only a loop sets it anew below.
        RemoveAll();
        if (clip == null)
            return;
        if (!float.IsFinite(startMs) || startMs < 0)
            startMs = 0;

        var motion = Add(loop ? loops : oneShots, clip, loop);
        (motion.Weight, motion.Target, motion.Speed) = (1, 1, 1);
        if (loop)
        {
            clockDurationMs = clip.DurationMs;
            // The clip becomes the whole round: a start of 2500 ms in a clip of 1000 ms is 500.
            clockMs = motion.SampleMs = clip.DurationMs == 0 ? 0 : startMs % clip.DurationMs;
            motion.Synced = true;
            // Events before the starting place are not reported.
            motion.KeysFrom = (uint)motion.SampleMs;
        }
        else
        {
            motion.State = AniMotion.Playing;
            // A held motion doesn't end by itself, so Update never puts it among the ended.
            motion.Hold = true;
            motion.TimeMs = motion.SampleMs = Math.Min(startMs, clip.DurationMs);
        }
    }

    /// <summary>Starts a loop or gives it another weight; without weight it goes at once.</summary>
    public AniMotion? PlayLoop(BanAnimation? clip, float weight, float blendInMs, float speed)
    {
        if (clip == null)
            return null;
        var motion = Find(loops, clip);
        // Written this way round so that NaN counts as no weight.
        if (!(weight > 0))
        {
            if (motion != null)
                Remove(loops, motion);
            return null;
        }

        motion ??= Add(loops, clip, true);
        // A loop that runs already blends in from zero again, and becomes the newest.
        motion.Serial = ++serial;
        motion.Weight = 0;
        motion.Target = Math.Min(weight, 1);
        motion.Speed = BoundedSpeed(speed);
        motion.BlendMs = BoundedBlend(blendInMs);
        motion.KeysFrom = 0;
        motion.Synced = true;
        // Joins the round where the other loops are, not at its own start.
        motion.SampleMs = ClockIn(clip);
        return motion;
    }

    /// <summary>Plays a clip once, from its start.</summary>
    public AniMotion? PlayOnce(BanAnimation? clip, float blendInMs, float blendOutMs, float speed)
    {
        if (clip == null)
            return null;
        var motion = Find(oneShots, clip) ?? Add(oneShots, clip, false);
        // A clip that is still playing or fading goes back to its start, with its weight set anew.
        motion.Serial = ++serial;
        motion.TimeMs = motion.SampleMs = 0;
        motion.Hold = false;
        motion.Speed = BoundedSpeed(speed);
        motion.BlendMs = BoundedBlend(blendInMs);
        motion.BlendOutMs = BoundedBlend(blendOutMs);
        (motion.State, motion.Weight) = motion.BlendMs > 0 ? (AniMotion.BlendingIn, 0) : (AniMotion.Playing, 1);
        return motion;
    }

    /// <summary>Lets the clip's motions fade; false when there are none.</summary>
    public bool Stop(BanAnimation? clip, float blendOutMs)
    {
        // A one-shot that is still blending in plays on, unless the blend is 0, yet the result is
        // true.
        if (clip == null)
            return false;
        blendOutMs = BoundedBlend(blendOutMs);
        var once = Find(oneShots, clip);
        if (once != null && blendOutMs == 0)
            Remove(oneShots, once);
        else if (once is { State: not AniMotion.BlendingIn })
        {
            once.State = AniMotion.Stopping;
            // The weight of the moment is spread over the blend, so a motion at half weight takes
            // as long to go as one at full weight.
            once.Fade = once.Weight / blendOutMs;
        }

        var loop = Find(loops, clip);
        if (loop != null)
        {
            // Off the shared clock, so that a loop on its way out no longer steers the round of
            // the others. It leaves its list in the next Update that uses up the blend.
            loop.Synced = false;
            loop.Target = 0;
            loop.BlendMs = blendOutMs;
        }
        return once != null || loop != null;
    }

    public void Clear()
    {
        RemoveAll();
        clockMs = clockDurationMs = 0;
    }

    /// <summary>Advances all motions.</summary>
    /// <param name="ended">Gets the clips that ended by themselves.</param>
    /// <param name="keysOf">Gives the key events of a clip; null when nobody listens.</param>
    /// <param name="hits">Gets the events passed, at most 64 a call.</param>
    public void Update(
        float deltaMs, List<BanAnimation>? ended = null,
        Func<BanAnimation, List<BsrAnimationEvent>?>? keysOf = null, List<AniKeyHit>? hits = null)
    {
        // A step that is not a number or infinite counts as none, and a negative one too.
        var step = float.IsFinite(deltaMs) ? Math.Clamp(deltaMs, 0, MaxStepMs) : 0;
        var keys = new KeyCollector(keysOf, hits);

        for (var i = 0; i < oneShots.Count;)
            if (Advance(oneShots[i], step, ended, ref keys))
                i++;
            else
                RemoveAt(oneShots, i);

        // Weights go before the clock, which averages by them, and the clock goes before
        // AdvanceLoop, which reads it.
        for (var i = 0; i < loops.Count;)
            if (Blend(loops[i], step))
                i++;
            else
            {
                // Loops that Stop has faded are reported here; one-shots that it has faded are
                // not.
                ended?.Add(loops[i].Clip);
                RemoveAt(loops, i);
            }

        var clockWrapped = AdvanceClock(step);
        foreach (var loop in loops)
            AdvanceLoop(loop, step, clockWrapped, ref keys);
    }

    /// <summary>False when the one-shot is over.</summary>
    static bool Advance(AniMotion motion, float step, List<BanAnimation>? ended, ref KeyCollector keys)
    {
        if (motion.State == AniMotion.BlendingIn)
        {
            // The clip stands at its first frame while it blends in, and what is left of the step
            // then plays. With a blend of 100 ms, a weight of 0.75 and a step of 40 ms, 25 finish
            // the blend and 15 play.
            var left = (1 - motion.Weight) * motion.BlendMs;
            if (step < left)
            {
                motion.Weight += step / motion.BlendMs;
                return true;
            }
            motion.Weight = 1;
            motion.State = AniMotion.Playing;
            step -= left;
        }

        if (motion.State != AniMotion.Playing)
        {
            // A motion that stands still must fade too.
            var pace = motion.State == AniMotion.Stopping ? Math.Max(1, motion.Speed) : 1;
            // Stopping goes faster with a fast clip: at speed 2 a blend of 200 ms takes 100.
            // BlendingOut keeps to real time.
            motion.Weight -= motion.Fade * step * pace;
            return motion.Weight > 0;
        }

        var duration = motion.Clip.DurationMs;
        var before = motion.TimeMs;
        motion.TimeMs = Math.Min(before + step * motion.Speed, duration);
        motion.SampleMs = motion.TimeMs;
        keys.Collect(motion.Clip, before, motion.TimeMs);
        if (motion.TimeMs < duration || motion.Hold)
            return true;

        // Reported when the play time is over, before any blend-out.
        ended?.Add(motion.Clip);
        if (motion.BlendOutMs == 0)
            return false;
        motion.State = AniMotion.BlendingOut;
        // Just before the end, because AniPose drops a one-shot whose time lies past the last
        // keyframe, and there would be no pose to fade from.
        motion.SampleMs = Math.Max(0, duration - 1f);
        motion.Fade = 1 / motion.BlendOutMs;
        return true;
    }

    /// <summary>Moves a loop's weight; false when it has faded away.</summary>
    static bool Blend(AniMotion loop, float step)
    {
        if (step >= loop.BlendMs)
            (loop.Weight, loop.BlendMs) = (loop.Target, 0);
        else
        {
            // The rest of the way is shared out over the rest of the time, which makes a straight
            // line. From 0 to 1 in 200 ms, a step of 50 gives 0.25 with 150 ms left, and the next
            // gives 0.5.
            loop.Weight += (loop.Target - loop.Weight) * step / loop.BlendMs;
            loop.BlendMs -= step;
        }
        return loop.Target > 0 || loop.BlendMs > 0;
    }

    /// <summary>True when the shared clock began a new round.</summary>
    bool AdvanceClock(float step)
    {
        // The round is as long as the weighted mean of the synced clips: 1000 ms and 600 ms at
        // equal weight make 800. The speed is averaged in the same way.
        double weights = 0, durations = 0, steps = 0;
        foreach (var loop in loops)
            if (loop.Synced)
            {
                // Loops that only begin to blend in still need a clock.
                var weight = Math.Max(loop.Weight, 1e-6);
                weights += weight;
                durations += weight * loop.Clip.DurationMs;
                steps += weight * loop.Speed * step;
            }
        // No synced loop has any length, so the clock stands still, and there is no division by
        // zero below.
        if (durations <= 0)
            return false;

        var duration = durations / weights;
        // Another mix of loops is another length of the round; the place within it stays.
        if (clockDurationMs > 0 && duration != clockDurationMs)
            clockMs *= duration / clockDurationMs;
        clockDurationMs = duration;
        clockMs += steps / weights;
        if (clockMs < duration)
            return false;
        clockMs %= duration;
        return true;
    }

    void AdvanceLoop(AniMotion loop, float step, bool wrapped, ref KeyCollector keys)
    {
        var duration = loop.Clip.DurationMs;
        if (duration == 0)
            return;
        if (loop.Synced)
            loop.SampleMs = ClockIn(loop.Clip);
        else
        {
            // A stopped loop runs on by itself from its last sample time and finds its own end.
            var time = loop.SampleMs + step * loop.Speed;
            wrapped = time >= duration;
            loop.SampleMs = time % duration;
        }

        // Whole milliseconds, like the times of the events. An event at 500 is not yet told at
        // 500.7, as the range ends before 500, but the next range begins with it.
        var now = (uint)loop.SampleMs;
        if (now < loop.KeysFrom)
        {
            // Rounding may move a loop back by a hair; only a new round passes the clip's end.
            if (!wrapped)
                return;
            // The range goes over the end in two pieces: from 950 to 20 in a clip of 1000 ms, it
            // is 950 to 1000 and then 0 to 20.
            keys.Collect(loop.Clip, loop.KeysFrom, duration);
            keys.Collect(loop.Clip, 0, now);
        }
        else
            keys.Collect(loop.Clip, loop.KeysFrom, now);
        loop.KeysFrom = now;
    }

    /// <summary>
    /// Scales the place in the round to the clip: 400 of 800 is 300 in a clip of 600 ms. The result
    /// stays below the clip's length; where rounding reaches it, and in a clip without length, it
    /// is 0.
    /// </summary>
    float ClockIn(BanAnimation clip) => clockDurationMs <= 0 ? 0
        : clip.DurationMs == clockDurationMs ? (float)clockMs
        : (float)(clockMs / clockDurationMs * clip.DurationMs) is var time && time < clip.DurationMs ? time
        : 0;

    AniMotion Add(List<AniMotion> list, BanAnimation clip, bool loop)
    {
        // A full list gives up the motion that was started longest ago, without reporting it as
        // ended.
        if (list.Count == MaxEach)
            Remove(list, list.MinBy(motion => motion.Serial)!);
        var added = spare.Count > 0 ? spare.Pop() : new();
        added.Clip = clip;
        added.Loop = loop;
        added.State = AniMotion.Looping;
        added.Serial = ++serial;
        // Weight, Target and Speed are not reset and may come from the last clip, so callers must
        // set those they rely on.
        added.Hold = added.Synced = false;
        added.TimeMs = added.SampleMs = added.BlendMs = added.BlendOutMs = added.Fade = 0;
        added.KeysFrom = 0;
        list.Add(added);
        return added;
    }

    void RemoveAll()
    {
        while (oneShots.Count > 0)
            RemoveAt(oneShots, oneShots.Count - 1);
        while (loops.Count > 0)
            RemoveAt(loops, loops.Count - 1);
    }

    /// <summary>
    /// The motion must be in the list, or RemoveAt throws.
    /// </summary>
    void Remove(List<AniMotion> list, AniMotion motion) => RemoveAt(list, list.IndexOf(motion));

    void RemoveAt(List<AniMotion> list, int index)
    {
        if (spare.Count < MaxSpare)
            spare.Push(list[index]);
        // The rest keep their order, in which AniPose blends them.
        list.RemoveAt(index);
    }

    static AniMotion? Find(List<AniMotion> list, BanAnimation clip)
    {
        foreach (var motion in CollectionsMarshal.AsSpan(list))
            if (motion.Clip == clip)
                return motion;
        return null;
    }

    /// <summary>
    /// A speed that is negative, infinite or not a number becomes 0, and the motion stands still.
    /// </summary>
    static float BoundedSpeed(float speed) => float.IsFinite(speed) && speed > 0 ? Math.Min(speed, MaxSpeed) : 0;

    /// <summary>
    /// An unusable blend time becomes 0, which means at once.
    /// </summary>
    static float BoundedBlend(float ms) => float.IsFinite(ms) && ms > 0 ? Math.Min(ms, MaxBlendMs) : 0;

    readonly ref struct KeyCollector(Func<BanAnimation, List<BsrAnimationEvent>?>? keysOf, List<AniKeyHit>? hits)
    {
        /// <summary>
        /// Counts from what the list holds already, so a caller may gather the hits of several
        /// mixers in one list.
        /// </summary>
        readonly int limit = (hits?.Count ?? 0) + MaxKeyHits;

        /// <summary>Events from the first time on, before the second.</summary>
        public void Collect(BanAnimation clip, float from, float to)
        {
            if (keysOf == null || hits == null || !(from < to) || keysOf(clip) is not { } keys)
                return;
            // The end is left out, so ranges that meet don't report an event twice.
            foreach (var key in keys)
                if (key.Time >= from && key.Time < to && hits.Count < limit)
                    hits.Add(new(clip, key.Type, key.Time, key.Unk));
        }
    }
}
