using System.Numerics;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Engine;

/// <summary>A ray made ready to be tested against many upright boxes.</summary>
readonly struct Slabs
{
    // Keeps 0 × the inverse a number for rays along an axis.
    const float Smallest = 1e-20f;
    // Rounding must not let a ray slip between two boxes that touch, nor past one as flat as a floor.
    const float Rounding = 1e-6f;

    readonly Vector3 origin, inverse, slack;

    /// <param name="min">The lowest corner of all the boxes.</param>
    /// <param name="max">Their highest.</param>
    public Slabs(Vector3 origin, Vector3 direction, Vector3 min, Vector3 max)
    {
        this.origin = origin;
        inverse = new(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        var farthest = Vector3.Max(Vector3.Abs(min - origin), Vector3.Abs(max - origin));
        slack = new((farthest.Length() + origin.Length()) * Rounding);
    }

    /// <summary>Where the ray enters the box, in lengths of its direction; infinity when it misses or comes too late.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Enter(Vector3 min, Vector3 max, float far)
    {
        var a = (min - origin - slack) * inverse;
        var b = (max - origin + slack) * inverse;
        var (near, end) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0));
        var leave = MathF.Min(MathF.Min(end.X, end.Y), MathF.Min(end.Z, far));
        return enter <= leave ? enter : float.PositiveInfinity;
    }

    static float Inverse(float value) => 1 / (Math.Abs(value) < Smallest ? MathF.CopySign(Smallest, value) : value);
}
