using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Points on bodies, from which and to which things fly.
public sealed partial class ZyrProjectile
{
    const float SmallestScale = 0.01f, LargestScale = 100, LargestSize = 1000;
    // A body's half size, and how far outside it things meet it.
    const float HalfSize = 0.5f, Outside = 1.4f;

    public static float ModelScale(ZyrEntity? entity) => entity?.Model is { Gone: false } model ? Scale(model.Transform.LocalScale.X) : 1;

    /// <summary>For offsets on the one who throws; without what is known of his kind, things leave the bone itself.</summary>
    public static float StartScale(ZyrEntity? entity, CharacterEffectInfo? info) => entity != null && info != null ? ModelScale(entity) : 0;

    /// <summary>For offsets on whom it flies to: on a larger body they lie farther out.</summary>
    public static float TargetScale(ZyrEntity? entity, CharacterEffectInfo? info)
    {
        if (entity == null || info == null)
            return 0;
        var size = info.Size > 0 ? Math.Min(info.Size, LargestSize) : 0;
        return Math.Clamp((size * HalfSize * ModelScale(entity) + info.RangedOffset) * Outside, -LargestScale, LargestScale);
    }

    public static SceneObject? Bone(ZyrEntity? entity, string? name) =>
        name != null && entity?.Model is { Gone: false, Skeleton: { } skeleton } && skeleton.Bones.GetValueOrDefault(name) is { Gone: false } bone ? bone : null;

    /// <summary>A point by a bone of somebody, or of what carries him, or where he stands.</summary>
    /// <param name="offset">In the directions of his body.</param>
    /// <param name="target">Things fly to it rather than from it.</param>
    public static Vector3 PointOn(ZyrEntity? entity, string? boneName, Vector3 offset, float scale, bool target)
    {
        if (entity == null)
            return default;
        offset *= scale;
        var bone = Bone(entity, boneName);
        if (entity.RidingOn is { } mount)
        {
            if (target && bone != null && mount.Model is { Gone: false } carrier)
            {
                // Where the bone is on his own model, on the back that moves him.
                var onModel = Vector3.TransformNormal(entity.Model!.Transform.ToLocal(bone.Transform.Position), carrier.Transform.World);
                var foot = new Vector3(entity.Position.X, carrier.Transform.Position.Y, entity.Position.Z);
                return foot + onModel + Vector3.Transform(offset, carrier.Transform.Rotation);
            }
            if (bone == null && boneName != null)
                (bone, entity) = (Bone(mount, boneName), mount);
        }
        return (bone?.Transform.Position ?? entity.Position) + Vector3.Transform(offset, entity.Transform.Rotation);
    }

    internal static float Scale(float scale) => MathF.Abs(scale) is >= SmallestScale and var size ? Math.Min(size, LargestScale) : 1;
}
