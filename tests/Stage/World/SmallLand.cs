/*
 * Writes a small game folder into a temporary directory and opens it for tests. The constructor
 * writes the files, with the land's shape taken from Slope; a test then calls Start for a headless
 * engine on that folder and Open for a region builder over it. Dispose deletes the directory, so
 * engines and builders have to be gone by then. Open also points the static ClientFiles.Root at
 * this folder, which other readers of ClientFiles then share.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Tests.Stage.World;

/// <summary>
/// The files of a little land of two regions and one farther off: a slope, a lake, a frozen pond and a bridge. Its houses
/// have no model.
/// </summary>
public sealed class SmallLand : IDisposable
{
    /// <summary>
    /// Next borders on Home, while Home + 2 is left out, so Far has no neighbour in this land.
    /// </summary>
    public const int Home = Names.Regions.Village, Next = Home + 1, Far = Home + 3;
    /// <summary>
    /// Both stand where the land is level at 60, clear of the hollows and of the step that begins
    /// at x = 1000.
    /// </summary>
    public static readonly Vector3 Bridge = new(960, 60, 960), House = new(400, 60, 1500);

    readonly DirectoryInfo root = Directory.CreateTempSubdirectory("small-land");

    public SmallLand()
    {
        var folder = new PracticeFolder(root.FullName);
        // Every required archive gets its directory, even if nothing below writes into it.
        foreach (var archive in ClientFiles.RequiredArchives)
            Directory.CreateDirectory(Path.Combine(root.FullName, archive));
        LandFiles.WriteCountry(folder, new Slope());
        // The bridge's path must be the one ModelKit writes below. Grass borrows that model, and
        // the house names one that isn't written.
        folder.WriteLatin("Map", "object.ifo", $"head\n{Names.MapObjects.Bridge} 0x00000000 \"res\\bridge.bsr\"\n{Names.MapObjects.House} 0x00000000 \"res\\nowhere.bsr\"\n{Names.MapObjects.Grass} 0x00000000 \"res\\bridge.bsr\"\n");
        // Of the three braces the outer two print one: the entry reads {grass's number,20}.
        folder.WriteLatin("Map", "tile2d.ifo", $"head\n{Names.Tiles.Meadow} 0x00000000 \"grass\" \"nowhere.ddj\" {{{Names.MapObjects.Grass},20}}\n");
        folder.Write("Map", "environment.ifo", MapFiles.Environments(Practice.Land.Environment.Vale));
        new ModelKit((path, bytes) => folder.Write("Data", path, bytes)).Built("res\\bridge.bsr", [Deck()], Floors.Bridge(), [], new());
    }

    public PracticeFolder Files => new(root.FullName);

    /// <summary>Opens the land in a running engine.</summary>
    public ZyrRegionBuilder Open(bool walkable = true)
    {
        ClientFiles.Root = root.FullName;
        // Home is also the builder's origin, so positions within Home are the same in the world.
        return new(Home) { TerrainColliders = walkable, Parent = new("land") };
    }

    public static EngineHost Start(string dataFolder) => new(new("land", 64, 64, Headless: true, DataFolder: dataFolder));

    public EngineHost Start() => Start(root.FullName);

    /// <summary>Everything on the device, to see what is left behind.</summary>
    public static int DeviceObjects()
    {
        // The number tells something only beside another one taken earlier, since what regions
        // share stays on the device.
        var all = new List<DrawingObject>();
        DrawingObject.Collect(all);
        return all.Count;
    }

    public void Dispose() => root.Delete(recursive: true);

    static BmsMesh Deck()
    {
        // Half sizes centre the deck on its origin at height 0, so its placement alone lifts it to
        // 60. Both triangles wind so that they face up, as the normals do.
        const float x = Floors.BridgeHalfWidth, z = Floors.BridgeHalfLength;
        return new()
        {
            Name = "deck", VertexCount = 4, Positions = [-x, 0, -z, -x, 0, z, x, 0, z, x, 0, -z], Normals = [0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0],
            Uvs = [0, 0, 0, 1, 1, 1, 1, 0], Indices = [0, 1, 2, 0, 2, 3], BoundingBox = [-x, 0, -z, x, 0, z],
        };
    }

    sealed class Slope : Country
    {
        /// <summary>
        /// Centre, radius and level of the surface. They are static because the initializer of
        /// Pools can't read instance fields.
        /// </summary>
        static readonly Pool Lake = new(new(1600, 320), 200, 60), Tarn = new(new(320, 320), 150, 70, Ice: true);

        public override int Origin => Home;
        public override IReadOnlyList<int> Regions { get; } = [Home, Next, Far];
        public override IReadOnlyList<Pool> Pools { get; } = [Lake, Tarn];
        protected override IEnumerable<Placement> Sites => [new(Names.MapObjects.Bridge, Bridge, 0), new(Names.MapObjects.House, House, 0)];

        // Level but for a step up in the east and hollows for the water.
        public override float Height(float x, float z) => 60 + Math.Clamp((x - 1000) / 40, 0, 20)
            - 40 * Brush.Smooth(220, 80, Vector2.Distance(new(x, z), Lake.Centre)) - 20 * Brush.Smooth(160, 60, Vector2.Distance(new(x, z), Tarn.Centre));

        /// <summary>
        /// One tile everywhere and no woods keep the tests' numbers dependent on Height and the
        /// pools alone.
        /// </summary>
        public override int Tile(float x, float z, float height, float slope) => Names.Tiles.Meadow;
        protected override float Woods(float x, float z) => 0;
    }
}
