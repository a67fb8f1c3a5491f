using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavWalkTests
{
    // A platform from 30 to 70 on a way from 0 to 100.
    static NavObjectMesh Platform(int outline) =>
        NavObjectMesh.Build(new FloorPlan().Level(30, -10, 70, 10).Build(_ => outline));

    [Theory]
    [InlineData(0, 1, false, 1, -1)]
    [InlineData(FloorPlan.Wall, 1, true, 0.3f, -1)] // held off
    [InlineData(NavObjectMesh.BlockOutOfCell0, 1, true, 0.7f, 0)] // held back
    [InlineData(NavObjectMesh.NoTerrainEdge, 1, false, 1, -1)] // passed under
    [InlineData(0, 0.2f, true, 0.2f, -1)] // a wall before it
    [InlineData(0, 0.5f, false, 1, -1)] // a wall beneath it
    [InlineData(0, 0.9f, true, 0.9f, -1)]
    public void WalksGoOverObjectsAndUpToWalls(int outline, float wall, bool blocked, float fraction, int onObject)
    {
        var walk = new NavWalk();
        Assert.True(walk.Add(Platform(outline), 0, 0, 100, 0));
        var result = walk.Run(100, -1, -1, new Wall(wall));
        Assert.Equal((blocked, onObject), (result.Blocked, result.Object));
        Assert.Equal(fraction, result.Fraction, 4);
    }

    [Theory]
    [InlineData(0.2f, false)]
    [InlineData(0.3f, true)]
    public void LinkedObjectsLeadOnWhenTheyTouch(float gap, bool blocked)
    {
        var walk = new NavWalk();
        var mesh = NavObjectMesh.Build(new FloorPlan().Level(0, -10, 50, 10).Build(_ => FloorPlan.Doorway));
        walk.Add(mesh, 10, 0, 90, 0);
        walk.Add(mesh, 10 - 50 - gap, 0, 90 - 50 - gap, 0);
        var result = walk.Run(80, 0, 0, null);
        Assert.Equal((blocked, blocked ? 0 : 1), (result.Blocked, result.Object));
        walk.Clear();
        Assert.Equal((0, null), (walk.Count, walk.Mesh(0)));
    }

    [Fact]
    public void BadInputEndsAtOnce()
    {
        var walk = new NavWalk();
        Assert.False(walk.Add(null, 0, 0, 1, 1));
        Assert.False(walk.Add(Platform(0), float.NaN, 0, 1, 1));
        foreach (var length in (float[])[0, -1, float.NaN, float.PositiveInfinity])
            Assert.Equal(new(false, 1, -1, -1, 0), walk.Run(length, 0, 0, null));
        for (var i = 0; i < NavWalk.MaxObjects; i++)
            Assert.True(walk.Add(Platform(0), 0, 0, 100, 0));
        Assert.False(walk.Add(Platform(0), 0, 0, 100, 0));
        Assert.False(walk.Run(100, 5, 99, null).Blocked);
    }

    sealed class Wall(float at) : INavTerrainWalls
    {
        public float FirstWall(float from) => at > from ? at : 1;
    }
}
