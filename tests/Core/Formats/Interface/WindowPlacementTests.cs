/*
 * Checks the geometry that places windows on a screen with an unusable strip, and
 * WindowPlacementBook, which remembers how windows were placed. The first tests pass fixed
 * rectangles to the static methods of WindowPlacement. The others take a book through a series of
 * calls, and since it keeps centred windows, pairs and last positions, each check depends on the
 * calls before it. The last test has the book work out all its placements again.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class WindowPlacementTests
{
    static readonly PlaceRect Screen = new(0, 0, 1280, 720), Notched = new(44, 0, 1236, 720);

    [Fact]
    public void WindowsAreCentredOnTheScreenAsLongAsTheyAreSafe()
    {
        // The left strip of 44 is taken off on the right too: 1280 - 2 * 44 = 1192.
        Assert.Equal(new(44, 0, 1192, 720), WindowPlacement.Symmetric(Screen, Notched));
        // Width of the window and where its left edge goes.
        foreach (var (width, x) in new[] { (600f, 340f), (1200, 44), (1236, 44), (1260, 44), (float.NaN, 640) })
            Assert.Equal(x, WindowPlacement.Centre(Screen, Notched, width, 100).X);
        // A safe area half a pixel wide is ignored and the whole screen used: (1280 - 600) / 2 =
        // 340.
        Assert.Equal(340, WindowPlacement.Centre(Screen, new(0, 0, 0.5f, 720), 600, 100).X);
    }

    /// <summary>
    /// A width of 1000 may fill seven tenths of 1280, hence 0.896. The scale stays between 0.1 and
    /// 1, and an empty size gives 1.
    /// </summary>
    [Theory]
    [InlineData(1000, 500, 0.896f)]
    [InlineData(100, 50, 1)]
    [InlineData(50_000, 50, 0.1f)]
    [InlineData(0, 50, 1)]
    public void FitsOnlyShrink(float width, float height, float scale) =>
        Assert.Equal(scale, WindowPlacement.FitScale(Screen, Screen, width, height, WindowPlacement.PartyMatchFit), 5);

    [Fact]
    public void PairsStandSideBySideOrAtTheEdges()
    {
        WindowPlacement.Pair(Screen, Screen, 400, 300, 200, 500, 8, out var partner, out var inventory);
        // The pair is centred as one block: (1280 - 400 - 8 - 200) / 2 = 336, and the second
        // starts at 336 + 400 + 8 = 744.
        Assert.Equal((new PlaceRect(336, 210, 400, 300), new PlaceRect(744, 110, 200, 500)), (partner, inventory));
        WindowPlacement.Pair(Screen, Notched, 800, 300, 600, 500, 8, out partner, out inventory);
        // 800 + 8 + 600 do not fit, so the windows go to the edges of the symmetric area, 44 and
        // 1236 - 600 = 636, and overlap.
        Assert.Equal((44, 636), (partner.X, inventory.X));
        Assert.Equal(408, WindowPlacement.Beside(Screen, Screen, new(0, 0, 400, 300), 200, 100, 8).X);
        // On the right it would end at 1308, so it is pushed back to 1280 - 200.
        Assert.Equal(1080, WindowPlacement.Beside(Screen, Screen, new(700, 0, 400, 300), 200, 100, 8).X);
    }

    [Fact]
    public void TheBookKeepsPairsStraight()
    {
        var book = new WindowPlacementBook();
        book.Pair(1, 2, 8);
        book.Pair(1, 3, 8);
        book.Pair(4, 4, 8);
        book.Pair(0, 5, 8);
        // Windows 1, 2 and 3 are known, with 2 merely unpaired by the second call; pairing a
        // window with itself or with id 0 adds nothing.
        Assert.Equal(3, book.Count);
        Assert.False(book.IsPaired(2, out _, out _));
        Assert.True(book.IsPaired(3, out var partner, out var left));
        Assert.Equal((1, false), (partner, left));
        // Centring one window of a pair frees the other as well.
        book.Centre(1, default);
        Assert.False(book.IsPaired(3, out _, out _));

        // A full book drops its oldest window, but never one that is just being paired.
        book.Pair(1, 2, 8);
        // Ids from 10 on are new to the book, so each pass adds one until it is full.
        for (var id = 10; book.Count < WindowPlacementBook.MaxWindows; id++)
            book.Centre(id, default);
        book.Pair(1, 900, 8);
        Assert.True(book.IsPaired(900, out partner, out _) && book.Knows(partner));
        Assert.Equal(WindowPlacementBook.MaxWindows, book.Count);
        book.Forget(900);
        Assert.False(book.IsPaired(1, out _, out _));
    }

    [Fact]
    public void MovedWindowsAreNoticed()
    {
        var book = new WindowPlacementBook();
        book.Placed(1, new(10, 10, 50, 50));
        // Window 1 is not in the book yet, so its position was not kept.
        Assert.False(book.StillPlaced(1, new(10, 10, 50, 50), 1));
        book.Centre(1, default);
        book.Placed(1, new(10, 10, 50, 50));
        // Only the position is compared, up to and including the tolerance; the size may change.
        Assert.True(book.StillPlaced(1, new(11, 9, 90, 90), 1));
        Assert.False(book.StillPlaced(1, new(11.5f, 10, 50, 50), 1));
        Assert.False(book.StillPlaced(1, new(11, 10, 50, 50), float.NaN));
    }

    [Fact]
    public void AllWindowsAreLaidOutAgain()
    {
        var book = new WindowPlacementBook();
        book.Centre(1, new(0.5f, 1));
        book.Pair(3, 2, 20_000);
        book.Pair(5, 4, 8);
        book.Pair(7, 6, 8);
        // Window 1 is limited to half the screen by its own fit, and window 2 to scale 1 in place
        // of 500. Windows 4 and 5 differ in the last value and are therefore centred singly, as is
        // 7, whose partner 6 gives null.
        WindowNow Now(int id) => new(Screen, Screen, 1280, 100, id is 1 ? 3 : id is 2 ? 500 : 0.5f, id is 4 ? 1 : 0);
        var moves = new List<WindowPlaced>();
        // The second pass must give the same six moves, so the list is emptied on each call and
        // earlier results do not add up.
        for (var pass = 0; pass < 2; pass++)
        {
            book.Relayout(id => id == 6 ? null : Now(id), moves);
            Assert.Equal(
                [(1, 0.5f, 320f), (3, 0.5f, 0), (2, 1, 0), (5, 0.5f, 320), (4, 0.5f, 320), (7, 0.5f, 320)],
                moves.Select(move => (move.Id, move.Scale, move.At.X)));
        }
        book.Relayout(null, moves);
        Assert.Empty(moves);
    }
}
