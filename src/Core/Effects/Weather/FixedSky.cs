using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>A dusky sky with rain that some creatures bring along, and their music. The server can ask for it, too.</summary>
public static class FixedSky
{
    /// <summary>What a creature's environment flags say: it fixes the sky, it has music.</summary>
    public const int FlagFixedSky = 1, FlagMusic = 2, FlagThree = 4;
    public const int ForcedIntensity = 10;

    static readonly SkyLight Palette = new()
    {
        Sun = Rgb(255, 255, 255), SkyTop = Rgb(46, 75, 156), Diffuse = Rgb(128, 49, 62), Ambient = Rgb(117, 101, 120), SunSky = Rgb(104, 66, 115),
        TerrainAmbient = Rgb(134, 139, 86), TerrainShadow = Rgb(1, 1, 1), Fog = Rgb(11, 9, 12), SkyBottom = Rgb(105, 76, 138), Water = Rgb(88, 151, 192),
        GlowSize = 0.695f, Gradient = 1, FogStart = -0.2f, FogEnd = 1, Cloud = 1,
    };

    static int creatures;
    static bool isChosen;

    public static bool On => isChosen || creatures > 0;

    /// <summary>The number before the first comma.</summary>
    public static int ParseFlags(ReadOnlySpan<char> cell) => SpanNumber.TryParse(new CellParts(cell).Next(), out int flags) ? flags : 0;

    /// <summary>The music's file, which follows the first comma.</summary>
    public static string? ParseMusic(ReadOnlySpan<char> cell)
    {
        var comma = cell.IndexOf(',');
        return comma >= 0 && (ParseFlags(cell) & FlagMusic) != 0 && cell[(comma + 1)..].Trim() is { Length: > 0 } music ? music.ToString() : null;
    }

    public static bool Sets(int flags) => (flags & FlagFixedSky) != 0;

    /// <summary>A creature comes. The sky stays fixed until the last one has gone.</summary>
    public static void Made(int flags) => creatures += Sets(flags) ? 1 : 0;

    public static void Left(int flags) => creatures = Math.Max(0, creatures - (Sets(flags) ? 1 : 0));

    /// <summary>The server's own wish, whatever creatures do.</summary>
    /// <param name="value">0 or 1; others change nothing.</param>
    public static bool SetOption(int value)
    {
        if (value is not (0 or 1))
            return false;
        isChosen = value == 1;
        return true;
    }

    public static void Reset() => (creatures, isChosen) = (0, false);

    /// <summary>Puts its own light in place of a landscape's; false, and nothing changed, while the sky isn't fixed.</summary>
    public static bool Apply(ref SkyLight light)
    {
        if (On)
            light = Palette;
        return On;
    }

    static Vector3 Rgb(int red, int green, int blue) => new Vector3(red, green, blue) / 255;
}
