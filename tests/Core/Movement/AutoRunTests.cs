namespace ZyrMobile.Tests.Core.Movement;

public sealed class AutoRunTests
{
    [Fact]
    public void ARunKeepsItsWayWhileTheCameraTurns()
    {
        var run = new AutoRunDirection();
        Assert.False(run.Stick(false, 0, 1, out _, out _));
        Assert.False(run.Begin(0, 0) || run.Begin(float.NaN, 1));
        Assert.True(run.Begin(0, 3));
        Assert.Equal((0, 1), Stick(0, 5));
        // Seen from a camera that has turned to the right, the way lies to the left.
        Assert.Equal((-1, 0), Stick(2, 0));
        Assert.Equal((0, 1), Stick(2, 0, quarterView: true));
        Assert.Equal((1, 0), (run.WayX, run.WayZ));
        run.End();
        Assert.False(run.Stick(false, 0, 1, out _, out _));

        (float, float) Stick(float x, float z, bool quarterView = false)
        {
            Assert.True(run.Stick(quarterView, x, z, out var stickX, out var stickY));
            return (stickX, stickY);
        }
    }

    [Fact]
    public void ActionsEndIt()
    {
        var stops = new AutoRunStops();
        (float Cooldown, byte Action, bool Stops)[] frames = [(0, 0, false), (500, 0, true), (480, 0, false), (500, 0, true), (400, 1, true), (300, 2, false), (float.NaN, 0, false)];
        Assert.All(frames, frame => Assert.Equal(frame.Stops, stops.Frame(frame.Cooldown, frame.Action)));
    }
}
