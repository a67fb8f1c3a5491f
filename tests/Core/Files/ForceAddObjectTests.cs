/*
 * Checks how lines of a table become objects sorted by region, and what a fortress's state means
 * for its buildings. A line that cannot be used is left out without an error.
 */
namespace ZyrMobile.Tests.Core.Files;

public sealed class ForceAddObjectTests
{
    static readonly SiegeFortressRow[] Fortresses = [new(9, "FORT", null, 0), new(4, "FORT", null, 0)];

    /// <summary>
    /// Only the low byte of 300 counts, 44. Places outside the region are pulled to its edge: -10
    /// and 1919 fall in block 5 × 6 + 0 = 30. An unknown fortress gives id 0 but keeps the row.
    /// </summary>
    [Theory]
    [InlineData("1\tflag.bsr\t300\t97\t-10\t0\t1919\t0.5\t0\t2\tFORT", 97 << 8 | 44, 30, 4)]
    [InlineData("\uFEFF1\tgate.bsr\t168\t97\t2500\t0\t0\t0\t1\t0\tNOBODY", 97 << 8 | 168, 5, 0)]
    [InlineData("0\tflag.bsr\t168\t97\t0\t0\t0\t0\t0\t0\tFORT", 0, 0, 0)]
    [InlineData("1\tflag.bsr\t168\t97\tNaN\t0\t0\t0\t0\t0\tFORT", 0, 0, 0)]
    [InlineData("1\tflag.bsr\t168\t97\t0\t0\t0\t0\t0\t0", 0, 0, 0)]
    public void RowsStandInTheirRegions(string line, int region, int block, uint fortress)
    {
        var table = ForceAddObjectTable.Parse(["// comment", "", line], Fortresses);
        Assert.Equal(region == 0 ? 0 : 1, table.Count);
        if (region > 0)
            Assert.Equal((block, fortress), (table.InRegion(region)[0].Block, table.InRegion(region)[0].FortressId));
        Assert.Empty(table.InRegion(1));
    }

    [Theory]
    [InlineData(0, true, 0)]
    [InlineData(2, true, 61)]
    [InlineData(3, false, 61)]
    public void BuildingsShowTheStateOfTheirFortress(int state, bool isShown, uint motion)
    {
        Assert.Equal(isShown, ForceAddObject.StructureShown(state, out var played));
        Assert.Equal(motion, played);
    }
}
