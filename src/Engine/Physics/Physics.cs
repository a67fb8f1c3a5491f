using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// Asks what rays and boxes meet in the scene, as it stands now. Main thread only; asking allocates nothing.
/// Layers are a mask, one bit each. Mesh triangles are met from their front unless back faces count.
/// </summary>
public static class Physics
{
    static readonly ColliderTree Tree = new();
    static readonly List<Collider> Changed = [];
    // On these layers nobody waits.
    static uint settled;

    /// <summary>The nearest hit.</summary>
    public static bool Cast(in Ray ray, float length, uint layers, out RayHit hit, bool backFaces = false)
    {
        hit = default;
        return CastAll(ray, length, layers, new(ref hit), backFaces) > 0;
    }

    /// <summary>
    /// All hits, nearest first, each collider once at its nearest point. Where they don't fit, the farthest are left out.
    /// </summary>
    /// <returns>How many of the caller's places were filled.</returns>
    public static int CastAll(in Ray ray, float length, uint layers, Span<RayHit> hits, bool backFaces = false)
    {
        LookAtChanged(layers);
        // Also false for what is no number.
        if (hits.IsEmpty || !(length >= 0) || !(ray.Direction.LengthSquared() > 0))
            return 0;
        return Tree.Cast(ray, Math.Min(length, float.MaxValue), layers, hits, backFaces);
    }

    /// <summary>The colliders that touch an upright box, in any order, as many as fit.</summary>
    /// <returns>How many of the caller's places were filled.</returns>
    public static int Overlap(in Bounds box, uint layers, Span<Collider> colliders)
    {
        LookAtChanged(layers);
        return Tree.Overlap(box, layers, colliders);
    }

    /// <summary>Notes that a collider came, moved or changed.</summary>
    internal static void Look(Collider collider)
    {
        if (collider.Waiting >= 0 && collider.WaitsOn == collider.Owner.Layer)
            return;
        settled = 0;
        collider.WaitsOn = collider.Owner.Layer;
        if (collider.Waiting >= 0)
            return;
        collider.Waiting = Changed.Count;
        Changed.Add(collider);
    }

    internal static void Remove(Collider collider)
    {
        Tree.Remove(collider);
        if (collider.Waiting < 0)
            return;
        var last = Changed[^1];
        Changed[collider.Waiting] = last;
        last.Waiting = collider.Waiting;
        Changed.RemoveAt(Changed.Count - 1);
        collider.Waiting = -1;
    }

    /// <summary>Sorts in what changed on some layers. The rest waits: those who walk in hundreds are only met by taps.</summary>
    static void LookAtChanged(uint layers)
    {
        if ((layers & ~settled) == 0)
            return;
        var left = 0;
        for (var i = 0; i < Changed.Count; i++)
        {
            var collider = Changed[i];
            if (((1u << collider.Owner.Layer | Tree.LayerOf(collider)) & layers) == 0)
            {
                collider.Waiting = left;
                Changed[left++] = collider;
                continue;
            }
            collider.Waiting = -1;
            ref readonly var world = ref collider.Transform.World;
            if (!collider.IsTrigger && collider.Shape is { } shape && Matrix4x4.Invert(world, out var toLocal) &&
                shape.Transform(world) is var bounds && IsFinite(bounds))
            {
                collider.ToLocal = toLocal;
                Tree.Place(collider, bounds);
            }
            else
                Tree.Remove(collider);
        }
        Changed.RemoveRange(left, Changed.Count - left);
        settled |= layers;
    }

    static bool IsFinite(in Bounds bounds) => float.IsFinite(bounds.Extents.X + bounds.Extents.Y + bounds.Extents.Z +
        bounds.Center.X + bounds.Center.Y + bounds.Center.Z);
}
