namespace ZyrMobile.Stage.World;

/// <summary>When and where sun and moon stand. Times are 0 at midnight; angles are radians, 0 in the east.</summary>
public static class SkyBodies
{
    public const string SunTexture = "sun\\lens2.ddj";
    /// <summary>Sizes belong to a sky of this radius.</summary>
    public const float Radius = 20000;
    public const float SunHalfSize = 666.667f, MoonHalfSize = 1000;
    public const float SunFrom = 0.25f, SunTo = 0.875f;
    public const int MoonDays = 29, InitialMoonDay = 15;

    /// <summary>Corners of a body, along its way and across it, and where its picture lies on them.</summary>
    public static readonly (Vector2 Place, Vector2 Uv)[] Corners =
        [(new(-1, 1), new(0, 0)), (new(1, 1), new(1, 0)), (new(1, -1), new(1, 1)), (new(-1, -1), new(0, 1))];

    public static bool SunShown(float time) => time is >= SunFrom and <= SunTo;
    public static float SunAngle(float time) => (time - 0.25f) * MathF.Tau;

    public static bool MoonShown(int day, float time) => (day & 0xFFFF) < MoonDays && (time is > 0.75f or < 0.5f);

    public static float MoonAngle(float time)
    {
        var since = time - 0.75f;
        return (((since < 0 ? since + 1 : since) - 0.25f) * 1.2f + 0.25f) * MathF.Tau;
    }

    /// <summary>Every day of a month has its moon.</summary>
    public static string MoonTexture(int day) => $"sun\\moon{Math.Clamp(day, 0, MoonDays) + 1:00}.ddj";
}
