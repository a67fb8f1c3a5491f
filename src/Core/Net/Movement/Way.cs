using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Directions of walks. Whatever has no length, or none that is a number, leads nowhere: it gives zero.</summary>
public static class Way
{
    public static Vector3 Unit(Vector3 way)
    {
        var length = way.Length();
        return length > 0 && float.IsFinite(length) ? way / length : default;
    }

    /// <summary>The direction as seen from above.</summary>
    public static Vector3 Flat(Vector3 way) => Unit(way with { Y = 0 });

    public static float FlatDistance(Vector3 a, Vector3 b) => MathF.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z));

    public static Vector3 OfYaw(float yaw)
    {
        SkillFacing.Direction(yaw, out var x, out var z);
        return new(x, 0, z);
    }

    /// <summary>The direction of the server's angle.</summary>
    public static Vector3 OfWord(ushort word) => OfYaw(DirectionWord.ToYaw(word));

    public static bool IsFinite(Vector3 place) => float.IsFinite(place.X) && float.IsFinite(place.Y) && float.IsFinite(place.Z);
}
