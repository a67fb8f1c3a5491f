using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>
/// Shares the screen out among what stands over the world. Each piece has a home, where it stands while that is free.
/// Otherwise it gives way or becomes smaller, whatever changes less, and hides when neither helps.
/// </summary>
public static class ScreenPlan
{
    /// <summary>Units between two pieces of which one gave way.</summary>
    public const float Gap = 4;

    // A window's title with its close button, in units.
    const float TitleHeight = 48;

    // Of a window, which a message may lie over.
    const float FrameWidth = 16;

    // The lower part of a banner fades out: so much of its height may lie over a window's edge.
    const float FadingShare = 0.4f;

    // Pieces that touch don't cover each other.
    const float Touching = 0.5f;

    // So much farther is a step off the piece's own column or row, and so much worse it is to show less.
    const float AsideCost = 1.5f, LostCost = 5;

    // A message without its end tells nothing.
    const float LostWordsCost = 10;

    // Half as wide as the player's character in the middle, of the screen's height.
    const float PlayerShare = 0.08f;

    // The same with the names over him and over whom he faces.
    const float NamesShare = 0.14f;

    /// <summary>Where a piece may go, and which of its edges stay when it becomes smaller.</summary>
    [Flags]
    enum Way
    {
        Stays = 0, Left = 1, Right = 2, Up = 4, Down = 8,

        /// <summary>It keeps to its half of the screen, and beside the player's character while there is room.</summary>
        RightHalf = 16, LeftHalf = 32,

        /// <summary>It goes to either side, and over the player's character only where there is no room beside.</summary>
        AnySide = 64,

        /// <summary>It shows all the time, and so leaves the names in the middle free while there is room.</summary>
        OffNames = 128,
    }

    /// <param name="screen">All rectangles are measured from its top left.</param>
    /// <param name="cutouts">Camera holes and the like.</param>
    /// <param name="windows">What the player reads or works in: pieces that show only for a while keep off it where they can, or else off the titles.</param>
    /// <param name="placed">Gets a place for each claim; null for one that hides.</param>
    /// <param name="figure">The player's own, with his name and gauges.</param>
    /// <param name="filled">The parts of the windows that hold anything of weight: where there is no room beside them, notices lie over the rest.</param>
    public static void Arrange(PlaceRect screen, IReadOnlyList<PlaceRect> cutouts, IReadOnlyList<PlaceRect> windows, IReadOnlyList<ScreenClaim> claims, IList<PlaceRect?> placed,
        PlaceRect? figure = null, IReadOnlyList<PlaceRect>? filled = null)
    {
        placed.Clear();
        var (taken, seen) = (new List<PlaceRect>(cutouts), new List<PlaceRect>(cutouts));
        foreach (var _ in claims)
            placed.Add(null);
        foreach (var i in Enumerable.Range(0, claims.Count).OrderBy(i => claims[i].Place))
        {
            var claim = claims[i];
            if (!CutoutClear.Real(claim.Home))
                continue;
            var isNews = claim.IsNews || IsPassing(claim.Place);
            // They don't stay for long enough to leave room for what may come.
            if (LeavesPlayer(claim.Place))
                placed[i] = Find(screen, claim, figure is { } own ? [.. seen, .. windows, own] : [.. seen, .. windows]);
            if (windows.Count > 0 && isNews)
            {
                var fading = claim.Home.Height * FadingShare;
                if (claim.Blank > 0 && Find(screen, claim, taken, screen.Height * PlayerShare) is { } usual
                    && IsFree(usual with { X = usual.X + claim.Blank + FrameWidth, Width = usual.Width - claim.Blank - FrameWidth }, [.. windows]))
                    placed[i] = usual;
                placed[i] ??= Find(screen, claim, [.. seen, .. windows]) ??
                    Find(screen, claim, [.. seen, .. windows.Select(window => window with { Y = window.Y + fading, Height = window.Height - fading })]);
                if (claim.Place == ScreenPlace.Notice && filled != null)
                    placed[i] ??= Find(screen, claim, [.. seen, .. filled]);
                // Half of a name behind a window tells nothing.
                if (placed[i] == null && claim.Place == ScreenPlace.AreaName)
                    continue;
                placed[i] ??= Find(screen, claim, [.. seen, .. windows.Select(static window => window with { Height = Math.Min(window.Height, TitleHeight) })]);
            }
            var player = screen.Height * PlayerShare;
            var kept = (WayOf(claim.Place) & Way.AnySide) == 0 ? taken : [.. taken, screen with { X = screen.X + screen.Width / 2 - player, Width = 2 * player }];
            if ((WayOf(claim.Place) & Way.OffNames) != 0)
                placed[i] ??= Find(screen, claim, kept, screen.Height * NamesShare);
            placed[i] ??= Find(screen, claim, kept, player) ?? Find(screen, claim, taken);
            if (placed[i] is not { } its)
                continue;
            taken.Add(its);
            // News come before the windows, and so over what those cover anyway.
            if (isNews || !claim.IsEmpty && !windows.Any(window => window.X <= its.X && window.Y <= its.Y && window.Right >= its.Right && window.Bottom >= its.Bottom))
                seen.Add(its);
        }
    }

    /// <summary>The place nearest to where something wants to stand that covers none of these; null where there is no room.</summary>
    public static PlaceRect? Beside(PlaceRect screen, PlaceRect wanted, IReadOnlyList<PlaceRect> taken) =>
        wanted.Width > screen.Width || wanted.Height > screen.Height ? null : Nearest(screen, wanted, Way.Left | Way.Right | Way.Up | Way.Down, [.. taken], 0, out _);

    /// <summary>Whether a piece leaves the player himself free, and his gauges: he couldn't read them else in a fight or on a horse.</summary>
    public static bool LeavesPlayer(ScreenPlace place) => place is ScreenPlace.Notice or ScreenPlace.WayBar;

    /// <summary>How much of the screen's width is free on either side of the player's character.</summary>
    public static float SideWidth(float width, float height) => width / 2 - height * PlayerShare;

    static bool IsPassing(ScreenPlace place) => place >= ScreenPlace.Letters;

    static Way WayOf(ScreenPlace place) => place switch
    {
        ScreenPlace.Target => Way.Left | Way.Right | Way.Down,
        ScreenPlace.Clock or ScreenPlace.PetPortraits or ScreenPlace.PetOrders or ScreenPlace.Scores or ScreenPlace.AlarmIcons or
            ScreenPlace.Equipment or ScreenPlace.Quests => Way.Down | Way.Left | Way.RightHalf,
        ScreenPlace.FortressHeart => Way.Down | Way.Left | Way.RightHalf | Way.OffNames,
        ScreenPlace.Damage => Way.Down | Way.Left | Way.Right | Way.AnySide,
        ScreenPlace.Messages => Way.Up | Way.Left | Way.Down | Way.RightHalf,
        ScreenPlace.Figures => Way.Down | Way.Right,
        ScreenPlace.Party => Way.Down | Way.Right | Way.LeftHalf,
        ScreenPlace.Chat => Way.Up,
        ScreenPlace.Letters or ScreenPlace.WayBar or ScreenPlace.CastingBar or ScreenPlace.AreaName or ScreenPlace.Notice or ScreenPlace.Pickup => Way.Down | Way.Left | Way.Right | Way.Up,
        _ => Way.Stays,
    };

    /// <param name="player">What a piece that keeps to its half leaves free beside the middle.</param>
    static PlaceRect? Find(PlaceRect screen, in ScreenClaim claim, List<PlaceRect> taken, float player = 0)
    {
        var way = WayOf(claim.Place);
        if (way == Way.Stays)
            return claim.Home;
        var home = claim.Home;
        var (best, least) = ((PlaceRect?)null, float.PositiveInfinity);
        var steps = claim.LeastWidth < home.Width || claim.LeastHeight < home.Height ? Math.Max(1, claim.Steps) : 0;
        for (var step = 0; step <= steps; step++)
        {
            var share = steps == 0 ? 0 : (float)step / steps;
            var (width, height) = (Smaller(home.Width, claim.LeastWidth, share), Smaller(home.Height, claim.LeastHeight, share));
            PlaceRect wanted = new((way & Way.RightHalf) != 0 ? home.Right - width : home.X + ((way & Way.LeftHalf) != 0 ? 0 : (home.Width - width) / 2),
                (way & Way.Up) != 0 ? home.Bottom - height : home.Y, width, height);
            var lost = (home.Width - width + home.Height - height) * (claim.Place == ScreenPlace.Messages ? LostWordsCost : LostCost);
            if (lost < least && Nearest(screen, wanted, way, taken, player, out var moved) is { } free && lost + moved < least)
                (best, least) = (free, lost + moved);
        }
        return best;
    }

    static float Smaller(float wanted, float least, float share) => wanted + (Math.Min(wanted, least) - wanted) * share;

    /// <summary>The free place nearest to where a piece wants to stand: there, or beside, above or below what is in its way.</summary>
    /// <param name="least">How far away that is.</param>
    static PlaceRect? Nearest(PlaceRect screen, PlaceRect wanted, Way way, List<PlaceRect> taken, float player, out float least)
    {
        var middle = screen.X + screen.Width / 2;
        var (from, to) = ((way & Way.RightHalf) != 0 ? Math.Min(middle + player, screen.Right - wanted.Width) : screen.X,
            (way & Way.LeftHalf) != 0 ? Math.Max(middle - player, wanted.Width) : screen.Right);
        wanted = Inside(screen, wanted);
        least = 0;
        if (IsFree(wanted, taken))
            return wanted;
        least = float.PositiveInfinity;
        PlaceRect? best = null;
        for (var i = -1; i < 2 * taken.Count; i++)
        {
            var x = i < 0 ? wanted.X : i % 2 == 0 ? taken[i / 2].X - Gap - wanted.Width : taken[i / 2].Right + Gap;
            if (x < from || x + wanted.Width > to || x < wanted.X && (way & Way.Left) == 0 || x > wanted.X && (way & Way.Right) == 0)
                continue;
            for (var j = -2; j < 2 * taken.Count; j++)
            {
                var y = j == -2 ? screen.Y : j == -1 ? wanted.Y : j % 2 == 0 ? taken[j / 2].Y - Gap - wanted.Height : taken[j / 2].Bottom + Gap;
                if (y < screen.Y || y + wanted.Height > screen.Bottom || y < wanted.Y && (way & Way.Up) == 0 || y > wanted.Y && (way & Way.Down) == 0)
                    continue;
                var cost = Math.Abs(x - wanted.X) * AsideCost + Math.Abs(y - wanted.Y);
                if (cost < least && IsFree(wanted with { X = x, Y = y }, taken))
                    (best, least) = (wanted with { X = x, Y = y }, cost);
            }
        }
        return best;
    }

    static bool IsFree(PlaceRect piece, List<PlaceRect> taken)
    {
        foreach (var other in taken)
            if (piece.X < other.Right - Touching && other.X < piece.Right - Touching && piece.Y < other.Bottom - Touching && other.Y < piece.Bottom - Touching)
                return false;
        return true;
    }

    static PlaceRect Inside(PlaceRect screen, PlaceRect piece) => piece with
    {
        X = Math.Max(screen.X, Math.Min(piece.X, screen.Right - piece.Width)),
        Y = Math.Max(screen.Y, Math.Min(piece.Y, screen.Bottom - piece.Height)),
    };
}

/// <summary>Somebody wants a place on the screen.</summary>
/// <param name="Home">Where and how large it would like to be.</param>
/// <param name="LeastWidth">Any smaller it can't be read. Without a least size a piece keeps the one it has.</param>
/// <param name="Steps">Sizes from the wanted to the least one, such as the lines of a list that can be left out.</param>
/// <param name="IsNews">It has just changed, and so keeps off windows like all that shows only for a while.</param>
/// <param name="IsEmpty">Nothing shows there now; only news may use the room.</param>
/// <param name="Blank">So much of its left has nothing to read: news stay where they are while windows cover no more.</param>
public readonly record struct ScreenClaim(
    ScreenPlace Place, PlaceRect Home, float LeastWidth = float.PositiveInfinity, float LeastHeight = float.PositiveInfinity, int Steps = 8, bool IsNews = false, bool IsEmpty = false, float Blank = 0);
