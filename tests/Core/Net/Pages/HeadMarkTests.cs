/*
 * Checks which mark is to be put over a player's head from one sweep to the next. HeadMarks
 * remembers what it put, so the same question can have another answer the next time, and the order
 * of the sweeps in each test matters. Tell brings news of a player between sweeps, while Forget
 * and PutAgain make a mark due once more.
 */
namespace ZyrMobile.Tests.Core.Net.Pages;

/// <summary>The mark over each player's head.</summary>
public sealed class HeadMarkTests
{
    const uint Ada = 7;
    const byte Helper = PlayerMarkByte.Helper, Blue = 3;

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so every test starts with no marks
    /// remembered.
    /// </summary>
    readonly HeadMarks marks = new();

    [Fact]
    public void AHelpersMarkComesOnceAndComesBackAfterACape()
    {
        Assert.Equal(FreePvpProtocol.HelperMark, Sweep(Helper));
        Assert.Null(Sweep(Helper));
        marks.Forget(Ada); // he went and came back
        Assert.Equal(FreePvpProtocol.HelperMark, Sweep(Helper));
        // The cape is put by whoever learns of it, and stays.
        Assert.Null(Sweep(Helper, Blue));
        Assert.Null(Sweep(Helper, Blue));
        marks.PutAgain(Ada);
        Assert.Equal(FreePvpProtocol.HelperMark, Sweep(Helper));

        // He stops helping.
        Assert.True(marks.Tell(Ada, Helper, PlayerMarkByte.Beginner));
        // Sweep still passes Helper as known, but what Tell brought goes before it, so the mark is
        // taken away.
        Assert.Equal(0u, Sweep(Helper));
        Assert.Equal(PlayerMarkByte.Beginner, marks.Bits(Ada, Helper));
    }

    [Fact]
    public void AWarOfGuildsShowsASweepLaterButNotOverJobsAndFortresses()
    {
        Assert.Null(Sweep(atWar: true));
        Assert.Equal(FreePvpProtocol.GuildWarMark, Sweep(atWar: true));
        // News about the player leave it there.
        Assert.False(marks.Tell(Ada, 0, Helper));
        Assert.Equal(FreePvpProtocol.GuildWarMark, Sweep(atWar: true));
        Assert.Null(Sweep());
        // The helper's bit told during the war was kept, and shows one sweep after the war mark
        // has gone.
        Assert.Equal(FreePvpProtocol.HelperMark, Sweep());

        marks.Forget(Ada);
        // A war mark takes two sweeps to come, so a single empty sweep would prove nothing; three
        // do.
        Assert.All(Enumerable.Range(0, 3), _ => Assert.Null(Sweep(atWar: true, hasJob: true)));
        Assert.All(Enumerable.Range(0, 3), _ => Assert.Null(Sweep(cape: Blue, fortress: true)));
    }

    [Fact]
    public void WhoWaitsForATeamKeepsItsMarkAndWhoLeavesIsForgotten()
    {
        Assert.Null(Sweep(cape: Blue));
        Assert.Equal(FreePvpProtocol.CapeMark(Blue), Sweep(cape: Blue));
        Assert.Null(Sweep(asked: true));
        Assert.Null(Sweep(asked: true)); // not even taken away

        // A sweep in which nobody looks at the player forgets him at its end.
        marks.Begin();
        marks.End();
        Assert.Equal(0, marks.Count);
    }

    [Fact]
    public void OnlyTheOwnBitsOfTheByteGoOut()
    {
        Assert.Equal(0x0F, PlayerMarkByte.Mine(0xFF, 0xFF));
        Assert.Null(PlayerMarkByte.BeginnerRequest(1, on: true));
        // Of the bits 3 the beginner's 1 goes and 2 stays. Turning on what is on already needs no
        // request, hence the null above.
        Assert.Equal([2], PlayerMarkByte.BeginnerRequest(3, on: false).Bytes());
    }

    /// <summary>
    /// Runs a whole sweep with one player in it. Null means leave the head as it is, 0 take the
    /// mark away, anything else put that mark.
    /// </summary>
    uint? Sweep(byte known = 0, byte cape = 0, bool hasJob = false, bool atWar = false, bool asked = false, bool fortress = false)
    {
        marks.Begin();
        var put = marks.Look(Ada, known, cape, hasJob, atWar, asked, fortress);
        marks.End();
        return put;
    }
}
