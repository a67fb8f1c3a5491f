using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Smoke, lamps and fires that belong to a model.</summary>
partial class ZyrRegionBuilder
{
    /// <summary>Starts the effects of a placed object, as long as the count of those started stays below a limit.</summary>
    public static void StartEffects(SceneObject instance, ref int started, int limit)
    {
        var models = new List<ZyrModel>();
        instance.CollectBelow(models, inactiveToo: true);
        if (models.Count == 0 || !models.Exists(static model => model.Resource.ParticleSets.Count > 0))
            return;
        // A compound counts as one thing, whose box joins those of its parts.
        var isSingle = instance.Get<ZyrModel>() != null;
        var box = !isSingle ? ObjectParticles.CompoundBox([.. models.Select(static model => model.Resource)])
            : models.Count == 1 ? models[0].Resource.BoundingBox : null;
        var ownerBox = ResourceBox(box, instance);
        foreach (var model in models)
            if (!StartSets(model, instance, ownerBox, ref started, limit))
                return;
    }

    /// <summary>Starts the effects of a model that moves about.</summary>
    /// <returns>How many began.</returns>
    public static int StartOwnEffects(ZyrModel? model, int limit)
    {
        var started = 0;
        if (model != null)
            StartSets(model, model.Owner, null, ref started, limit);
        return started;
    }

    /// <summary>The upright box in the scene round a resource's own box.</summary>
    public static Bounds? ResourceBox(float[]? box, SceneObject? node)
    {
        if (box is not [var x0, var y0, var z0, var x1, var y1, var z1] || node == null)
            return null;
        var bounds = Bounds.Between(new(x0, y0, z0), new(x1, y1, z1)).Transform(node.Transform.World);
        return float.IsFinite((bounds.Center + bounds.Extents).LengthSquared()) ? bounds : null;
    }

    static bool StartSets(ZyrModel model, SceneObject owner, Bounds? ownerBox, ref int started, int limit)
    {
        foreach (var set in model.Resource.ParticleSets)
            if (set.Ambient)
                foreach (var mod in set.Mods)
                    if (!StartMod(mod, model, owner, ownerBox, ref started, limit))
                        return false;
        return true;
    }

    static bool StartMod(List<BsrParticle> mod, ZyrModel model, SceneObject owner, Bounds? ownerBox, ref int started, int limit)
    {
        // Its effects belong together: without one of its bones none begins.
        foreach (var particle in mod)
            if (particle.Flag == 0 && PartOf(model, particle.Bone) == null)
                return true;
        foreach (var particle in mod)
        {
            if (started >= limit)
                return false;
            if (particle.Path is not { Length: > 0 })
                continue;
            var (parent, at) = particle.Flag == 0
                ? (PartOf(model, particle.Bone)!, Vector3.Zero)
                : (model.Owner, new(particle.Position.X, particle.Position.Y, particle.Position.Z));
            try
            {
                if (ZyrEffect.Play(particle.Path, parent, at, 1, loop: true, loopFromRoot: true) is not { } effect)
                    continue;
                started++;
                (effect.DrawOwner, effect.DrawOwnerBox) = (owner, ownerBox);
                (effect.Probe, effect.NightOnly) = (particle.Probe, LightEffect.NightOnly(particle.ProbeFlags));
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] object effect {particle.Path}: {failure.Message}");
            }
        }
        return true;
    }

    // A bone is no scene object before somebody asks the skeleton for it.
    static SceneObject? PartOf(ZyrModel model, string? name) =>
        name is not { Length: > 0 } ? null : model.Skeleton?.Bones.GetValueOrDefault(name) ?? model.Owner.Find(name);
}
