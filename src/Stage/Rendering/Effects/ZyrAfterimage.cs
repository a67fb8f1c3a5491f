/*
 * Keeps the effects and model copies that dashes leave behind, each with its place, its latest
 * time and its end sound. Leave raises the begin sound, creates the one shared component when none
 * lives, and adds what Make builds. Update then looks at each entry every frame and lets it go
 * when its object is gone, its motion is over or its time is up. Entries leave the list only
 * through Release, which also destroys their object.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Rendering;

/// <summary>What somebody who dashes leaves behind for a moment, where he was.</summary>
public sealed class ZyrAfterimage : Component
{
    /// <summary>Longer than this none stays.</summary>
    public const int MaxSeconds = 10;
    public const uint ModelMotion = 2;

    const int Most = 64;

    static ZyrAfterimage? instance;

    /// <summary>The oldest first.</summary>
    readonly List<StopObject> live = new(Most);

    public static int LiveCount => instance.Lives() ? instance.live.Count : 0;

    public static void Leave(SkillEffectRow? row, Vector3 at, Quaternion heading)
    {
        // The sum is finite only if all three are: NaN and infinity carry through.
        if (row == null || !float.IsFinite(at.X + at.Y + at.Z))
            return;
        // Comes before the next test, so a row with a sound alone is still heard.
        AudioHooks.RaiseSoundWanted(row.SoundBegin, at);
        if (row.Effect == null && row.Model == null)
            return;
        try
        {
            if (!instance.Lives())
                instance = new SceneObject("_afterimages").Add<ZyrAfterimage>();
            while (instance.live.Count >= Most)
                instance.Release(0, ended: false);
            // Null when the effect doesn't start; nothing is kept then.
            if (Make(row, at, heading) is { } made)
                instance.live.Add(made);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] afterimage {row.Effect ?? row.Model}: {failure.Message}");
        }
    }

    public static void Clear()
    {
        while (LiveCount > 0)
            instance!.Release(LiveCount - 1, ended: false);
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Afterimage);
        // Backwards, because Release removes entry i and shifts those after it.
        for (var i = live.Count - 1; i >= 0; i--)
        {
            var one = live[i];
            // Only an effect that came to its own end gets its end sound; a timeout or a finished
            // motion stays silent.
            if (one.Made.Gone)
                Release(i, one.HasEnded);
            else if (Clock.Time >= one.Until || one.Clip != null && !one.IsMoving)
                Release(i, ended: false);
        }
    }

    protected override void Destroyed()
    {
        while (live.Count > 0)
            Release(live.Count - 1, ended: false);
    }

    static StopObject? Make(SkillEffectRow row, Vector3 at, Quaternion heading)
    {
        var until = Clock.Time + MaxSeconds;
        if (row.Effect != null)
        {
            if (ZyrEffect.Play(row.Effect, null, at, 1, loop: false, loopFromRoot: false) is not { } effect)
                return null;
            effect.Transform.Rotation = heading;
            var made = new StopObject(effect.Owner, at, until, row.SoundEnd);
            // Only notes the end; Update later finds the object gone and has Release raise the
            // sound.
            effect.Ended = () => made.HasEnded = true;
            return made;
        }
        var model = ZyrActors.BuildShared(row.Model!);
        model.Transform.SetLocal(at, heading, model.Transform.LocalScale);
        // If the motion doesn't start, Clip stays null and only the time limit makes Update take a
        // living model away.
        var plays = model.Play(ModelMotion, ZyrModel.DefaultGroup, loop: false);
        return new(model.Owner, at, until, row.SoundEnd) { Animator = model.Animator, Clip = plays ? model.Animator!.Clip : null };
    }

    void Release(int index, bool ended)
    {
        var one = live[index];
        live.RemoveAt(index);
        if (ended)
            AudioHooks.RaiseSoundWanted(one.EndSound, one.At);
        one.Made.Destroy();
    }

    /// <summary>An effect or a copy of a model.</summary>
    sealed class StopObject(SceneObject made, Vector3 at, double until, string? endSound)
    {
        public SceneObject Made => made;
        public Vector3 At => at;
        public double Until => until;
        public string? EndSound => endSound;

        /// <summary>The effect came to its end and was not taken away.</summary>
        public bool HasEnded { get; set; }

        public ZyrAnimator? Animator { get; init; }
        /// <summary>The model goes when this is over.</summary>
        public BanAnimation? Clip { get; init; }
        /// <summary>
        /// Also false once another clip has taken over.
        /// </summary>
        public bool IsMoving => Animator is { Gone: false, Finished: false } && Animator.Clip == Clip;
    }
}
