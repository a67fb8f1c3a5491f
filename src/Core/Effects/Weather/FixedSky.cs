using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>A dark sky that some creatures bring along, and their music.</summary>
public static partial class FixedSky
{
    /// <summary>What a creature's environment flags say: it fixes the sky, it has music.</summary>
    public const int FlagFixedSky = 1, FlagMusic = 2, FlagThree = 4;

    /// <summary>The number before the first comma.</summary>
    public static int ParseFlags(ReadOnlySpan<char> cell) => SpanNumber.TryParse(new CellParts(cell).Next(), out int flags) ? flags : 0;

    /// <summary>The music's file, which follows the first comma.</summary>
    public static string? ParseMusic(ReadOnlySpan<char> cell)
    {
        var comma = cell.IndexOf(',');
        return comma >= 0 && (ParseFlags(cell) & FlagMusic) != 0 && cell[(comma + 1)..].Trim() is { Length: > 0 } music ? music.ToString() : null;
    }
}
