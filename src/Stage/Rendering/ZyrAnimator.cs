using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Plays the motions of a model: advances them each frame, poses the bones and tells what happened. Clips are shared and
/// never changed. A steady frame allocates nothing.
/// </summary>
public sealed class ZyrAnimator : Component
{
    const int MaxNotedClips = 256;
    // Weapon trails sample fast motions in steps of about this length.
    const int SampleMs = 20;
    // A turn this close to none counts as none.
    const float NoTurn = 0.999999f;

    readonly Dictionary<BanAnimation, List<BsrAnimationEvent>> keys = [];
    readonly List<AniKeyHit> keyHits = new(8);
    readonly List<BanAnimation> ended = new(4);
    readonly List<(int Bone, Quaternion Turn)> turns = [];
    readonly Func<BanAnimation, List<BsrAnimationEvent>?> keysOf;
    BanAnimation? told;
    List<Renderer>? renderers;
    AniPose? pose;
    Rig? rig;
    BoneState[] states = [];
    // Samplers get whole milliseconds; what that leaves counts for the next frame.
    float owedMs;

    enum BoneState : byte { Rests, Posed, Turned }

    public ZyrAnimator() => keysOf = clip => keys.GetValueOrDefault(clip);

    /// <summary>A motion ended by itself.</summary>
    public event Action<BanAnimation>? MotionEnded;
    /// <summary>A motion passed a key: type 1, a hit lands; type 2, a foot steps.</summary>
    public event Action<BanAnimation, uint>? MotionKey;
    /// <summary>The same with all that is known of the key.</summary>
    public event Action<ZyrAnimator, AniKeyHit>? MotionKeyHit;
    /// <summary>The model was dressed anew.</summary>
    public event Action? Dressed;

    public AniMixer Mixer { get; } = new();

    /// <summary>How fast time passes for the model.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Time and events go on, but the model keeps its pose.</summary>
    public bool Frozen { get; set; }

    /// <summary>Poses the model only while a camera sees it.</summary>
    public bool OnlyWhenVisible { get; set; }

    /// <summary>What the model is looked at with; asked first.</summary>
    public ViewGroup? SeenWith { get; set; }

    /// <summary>Whoever moves the model calls <see cref="Step"/> right after that, while its bones are at hand.</summary>
    public bool IsDriven { get; set; }

    /// <summary>Called with the milliseconds of each part of a frame, after the model was posed for it.</summary>
    public Action<int>? Sampler { get; set; }
    /// <summary>The sampler wasn't called in this frame, because nobody sees the model.</summary>
    public bool IsUnseen { get; private set; }
    /// <summary>Into how many parts a frame may be split for the sampler.</summary>
    public int MostSamples { get; set; } = 3;

    /// <summary>The bones to pose, by name: a skeleton's, or any objects, which rest as they are when they are set.</summary>
    public IReadOnlyDictionary<string, SceneObject>? Bones
    {
        get;
        set
        {
            field = value;
            turns.Clear();
            (rig, pose) = value switch
            {
                null => (null, null),
                ZyrBones own => (own.Rig, new(own.Numbers)),
                _ => (RigOf(value.Values), new AniPose([.. value.Keys])),
            };
            states = new BoneState[pose?.Count ?? 0];
        }
    }

    /// <summary>The clip of the newest motion.</summary>
    public BanAnimation? Clip => Mixer.Newest?.Clip;
    public float TimeMs => Mixer.Newest is { } newest ? TimeOf(newest) : 0;
    public bool Looping => Mixer.Newest is { Loop: true };
    public bool Finished => Mixer.Newest is { Finished: true };

    /// <summary>How far a motion has come, in milliseconds.</summary>
    public static float TimeOf(AniMotion motion) => motion.Loop ? motion.SampleMs : motion.TimeMs;

    /// <summary>Only clips of the newer file version are played.</summary>
    public static bool Loads(BanAnimation? clip) => clip is null or { PcLoads: true };

    /// <summary>Plays one clip in place of everything else; a one-shot stays on its last frame. Null plays nothing.</summary>
    public void Play(BanAnimation? clip, bool loop, float startMs = 0)
    {
        if (!Loads(clip))
            return;
        Mixer.PlayAlone(clip, loop, startMs);
        Tell(clip, loop);
        Pose();
    }

    /// <summary>Adds a loop, or gives it another weight.</summary>
    public void PlayLoop(BanAnimation? clip, float blendInMs, float weight, float speed)
    {
        var wasEmpty = Mixer.Count == 0;
        if (clip is not { PcLoads: true } || Mixer.PlayLoop(clip, weight, blendInMs, speed) == null)
            return;
        Tell(clip, true);
        if (wasEmpty)
            Pose();
    }

    /// <summary>Plays a clip once, over the loops.</summary>
    public void PlayOnce(BanAnimation? clip, float blendInMs, float blendOutMs, float speed)
    {
        if (clip is not { PcLoads: true })
            return;
        var wasEmpty = Mixer.Count == 0;
        Mixer.PlayOnce(clip, blendInMs, blendOutMs, speed);
        Tell(clip, false);
        if (wasEmpty)
            Pose();
    }

    public void Stop(BanAnimation? clip, float blendOutMs) => Mixer.Stop(clip, blendOutMs);

    /// <summary>Stops everything at once; the model keeps its last pose.</summary>
    public void StopAll() => Mixer.Clear();

    public bool IsPlaying(BanAnimation? clip) => Mixer.Find(clip) != null;

    /// <summary>Remembers what happens within a clip; the model's resource tells, not the clip.</summary>
    public void NoteKeys(BanAnimation? clip, List<BsrAnimationEvent>? events)
    {
        if (clip == null)
            return;
        if (events is null or [])
        {
            keys.Remove(clip);
            return;
        }
        if (keys.Count >= MaxNotedClips && !keys.ContainsKey(clip))
            keys.Clear();
        keys[clip] = events;
    }

    /// <summary>Turns a bone beyond what the motions do; no turn lets it go.</summary>
    public void SetBoneTurn(string? bone, Quaternion turn)
    {
        var index = bone == null || pose == null ? -1 : pose.IndexOf(bone);
        if (index < 0 || !float.IsFinite(turn.LengthSquared()))
            return;
        var at = turns.FindIndex(each => each.Bone == index);
        if (turn.W <= NoTurn)
        {
            if (at >= 0)
                turns[at] = (index, turn);
            else
                turns.Add((index, turn));
            return;
        }
        if (at < 0)
            return;
        turns.RemoveAt(at);
        // What a motion posed is the next pose's to change.
        if (states[index] == BoneState.Posed)
            return;
        rig!.Rest(index);
        rig.Posed();
        states[index] = BoneState.Rests;
    }

    public void RenderersChanged()
    {
        renderers = null;
        Dressed?.Invoke();
    }

    protected override void Update()
    {
        if (!IsDriven)
            Step(Clock.Delta);
    }

    /// <param name="seconds">Game time since the last step.</param>
    public void Step(float seconds)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Animator);
        if (Sampler != null)
        {
            StepInParts(seconds);
            return;
        }
        if (Mixer.Count == 0)
            return;
        ended.Clear();
        keyHits.Clear();
        Advance(MsOf(seconds));
        Report();
        if (!Frozen && (!OnlyWhenVisible || IsVisible()))
            Pose();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrAnimator)source;
        (Speed, Frozen, OnlyWhenVisible) = (other.Speed, other.Frozen, other.OnlyWhenVisible);
    }

    float MsOf(float seconds) => Math.Max(0, seconds * 1000) * Math.Max(0, Speed);

    void StepInParts(float seconds)
    {
        var exact = MsOf(seconds) + owedMs;
        var left = (int)MathF.Round(exact);
        owedMs = exact - left;
        var parts = left > SampleMs ? Math.Min((left + SampleMs - 1) / SampleMs, MostSamples) : 1;
        var size = (left + parts - 1) / parts;
        ended.Clear();
        keyHits.Clear();
        IsUnseen = OnlyWhenVisible && !IsVisible();
        var poses = !Frozen && !IsUnseen;
        do
        {
            var step = Math.Min(size, left);
            left -= step;
            if (Mixer.Count > 0)
            {
                Advance(step);
                if (poses)
                    Pose();
            }
            if (poses && !Sample(step))
                break;
        }
        while (left > 0);
        Report();
    }

    bool Sample(int ms)
    {
        try
        {
            Sampler?.Invoke(ms);
            return Sampler != null;
        }
        catch (Exception failure)
        {
            Log.Error("Sampling a motion failed", failure);
            Sampler = null;
            return false;
        }
    }

    void Advance(float ms)
    {
        var listens = (MotionKey != null || MotionKeyHit != null) && keys.Count > 0;
        Mixer.Update(ms, ended, listens ? keysOf : null, listens ? keyHits : null);
    }

    void Report()
    {
        // Handlers may play other motions, but what is told is over.
        for (var i = 0; i < keyHits.Count; i++)
        {
            var hit = keyHits[i];
            if (hit.Type is not (1 or 2))
                continue;
            foreach (var handler in Delegate.EnumerateInvocationList(MotionKey))
                Handlers.Run(static key => key.handler(key.hit.Clip, key.hit.Type), (handler, hit), "at a key of a motion");
            foreach (var handler in Delegate.EnumerateInvocationList(MotionKeyHit))
                Handlers.Run(static key => key.handler(key.animator, key.hit), (handler, animator: this, hit), "at a key of a motion");
        }
        for (var i = 0; i < ended.Count; i++)
            Handlers.Tell(MotionEnded, ended[i], "at the end of a motion");

        var newest = Mixer.Newest;
        if (newest?.Clip != told)
            Tell(newest?.Clip, newest is { Loop: true });
    }

    void Tell(BanAnimation? clip, bool loop)
    {
        told = clip;
        AudioHooks.RaiseMotionStarted(this, clip, loop);
    }

    void Pose()
    {
        if (pose == null)
            return;
        var moves = Mixer.Count > 0;
        if (moves)
        {
            pose.Mix(Mixer);
            for (var i = 0; i < states.Length; i++)
                if (pose.Posed(i))
                {
                    rig!.Set(i, pose.Position(i), pose.Rotation(i));
                    states[i] = BoneState.Posed;
                }
                else if (states[i] != BoneState.Rests)
                {
                    rig!.Rest(i);
                    states[i] = BoneState.Rests;
                }
        }
        foreach (var (bone, turn) in turns)
        {
            var isPosed = moves && states[bone] == BoneState.Posed;
            rig!.Turn(bone, turn, fromRest: !isPosed);
            if (!isPosed)
                states[bone] = BoneState.Turned;
        }
        rig!.Posed();
    }

    bool IsVisible()
    {
        if (SeenWith is { Sleeps: true })
            return false;
        if (renderers == null)
            Owner.CollectBelow(renderers = [], inactiveToo: true);
        foreach (var renderer in renderers)
            if (renderer.IsVisible)
                return true;
        return false;
    }

    /// <summary>Objects that hang where they do, and are posed there.</summary>
    Rig RigOf(IEnumerable<SceneObject> objects)
    {
        SceneObject[] all = [.. objects];
        var made = Owner.Add<Rig>(made => made.Plan = new([.. all.Select(static one => new RigBone(-1, one.Transform.LocalPosition, one.Transform.LocalRotation))]));
        for (var i = 0; i < all.Length; i++)
            made.Hang(i, all[i]);
        return made;
    }
}
