/*
 * Checks with given times when two presses make a double tap and when HoverPointer wants the
 * pointer looked at again.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class PointerTests
{
    /// <summary>
    /// Up to 500 ms still pairs, and a second press dated before the first doesn't. The box isn't
    /// even: 9.5 to the left pairs, 9.5 to the right does not.
    /// </summary>
    [Theory]
    [InlineData(9, 500, true)]
    [InlineData(9, 501, false)]
    [InlineData(-9.5, 100, true)]
    [InlineData(9.5, 100, false)]
    [InlineData(0, -1, false)]
    public void TwoPressesNearEachOtherMakeADoubleTap(float dx, int ms, bool isPair)
    {
        var tracker = new DoubleClickTracker();
        Assert.False(tracker.Press(100, 100, 1000, DoubleClickRules.BoxPcPixels, DoubleClickRules.TimeMs));
        Assert.Equal(isPair, tracker.Press(100 + dx, 100, 1000 + ms, DoubleClickRules.BoxPcPixels, DoubleClickRules.TimeMs));
        // A third press begins anew after a double tap, and is the second after two single ones.
        Assert.Equal(!isPair, tracker.Armed);
    }

    /// <summary>
    /// The look at 10 is used up by asking, so the next is due only by 10.25, while MoveTo makes
    /// one due at once. A NaN leaves the position as it is and asks for no look.
    /// </summary>
    [Fact]
    public void ThePointerIsLookedAtAtOnceAfterAPressAndThenInItsTime()
    {
        var pointer = new HoverPointer();
        Assert.False(pointer.Due(0));
        pointer.Follow(1, 1, now: 10);
        Assert.True(pointer.Due(10));
        pointer.Follow(2, 2, now: 10.1);
        Assert.False(pointer.Due(10.2));
        Assert.True(pointer.Due(10.25));
        pointer.MoveTo(3, 3, now: 10.3);
        Assert.True(pointer.Due(10.3));
        pointer.MoveTo(float.NaN, 3, now: 10.4);
        Assert.Equal((3f, false), (pointer.X, pointer.Due(10.4)));
    }
}
