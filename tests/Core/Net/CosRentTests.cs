/*
 * Checks the two clocks a pet can have, one for its timed jobs and one for its own rental, and how
 * their remaining time is worded. Jobs are held under a key and lose whole seconds on each tick,
 * while the rental is counted on the scroll item itself from the first tick after summoning. The
 * last test covers the rule that hides other players' gathering pets.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What pets have for a time only: their jobs, and themselves.</summary>
public sealed class CosRentTests
{
    static readonly RefObject pet = new() { Type = new(0, 1, 1, 2, 3, 4) };

    [Fact]
    public void JobsRunOut()
    {
        var jobs = new CosTimedJobs();
        Assert.Equal((9u, new(5, 1, 60)), CosTimedJobs.ReadStarted(Received.Of(CosTimedJobs.Started, 9, 0, 0, 0, 5, 0, 0, 0, 60, 0, 0, 0, 1)));
        Assert.Equal((9u, 5u, 1), CosTimedJobs.ReadEnded(Received.Of(CosTimedJobs.Ended, 9, 0, 0, 0, 5, 0, 0, 0, 1)));
        // A started job takes 13 bytes, three numbers of four and the key, so 12 end too early.
        Assert.Throws<EndOfStreamException>(() => CosTimedJobs.ReadStarted(Received.Of(CosTimedJobs.Started, new byte[12])));

        Assert.True(jobs.Insert(5, 1, 3) && jobs.Insert(6, 2, 90));
        // Key 1 is taken, and job 22,926 is refused although key 3 is free.
        Assert.False(jobs.Insert(7, 1, 50) || jobs.Insert(22_926, 3, 50));
        Assert.False(jobs.Tick(999));
        // Tick takes elapsed milliseconds, not a clock: 2500 takes 2 seconds off, and the 5000
        // below takes 5 more, 88 to 83.
        Assert.True(jobs.Tick(2500));
        Assert.Equal((1, 88), (Left(1), Left(2)));
        jobs.Tick(5000);
        Assert.Equal((0, 83, 1), (Left(1), Left(2), jobs.RowKeys.Count)); // it stays until the server ends it
        Assert.True(jobs.SetSeconds(1, 9) && jobs.Remove(1) && !jobs.SetSeconds(1, 9));

        int Left(byte key) => jobs.TryGet(key, out var job) ? job.Seconds : -1;
    }

    /// <summary>
    /// Seconds are told only below a minute, and once a larger unit is told the smaller ones follow
    /// even at zero. JobTime drops the odd 500 ms, so half a second gives null like zero.
    /// </summary>
    [Theory]
    [InlineData(90_061, "1Day 1Hour 1Minute")]
    [InlineData(3600, "1Hour 0Minute")]
    [InlineData(125, "2Minute")]
    [InlineData(59, "59Second")]
    [InlineData(0, null)]
    public void TimeIsToldByItsGreatUnits(int seconds, string? told) => Assert.Equal((told, told), (CosTimedJobs.RowTime(seconds, null), CosRent.JobTime(seconds * 1000L + 500, null)));

    [Fact]
    public void ARentedPetServesForItsTime()
    {
        var scroll = Scroll(minutes: 10_080);
        Assert.Equal(-1, CosRent.Tick(scroll, 1));
        Assert.Equal(["Rental period is applied when first summoned.", "Rental period", "7Day"], CosRent.UnsummonedLines(scroll, "", null).Select(static line => line.Text));

        (scroll.CosState, scroll.UseTimeLeftMs) = (2, 90_061_000);
        Assert.Equal(("Rental period", "1Day 1Hour 1Minute"), CosRent.TooltipLines(scroll, pet, null));
        // The first tick only starts the clock, at 10. By 90,010 it has run 90,000 seconds,
        // leaving 61; past the end it gives 0 once and then -1, which the tooltip below shows as
        // expired.
        Assert.Equal([90_061_000, 61_000, 0, -1], new double[] { 10, 90_010, 90_072, 90_073 }.Select(now => CosRent.Tick(scroll, now)));
        Assert.Equal((null, "The pet's rental period has expired."), CosRent.TooltipLines(scroll, pet, null));
        Assert.Equal("0Day 0Hour 0Minute", CosRent.Text(0, null));

        // One that is for ever.
        Assert.Empty(CosRent.UnsummonedLines(Scroll(minutes: -1), "", null));
        Assert.Equal(default, CosRent.TooltipLines(Scroll(minutes: -1), pet, null));
    }

    [Fact]
    public void AScrollTellsOfItsJobs()
    {
        var scroll = Scroll(minutes: 60);
        // Of these three just the middle one gives lines, and only once the scroll's state is 3:
        // 5,000,000 seconds are 57 days, 20 hours and 53 minutes, with 20 seconds dropped.
        scroll.CosJobs.AddRange([new(0, 1, 60, 0, 0), new(5, 2, 5_000_000, 9, 1), new(5, 3, 60, 9, 0)]);
        Assert.Empty(CosRent.JobLines(scroll, null));
        scroll.CosState = 3;
        Assert.Equal(["Inventory", "57Day 20Hour 53Minute"], CosRent.JobLines(scroll, null).Select(static line => line.Text));
    }

    [Fact]
    public void GatheringPetsOfOthersCanBeHidden()
    {
        Assert.True(AbilityPetSight.Hidden(pet.Type, ownerInView: true, ownerIsMe: false, hideAbilityPets: true));
        Assert.False(AbilityPetSight.Hidden(pet.Type, true, ownerIsMe: true, true) || AbilityPetSight.Hidden(pet.Type, ownerInView: false, false, true)
            || AbilityPetSight.Hidden(new(0, 1, 1, 2, 3, 3), true, false, true));
    }

    static ZyrItem Scroll(int minutes) => new() { CosState = 1, Ref = new() { Type = new(0, 0, 3, 2, 1, 2), Item = new() { Params = [minutes] } } };
}
