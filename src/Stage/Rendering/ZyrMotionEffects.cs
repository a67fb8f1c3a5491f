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

    readonly List<SetRun> runs = new(2);
    readonly List<Followed> motions = new(2);
    ZyrAnimator? animator;
    IReadOnlyList<BsrParticleSet>? sets;
    IReadOnlyDictionary<string, SceneObject>? bones;
    SceneObject? place, drawOwner;

    public string DebugState =>
        $"{runs.Count} motion sets, {motions.Count} motions followed, {runs.Sum(static run => run.Running.Count(static effect => effect.Lives()))} effects running";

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
        if (!animator.Lives() || clip is not { PcLoads: true } || ObjectParticles.MotionSet(sets, group, (int)type) is not { } set)
            return;
        try
        {
            var effects = animator.Owner.Get<ZyrMotionEffects>() ?? animator.Owner.Add<ZyrMotionEffects>();
            effects.Take(animator, sets, bones, place, drawOwner ?? animator.Owner.GetAbove<ZyrModel>()?.Owner ?? animator.Owner);
            effects.Begin(set, clip);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] motion effects {animator.Owner.Name}: {failure.Message}");
        }
    }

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
        for (var i = motions.Count - 1; i >= 0; i--)
        {
            var motion = motions[i];
            if (animator?.Mixer.Find(motion.Clip) is not { } playing || playing.Loop != motion.Loop)
            {
                motion.Run.Delete();
                motions.RemoveAt(i);
            }
            else if (playing.Loop)
                StepLoop(motion, playing);
            else if (playing.State is not (AniMotion.BlendingIn or AniMotion.BlendingOut))
                StepOnce(motion, playing);
        }
    }

    protected override void Destroyed()
    {
        if (animator != null)
            animator.MotionEnded -= OnMotionEnded;
        animator = null;
        DeleteAll();
    }

    void Take(ZyrAnimator newAnimator, IReadOnlyList<BsrParticleSet> newSets, IReadOnlyDictionary<string, SceneObject>? newBones, SceneObject? newPlace, SceneObject newOwner)
    {
        if (newAnimator != animator)
        {
            if (animator != null)
                animator.MotionEnded -= OnMotionEnded;
            animator = newAnimator;
            animator.MotionEnded += OnMotionEnded;
        }
        if (sets == newSets && bones == newBones && place == newPlace && drawOwner == newOwner)
            return;
        DeleteAll();
        runs.Clear();
        motions.Clear();
        (sets, bones, place, drawOwner) = (newSets, newBones, newPlace, newOwner);
    }

    void Begin(BsrParticleSet set, BanAnimation clip)
    {
        var run = RunOf(set);
        run.Delete();
        var at = motions.FindIndex(motion => motion.Clip == clip);
        if (animator!.Mixer.Find(clip) is not { } playing)
        {
            if (at >= 0)
                motions.RemoveAt(at);
            return;
        }
        if (at >= 0)
            motions[at].Begin(run, playing.Loop);
        else
        {
            if (motions.Count == MaxMotions)
            {
                motions[0].Run.Delete();
                motions.RemoveAt(0);
            }
            motions.Add(new(clip, run, playing.Loop));
        }
    }

    SetRun RunOf(BsrParticleSet set)
    {
        if (runs.Find(run => run.Set == set) is { } known)
            return known;
        // The oldest that no motion needs makes room.
        if (runs.Count >= MaxSets && runs.FindIndex(run => !motions.Exists(motion => motion.Run == run)) is >= 0 and var unused)
        {
            runs[unused].DeleteAll();
            runs.RemoveAt(unused);
        }
        var entries = new List<(BsrParticle, SceneObject?)>();
        foreach (var particles in set.Mods)
            if (particles.TrueForAll(particle => particle.Flag != 0 || bones?.ContainsKey(particle.Bone) == true))
                foreach (var particle in particles)
                    if (entries.Count < MaxEntries)
                        entries.Add((particle, particle.Flag != 0 ? place : bones![particle.Bone]));
        var made = new SetRun(set, [.. entries]);
        runs.Add(made);
        return made;
    }

    void StepOnce(Followed motion, AniMotion playing)
    {
        var duration = motion.Clip.DurationMs;
        var to = ObjectParticles.StepTime(playing.TimeMs, duration);
        for (var i = 0; i < motion.Run.Entries.Length; i++)
            if (ObjectParticles.StartsIn(motion.Run.Entries[i].Particle.Unk0, motion.FromMs, to, duration))
                Start(motion.Run, i);
        motion.FromMs = to;
    }

    void StepLoop(Followed motion, AniMotion playing)
    {
        var duration = motion.Clip.DurationMs;
        if (duration == 0)
            return;
        var now = motion.Clip.SampleTime(playing.SampleMs, true);
        var (first, second) = ObjectParticles.LoopSteps(motion.FromMs % duration, now, duration);
        for (var i = 0; i < motion.Run.Entries.Length; i++)
            if (motion.Run.Entries[i].Particle.Unk0 is var start && (start >= first.From && start < first.To || start >= second.From && start < second.To))
                Start(motion.Run, i);
        motion.FromMs = now;
    }

    void Start(SetRun run, int index)
    {
        var (particle, parent) = run.Entries[index];
        run.End(index);
        var offset = particle.Flag != 0 ? new System.Numerics.Vector3(particle.Position.X, particle.Position.Y, particle.Position.Z) : default;
        if (particle.Path == "" || !parent.Lives() || !float.IsFinite(offset.LengthSquared()))
            return;
        try
        {
            if (ZyrEffect.Play(particle.Path, parent, offset, 1, run.Set.Loops, run.Set.Loops) is not { } effect)
                return;
            (effect.DrawOwner, effect.Probe, effect.NightOnly, effect.Hidden) =
                (drawOwner, particle.Probe, LightEffect.NightOnly(particle.ProbeFlags), run.Hidden);
            run.Running[index] = effect;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] motion effect {particle.Path}: {failure.Message}");
        }
    }

    void OnMotionEnded(BanAnimation clip)
    {
        if (motions.Find(each => each.Clip == clip) is not { } motion)
            return;
        if (!motion.Loop && animator!.Mixer.Find(clip) is { Loop: false } playing)
            StepOnce(motion, playing);
        motion.Run.Delete();
    }

    void DeleteAll()
    {
        foreach (var run in runs)
            run.DeleteAll();
    }

    /// <summary>A motion whose time is watched.</summary>
    sealed class Followed(BanAnimation clip, SetRun run, bool loop)
    {
        public BanAnimation Clip => clip;
        public SetRun Run { get; private set; } = run;
        public bool Loop { get; private set; } = loop;
        /// <summary>Effects up to this time have begun.</summary>
        public uint FromMs { get; set; }

        public void Begin(SetRun run, bool loop) => (Run, Loop, FromMs) = (run, loop, 0);
    }

    /// <summary>The effects of one motion, made ready for this model.</summary>
    sealed class SetRun(BsrParticleSet set, (BsrParticle Particle, SceneObject? Parent)[] entries)
    {
        public BsrParticleSet Set => set;
        public (BsrParticle Particle, SceneObject? Parent)[] Entries => entries;
        public ZyrEffect?[] Running { get; } = new ZyrEffect?[entries.Length];
        public bool Hidden { get; set; }

        /// <summary>Ends what belongs to one round of the motion; loops on bones run on until they begin anew.</summary>
        public void Delete()
        {
            for (var i = 0; i < entries.Length; i++)
                if (entries[i].Particle.Flag != 0 || !set.Loops)
                    End(i);
        }

        public void DeleteAll()
        {
            for (var i = 0; i < entries.Length; i++)
                End(i);
        }

        public void End(int index)
        {
            if (Running[index].Lives())
                Running[index]!.Owner.Destroy();
            Running[index] = null;
        }
    }
}
