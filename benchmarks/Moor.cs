/*
 * Supplies a square of regions whose heights come from a formula, for benchmarks that need rough
 * land of any size.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Bench;

/// <summary>Wide land with steep crags all over it.</summary>
sealed class Moor(int side, params Placement[] sites) : Country
{
    public override int Origin => 0x1010;
    /// <summary>
    /// A step in x adds 1 and a step in z adds 256, so a side of 2 gives 0x1010, 0x1011, 0x1110 and
    /// 0x1111. Beyond a side of 240, x would run over into z's byte.
    /// </summary>
    public override IReadOnlyList<int> Regions { get; } =
        [.. from z in Enumerable.Range(0, side) from x in Enumerable.Range(0, side) select 0x1010 + z * 256 + x];
    public override IReadOnlyList<Pool> Pools => [];
    protected override IEnumerable<Placement> Sites => sites;

    public override float Height(float x, float z)
    {
        // A flat green in each region.
        var green = Vector2.Distance(new(x % MapConstants.RegionSize, z % MapConstants.RegionSize), new(640, 640));
        // The factors are multiplied, so the green stays flat even where the clouds would raise a
        // crag.
        return 260 * Brush.Smooth(0.58f, 0.63f, Brush.Clouds(new(x / 420, 0.5f, z / 420), 3)) * Brush.Smooth(300, 700, green);
    }

    public override int Tile(float x, float z, float height, float slope) => Names.Tiles.Path;

    protected override float Woods(float x, float z) => 0;
}
