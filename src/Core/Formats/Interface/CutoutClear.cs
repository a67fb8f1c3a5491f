namespace ZyrMobile.Formats;

/// <summary>Finds how far a panel must move aside so that no camera hole of the screen lies over it.</summary>
public static class CutoutClear
{
    public const int MaxCutouts = 8;

    /// <returns>Units to the right and down.</returns>
    public static (float X, float Y) Shift(PlaceRect screen, PlaceRect piece, IReadOnlyList<PlaceRect>? cutouts)
    {
        float dx = 0, dy = 0;
        if (cutouts == null || !Real(screen) || !Real(piece))
            return default;
        for (var i = 0; i < Math.Min(cutouts.Count, MaxCutouts); i++)
        {
            // What takes most of the screen is no hole.
            if (Clip(screen, cutouts[i]) is not { } hole || hole.Width > screen.Width / 2 && hole.Height > screen.Height / 2)
                continue;
            var now = piece with { X = piece.X + dx, Y = piece.Y + dy };
            if (now.X >= hole.Right || hole.X >= now.Right || now.Y >= hole.Bottom || hole.Y >= now.Bottom)
                continue;
            var (left, right, top, bottom) = (hole.X - screen.X, screen.Right - hole.Right, hole.Y - screen.Y, screen.Bottom - hole.Bottom);
            if (Math.Min(left, right) <= Math.Min(top, bottom))
                dx += Step(now.X, now.Width, hole.X, hole.Right, screen.Width, forward: right >= left);
            else
                dy += Step(now.Y, now.Height, hole.Y, hole.Bottom, screen.Height, forward: top <= bottom);
        }
        return Finite(dx) && Finite(dy) ? (dx, dy) : default;
    }

    public static bool Real(PlaceRect r) => Finite(r.X) && Finite(r.Y) && r.Width > 0 && r.Height > 0 && Finite(r.Right) && Finite(r.Bottom);

    /// <summary>The part of a hole that lies on the screen; null for none.</summary>
    public static PlaceRect? Clip(PlaceRect screen, PlaceRect cutout)
    {
        if (!Real(cutout))
            return null;
        var (x, y) = (Math.Max(screen.X, cutout.X), Math.Max(screen.Y, cutout.Y));
        var (right, bottom) = (Math.Min(screen.Right, cutout.Right), Math.Min(screen.Bottom, cutout.Bottom));
        return x < right && y < bottom ? new(x, y, right - x, bottom - y) : null;
    }

    public static bool Finite(float v) => float.IsFinite(v);

    // What covers the whole screen stays, and nothing jumps across half of it.
    static float Step(float start, float length, float holeStart, float holeEnd, float screen, bool forward)
    {
        var step = forward ? holeEnd - start : holeStart - (start + length);
        return length >= screen - 1 || Math.Abs(step) > screen / 2 ? 0 : step;
    }
}
