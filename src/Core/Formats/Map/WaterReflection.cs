namespace ZyrMobile.Formats;

/// <summary>The arithmetic of mirrored water: the camera below the surface and the ripples on it.</summary>
public static class WaterReflection
{
    public const int TargetSize = 512;

    /// <summary>Scale and offset of the projected picture at the reference projection.</summary>
    public const double MatrixU = 0.65, MatrixV = 0.8;
    public const float OffsetU = 0.5f, OffsetV = -0.52f;
    public const double ClientProjectionX = 1.299038105676658, ClientProjectionY = 1.7320508075688772;

    public const float BumpScale = 0.04f;
    /// <summary>Radians a second.</summary>
    public const float BumpTurnRate = 4.5f;

    /// <summary>How opaque the surface is from below, of 255.</summary>
    public const int UnderAlpha = 200;
    // Nothing is drawn with these: water is as opaque as it is deep, and ice as WaterSurface.IceAlpha says.
    public const int SurfaceAlpha = 140, IceAlpha = 200;
    public const float UnderTint = 128 / 255f;
    /// <summary>The eye counts as under water a little before it dips in.</summary>
    public const float UnderEyeMargin = 0.5f;

    const int MaxBumpPixels = 16_777_216;
    const float LeastDepth = 0.000001f;

    public static bool IsUnderwater(float eyeY, float waterHeight, bool playerBlockHasWater) =>
        playerBlockHasWater && eyeY - UnderEyeMargin < waterHeight;

    /// <summary>From the first diagonal entry of the camera's projection.</summary>
    public static float ScaleU(float projection00) => (float)(projection00 * MatrixU / ClientProjectionX);

    /// <summary>From the second diagonal entry, whichever way up the projection draws.</summary>
    public static float ScaleV(float projection11) => (float)(MathF.Abs(projection11) * MatrixV / ClientProjectionY);

    /// <summary>What the water shader looks up for a point in the camera's space.</summary>
    public static void Project(float x, float y, float z, float scaleU, float scaleV, bool under, out float u, out float v)
    {
        var seen = MathF.Abs(z) > LeastDepth;
        var height = seen ? y * scaleV / z : 0;
        u = (seen ? x * scaleU / z : 0) + OffsetU;
        v = under ? -OffsetV - height : height + OffsetV;
    }

    /// <summary>The turning matrix that moves the ripples.</summary>
    public static void BumpMatrix(double seconds, out float m00, out float m01, out float m10, out float m11)
    {
        var angle = double.IsFinite(seconds) ? (float)(seconds * 0.5) * (BumpTurnRate * 2) : 0;
        float cos = (float)Math.Cos(angle), sin = (float)Math.Sin(angle);
        m00 = m11 = BumpScale * cos;
        m01 = -BumpScale * sin;
        m10 = BumpScale * sin;
    }

    /// <summary>Slopes of a picture's blue channel, two signed bytes a pixel; its edges join.</summary>
    public static sbyte[]? BuildBumpMap(RgbaImage? picture)
    {
        if (picture is not { Rgba: { } pixels, Width: > 0 and var width, Height: > 0 and var height }
            || (long)width * height > MaxBumpPixels || pixels.Length < width * height * 4)
            return null;

        var map = new sbyte[width * height * 2];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var at = (y * width + x) * 2;
                map[at] = (sbyte)((Blue(x - 1, y) - Blue(x + 1, y)) / 2);
                map[at + 1] = (sbyte)((Blue(x, y - 1) - Blue(x, y + 1)) / 2);
            }
        return map;

        int Blue(int x, int y) => pixels[((y + height) % height * width + (x + width) % width) * 4 + 2];
    }

    /// <summary>Turns a camera into the one that looks up from behind the surface.</summary>
    public static void MirrorCamera(float waterHeight, ref float eyeY, ref float forwardY, ref float upX, ref float upZ)
    {
        eyeY = 2 * waterHeight - eyeY;
        (forwardY, upX, upZ) = (-forwardY, -upX, -upZ);
    }
}
