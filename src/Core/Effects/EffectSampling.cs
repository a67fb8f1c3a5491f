using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>What an element looks like at an age.</summary>
/// <param name="FrameAge">Steps since it was first seen.</param>
public readonly record struct EffectVisual(float FrameAge, Vector3 Scale, Color4 Color);

public static class EffectSampling
{
    /// <summary>Rows and columns of pictures, and pictures over a life, that are possible.</summary>
    const int MaxGrid = 4096, MaxRows = 4096;

    /// <summary>White and of its own size without an element.</summary>
    public static EffectVisual Sample(EffectInstance? element, float age)
    {
        var frameAge = Math.Max(0, age - 1);
        return element == null
            ? new(frameAge, Vector3.One, new(1, 1, 1, 1))
            : new(frameAge, element.Scale, Color(element.Diffuse));
    }

    /// <summary>The part of the texture for each step: u and v of its corner, then its width and height.</summary>
    public static Vector4[]? TextureSlide(EffTextureSlide? slide, int lifeTicks)
    {
        if (slide is not { Columns: > 0 and <= MaxGrid, Rows: > 0 and <= MaxGrid } || lifeTicks < 1)
            return null;
        var pictures = slide.Columns * slide.Rows;
        var (width, height) = (1f / slide.Columns, 1f / slide.Rows);
        var rows = new Vector4[Math.Min(lifeTicks, MaxRows)];
        for (var tick = 0; tick < rows.Length; tick++)
        {
            var picture = slide.PictureMs == 0 ? (uint)tick : (uint)(tick * EffectClock.TickMs / slide.PictureMs);
            picture = slide.Repeats ? picture % pictures : Math.Min(picture, pictures - 1);
            rows[tick] = new(picture % slide.Columns * width, picture / slide.Columns * height, width, height);
        }
        return rows;
    }

    static Color4 Color(uint argb) =>
        new((argb >> 16 & 255) / 255f, (argb >> 8 & 255) / 255f, (argb & 255) / 255f, (argb >> 24) / 255f);
}
