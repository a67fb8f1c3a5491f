using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;
using ZyrMobile.Tests.Core.Formats;

namespace ZyrMobile.Tests.Core.Movement;

public sealed class EntityWalkTests
{
    const ushort East = 0, North = 16384;

    [Theory]
    [InlineData(false), InlineData(true)]
    public void HeArrivesWhenTheServersWalkDoes(bool onGround)
    {
        var him = new Walker(onGround ? new Meadow().World() : null, new(100, 0, 100));
        // The server has him nearer to the end: he walks three times as fast.
        him.Walk.ServerSource(new(120, 0, 100), true);
        him.Walk.MoveTo(new(130, 0, 100));
        Assert.Equal((3f, WalkKind.Point, true), (him.Walk.SpeedFactor, him.Walk.WalkKind, him.Walk.IsMoving));
        him.Run(0.26f);
        Assert.Equal((WalkKind.None, false), (him.Walk.WalkKind, him.Walk.IsMoving));
        Assert.InRange(Vector3.Distance(him.Position, new(130, 0, 100)), 0, 0.1f);
        Assert.InRange(Vector3.Distance(him.Walk.SyncedPosition, new(130, 0, 100)), 0, 0.1f);
        Assert.Equal(MathF.PI / 2, him.Yaw, 2);

        him.Walk.MoveTo(new(134, 0, 100));
        Assert.False(him.Walk.IsMoving);
        him.Dead = true;
        him.Walk.MoveTo(new(200, 0, 100));
        Assert.False(him.Walk.IsMoving);
    }

    [Fact]
    public void HeArrivesFarFromTheScenesOrigin()
    {
        // There are places only every 64th of a unit.
        Vector3 from = new(167_000, 0, 100), to = from + new Vector3(90, 0, 17);
        var him = new Walker(at: from);
        him.Walk.RunSpeed = 16;
        him.Walk.MoveTo(to);
        him.Run(7);
        Assert.False(him.Walk.IsMoving);
        Assert.InRange(Vector3.Distance(him.Position, to), 0, 0.1f);
        Assert.InRange(Vector3.Distance(him.Walk.SyncedPosition, to), 0, 0.1f);
    }

    [Fact]
    public void ShortStepsLeadOverABridgeToTheGoal()
    {
        // As far as somebody walks in a frame of a quick screen.
        var him = new Walker(new Meadow(new Placement(Names.MapObjects.Bridge, new(1200, 0, 600), 0)).World(), new(1215, 0, 470)) { IsSteered = true };
        him.Walk.RunSpeed = 3;
        him.Walk.MoveTo(new(1215, 0, 740));
        him.Run(92);
        Assert.False(him.Walk.IsMoving);
        Assert.InRange(Vector3.Distance(him.Position, new(1215, 0, 740)), 0, 1);
    }

    [Fact]
    public void WallsStopBothWalks()
    {
        var world = new Meadow(new Placement(Names.MapObjects.Fence, new(400, 0, 400), MathF.PI / 2)).World();
        var him = new Walker(world, new(350, 0, 400));
        him.Walk.MoveTo(new(450, 0, 400));
        him.Run(4);
        Assert.InRange(him.Position.X, 390, 400);
        Assert.InRange(him.Walk.SyncedPosition.X, 390, 400);
        Assert.Equal((WalkKind.None, false), (him.Walk.WalkKind, him.Walk.IsMoving));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void WhoWalksOnIsDrawnWithoutJumps(bool onGround)
    {
        var him = new Walker(onGround ? new Meadow().World() : null, new(100, 0, 100));
        // He is drawn 30 units beside the place from which the server lets him go.
        him.Walk.ServerSource(new(100, 0, 130), true);
        him.Walk.MoveInDirection(East);
        var longest = him.Run(8);
        Assert.Empty(him.Snaps);
        Assert.InRange(longest, 0.9f, 1.2f);
        Assert.InRange(Vector3.Distance(him.Position, him.Walk.SyncedPosition), 0, 5);
        Assert.Equal(1, him.Walk.SpeedFactor);
        Assert.InRange(him.Walk.SyncedPosition.X, 495, 505);

        him.Walk.ServerStop(him.Walk.SyncedPosition, North);
        Assert.Equal((WalkKind.None, false), (him.Walk.WalkKind, him.Walk.IsMoving));
        Assert.Equal(MathF.PI, him.Yaw, 2);
    }

    [Theory]
    [InlineData(8, 0), InlineData(-30, 20), InlineData(36, -12)]
    public void WhoLetsTheKeysGoForAPointEndsThere(float ahead, float beside)
    {
        var him = new Walker(new Meadow().World(), new(100, 0, 100));
        him.Walk.MoveInDirection(East);
        him.Run(1);
        him.Walk.ServerSource(him.Position - new Vector3(ahead, 0, beside), true);
        him.Walk.MoveTo(new(220, 0, 110));
        // Where he faces meanwhile changes nothing.
        him.Run(0.5f);
        him.Walk.ServerAngle(3);
        him.Run(4);
        Assert.Empty(him.Snaps);
        Assert.InRange(Vector3.Distance(him.Position, new(220, him.Position.Y, 110)), 0, 1);
    }

    [Fact]
    public void WhoIsFarOffJumpsAndWalksOn()
    {
        var him = new Walker(new Meadow().World(), new(100, 0, 100));
        him.Walk.MoveTo(new(300, 0, 100));
        him.Run(0.5f);
        him.Walk.ServerSource(new(200, 0, 100), true);
        Assert.InRange(Assert.Single(him.Snaps), 70, 80);
        Assert.Equal(200, him.Position.X, 1);
        Assert.True(him.Walk.IsMoving);
        him.Run(2.1f);
        Assert.Equal(300, him.Position.X, 1);

        // Whom the player steers goes on the way that he faces.
        him.IsSteered = true;
        him.Walk.MoveInDirection(North);
        him.Run(1);
        him.Walk.ServerSource(him.Position + new Vector3(60, 0, 0), true);
        Assert.InRange(him.Snaps[1], -61, -59);
        him.Run(1);
        Assert.Equal((360f, WalkKind.Direction), (MathF.Round(him.Position.X), him.Walk.WalkKind));
        Assert.InRange(him.Position.Z, 190, 201);

        // Unless it only turned him where he stood.
        him.Walk.StopInPlace();
        him.Walk.KeyTurnDown();
        him.Walk.ServerSource(him.Position + new Vector3(60, 0, 0), false);
        Assert.Equal((60, false), (MathF.Round(him.Snaps[2]), him.Walk.IsMoving));
    }

    [Fact]
    public void WhoLeftTheLoadedLandComesBack()
    {
        var world = new Meadow().World();
        world.RemoveRegion(Meadow.First + 1);
        var him = new Walker(world, new(1800, 0, 100));
        him.Walk.MoveTo(new(2000, 0, 100));
        him.Run(5);
        Assert.InRange(him.Position.X, 1918, 1921);
        him.Walk.ServerSource(new(1960, 0, 100), true);
        him.Walk.MoveTo(new(1800, 0, 100));
        him.Run(4);
        Assert.Equal((1800f, 1800f), (MathF.Round(him.Position.X), MathF.Round(him.Walk.SyncedPosition.X)));
        Assert.Empty(him.Snaps);
    }

    [Fact]
    public void ACastHoldsOnlyTheDrawnOne()
    {
        var him = new Walker(at: new(0, 0, 0)) { IsHeld = true };
        him.Walk.MoveTo(new(100, 0, 0));
        him.Run(0.5f);
        Assert.Equal((0f, 25f), (him.Position.X, MathF.Round(him.Walk.SyncedPosition.X)));
        him.IsHeld = false;
        Assert.True(him.Walk.ResumeShown());
        him.Run(3);
        Assert.Equal(100, him.Position.X, 1);
    }
}
