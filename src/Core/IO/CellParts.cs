using System.Globalization;

namespace ZyrMobile.IO;

/// <summary>Walks the comma-separated parts of a cell, trimmed; past the last one they are empty.</summary>
public ref struct CellParts(ReadOnlySpan<char> cell)
{
    ReadOnlySpan<char> rest = cell;

    public bool Ended { get; private set; }

    public ReadOnlySpan<char> Next()
    {
        var comma = rest.IndexOf(',');
        Ended = comma < 0;
        var part = Ended ? rest : rest[..comma];
        rest = Ended ? default : rest[(comma + 1)..];
        return part.Trim();
    }

    /// <summary>The next part as a number with a decimal point, or what stands in for one that is none.</summary>
    public float NextFloat(float otherwise = 0)
    {
        var part = Next();
        // Most are whole, which is found out much faster.
        if (SpanNumber.TryParse(part, out int whole))
            return whole;
        return float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : otherwise;
    }

    public Vec3 NextVector() => new(NextFloat(), NextFloat(), NextFloat());

    public long NextWhole() => SpanNumber.TryParse(Next(), out long value) ? value : 0;
}
