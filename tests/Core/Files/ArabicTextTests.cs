/*
 * Checks how ArabicText readies text for a screen that draws from left to right. Shape swaps
 * letters for the forms they take beside their neighbours, VisualLine puts a line in the order it
 * is seen, and Arrange also tells where each character and caret went. Text that needs none of
 * this must come back as the same object.
 */
namespace ZyrMobile.Tests.Core.Files;

public sealed class ArabicTextTests
{
    /// <summary>
    /// Three behs take their first, middle and last form. Alef joins only backwards, so a beh
    /// behind it stands alone. Lam and alef melt into one sign, even with a vowel mark between
    /// them, which then follows it.
    /// </summary>
    [Theory]
    [InlineData("\u0628\u0628\u0628", "\uFE91\uFE92\uFE90")]
    [InlineData("\u0627\u0628", "\uFE8D\uFE8F")]
    [InlineData("\u0644\u0627", "\uFEFB")]
    [InlineData("\u0628\u0644\u0627", "\uFE91\uFEFC")]
    [InlineData("\u0628\u064E\u0628", "\uFE91\u064E\uFE90")]
    [InlineData("\u0628\u0640\u0628", "\uFE91\u0640\uFE90")]
    [InlineData("\u0644\u064E\u0627", "\uFEFB\u064E")]
    [InlineData("\u0698\u0628 \u0621", "\uFB8A\uFE8F \uFE80")]
    [InlineData("\u0628\u0698", "\uFE91\uFB8B")]
    [InlineData("\u064A\u0647\u0648\u0649", "\uFEF3\uFEEC\uFEEE\uFEEF")]
    public void LettersJoinTheirNeighbours(string text, string shaped) => Assert.Equal(shaped, ArabicText.Shape(text));

    // Hebrew letters have one form only, which keeps the order readable.
    [Theory]
    [InlineData("אב 12:30 גד", true, "דג 12:30 בא")]
    [InlineData("א(ב) 50%", true, "50% (ב)א")]
    [InlineData("אב Abc!", true, "!Abc בא")]
    [InlineData("אב Abc גד", false, "בא Abc דג")]
    [InlineData("Hi אב, 12 גד 7, ok", false, "Hi 7 דג 12 ,בא, ok")]
    [InlineData("Rowan: אב 3 גד 20", false, "Rowan: 20 דג 3 בא")]
    [InlineData("Rowan: אב (גד 5%) ok", false, "Rowan: (5% דג) בא ok")]
    [InlineData("(אב) 7", false, "(בא) 7")]
    [InlineData("א\uD83D\uDE00ב", true, "ב\uD83D\uDE00א")]
    public void LinesReadInTheOrderTheyAreSeen(string line, bool rtl, string seen) => Assert.Equal(seen, ArabicText.VisualLine(line, rtl));

    /// <summary>
    /// In "אב12" the digits are seen at the left but still read left to right, so caret 2 stands at
    /// 0 and caret 4 at 2. A caret past the end is held at the end.
    /// </summary>
    [Theory]
    [InlineData("אבג", 0, 3)]
    [InlineData("אבג", 3, 0)]
    [InlineData("אבג", 1, 2)]
    [InlineData("אב12", 2, 0)]
    [InlineData("אב12", 4, 2)]
    [InlineData("abc", 9, 3)]
    public void TheCaretFollowsItsCharacter(string line, int logical, int visual)
    {
        ArabicText.VisualLine(line, logical, out var caret);
        Assert.Equal(visual, caret);
    }

    [Fact]
    public void PlacesAreKnownInMixedLines()
    {
        var order = ArabicText.Arrange("Hi אב!", rtl: false)!;
        Assert.Equal("Hi בא!", order.Seen);
        Assert.Equal([0, 1, 2, 4, 3, 5], Enumerable.Range(0, 6).Select(order.PlaceOf));
        // A caret before a Hebrew letter stands at its right edge: caret 3 is at 5, behind the
        // letter seen at place 4. Caret 5, before the "!", falls on the same spot.
        Assert.Equal([0, 1, 2, 5, 4, 5, 6], Enumerable.Range(0, 7).Select(order.CaretAt));
        Assert.Equal((2, 4, 6), (order.PlaceAt(2), order.PlaceAt(4), order.PlaceAt(6)));
    }

    [Fact]
    public void OtherTextsComeBackAsTheyAre()
    {
        // The last text is one character over MaxLength and is left alone, Hebrew or not.
        foreach (var text in new[] { null, "", "plain 12%", new string('א', ArabicText.MaxLength + 1) })
        {
            Assert.Same(text, ArabicText.Shape(text));
            Assert.Same(text, ArabicText.VisualLine(text));
        }
        Assert.True(ArabicText.FirstStrongIsRtl("12 אa") && ArabicText.FirstStrongIsRtl("") && !ArabicText.FirstStrongIsRtl("1 aא"));
    }
}
