/*
 * Checks the small HUD rules that turn game values into words, colours, sizes and positions. The
 * rules are called directly with plain values and need no window, so the expected numbers are
 * pixels that can be recomputed from cell sizes. It covers world lines, target windows, the buff
 * board, the player's own gauges and the letters of a word event.
 */
namespace ZyrMobile.Tests.Core.Hud;

/// <summary>What the panels say, and where their icons stand.</summary>
public sealed class HudRuleTests
{
    /// <summary>
    /// A three-digit colour doubles its digits, so FE8 becomes FFEE88. A valid but unlisted colour
    /// is still used, with type 255; a malformed tag stays in the text, which turns white.
    /// </summary>
    [Theory]
    [InlineData("<color=#fff>Hail</color>", 1, "Hail", 0xFFFFFFFF)]
    [InlineData("<color=#FE8>Hail", 5, "Hail", 0xFFFFEE88)]
    [InlineData("<color=#ff00ff>Hail</color>", 255, "Hail", 0xFFFF00FF)]
    [InlineData("<color=#fff>", 1, "", 0xFFFFFFFF)]
    [InlineData("<color=#ffg>Hail", 255, "<color=#ffg>Hail", 0xFFFFFFFF)]
    [InlineData("<color=#ffff>Hail", 255, "<color=#ffff>Hail", 0xFFFFFFFF)]
    [InlineData(null, 255, "", 0xFFFFFFFF)]
    public void LinesOfTheWorldTellTheirKindByColor(string? line, byte type, string text, uint argb)
    {
        Assert.Equal(type, (byte)HudRules.SplitWorldLine(line, out var shown, out var color));
        Assert.Equal((text, argb), (shown, color));
    }

    [Fact]
    public void TargetsAreJudgedByThePlayersLevel()
    {
        // The classes change at differences of -6, -3, 1 and 6.
        Assert.Equal([0, 1, 1, 2, 2, 3, 3, 4], new[] { -7, -6, -4, -3, 0, 1, 5, 6 }.Select(difference => HudRules.LevelClass(50 + difference, 50)));
        // 0x14 is rarity 4 with the party bit 0x10.
        Assert.Equal("Giant(Party)", HudRules.RarityWord(0x14, null));
        HudRules.RarityPlace(4, party: true, textWidth: 81, windowWidth: 236, iconShown: true, out var iconX, out var iconY, out var textX, out var textY);
        // Icon and gap take 20, so the row is 101 wide and starts at (236 - 101) / 2 = 67.5,
        // rounded to 68; the text follows at 88.
        Assert.Equal((68, 56, 88, 56), (iconX, iconY, textX, textY));
    }

    [Fact]
    public void BuffsStandAboveCurses()
    {
        Assert.Equal((184, 54), HudRules.BoardSize(0, 0));
        // Eight cells of 23 fill the width of 184, so a ninth buff opens a second row, 27 lower.
        Assert.Equal((184, 81), HudRules.BoardSize(9, 1));
        Assert.Equal(((23, 27), (0, 29)), (HudRules.BuffCell(9), HudRules.CurseCell(0, 0)));
        Assert.Equal(((69, 48), (0, 2)), (HudRules.ViewerCell(3, lower: true, 9), HudRules.ViewerCell(0, lower: true, 0)));
        // 200 / 23 gives 8 a row; too narrow or NaN still gives 1, which keeps later divisions
        // from hitting zero.
        Assert.Equal((8, 1, 1), (HudRules.ViewerPerRowFor(200), HudRules.ViewerPerRowFor(10), HudRules.ViewerPerRowFor(float.NaN)));
        // Rows times cells, capped at 255 even where the product would overflow an int.
        Assert.Equal((255, 16), (HudRules.ViewerCapacity(int.MaxValue, 100), HudRules.ViewerCapacity(2, 8)));
        // A buff without a length, or with an endless one, shows full; a negative rest shows
        // empty.
        Assert.Equal([0.5f, 1, 1, 0], new[] { (5.0, 10.0), (5, 0), (5, double.PositiveInfinity), (-1, 10) }
            .Select(each => HudRules.BuffFraction(each.Item1, each.Item2)));
    }

    [Fact]
    public void ViewersListTheOldestFirst()
    {
        List<HudRules.ViewerEntry> upper = [], lower = [];
        // Entries sort by their first number. Ref 2 drops out for the 0 in its second field, ref 3
        // goes to the lower list, and the limit of 2 cuts off ref 0.
        HudRules.ViewerLists([new(9, 1, false, 0), new(3, 1, false, 1), new(5, 0, false, 2), new(7, 1, true, 3), new(6, 1, false, 4)], upper, lower, 2);
        Assert.Equal([1, 4], upper.Select(entry => entry.Ref));
        Assert.Equal([3], lower.Select(entry => entry.Ref));
    }

    [Fact]
    public void OwnVitalsAndDeeds()
    {
        Assert.Equal((75, 62, 95), (HudRules.PhysicalBalance(20, 1), HudRules.MagicalBalance(20, 1), HudRules.PhysicalBalance(100, 20)));
        // The warning needs less than 30 of 100, and a dead player gets none.
        Assert.Equal([true, false, false], new long[] { 29, 30, 0 }.Select(hp => HudRules.Caution(hp, 100)));
        Assert.Equal(("100 / 100", "0 / 0"), (HudRules.GaugeText(150, 100), HudRules.GaugeText(-5, -1)));
        Assert.Null(HudRules.PkTooltip(0, 0, 0, null));
        Assert.Equal("Daily PK 3 / 15  \nMurderer level 7 (4 level)", HudRules.PkTooltip(3, 4, 7, null));
    }

    [Fact]
    public void TheTargetWindowFitsItsTarget()
    {
        TypeId pet = new(0, 1, 1, 2, 3, 3), cart = new(0, 1, 1, 2, 3, 2), gate = new(0, 1, 1, 2, 5, 6), tower = new(0, 1, 1, 2, 4, 3);
        Assert.Equal((TargetCommonFrame.Pet, TargetCommonFrame.Cos),
            (TargetFrameRules.CommonFrameOf(SpawnKind.Cos, pet), TargetFrameRules.CommonFrameOf(SpawnKind.Cos, cart)));
        Assert.Equal((35, 51), (TargetFrameRules.Height(TargetCommonFrame.Pet), TargetFrameRules.Height(TargetCommonFrame.Cos)));
        // A structure counts with either type, a guard just with the tower's, and a monster not at
        // all.
        Assert.Equal([true, true, true, false, false],
            new[] { (SpawnKind.Structure, gate), (SpawnKind.Structure, tower), (SpawnKind.Guard, tower), (SpawnKind.Guard, gate), (SpawnKind.Monster, tower) }
                .Select(each => TargetFrameRules.InFortressWindow(each.Item1, each.Item2)));

        Assert.Equal([0, 44, 108, 152, 191, 233, 233], new[] { 0, 1, 2, 3, 4, 5, 7 }.Select(TargetActions.ButtonX));
        Assert.Equal((2, 0, 0), (TargetActions.RowLeft(TargetActions.WindowWidth), TargetActions.Width(5), TargetActions.Width(-1)));
    }

    [Fact]
    public void LettersOfAnEventShowInTheirBoxes()
    {
        // Left out are the commented line, the number x, the short line and the second ITEM_K; the
        // byte order mark is stripped. That leaves four pairs.
        var table = EventWordTable.Parse(["//1\tITEM_X\tX", "\uFEFF1\tITEM_K\tK", "2\tITEM_A\ta", "0\tITEM_0\tZ", "1\tITEM_K\tQ", "9\tITEM_FAR\tF", "x\tITEM_Y\tY", "3\tshort"]);
        Assert.Equal((4, 0x14B), (table.PairCount, table.ValueOf("ITEM_K")));
        // A value is the group times 256 plus the letter: 2 and a give 0x261. A repeated item
        // counts once, and groups 0 and 9 are not shown.
        Assert.Equal([0x261, 0x14B], EventWordLayout.Held(table, ["ITEM_A", "ITEM_K", "ITEM_A", "ITEM_0", "ITEM_FAR", "SWORD", null]));
        Assert.Equal((null, @"icon\item\etc\event_news_k.ddj"), (EventWordLayout.LetterPicture('a'), EventWordLayout.LetterPicture('K')));
        // The frame takes 42, and a box adds 39: 42 + 4 × 39 = 198.
        Assert.Equal((42, 198), (EventWordLayout.Width(0), EventWordLayout.Width(4)));
    }
}
