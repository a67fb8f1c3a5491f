using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Directions and steps of walks. A direction without length, or with none that is a number, leads nowhere: it gives zero.</summary>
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

    /// <summary>How far a walk still leads. Edges push a walker a little aside: near its end only what lies ahead counts, or short steps would pass that by.</summary>
    /// <param name="way">Its direction.</param>
    public static float Left(Vector3 from, Vector3 end, Vector3 way)
    {
        var left = FlatDistance(from, end);
        return left < MovementTuning.ShortestWalk ? Math.Max(0, (end.X - from.X) * way.X + (end.Z - from.Z) * way.Z) : left;
    }

    /// <summary>Goes on from a place. Far from the scene's origin places are coarse: what a step loses there, the next one makes up for.</summary>
    public static Vector3 Step(Vector3 from, Vector3 way, ref Vector3 lost)
    {
        way += lost;
        var to = from + way;
        lost = way - (to - from);
        return to;
    }

    public static Vector3 OfYaw(float yaw)
    {
        SkillFacing.Direction(yaw, out var x, out var z);
        return new(x, 0, z);
    }

    /// <summary>The direction of the server's angle.</summary>
    public static Vector3 OfWord(ushort word) => OfYaw(DirectionWord.ToYaw(word));

    public static bool IsFinite(Vector3 place) => float.IsFinite(place.X) && float.IsFinite(place.Y) && float.IsFinite(place.Z);
}
