namespace ZyrMobile.Formats;

// How large letters are.
public static partial class UiText
{
    /// <summary>Height in pixels of a font that layouts name by its number.</summary>
    public static int FontPixels(int fontIndex) => fontIndex switch { 1 => 11, 2 => 16, 3 => 15, 4 => 20, _ => 12 };

    /// <summary>From 72 to 96 an inch, halves away from zero.</summary>
    public static int PointsToPixels(int points) => (int)((points * 96L + (points < 0 ? -36 : 36)) / 72);
}
