/*
 * Paints the arcs, bars and battery signs pixel by pixel from small formulas and keeps the
 * finished textures for reuse. Arcs, Bars and Battery each hand Get a formula that returns the
 * colour at one point. Get runs it only when the shared dictionary holds no living texture for the
 * key. The key has no size in it, so a kind must keep one size, and whatever else changes the
 * pixels must be in the key.
 */
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game;

/// <summary>The small signs of the status box, each drawn once.</summary>
static class StatusPictures
{
    public const int ArcsWidth = 20, ArcsHeight = 16, BarsWidth = 18, BarsHeight = 14, BatteryWidth = 26, BatteryHeight = 14;

    const uint White = uint.MaxValue;
    const int FillLeft = 3, FillWidth = 17;

    static readonly Dictionary<(string Kind, int Tenths, uint Color), Texture> drawn = [];

    // A bolt of two wedges, from the bottom left.
    static readonly Vector2[][] bolt = [[new(13, 12.5f), new(7.5f, 6), new(12.5f, 7.5f)], [new(9.5f, 6.5f), new(14.5f, 8), new(9, 1.5f)]];

    /// <summary>A network of one's own.</summary>
    public static Texture Arcs => Get("arcs", ArcsWidth, ArcsHeight, static at =>
    {
        var away = at - new Vector2(10, 1);
        var far = away.Length();
        var isUpwards = away.Y > 0 && Math.Abs(away.X) <= away.Y;
        // The pattern after "is" spans all three rings, so isUpwards limits each of them, while
        // the dot of radius 2.2 is drawn all round.
        return far <= 2.2f || isUpwards && far is >= 5 and <= 7 or >= 9 and <= 11 or >= 13 and <= 15 ? White : 0;
    });

    /// <summary>A phone network.</summary>
    public static Texture Bars => Get("bars", BarsWidth, BarsHeight, static at =>
        (int)at.X % 5 < 3 && (int)at.Y < 3 * ((int)at.X / 5) + 4 ? White : 0);

    /// <param name="color">Of what is left in it.</param>
    public static Texture Battery(int percent, bool charges, uint color)
    {
        // Rounds to the nearest tenth, so at most eleven fills are drawn per colour: 4 gives 0, 5
        // gives 1, 95 gives 10.
        var tenths = Math.Clamp((percent + 5) / 10, 0, 10);
        // For 47 percent, tenths is 5 and 8.5 rounds to the even 8, so columns 3 to 10 are filled.
        var fillRight = FillLeft + (int)MathF.Round(tenths * FillWidth / 10f);
        return Get(charges ? "charging" : "battery", BatteryWidth, BatteryHeight, at =>
        {
            var (x, y) = ((int)at.X, (int)at.Y);
            // The battery's tip has to be tested before the walls, since x >= 21 would paint it at
            // full height.
            if (x >= 23)
                return y is >= 4 and <= 9 ? White : 0;
            if (x is <= 1 or >= 21 || y is <= 1 or >= 12 || charges && (IsIn(bolt[0], at) || IsIn(bolt[1], at)))
                return White;
            return x >= FillLeft && x < fillRight && y is >= 3 and <= 10 ? color : 0;
        }, tenths, color);
    }

    /// <param name="pixel">Gives the colour at a pixel's middle, from the bottom left.</param>
    static Texture Get(string kind, int width, int height, Func<Vector2, uint> pixel, int tenths = 0, uint color = 0)
    {
        if (drawn.TryGetValue((kind, tenths, color), out var known) && known.Lives())
            return known;
        var pixels = new uint[width * height];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = pixel(new(i % width + 0.5f, i / width + 0.5f));
        return drawn[(kind, tenths, color)] = Texture.From("status " + kind, width, height, MemoryMarshal.AsBytes(pixels.AsSpan()));
    }

    /// <summary>
    /// A point is inside unless it lies left of one side and right of another; this works for
    /// either winding, and points on an edge count as inside.
    /// </summary>
    static bool IsIn(Vector2[] triangle, Vector2 at)
    {
        bool left = false, right = false;
        for (var i = 0; i < 3; i++)
        {
            Vector2 from = triangle[i], side = triangle[(i + 1) % 3] - from, to = at - from;
            var turn = side.X * to.Y - side.Y * to.X;
            (left, right) = (left || turn > 0, right || turn < 0);
        }
        return !(left && right);
    }
}
