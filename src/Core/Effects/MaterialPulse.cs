using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>A colour that swings between two others, one way in each period.</summary>
public readonly record struct MaterialPulse
{
    readonly Vector3 from, to;
    readonly uint periodMs, atMs;
    readonly bool falls;

    MaterialPulse(Vector3 from, Vector3 to, uint periodMs, uint atMs, bool falls) =>
        (this.from, this.to, this.periodMs, this.atMs, this.falls, On) = (from, to, periodMs, atMs, falls, true);

    public bool On { get; }

    /// <param name="from">0xRRGGBB, as the other one.</param>
    /// <param name="periodMs">0 keeps the first colour.</param>
    public static MaterialPulse Start(uint from, uint to, uint periodMs) => new(Color(from), Color(to), periodMs, 0, falls: false);

    /// <summary>Goes on by so many milliseconds.</summary>
    /// <param name="color">The colour until now.</param>
    public MaterialPulse Step(uint ms, out Vector3 color)
    {
        color = periodMs == 0 ? from : Vector3.Lerp(from, to, (float)atMs / periodMs);
        if (falls)
            return ms < atMs ? new(from, to, periodMs, atMs - ms, true) : new(from, to, periodMs, 0, false);
        return ms > periodMs - atMs ? new(from, to, periodMs, periodMs, true) : new(from, to, periodMs, atMs + ms, false);
    }

    static Vector3 Color(uint rgb) => new Vector3(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF) / 255;
}
