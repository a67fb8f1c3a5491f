using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>
/// Shares the screen out among what stands over the world: each piece stands at its home. Where that would cover an earlier
/// one, it moves to the nearest free place.
/// </summary>
public static class ScreenPlan
{
    /// <summary>Units between two pieces of which one gave way.</summary>
    const float Gap = 4;

    // Pieces that touch don't cover each other.
    const float Touching = 0.5f;

    /// <summary>Of the screen's height: so wide is the strip in the middle where the player's character and his foe are seen.</summary>
    const float FightShare = 0.2f;

    /// <param name="screen">All rectangles are measured from its top left.</param>
    /// <param name="placed">Gets a place for each claim.</param>
    public static void Arrange(PlaceRect screen, IReadOnlyList<ScreenClaim> claims, IList<PlaceRect> placed)
    {
        List<PlaceRect> taken = [];
        placed.Clear();
        foreach (var claim in claims)
            placed.Add(claim.Home);
        foreach (var i in Enumerable.Range(0, claims.Count).OrderBy(i => claims[i].Place))
        {
            var (place, home) = claims[i];
            if (home is not { Width: > 0, Height: > 0 })
                continue;
            if (place > ScreenPlace.Vitals)
            {
                home = home with
                {
                    X = Math.Max(screen.X, Math.Min(home.X, screen.Right - home.Width)),
                    Y = Math.Max(screen.Y, Math.Min(home.Y, screen.Bottom - home.Height)),
                };
                // The board of a fight covers that only where there is no room beside it.
                var fight = screen with { X = screen.X + (screen.Width - screen.Height * FightShare) / 2, Width = screen.Height * FightShare };
                placed[i] = (place == ScreenPlace.Damage ? Free(screen, home, [.. taken, fight]) : null) ?? Free(screen, home, taken) ?? home;
            }
            taken.Add(placed[i]);
        }
    }

    /// <summary>The free place nearest to a piece's home.</summary>
    static PlaceRect? Free(PlaceRect screen, PlaceRect home, List<PlaceRect> taken)
    {
        // Whoever gives way stands right beside another piece.
        List<float> across = [home.X], down = [home.Y];
        foreach (var other in taken)
        {
            across.AddRange([other.X - Gap - home.Width, other.Right + Gap]);
            down.AddRange([other.Y - Gap - home.Height, other.Bottom + Gap]);
        }
        var (best, least) = ((PlaceRect?)null, float.PositiveInfinity);
        foreach (var x in across)
            foreach (var y in down)
                if (Math.Abs(x - home.X) + Math.Abs(y - home.Y) is var way && way < least && IsFree(home with { X = x, Y = y }))
                    (best, least) = (home with { X = x, Y = y }, way);
        return best;

        bool IsFree(PlaceRect at) =>
            at.X >= screen.X && at.Y >= screen.Y && at.Right <= screen.Right + Touching && at.Bottom <= screen.Bottom + Touching
            && !taken.Exists(other => Cover(at, other));
    }

    static bool Cover(PlaceRect a, PlaceRect b) =>
        a.X < b.Right - Touching && b.X < a.Right - Touching && a.Y < b.Bottom - Touching && b.Y < a.Bottom - Touching;
}

/// <summary>Somebody wants a place on the screen.</summary>
/// <param name="Home">Where and how large it is by itself.</param>
public readonly record struct ScreenClaim(ScreenPlace Place, PlaceRect Home);
