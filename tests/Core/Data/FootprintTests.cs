/*
 * Checks how a footprint is laid on uneven ground and how it fades. GroundTriangles collects the
 * ground around the print, and Clip cuts the print's rectangle out of it into lists of positions,
 * texture coordinates and indices. Clip returns false when nothing can be drawn.
 */
using System.Numerics;

namespace ZyrMobile.Tests.Core.Data;

public sealed class FootprintTests
{
    [Fact]
    public void PrintsLieOnTheGroundBetweenCells()
    {
        // A gentle slope; one cell has no ground.
        var centre = new Vector3(20, 2, 20);
        var ground = Footprints.GroundTriangles(centre, 2, 3.5f, (x, z) => x > 50 ? null : x / 10);
        // Each cell gives two triangles, that is six corners, and a cell without a height gives
        // none.
        Assert.Equal(2 * 3 * 6, ground.Count);

        List<Vector3> positions = [];
        List<Vector2> uvs = [];
        List<int> indices = [];
        Assert.True(Footprints.Clip(ground, centre, 0, false, 2, 3.5f, positions, uvs, indices));
        Assert.Equal((19f, 21f, 18.25f, 21.75f),
            (positions.Min(p => p.X), positions.Max(p => p.X), positions.Min(p => p.Z), positions.Max(p => p.Z)));
        Assert.All(positions, p => Assert.Equal(p.X / 10, p.Y, 4));
        // Seen from above, the pieces must add up to 2 * 3.5 = 7. The sum is signed, so a triangle
        // wound the wrong way would lower it.
        var area = indices.Chunk(3).Sum(t =>
            Vector3.Cross(positions[t[1]] - positions[t[0]], positions[t[2]] - positions[t[0]]).Y / 2);
        Assert.Equal(7, area, 3);
        // The width runs along x, the length against z.
        var near = positions.FindIndex(p => p.Z == 18.25f && p.X == 21);
        Assert.Equal(new Vector2(1, 1), uvs[near]);
        // Clip refills the lists from the start, so the index found above still points to the same
        // corner, now with u mirrored.
        Footprints.Clip(ground, centre, 0, true, 2, 3.5f, positions, uvs, indices);
        Assert.Equal(new Vector2(0, 1), uvs[near]);

        Assert.False(Footprints.Clip(ground, centre + new Vector3(0, 60, 0), 0, false, 2, 3.5f, positions, uvs, indices));
        Assert.False(Footprints.Clip(ground, centre, float.NaN, false, 2, 3.5f, positions, uvs, indices));
        var cliff = Footprints.GroundTriangles(centre, 2, 3.5f, (x, _) => x * 10);
        // The centre lies right on the slope, at 20 * 10 = 200, so it is the steepness that rules
        // the print out and not the height.
        Assert.False(Footprints.Clip(cliff, centre with { Y = 200 }, 0, false, 2, 3.5f, positions, uvs, indices));
    }

    /// <summary>
    /// Alpha falls by 1 every 4 ms at the end: 510 / 4 is 127. The last case is fading in, 100 of
    /// 500 ms after the start, so a fifth of 255.
    /// </summary>
    [Fact]
    public void PrintsFadeInTheirLastSecond() => Assert.Equal([255, 127, 0, 51], new[]
    {
        Footprints.Alpha(1020, 20000, 0, 255), Footprints.Alpha(510, 20000, 0, 255), Footprints.Alpha(0, 20000, 0, 255),
        Footprints.Alpha(19900, 20000, 500, 255),
    });
}
