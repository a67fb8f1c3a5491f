/*
 * Checks the time rules of item and quick slots: which unit a cooldown is shown in, where its
 * digits stand, and when rented or timed items run out. The calls take the time as an argument, so
 * no real clock is involved. RentMeterTick and UseTimeLeft count from their first call on an item,
 * so their clocks must be passed in rising order.
 */
namespace ZyrMobile.Tests.Core;

public sealed class CoolTimeTests
{
    /// <summary>
    /// Band rounds down and MixBand rounds begun seconds up: 59,001 ms is 59 in one and 60 in the
    /// other. At 60,999 ms Band still says 60 seconds, while MixBand has moved on to 1 minute.
    /// </summary>
    [Theory]
    [InlineData(0, CoolTimeBand.None, 0, CoolTimeBand.None, 0)]
    [InlineData(500, CoolTimeBand.Seconds, 0, CoolTimeBand.Seconds, 1)]
    [InlineData(59_001, CoolTimeBand.Seconds, 59, CoolTimeBand.Seconds, 60)]
    [InlineData(60_999, CoolTimeBand.Seconds, 60, CoolTimeBand.Minutes, 1)]
    [InlineData(3_600_999, CoolTimeBand.Minutes, 60, CoolTimeBand.Minutes, 60)]
    [InlineData(3_601_000, CoolTimeBand.Hours, 1, CoolTimeBand.Hours, 1)]
    [InlineData(int.MaxValue, CoolTimeBand.Hours, 596, CoolTimeBand.Hours, 596)]
    public void TimesCountInTheirUnit(int leftMs, CoolTimeBand band, int number, CoolTimeBand mixBand, int mixNumber)
    {
        Assert.Equal((band, number), (QuickSlotCoolTime.Band(leftMs, out var full), full));
        Assert.Equal((mixBand, mixNumber), (QuickSlotCoolTime.MixBand(leftMs, out var begun), begun));
    }

    [Fact]
    public void DigitsStandAroundTheMiddle()
    {
        Span<int> digits = stackalloc int[3];
        // With room for three digits, the last three are kept.
        Assert.Equal(3, QuickSlotCoolTime.Digits(1234, digits));
        Assert.Equal([2, 3, 4], digits.ToArray());
        var inks = new InkBox[10];
        inks[1] = new(3, 1, 2, 10);
        Span<float> lefts = stackalloc float[2];
        // Two digits with 2 of ink each and a gap of 2 make 6, so the ink runs from -3 to 3. The
        // ink starts 3 into its picture, which puts the pictures at -3 - 3 = -6 and 1 - 3 = -2.
        Assert.Equal(6, QuickSlotCoolTime.CentredRun([1, 1], 2, inks, lefts));
        Assert.Equal([-6, -2], lefts.ToArray());
        // Alpha alone makes ink, even at 1: here the right column over both rows.
        Assert.Equal(new(1, 0, 1, 2), QuickSlotCoolTime.Ink(new() { Width = 2, Height = 2, Rgba = [0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 9] }));
    }

    [Fact]
    public void RentsAndUseTimesRunOut()
    {
        var period = new ZyrItem { RentType = 1, RentPeriodBegin = 100, RentPeriodEnd = 200 };
        // State 3 holds exactly at either end of the period, 1 inside, 0 before and 2 after.
        Assert.Equal([0, 3, 1, 3, 2], new long[] { 99, 100, 150, 200, 201 }.Select(now => ItemSlotRules.RentState(period, now)));
        Assert.Equal([true, false, true], new long[] { 99, 200, 201 }.Select(now => ItemSlotRules.RentShaded(period, now)));
        Assert.Equal([100_000L, 50_000L, 0L], new long[] { 99, 150, 201 }.Select(now => ItemSlotRules.RentLeft(period, now)));
        Assert.Null(ItemSlotRules.RentLeft(new(), 150));

        var meter = new ZyrItem { RentType = 3, RentPeriodBegin = 100, RentPeriodEnd = 200, RentMeterRate = 2 };
        Assert.Equal(2000, ItemSlotRules.RentLeft(meter, 150));
        // A rate of 2 lasts two seconds from the first call at 10. The end is told once, at 12.5.
        Assert.Equal([false, false, true, false], new[] { 10, 11.5, 12.5, 13.5 }.Select(clock => ItemSlotRules.RentMeterTick(meter, 150, clock)));
        Assert.Equal(2, ItemSlotRules.RentState(meter, 150));

        var spirit = new ZyrItem { UseTimeLeftMs = 1500 };
        Assert.Equal([1500L, 500L, 0L], new[] { 5.0, 6, 8 }.Select(clock => ItemSlotRules.UseTimeLeft(spirit, clock)));
        Assert.Equal([-1, 119, 0], new[] { 0, 0.5f, 7 }.Select(ItemSlotRules.CooldownFrame));
    }
}
