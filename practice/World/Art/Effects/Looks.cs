using ZyrMobile.Effects;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Art;

/// <summary>Short words for what the nodes of effects say again and again.</summary>
static class Looks
{
    const uint ShowsBacks = 1, SourceAlpha = 5, InverseSourceAlpha = 6, One = 2;
    const uint Multiply = 4, Texture = 2, Tint = 0;

    static readonly EffResource Adds = new(ShowsBacks, SourceAlpha, One, Multiply, Texture, Tint, Multiply, Texture, Tint);
    static readonly EffResource Covers = Adds with { DstBlend = InverseSourceAlpha };

    /// <summary>Light that is added to what lies behind.</summary>
    public static EffectRender Light(
        string texture, string view = EffectRender.Billboard, EffectRenderKind kind = EffectRenderKind.Plate, string? mesh = null) =>
        new() { Kind = kind, Texture = texture, ViewMode = view, MeshPath = mesh, Resource = Adds };

    /// <summary>A streak of light that points where it flies.</summary>
    public static EffectRender Needle() =>
        Light(EffectPictures.Streak, EffectRender.SpeedBillboard, EffectRenderKind.Mesh, EffectMeshes.Needle);

    /// <summary>Stuff that hides what lies behind.</summary>
    public static EffectRender Stuff(string texture, string view = EffectRender.Billboard) =>
        new() { Kind = EffectRenderKind.Plate, Texture = texture, ViewMode = view, Resource = Covers };

    public static EffBirths Once(uint atMs = 0, uint count = 1) => new(atMs, 0, 1, count);

    public static EffBirths Every(uint ms, uint count = 1, uint times = 0) => new(0, ms, times, count);

    public static EffCourse<uint> Colors(params (float At, uint Color)[] keys) => Colors(0, keys);

    public static EffCourse<uint> Colors(float spread, params (float At, uint Color)[] keys) =>
        new(spread, [.. keys.Select(key => new EffKey<uint>(key.At, key.Color))]);

    public static EffCourse<Vec3> Sizes(float spread, params (float At, float Size)[] keys) =>
        Sizes(spread, [.. keys.Select(key => (key.At, key.Size, key.Size))]);

    public static EffCourse<Vec3> Sizes(float spread, params (float At, float Width, float Height)[] keys) =>
        new(spread, [.. keys.Select(key => new EffKey<Vec3>(key.At, new(key.Width, key.Height, key.Width)))]);

    /// <summary>Turns in its own plane: somehow at first, and a little either way.</summary>
    public static EffTurn Rolls(float degreesASecond, float most = 180) => new(default, new(0, 0, most), default, new(0, 0, degreesASecond));
}
