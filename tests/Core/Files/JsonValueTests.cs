/*
 * Checks a JSON reader and writer by turning short texts into values and back. Parse answers null
 * instead of throwing when a text is malformed, too long, too deep or too full.
 */
namespace ZyrMobile.Tests.Core.Files;

public sealed class JsonValueTests
{
    /// <summary>
    /// Numbers take an exponent from 1E+15 on; 100000000000000 is still written out.
    /// </summary>
    [Theory]
    [InlineData("""{"a":[1,-2.5,true,null,"x\ty"],"a":{}}""")]
    [InlineData("""[0.1,100000000000000,1E+15,1E-05,"\u0001é/\\\""]""")]
    public void TextsReadBackTheSame(string text) => Assert.Equal(text, JsonValue.Parse(text)!.ToString());

    /// <summary>
    /// The first two rows are odd but accepted: 007. is read as 7, and blanks among the hex digits
    /// are skipped. A number has to begin with a digit or a minus, so -.5 passes and .5 doesn't.
    /// </summary>
    [Theory]
    [InlineData(" [ 1 , 007.  , -.5 ] ", "[1,7,-0.5]")]
    [InlineData("\"\\u 41 \\/\"", "\"A/\"")]
    [InlineData("[1,]", null)]
    [InlineData("{\"a\":1,}", null)]
    [InlineData("tru", null)]
    [InlineData("\"open", null)]
    [InlineData("\"\\", null)]
    [InlineData("\"\\x\"", null)]
    [InlineData("1 2", null)]
    [InlineData("+1", null)]
    [InlineData(".5", null)]
    [InlineData("{a:1}", null)]
    [InlineData("[", null)]
    [InlineData("", null)]
    public void MalformedTextsGiveNoValue(string text, string? written) => Assert.Equal(written, JsonValue.Parse(text)?.ToString());

    [Fact]
    public void SizeAndDepthAreBounded()
    {
        Assert.NotNull(JsonValue.Parse(new string('[', 17) + new string(']', 17)));
        Assert.Null(JsonValue.Parse(new string('[', 18) + new string(']', 18)));
        Assert.NotNull(JsonValue.Parse("1".PadRight(JsonValue.MaxLength)));
        Assert.Null(JsonValue.Parse("1".PadRight(JsonValue.MaxLength + 1)));
        static string Items(int count) => $"[{string.Join(',', Enumerable.Repeat('1', count))}]";
        // At the limit Add drops the new member silently, whereas a text with one member too many
        // gives no value at all.
        Assert.Equal(JsonValue.MaxMembers, JsonValue.Parse(Items(JsonValue.MaxMembers))!.Add(JsonValue.Null).Count);
        Assert.Null(JsonValue.Parse(Items(JsonValue.MaxMembers + 1)));
        // An empty array wrapped 17 times makes 18 levels, and the writer puts null in place of
        // the innermost.
        var deep = JsonValue.NewArray();
        for (var i = 0; i < 17; i++)
            deep = JsonValue.NewArray().Add(deep);
        Assert.Equal(new string('[', 17) + "null" + new string(']', 17), deep.ToString());
    }

    [Fact]
    public void NumbersAreCutToWholeOnes()
    {
        var value = JsonValue.NewObject().Add("big", JsonValue.Of(1e10)).Add("cut", JsonValue.Of(-3.9)).Add("flag", JsonValue.Of(true))
            .Add("text", JsonValue.Of("7")).Add("nan", JsonValue.Of(double.NaN)).Add("cut", 5).Add("zero", JsonValue.Of(-0.0));
        // 1e10 is held at the largest int, and -3.9 loses its fraction. Of two members named cut
        // the first counts. Text, NaN and a name in another letter case give the fallback 9.
        Assert.Equal((int.MaxValue, -3, 1, 9, 9, 9), (value.Int("big", 9), value.Int("cut", 9), value.Int("flag", 9), value.Int("text", 9), value.Int("nan", 9), value.Int("Cut", 9)));
        Assert.Equal("""{"big":10000000000,"cut":-3.9,"flag":true,"text":"7","nan":null,"cut":5,"zero":0}""", value.ToString());
    }
}
