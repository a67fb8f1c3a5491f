/*
 * Checks when a region is probed and what follows from the result. ServerCheck remembers failures:
 * the first one shows a box, and the next answer asks for a new session. Before a login it also
 * weighs how old the session is.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ServerCheckTests
{
    [Fact]
    public void ARegionThatIsBackGetsANewSession()
    {
        var check = new ServerCheck();
        Assert.True(check.Due(0));
        check.Started(0);
        // Two seconds must pass between probes.
        Assert.Equal((false, true), (check.Due(1.9), check.Due(2)));
        Assert.Equal(ServerCheckMove.None, check.Ended(answered: true, 1));
        Assert.Equal(ServerCheckMove.ShowBox, check.Ended(answered: false, 2));
        Assert.Equal(ServerCheckMove.CloseAndReconnect, check.Ended(answered: true, 4));
        check.ProbeNow();
        Assert.True(check.Due(4));
    }

    [Theory]
    [InlineData(true, 20, 30, LoginCheckMove.Go)]
    [InlineData(true, 20, 5, LoginCheckMove.ReconnectFirst)] // not heard since it failed
    [InlineData(true, 12, 30, LoginCheckMove.ReconnectFirst)] // begun before the player was told
    [InlineData(false, 20, 30, LoginCheckMove.ShowBox)]
    public void ALoginNeedsASessionThatIsSurelyAlive(bool answers, double sessionAt, double heardAt, LoginCheckMove move)
    {
        // The region fails at 10, the player is told at 12 and it answers at 14. A session may go
        // on only if it began after 12 and was heard after 10.
        var check = new ServerCheck();
        check.Ended(answered: false, 10);
        check.BoxShown(12);
        check.Ended(answered: true, 14);
        Assert.Equal(move, check.BeforeLogin(answers, 40, sessionAt, heardAt));
        // The recovery at 14 had ended the outage; a failed check before the login starts it
        // again.
        Assert.Equal(!answers, check.Down);
    }
}
