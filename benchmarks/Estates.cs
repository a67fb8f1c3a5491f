/*
 * Writes practice land in which each region has models, meshes and pictures of its own, so that
 * moving into another region calls for files not used before. The constructor lists the regions
 * and then derives the sites from that list, so this order matters. Write puts out the land, adds
 * the models to the object lists and then writes the model files. Site and Write number the models
 * alike, and only thus does a placed thing find its file.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Bench;

/// <summary>Flat land around a road to the east. What stands in a region stands in no other.</summary>
sealed class Estates : Country
{
    /// <summary>
    /// Ten columns by seven rows make 70 regions, hence 560 models and 2800 placed things.
    /// </summary>
    const int FirstColumn = -2, LastColumn = 7, FirstRow = -3, LastRow = 3;
    const int Models = 8, Things = 40; // in each region
    const int Parts = 5; // of a model, each with a picture
    const int FirstKind = 1000;
    const float Road = 1000, Verge = 150;

    readonly Placement[] sites;

    Estates()
    {
        // A step to the next row adds 256 to a region's number and a step to the next column adds
        // 1.
        Regions = [.. from row in Enumerable.Range(FirstRow, LastRow - FirstRow + 1)
            from column in Enumerable.Range(FirstColumn, LastColumn - FirstColumn + 1)
            select Origin + row * 256 + column];
        sites = [.. Regions.SelectMany((region, number) => Enumerable.Range(0, Things).Select(thing => Site(region, number, thing)))];
    }

    public override int Origin => Names.Regions.Village;
    public override IReadOnlyList<int> Regions { get; }
    public override IReadOnlyList<Pool> Pools => [];
    protected override IEnumerable<Placement> Sites => sites;

    public static void Write(PracticeFolder folder)
    {
        var land = new Estates();
        LandFiles.WriteCountry(folder, land);
        var kinds = Enumerable.Range(0, land.Regions.Count * Models).ToArray();
        // Kind 9 gets the id 1009 and the path of thing9, the same path that WriteModel writes to.
        var lines = string.Concat(kinds.Select(static kind => $"{FirstKind + kind} 0x00000000 \"{PathOf(kind)}\"\r\n"));
        foreach (var list in new[] { @"Map/object.ifo", @"Data/navmesh/object.ifo" })
            File.AppendAllText(Path.Combine(folder.Root, list), lines);

        // The white picture is packed once and its bytes are written under many names, so each
        // part still has a picture file of its own.
        var picture = TextureFiles.Packed(new() { Width = 64, Height = 64, Rgba = [.. Enumerable.Repeat(byte.MaxValue, 64 * 64 * 4)] });
        // Each kind writes only to paths that carry its own number and the picture is only read,
        // so the models can be written side by side.
        Parallel.ForEach(kinds, kind => WriteModel(folder, kind, picture));
    }

    public override float Height(float x, float z) => 0;
    public override int Tile(float x, float z, float height, float slope) => Names.Tiles.Path;
    protected override float Woods(float x, float z) => 0;

    Placement Site(int region, int number, int thing)
    {
        var corner = CornerOf(region);
        var (x, z) = (corner.X + Brush.Random(region, thing) * MapConstants.RegionSize, corner.Y + Brush.Random(region, thing, 1) * MapConstants.RegionSize);
        // Keeps the road clear: what falls between 850 and 1150 moves 300 further, so 900 becomes
        // 1200 and even 851 lands beyond the verge.
        if (MathF.Abs(z - Road) < Verge)
            z += 2 * Verge;
        // The eight models of a region take turns: thing 10 in the fourth region, number 3, gets
        // 1000 + 24 + 2 = 1026. With 40 things each model stands five times.
        return new(FirstKind + number * Models + thing % Models, new(x, 0, z), 0);
    }

    static string PathOf(int kind) => $@"res\estate\thing{kind}.bsr";

    static void WriteModel(PracticeFolder folder, int kind, byte[] picture)
    {
        var stem = $@"estate\thing{kind}";
        var model = new BsrResource { Name = $"thing{kind}", BoundingBox = [-10, 0, -10, 10, 20 * Parts, 10] };
        var materials = new BmtMaterial[Parts];
        // Each part is a block 20 high set on the one before, up to the 100 of the bounding box.
        // The part's name stands in both mesh and material and ties the two together.
        for (var part = 0; part < Parts; part++)
        {
            var (name, mesh) = ($"part{part}", $@"prim\mesh\{stem}_{part}.bms");
            folder.Write("Data", mesh, ModelFiles.Bms(Block(name, part * 20)));
            folder.Write("Data", $@"prim\mtrl\{stem}_{part}.ddj", picture);
            materials[part] = ModelKit.Material(name, $"thing{kind}_{part}.ddj", 0);
            model.Meshes.Add(new(mesh, 0, HasFlag: false));
        }
        folder.Write("Data", $@"prim\mtrl\{stem}.bmt", ModelFiles.Bmt(materials));
        model.MaterialSets.Add(new(0, $@"prim\mtrl\{stem}.bmt"));
        // The model goes to the path that the object lists name, after the meshes, pictures and
        // materials it refers to.
        folder.Write("Data", PathOf(kind), ModelFiles.Bsr(model));
    }

    /// <summary>A flat front, seen from the road.</summary>
    static BmsMesh Block(string name, float bottom) => new()
    {
        Name = name, Material = name, BoundingBox = [-10, bottom, 0, 10, bottom + 20, 0],
        VertexCount = 4,
        Positions = [-10, bottom, 0, 10, bottom, 0, -10, bottom + 20, 0, 10, bottom + 20, 0],
        Normals = [0, 0, -1, 0, 0, -1, 0, 0, -1, 0, 0, -1],
        Uvs = [0, 1, 1, 1, 0, 0, 1, 0],
        Indices = [0, 2, 1, 1, 2, 3],
    };
}
