namespace ZyrMobile.Tests.Core;

public sealed class GuidePmlTests
{
    /// <summary>Every letter is 10 wide; bold ones are marked by "!", other colours by their number.</summary>
    [Theory]
    [InlineData("", 0, "")]
    [InlineData("a<br>b", 38, "a@0,0 b@0,19")]
    [InlineData("<font color=255,255,0,0>ab</font>c", 19, "ab@0,0:FFFF0000 c@20,0")]
    [InlineData("<font color=1,2,3>a</font>b", 19, "a@0,0 b@10,0")]
    [InlineData("<strong><strong>a</strong>b</strong>c", 19, "a@0,0! b@10,0! c@20,0")]
    [InlineData("<other>a < b", 19, "a < b@0,0")]
    [InlineData("aaa bbb ccc", 38, "aaa bbb@0,0 ccc@0,19")]
    [InlineData("aaaaaaaaaaaaa", 38, "aaaaaaaaaa@0,0 aaa@0,19")]
    [InlineData("aaaa<b>bbbbbbb</b>", 38, "aaaa@0,0 bbbbbbb@0,19")]
    [InlineData("<img src=\"a b/c.ddj\" width=0 height=9000>x", 4101, "[a b\\c.ddj 30x4096]@0,0 x@30,0")]
    [InlineData("<img src=..\\up.ddj><img src=c:a.ddj><img src=a.png>x", 19, "x@0,0")]
    public void MarkedTextsAreLaidOut(string text, int height, string shown)
    {
        // The list starts with a stale item, which Layout must clear.
        var items = new List<PmlItem> { default };
        // Pictures measure 30 × 30, so width=0 falls back to 30, while height=9000 is cut to 4096.
        static bool Size(string path, out int width, out int height) => (width = height = 30) > 0;
        Assert.Equal(height, GuidePml.Layout(text, 100, uint.MaxValue, static (_, _) => 10, Size, items));
        Assert.Equal(shown, string.Join(' ', items.Select(static item =>
            $"{item.Text ?? $"[{item.Image} {item.Width}x{item.Height}]"}@{item.X},{item.Y}{(item.Bold ? "!" : "")}{(item.Color == uint.MaxValue ? "" : $":{item.Color:X8}")}")));
    }

    /// <summary>
    /// The outer pair of quotes goes and doubled ones become single; a lone quote is no pair and
    /// stays.
    /// </summary>
    [Theory]
    [InlineData("\"a \"\"b\"\"\"", "a \"b\"")]
    [InlineData("\"", "\"")]
    [InlineData("\"\"", "")]
    public void TablesQuoteTheirPages(string text, string inner) => Assert.Equal(inner, GuidePml.Unquote(text));

    [Fact]
    public void QuestionsAlignEachLine()
    {
        var items = new List<PmlItem>();
        var plan = SimpleQuestionProtocol.LayoutSml("<sml2>aaaaaaaaaa<br><center>bb<right>c</sml2>ignored", 0, SimpleQuestionProtocol.AlignLeft, static (_, _) => 10, items);
        // The widest line sets the width, 100: two letters centre at (100 - 20) / 2 = 40, and one
        // on the right starts at 90. Text after the closing tag is dropped.
        Assert.Equal([("aaaaaaaaaa", 0), ("bb", 40), ("c", 90)], items.Select(static item => (item.Text!, item.X)));
        Assert.Equal((100, 57), (plan.ContentWidth, plan.ContentHeight));
        var small = SimpleQuestionProtocol.SmlBox(0, 0).Box;
        Assert.Equal((360, 151, 179, 1, 99, 185, 114), (small.Width, small.Height, small.TextX, small.Rows, small.ButtonX[0], small.ButtonX[1], small.ButtonY));
        var large = SimpleQuestionProtocol.SmlBox(400, 50).Box;
        Assert.Equal((462, 191, 30), (large.Width, large.Height, large.TextX));
        // Tags without text between them do not count as a question.
        Assert.Equal((false, true), (SimpleQuestionProtocol.IsSml("<sml2></sml2>"), SimpleQuestionProtocol.IsSml("<sml2>a</sml2>")));
        Assert.Equal([1, 1], SimpleQuestionProtocol.Answer(true).GetBytes());
    }
}
