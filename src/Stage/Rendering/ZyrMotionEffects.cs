/*
 * Starts effects as a motion's time passes their start times. Played looks up the particle set of
 * a motion, finds or adds this component beside the animator, and calls Take, which binds it to
 * the model's bones, and then Begin, which follows the clip. LateUpdate compares each followed
 * clip with the mixer and starts what fell due since the last step. Two lists carry the state:
 * motions holds the clips being watched, runs the effects made per particle set, which outlast a
 * motion so that they can be played again. OnMotionEnded, Take and Destroyed clean up.
 */
using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Plays the effects that a resource ties to its motions, each at its time within the motion, and removes them when the
/// motion ends. It lives beside the animator that plays them.
/// </summary>
[UpdateOrder(late: FrameOrder.MotionEffects)]
public sealed class ZyrMotionEffects : Component
{
    const int MaxEntries = 32, MaxSets = 32, MaxMotions = 16;

    /// <summary>
    /// One run for a particle set, shared by the motions that use it.
    /// </summary>
    readonly List<SetRun> runs = new(2);
    /// <summary>
    /// Oldest first, and no clip twice: Begin replaces the entry of a clip that it already follows.
    /// </summary>
    readonly List<Followed> motions = new(2);
    ZyrAnimator? animator;
    IReadOnlyList<BsrParticleSet>? sets;
    IReadOnlyDictionary<string, SceneObject>? bones;
    SceneObject? place, drawOwner;

    public string DebugState =>
        $"{runs.Count} motion sets, {motions.Count} motions followed, {runs.Sum(static run => run.Running.Count(static effect => effect is { Gone: false, Rests: false }))} effects running";

    /// <summary>A model began a motion.</summary>
    public static void Played(ZyrModel? model, BanAnimation? clip, uint type, string? group)
    {
        if (model?.Animator != null)
            Played(model.Animator, model.Resource.ParticleSets, model.Skeleton?.Bones, model.Owner, model.Owner, clip, type, group);
    }

    /// <param name="place">Where effects begin that hang from no bone.</param>
    /// <param name="drawOwner">They show while this does; without it, while the model above the animator does.</param>
    public static void Played(ZyrAnimator? animator, IReadOnlyList<BsrParticleSet> sets, IReadOnlyDictionary<string, SceneObject>? bones,
        SceneObject? place, SceneObject? drawOwner, BanAnimation? clip, uint type, string? group)
    {
        // Leaves before a component is added, so animators whose motions have no effects carry
        // none.
        if (!animator.Lives() || clip is not { PcLoads: true } || ObjectParticles.MotionSet(sets, group, (int)type) is not { } set)
            return;
        // A failure here costs the effects alone; the caller's motion goes on.
        try
        {
            var effects = animator.Owner.Get<ZyrMotionEffects>() ?? animator.Owner.Add<ZyrMotionEffects>();
            // Take must come before Begin: it sets the animator that Begin relies on, and it may
            // clear both lists.
            effects.Take(animator, sets, bones, place, drawOwner ?? animator.Owner.GetAbove<ZyrModel>()?.Owner ?? animator.Owner);
            effects.Begin(set, clip);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] motion effects {animator.Owner.Name}: {failure.Message}");
        }
    }

    /// <summary>
    /// Reaches the motions that play right now. The run remembers the state, so effects that Start
    /// makes later in that run take it over.
    /// </summary>
    public static void WeaponHidden(ZyrAnimator? animator, bool hide)
    {
        if (!animator.Lives() || animator.Owner.Get<ZyrMotionEffects>() is not { } effects)
            return;
        foreach (var motion in effects.motions)
        {
            if (!animator.IsPlaying(motion.Clip))
                continue;
            motion.Run.Hidden = hide;
            foreach (var effect in motion.Run.Running)
                if (effect.Lives())
                    effect.Hidden = hide;
        }
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.MotionEffects);
        // Backwards, because entries are removed on the way.
        for (var i = motions.Count - 1; i >= 0; i--)
        {
            ref var motion = ref At(i);
            // The clip has left the mixer, or plays again with the other loop mode. Its entry no
            // longer fits, so its round is closed with the mode in which it began.
            if (animator?.Mixer.Find(motion.Clip) is not { } playing || playing.Loop != motion.Loop)
            {
                motion.Run.Delete(motion.Loop);
                motions.RemoveAt(i);
            }
            else if (playing.Loop)
                StepLoop(ref motion, playing);
            else if (playing.State is not (AniMotion.BlendingIn or AniMotion.BlendingOut))
                StepOnce(ref motion, playing);
        }
    }

    protected override void Destroyed()
    {
        // Otherwise the animator would go on calling a destroyed component.
        if (animator != null)
            animator.MotionEnded -= OnMotionEnded;
        animator = null;
        // The effects hang from bones or from the place, not from this component, so they are
        // destroyed by hand.
        DeleteAll();
    }

    void Take(ZyrAnimator newAnimator, IReadOnlyList<BsrParticleSet> newSets, IReadOnlyDictionary<string, SceneObject>? newBones, SceneObject? newPlace, SceneObject newOwner)
    {
        // Moves the subscription along, so that just one animator reports its ended motions here.
        if (newAnimator != animator)
        {
            if (animator != null)
                animator.MotionEnded -= OnMotionEnded;
            animator = newAnimator;
            animator.MotionEnded += OnMotionEnded;
        }
        // With the same model as before, the runs and their resting effects stay usable.
        if (sets == newSets && bones == newBones && place == newPlace && drawOwner == newOwner)
            return;
        // Runs hold parents looked up in the old bones and place, so none can be carried over. The
        // effects go first, while the list still leads to them.
        DeleteAll();
        runs.Clear();
        motions.Clear();
        (sets, bones, place, drawOwner) = (newSets, newBones, newPlace, newOwner);
    }

    void Begin(BsrParticleSet set, BanAnimation clip)
    {
        var run = RunOf(set);
        // Clears what an earlier round left, before anything of the new one starts.
        run.Delete(clip.IsCyclic);
        var at = Find(clip);
        // The mixer doesn't hold the clip, so there is no time to follow.
        if (animator!.Mixer.Find(clip) is not { } playing)
        {
            if (at >= 0)
                motions.RemoveAt(at);
            return;
        }
        // A new entry starts at FromMs 0, so a restarted motion plays its effects from the
        // beginning.
        if (at >= 0)
            motions[at] = new(clip, run, playing.Loop);
        else
        {
            // A seventeenth motion pushes out the one that was added first.
            if (motions.Count == MaxMotions)
            {
                motions[0].Run.Delete(motions[0].Loop);
                motions.RemoveAt(0);
            }
            motions.Add(new(clip, run, playing.Loop));
        }
    }

    int Find(BanAnimation clip)
    {
        var at = motions.Count - 1;
        while (at >= 0 && motions[at].Clip != clip)
            at--;
        return at;
    }

    /// <summary>
    /// Gives the entry itself, not a copy, so that a new FromMs reaches the list. The reference
    /// must not be used after motions gains or loses an entry.
    /// </summary>
    ref Followed At(int index) => ref CollectionsMarshal.AsSpan(motions)[index];

    SetRun RunOf(BsrParticleSet set)
    {
        foreach (var known in runs)
            if (known.Set == set)
                return known;
        // The oldest that no motion needs makes room.
        if (runs.Count >= MaxSets && runs.FindIndex(run => !motions.Exists(motion => motion.Run == run)) is >= 0 and var unused)
        {
            // There is one to find: at most 16 followed motions hold a run each, out of 32.
            runs[unused].DeleteAll();
            runs.RemoveAt(unused);
        }
        var entries = new List<(BsrParticle, SceneObject?)>();
        // A group joins as a whole or not at all: if one of three particles needs a bone that the
        // model lacks, none of the three is added. Particles with a flag hang from the place and
        // need no bone. The limit counts over all groups and can cut one short.
        foreach (var particles in set.Mods)
            if (particles.TrueForAll(particle => particle.Flag != 0 || bones?.ContainsKey(particle.Bone) == true))
                foreach (var particle in particles)
                    if (entries.Count < MaxEntries)
                        entries.Add((particle, particle.Flag != 0 ? place : bones![particle.Bone]));
        var made = new SetRun(set, [.. entries]);
        runs.Add(made);
        return made;
    }

    void StepOnce(ref Followed motion, AniMotion playing)
    {
        var duration = motion.Clip.DurationMs;
        // LateUpdate doesn't call this while the motion blends, and FromMs stands still meanwhile,
        // so the next step also covers the time that was held back.
        var to = ObjectParticles.StepTime(playing.TimeMs, duration);
        for (var i = 0; i < motion.Run.Entries.Length; i++)
            if (ObjectParticles.StartsIn(motion.Run.Entries[i].Particle.Unk0, motion.FromMs, to, duration))
                Start(motion.Run, i);
        motion.FromMs = to;
    }

    void StepLoop(ref Followed motion, AniMotion playing)
    {
        var duration = motion.Clip.DurationMs;
        // A clip without length would make the remainder below divide by zero.
        if (duration == 0)
            return;
        var now = motion.Clip.SampleTime(playing.SampleMs, true);
        var (first, second) = ObjectParticles.LoopSteps(motion.FromMs % duration, now, duration);
        // A span includes its start but not its end: with 100 to 200, an effect at 100 starts now
        // and one at 200 waits for a later step. An effect that lies in both spans still starts
        // once.
        for (var i = 0; i < motion.Run.Entries.Length; i++)
            if (motion.Run.Entries[i].Particle.Unk0 is var start && (start >= first.From && start < first.To || start >= second.From && start < second.To))
                Start(motion.Run, i);
        motion.FromMs = now;
    }

    void Start(SetRun run, int index)
    {
        var (particle, parent) = run.Entries[index];
        // Playing the kept effect again spares making a new one.
        if (run.Kept(index) is { } known)
        {
            known.Again();
            return;
        }
        // What is left in the slot is gone or hangs from another parent, and a slot holds one
        // effect.
        run.End(index);
        // Effects on bones sit right at the bone; their stored position isn't used.
        var offset = particle.Flag != 0 ? new System.Numerics.Vector3(particle.Position.X, particle.Position.Y, particle.Position.Z) : default;
        // One test covers all three coordinates, as a single NaN or infinity spoils the squared
        // length.
        if (particle.Path == "" || !parent.Lives() || !float.IsFinite(offset.LengthSquared()))
            return;
        try
        {
            if (ZyrEffect.Play(particle.Path, parent, offset, 1, run.Set.Loops, run.Set.Loops) is not { } effect)
                return;
            (effect.DrawOwner, effect.Probe, effect.NightOnly, effect.Hidden, effect.Stays) =
                (drawOwner, particle.Probe, LightEffect.NightOnly(particle.ProbeFlags), run.Hidden, true);
            run.Running[index] = effect;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] motion effect {particle.Path}: {failure.Message}");
        }
    }

    void OnMotionEnded(BanAnimation clip)
    {
        if (Find(clip) is var at && at < 0)
            return;
        ref var motion = ref At(at);
        // Catches up on effects due since the last frame, even during a blend. Of those, the
        // Delete below leaves just the ones on bones in a looping set.
        if (!motion.Loop && animator!.Mixer.Find(clip) is { Loop: false } playing)
            StepOnce(ref motion, playing);
        // The entry itself stays until LateUpdate misses the clip or Begin replaces it.
        motion.Run.Delete(motion.Loop);
    }

    void DeleteAll()
    {
        foreach (var run in runs)
            run.DeleteAll();
    }

    /// <summary>A motion whose time is watched.</summary>
    struct Followed(BanAnimation clip, SetRun run, bool loop)
    {
        public readonly BanAnimation Clip = clip;
        public readonly SetRun Run = run;
        /// <summary>
        /// The mode at Begin; LateUpdate takes a change of it for a new motion.
        /// </summary>
        public readonly bool Loop = loop;
        /// <summary>Effects up to this time have begun.</summary>
        public uint FromMs;
    }

    /// <summary>The effects of one motion, made ready for this model.</summary>
    sealed class SetRun(BsrParticleSet set, (BsrParticle Particle, SceneObject? Parent)[] entries)
    {
        public BsrParticleSet Set => set;
        public (BsrParticle Particle, SceneObject? Parent)[] Entries => entries;
        /// <summary>
        /// Runs parallel to Entries; null where nothing has been started or the effect was ended.
        /// </summary>
        public ZyrEffect?[] Running { get; } = new ZyrEffect?[entries.Length];
        public bool Hidden { get; set; }

        /// <summary>What has played there, to be played again: in a crowd that runs, each step raises dust, and nothing is made for it.</summary>
        public ZyrEffect? Kept(int index) =>
            Running[index] is { Gone: false } effect && effect.Owner.Parent == entries[index].Parent ? effect : null;

        /// <summary>Ends what belongs to one round of the motion; loops on bones run on until they begin anew.</summary>
        /// <param name="comesBack">It is one in which somebody stands, walks or runs: its effects are kept.</param>
        public void Delete(bool comesBack)
        {
            for (var i = 0; i < entries.Length; i++)
                if (entries[i].Particle.Flag == 0 && set.Loops)
                    continue;
                else if (comesBack && Kept(i) is { } effect)
                    effect.Rest();
                else
                    End(i);
        }

        public void DeleteAll()
        {
            // Spares nothing, not even loops on bones, which Delete leaves running.
            for (var i = 0; i < entries.Length; i++)
                End(i);
        }

        public void End(int index)
        {
            // Destroys the whole scene object of the effect. The slot is emptied in any case, so
            // calling it twice does no harm.
            if (Running[index].Lives())
                Running[index]!.Owner.Destroy();
            Running[index] = null;
        }
    }
}
