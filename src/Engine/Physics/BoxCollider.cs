/*
 * Keeps a box as centre and size in its object's space and answers ray and overlap tests with it.
 * Both setters call PlaceChanged, and copying goes through them too.
 */
using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>A box along the axes of its object. Rays that begin inside pass out of it.</summary>
public sealed class BoxCollider : Collider
{
    Vector3 center, size = Vector3.One;

    public Vector3 Center
    {
        get => center;
        set
        {
            center = value;
            PlaceChanged();
        }
    }

    public Vector3 Size
    {
        get => size;
        set
        {
            size = value;
            PlaceChanged();
        }
    }

    /// <summary>
    /// A negative size counts like a positive one: (2, -4, 6) gives half sizes (1, 2, 3).
    /// </summary>
    internal override Bounds? Shape => new(center, Vector3.Abs(size) / 2);

    internal override bool Meet(Vector3 origin, Vector3 direction, ref float far, bool backFaces)
    {
        var reach = Vector3.Abs(size) / 2;
        var (min, max) = (center - reach, center + reach);
        var enter = new Slabs(origin, direction, min, max).Enter(min, max, far);
        // Negated so that NaN is a miss too; so is an entry at or behind the origin.
        if (!(enter > 0 && enter <= far))
            return false;
        far = enter;
        return true;
    }

    internal override bool Touches(in Bounds box) => BoxTests.Touches(box, Shape!.Value, Transform.World);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (BoxCollider)source;
        (Center, Size) = (other.center, other.size);
    }
}
