using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>Steps between the elements of a smooth band, each parted in three.</summary>
public static class LinkPipe
{
    const int Parts = 3;
    const float Near = 1e-6f;

    public static bool SamePlace(Vector3 a, Vector3 b)
    {
        var way = Vector3.Abs(a - b);
        return way.X <= Near && way.Y <= Near && way.Z <= Near;
    }

    public static float T(int sub) => sub / (float)Parts;

    public static byte Blend(byte a, byte b, float t) => (byte)Math.Clamp(a + (b - a) * t, 0, 255);

    public static float Width(float from, float to, int sub) => from + (to - from) / Parts * sub;
}
