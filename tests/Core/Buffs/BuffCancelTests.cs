/*
 * Checks how a request to end a buff is laid out in bytes, which skills allow it, and how the time
 * left is worded. Each test calls static members of BuffProtocol, so no state passes between them.
 */
using ZyrMobile.Tests.Core.Net;
using static ZyrMobile.Net.BuffProtocol;

namespace ZyrMobile.Tests.Core.Buffs;

/// <summary>Buffs that the player ends by hand, and how long they last.</summary>
public sealed class BuffCancelTests
{
    [Fact]
    public void OnlyLinkedBuffsNameTheirToken()
    {
        // The id 9 goes out as four bytes, lowest first. An unlinked buff leaves the token out
        // entirely instead of sending zeros for it.
        Assert.Equal([1, 5, 9, 0, 0, 0, 0], Cancel(9, 7, linked: false).Bytes());
        Assert.Equal([1, 5, 9, 0, 0, 0, 7, 0, 0, 0, 0], Cancel(9, 7, linked: true).Bytes());
    }

    [Fact]
    public void TheSkillDecidesWhetherABuffCanBeEnded()
    {
        Assert.Equal(CancelKind.Cancel, CanCancel(9, known: true, default));
        Assert.Equal(CancelKind.None, CanCancel(9, known: false, default));
        // Nbuf forbids ending even when Cbuf is set, but Lnks lifts that ban.
        Assert.Equal(CancelKind.None, CanCancel(9, known: true, new(Nbuf: true, Lnks: false, Cbuf: true)));
        Assert.Equal(CancelKind.Cancel, CanCancel(9, known: true, new(Nbuf: true, Lnks: true, Cbuf: false)));
        // The pseudo state reverses the default: it can't be ended unless Cbuf is set, and then
        // only after a confirmation.
        Assert.Equal(CancelKind.None, CanCancel(PseudoStateId, known: true, default));
        Assert.Equal(CancelKind.Confirm, CanCancel(PseudoStateId, known: true, new(false, false, Cbuf: true)));
    }

    [Theory]
    [InlineData(-5, "Remaining time 0Second")]
    [InlineData(59_999, "Remaining time 59Second")]
    [InlineData(61_000, "Remaining time 1Minute 1Second")]
    [InlineData(3_600_000, "Remaining time: 0Day 1Hour 0Minute")]
    public void TheTimeLeftIsToldInFittingUnits(long ms, string text) => Assert.Equal(text, RemainingText(ms, endless: false, null));
}
