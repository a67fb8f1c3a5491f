/*
 * Checks that QuestMarkup.Lines appends lines to the caller's list, each with one colour and one
 * bold mark, and that huge texts are cut.
 */
namespace ZyrMobile.Tests.Core;

public sealed class QuestMarkupTests
{
    /// <summary>
    /// Four colour numbers are alpha, red, green and blue: 255,0,255,0 gives FF00FF00, and for the
    /// whole line, even the y behind the tag. Three numbers leave the default colour.
    /// </summary>
    [Theory]
    [InlineData("a&lt;b", "a<b")]
    [InlineData("a&foo;b &", "a&foo;b &")]
    [InlineData("&nbsp;", "")]
    [InlineData("<font color='255,0,255,0'>x</font>y", "xy: FF00FF00")]
    [InlineData("<font color=1,2,3>x", "x")]
    [InlineData("<b>x</b><br>y", "x!\ny")]
    [InlineData("a<br><br>", "a")]
    [InlineData("<br>a\r\nb", "\na\nb")]
    [InlineData("x<", "x<")]
    public void TextsBecomeColouredLines(string text, string shown)
    {
        var lines = new List<QuestTextLine>();
        QuestMarkup.Lines(text, uint.MaxValue, lines, 600);
        Assert.Equal(shown, string.Join('\n', lines.Select(static line =>
            line.Text + (line.Bold ? "!" : "") + (line.Color == uint.MaxValue ? "" : $": {line.Color:X8}"))));
    }

    [Fact]
    public void HugeTextsEnd()
    {
        var lines = new List<QuestTextLine> { new("", 0, false) };
        QuestMarkup.Lines(string.Concat(Enumerable.Repeat("word\n", 600)), 0, lines, 600);
        // One line was there before, and 512 of the 600 words are added behind it.
        Assert.Equal(513, lines.Count);
        Assert.Equal(2048, QuestMarkup.Plain(new string('x', 20_000)).Length);
        Assert.Equal(301, QuestMarkup.Plain("<" + new string('x', 300)).Length);
    }
}
