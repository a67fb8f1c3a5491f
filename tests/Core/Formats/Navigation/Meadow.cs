using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Core.Formats;

/// <summary>Flat regions in a row, with things placed on them as a test needs.</summary>
sealed class Meadow(params Placement[] sites) : Country
{
    public const int First = 25000;

    public override int Origin => Start;

    /// <summary>The region that begins at 0.</summary>
    public int Start { get; init; } = First;
    public override IReadOnlyList<int> Regions { get; } = [First, First + 1];
    public override IReadOnlyList<Pool> Pools => [];
    protected override IEnumerable<Placement> Sites => sites;

    /// <summary>A steep bank at the end of the first region with a gap, and a gentle slope behind it.</summary>
    public override float Height(float x, float z) => x is > 1790 and < 1850 && z > 300 ? 100 : x > 1920 ? (x - 1920) / 10 : 0;

    public override int Tile(float x, float z, float height, float slope) => Names.Tiles.Path;

    protected override float Woods(float x, float z) => 0;

    public NavWorld World() => GroundMesh.WorldOf(this);

    /// <summary>Walks in steps of a frame and tells where it ended.</summary>
    public static (NavState End, int Seen) Walk(NavWorld world, Vector3 from, Vector2 to, int flags = NavWorld.PlayerFlag)
    {
        Assert.True(world.Locate(from.X, from.Y, from.Z, out var state));
        var seen = 0;
        for (var frame = 0; frame < 5000 && new Vector2(state.X - to.X, state.Z - to.Y) is var left && left.Length() > 0.01f; frame++)
        {
            var next = new Vector2(state.X, state.Z) - left * MathF.Min(1, 1.7f / left.Length());
            var result = world.Step(ref state, next.X, state.Y, next.Y, flags);
            seen |= result;
            if ((result & (NavStep.Failed | NavStep.Blocked)) != 0)
                break;
        }
        return (state, seen);
    }
}
