using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>
/// Shares the screen out among what stands over the world: each piece stands at its home. Where that would cover an earlier
/// one, it moves straight away from it, down from the top or up from the bottom.
/// </summary>
public static class ScreenPlan
{
    /// <summary>Units between two pieces of which one gave way.</summary>
    const float Gap = 4;

    // Pieces that touch don't cover each other.
    const float Touching = 0.5f;

    /// <param name="screen">All rectangles are measured from its top left.</param>
    /// <param name="cutouts">Camera holes and the like.</param>
    /// <param name="placed">Gets a place for each claim.</param>
    public static void Arrange(PlaceRect screen, IReadOnlyList<PlaceRect> cutouts, IReadOnlyList<ScreenClaim> claims, IList<PlaceRect> placed)
    {
        List<PlaceRect> taken = [.. cutouts];
        placed.Clear();
        foreach (var claim in claims)
            placed.Add(claim.Home);
        foreach (var i in Enumerable.Range(0, claims.Count).OrderBy(i => claims[i].Place))
        {
            var (place, home) = claims[i];
            if (!CutoutClear.Real(home))
                continue;
            if (place > ScreenPlace.Vitals)
                placed[i] = Free(screen, home, place is ScreenPlace.Messages or ScreenPlace.Chat, taken);
            taken.Add(placed[i]);
        }
    }

    /// <summary>
    /// The first free place straight on from a piece's home; where that column is full, in the next one towards the middle.
    /// Only where all are full it goes straight back.
    /// </summary>
    static PlaceRect Free(PlaceRect screen, PlaceRect home, bool up, List<PlaceRect> taken)
    {
        home = home with
        {
            X = Math.Max(screen.X, Math.Min(home.X, screen.Right - home.Width)),
            Y = Math.Max(screen.Y, Math.Min(home.Y, screen.Bottom - home.Height)),
        };
        var isRight = home.X + home.Width / 2 > screen.X + screen.Width / 2;
        return InColumns(up) ?? InColumns(!up) ?? home;

        PlaceRect? InColumns(bool up)
        {
            for (var column = home; column.X >= screen.X && column.Right <= screen.Right;)
            {
                if (Along(column, up) is { } free)
                    return free;
                var first = InTheWay(column)!.Value;
                column = column with { X = isRight ? first.X - Gap - column.Width : first.Right + Gap };
            }
            return null;
        }

        PlaceRect? Along(PlaceRect at, bool up)
        {
            while (InTheWay(at) is { } other)
            {
                at = at with { Y = up ? other.Y - Gap - at.Height : other.Bottom + Gap };
                if (at.Y < screen.Y || at.Bottom > screen.Bottom)
                    return null;
            }
            return at;
        }

        PlaceRect? InTheWay(PlaceRect place) => taken.FindIndex(other => Cover(place, other)) is >= 0 and var i ? taken[i] : null;
    }

    static bool Cover(PlaceRect a, PlaceRect b) =>
        a.X < b.Right - Touching && b.X < a.Right - Touching && a.Y < b.Bottom - Touching && b.Y < a.Bottom - Touching;
}

/// <summary>Somebody wants a place on the screen.</summary>
/// <param name="Home">Where and how large it is by itself.</param>
public readonly record struct ScreenClaim(ScreenPlace Place, PlaceRect Home);
