/*
 * Checks the text rules of UiText, from font sizes and typed input to table texts, messages and
 * line wrapping, and the arithmetic of UiScroll. The UiText tests compare the result of one call
 * with the expected text, with a bar between rows where there are several. The scroll test instead
 * takes one UiScroll through several ranges, so its calls build on each other and their order
 * matters.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class TextRuleTests
{
    [Fact]
    public void SizesAreConverted()
    {
        // Index 5 lies past the known sizes and gets the same 12 as index 0.
        Assert.Equal([12, 11, 16, 15, 20, 12], Enumerable.Range(0, 6).Select(UiText.FontPixels));
        // Points become pixels by 96 / 72: 9 gives 12, and 10 gives 13.3, rounded to 13.
        Assert.Equal([12, -12, 13], new[] { 9, -9, 10 }.Select(UiText.PointsToPixels));
    }

    /// <summary>
    /// Unwanted characters go before the limit is applied: x1234 with limit 2 gives 12, not 1.
    /// Surrogate pairs are removed whole, and a negative limit leaves nothing.
    /// </summary>
    [Theory]
    [InlineData("a b\u200D\uE000\t1", 9, false, "a b1")]
    [InlineData("12a3", 9, true, "123")]
    [InlineData("x1234", 2, true, "12")]
    [InlineData("abc", -1, false, "")]
    [InlineData("가나다", 3, false, "가나다")]
    [InlineData("a\uD83D\uDE00b", 5, false, "ab")]
    [InlineData(null, 5, false, "")]
    public void TypedTextIsCleaned(string? typed, int limit, bool numeric, string expected) =>
        Assert.Equal(expected, UiText.CleanInput(typed, limit, numeric));

    [Fact]
    public void TypedTextHasALimitOfItsOwn() =>
        Assert.Equal(UiText.MaxInputLength, UiText.CleanInput(new('x', 600), 600, false).Length);

    /// <summary>
    /// A written \n breaks the line, while any other backslash just disappears. Directly before a
    /// line feed it joins the two lines, but with a carriage return between them the break remains.
    /// </summary>
    [Theory]
    [InlineData(@"one\ntwo\three\", "one|twothree")]
    [InlineData("joined\\\n lines\r\nhere", "joined lines|here")]
    [InlineData("cut\\\r\nhere\n\n", "cut|here")]
    [InlineData("", "")]
    public void TableTextsBecomeLines(string text, string lines) =>
        Assert.Equal(lines.Split('|', StringSplitOptions.RemoveEmptyEntries), UiText.TextListRows(text));

    /// <summary>
    /// The limit counts UTF-16 units and never splits a pair: with 1 the emoji is left out and x
    /// still fits, with 2 the emoji fills it.
    /// </summary>
    [Theory]
    [InlineData("\t\r\n", 9, " \n")]
    [InlineData("a\r\rb\u0007\u2028\u200D", 9, "a\n\nb")]
    [InlineData("\u00AE\u00AD\u00EEc", 9, "\u00AE\u00AD\u00EEc")] // a Vietnamese word
    [InlineData("\uD83D\uDE00x", 1, "x")]
    [InlineData("\uD83D\uDE00x", 2, "\uD83D\uDE00")]
    public void MessagesArePlain(string message, int limit, string expected) =>
        Assert.Equal(expected, UiText.PlainMessage(message, limit));

    [Fact]
    public void HalfCharactersAreDropped() => Assert.Equal("a", UiText.PlainMessage("\uDE00a\uD83D", 9));

    /// <summary>
    /// Each character measures 1, so the width is a count. The indent narrows the rows after the
    /// first: 7 - 4 = 3 leaves room for thr. Blanks at a break are dropped, a row takes at least
    /// one character however narrow it is, and NaN acts like no room.
    /// </summary>
    [Theory]
    [InlineData("one two three", 7, 0, 9, "one two|three")]
    [InlineData("one two three", 7, 4, 9, "one two|thr|ee")]
    [InlineData("aa  bb", 3, 0, 9, "aa|bb")]
    [InlineData("a bb bb", 4, 2, 9, "a bb|bb")]
    [InlineData("abc", 0.5f, 0, 2, "a|b")]
    [InlineData("    ", 2, 0, 9, "  ")]
    [InlineData("ab\uD83D\uDE00", 3, 0, 9, "ab|\uD83D\uDE00")]
    [InlineData("ab", float.NaN, float.NaN, 9, "a|b")]
    [InlineData("ab", 9, 0, 0, "")]
    public void LinesAreWrapped(string line, float width, float indent, int maxRows, string expected)
    {
        var rows = new List<TextSpan>();
        var made = UiText.Wrap(line, width, indent, static _ => 1, rows, maxRows);
        Assert.Equal(expected, string.Join('|', rows.Select(row => line.Substring(row.Start, row.Length))));
        Assert.Equal(rows.Count, made);
    }

    [Fact]
    public void ScrollValuesStayInTheirRange()
    {
        var scroll = new UiScroll();
        Assert.True(scroll.SetRange(10, 5, -3, false));
        // A maximum below the minimum is raised to it, a negative step becomes 0, and the value
        // moves into the range.
        Assert.Equal((10, 10, 0, 10), (scroll.Min, scroll.Max, scroll.Step, scroll.Value));

        scroll.SetRange(0, int.MaxValue, 100, true);
        Assert.True(scroll.Set(2_147_483_640));
        // Five steps of 100 would pass int.MaxValue; the value must stop there and not wrap to a
        // negative number.
        Assert.True(scroll.StepBy(5));
        Assert.Equal(int.MaxValue, scroll.Value);
        Assert.False(scroll.StepBy(1));
        Assert.Equal(int.MaxValue, scroll.ThumbOffset(int.MaxValue));

        scroll.SetRange(0, 3, 1, true);
        // The new range has pulled the value down to 3, so two steps back give 1, and the thumb
        // stands at 100 / 3 = 33.
        scroll.StepBy(-1);
        scroll.StepBy(-1);
        Assert.Equal((1, 33), (scroll.Value, scroll.ThumbOffset(100)));
        // Offset 50 of 100 means 1.5 and is rounded to 2; offsets outside the track stop at its
        // ends, and NaN gives 0.
        Assert.Equal([2, 3, 0, 0], new[] { 50, 900, -5, double.NaN }.Select(offset => scroll.ValueAt(offset, 100)));
    }
}
