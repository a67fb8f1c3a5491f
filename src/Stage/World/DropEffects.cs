using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>The effects of one thing on the ground. Only so many run over all things; the others wait in line.</summary>
sealed class DropEffects
{
    public const int MostRunning = 96;

    static readonly Queue<DropEffects> Waiting = [];
    static int running;

    readonly List<ZyrEffect> effects = [];

    /// <summary>Whose effects wait.</summary>
    ZyrModel? awaited;

    /// <summary>Starts them as soon as there is room.</summary>
    public void Want(ZyrModel model)
    {
        awaited = model;
        Waiting.Enqueue(this);
        StartWaiting();
    }

    /// <summary>Starts them at once, for something short.</summary>
    public void Start(ZyrModel model)
    {
        var particles = model.Resource.Particles;
        // They belong together: without one's bone none shows.
        if (particles.Any(particle => particle.Flag == 0 && BoneOf(model, particle) == null))
            return;
        foreach (var particle in particles)
            if (particle.Path.Length > 0)
                Start(model, particle);
    }

    public void Stop()
    {
        awaited = null;
        foreach (var effect in effects)
            if (effect.Lives())
                effect.Owner.Destroy();
        running = Math.Max(0, running - effects.Count);
        effects.Clear();
        StartWaiting();
    }

    void Start(ZyrModel model, BsrParticle particle)
    {
        try
        {
            var onBone = particle.Flag == 0;
            var place = onBone ? default : new Vector3(particle.Position.X, particle.Position.Y, particle.Position.Z);
            if (ZyrEffect.Play(particle.Path, onBone ? BoneOf(model, particle) : model.Owner, place, 1, loop: true, loopFromRoot: false) is not { } effect)
                return;
            effects.Add(effect);
            running++;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] drop effect {particle.Path}: {failure.Message}");
        }
    }

    static SceneObject? BoneOf(ZyrModel model, BsrParticle particle) => model.Skeleton?.Bones.GetValueOrDefault(particle.Bone);

    static void StartWaiting()
    {
        while (Waiting.TryPeek(out var next))
        {
            var model = next.awaited;
            // One with more effects than there is room for at all has its turn when no others run.
            if (model.Lives() && running > 0 && running + model.Resource.Particles.Count() > MostRunning)
                return;
            Waiting.Dequeue();
            next.awaited = null;
            if (model.Lives())
                next.Start(model);
        }
    }
}
