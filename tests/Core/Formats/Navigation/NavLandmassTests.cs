/*
 * Tests the map of lands, which gives places the same number when one can walk between them. The
 * first test writes two regions to a folder, builds the map from them and asks for places on both
 * sides of a barrier. The others read a map packed by hand, to see how places beside a land are
 * treated, and check that errors name the damaged file.
 */
using System.IO.Compression;
using ZyrMobile.Practice.Land;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class NavLandmassTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void LandsAreWhatOneCanWalkBetween(int block)
    {
        using var folder = new TempFolder();
        var country = new Meadow();
        var drafts = country.Regions.Select(id => new RegionDraft(country, id)).ToList();
        // A closed strip cuts the second region in two.
        for (var tile = 0; tile < 96 * 96; tile++)
            drafts[1].Closed[tile] |= tile % 96 == 10;
        // Writing a region takes the meshes of its neighbours too, so both must exist before the
        // first is written.
        var meshes = drafts.ToDictionary(draft => draft.Id, draft => new GroundMesh(draft));
        foreach (var draft in drafts)
        {
            folder.Write($"Map/{MapConstants.RegionY(draft.Id)}/{MapConstants.RegionX(draft.Id)}.m", MapFiles.Terrain(draft.Terrain));
            folder.Write("Data/" + NavMeshRegion.FileName(draft.Id).Replace('\\', '/'), meshes[draft.Id].Write(meshes));
        }
        using var files = GameFileSystem.Open(folder.Path);

        var told = new List<string>();
        // Asks for more than there is: First + 9 has no files but is still counted, and 0x8001
        // isn't, which leaves three.
        var built = NavLandmass.Build(files, _ => null, [Meadow.First, Meadow.First + 1, Meadow.First + 9, 0x8001], block, told.Add);
        Assert.EndsWith($"3/3 regions, {3 * 36864} points", told[^1]);
        var lands = NavLandmass.Read(built.Write())!;
        Assert.Equal(built.Write(), lands.Write());
        // Tiles are 20 units wide, so the strip covers x from 200 to 220: 30 lies west of it and
        // joins the first region, 900 lies east and is a land of its own. Places without a region
        // give 0.
        Assert.Equal([1, 1, 2, 0, 0, 0], new[]
        {
            lands.LandOf(Meadow.First, 100, 100), lands.LandOf(Meadow.First + 1, 30, 1900), lands.LandOf(Meadow.First + 1, 900, 100),
            lands.LandOf(Meadow.First + 9, 100, 100), lands.LandOf(Meadow.First | 0x8000, 100, 100), lands.LandOf(1, 100, 100),
        });
        // Bytes that aren't such a map give null, while a map cut short throws.
        Assert.Null(NavLandmass.Read([1, 2, 3]));
        Assert.ThrowsAny<Exception>(() => NavLandmass.Read(built.Write()[..40]));
    }

    [Fact]
    public void PlacesBesideALandBelongToIt()
    {
        var body = new MemoryStream();
        body.Write("ZYRLAND1"u8);
        // The packed data is complete only once this stream is disposed, which happens before
        // ToArray.
        using (var packed = new GZipStream(body, CompressionLevel.Fastest, leaveOpen: true))
            packed.Write(FileBytes.Of(w =>
            {
                w.Count(1);
                w.U16(7);
                // A region has 32 by 32 squares of 60 units, row by row along z.
                var squares = new int[1024];
                (squares[4 * 32 + 4], squares[5 * 32 + 4], squares[1023]) = (2, 3, 9);
                w.Values<int>(squares);
            }));
        var lands = NavLandmass.Read(body.ToArray())!;
        // (250, 310) is in row 5, column 4. (310, 310) is in an empty square and takes the 2 at
        // its corner, though the 3 beside it is nearer. (450, 310) has no land next to it.
        Assert.Equal([3, 2, 0, 9, 0], new[] { (250, 310), (310, 310), (450, 310), (1919f, 1919f), (-5, 10) }
            .Select(at => lands.LandOf(7, at.Item1, at.Item2)));
    }

    [Fact]
    public void DamagedRegionsAreNamed()
    {
        using var folder = new TempFolder();
        folder.Write("Data/navmesh/nv_61a8.nvm", [1, 2, 3]);
        using var files = GameFileSystem.Open(folder.Path);
        Assert.StartsWith("Data\\navmesh\\nv_61a8.nvm: ", Assert.Throws<FormatException>(
            () => NavPlanArea.Build(files, _ => null, Meadow.First, Meadow.First, 0, out _, out _)).Message);
    }
}
