namespace ZyrMobile.Tests.Stage.UI;

public sealed class GameMarkupTests
{
    [Theory]
    [InlineData("<font color=\"255,255,16,0\">red</font><br>5 < 6", false, "<color=#ff1000>red</color>\n5 ‹ 6")]
    [InlineData("<FONT color=255,1,2,3>open <b>bold</b><BR/>", true, "<color=#010203>open bold</color>")]
    [InlineData("<font color=256,0,0,0>a</font><font color=1,2,3>b</font>", false, "ab")]
    [InlineData("a <strong>Watchtower</strong>, <STRONG>or", false, "a <b>Watchtower</b>, <b>or</b>")]
    [InlineData(null, false, "")]
    public void TagsOfTheGameBecomeThoseOfLabels(string? markup, bool oneLine, string expected) => Assert.Equal(expected, GameMarkup.ToRich(markup, oneLine));
}
