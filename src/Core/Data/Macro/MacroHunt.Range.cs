namespace ZyrMobile.Data;

// How far from its middle the bot hunts, and where it goes when it finds nothing.
public static partial class MacroHunt
{
    public const int WanderTries = 5;

    /// <summary>What the player can choose.</summary>
    public static ReadOnlySpan<int> RangeMeters => [5, 10, 15, 20, 25, 30, 50, 70, 100];

    /// <summary>A place somewhere in the hunting range, from its middle.</summary>
    public static void WanderOffset(Random rng, int rangeMetres, out float dx, out float dz)
    {
        var angle = rng.Next(3600) / 10.0 * Math.PI / 180;
        var distance = rng.Next(rangeMetres * 100 + 1) / 100.0 * UnitsPerMetre;
        (dx, dz) = ((float)(Math.Cos(angle) * distance), (float)(Math.Sin(angle) * distance));
    }
}
