using System.Collections.Concurrent;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.World;

/// <summary>
/// The dungeon in which the player is: its rooms, what stands in them, and the floors. Made by <see cref="Load"/>; rooms show
/// once their colliders are ready, and get their things when somebody can see them. Main thread only.
/// </summary>
public sealed partial class ZyrDungeon : IRoomView
{
    /// <summary>A place so far outside a room, in units, still counts as in it.</summary>
    const float BesideRoom = 1, OverRoom = 20;

    const string TextZoneName = RefObjectTable.TextDataDir + "textzonename.txt";

    // What the game files say of all dungeons, read when it is first needed.
    static Dictionary<int, string>? catalog;
    static RegionInfo? zones;
    static DungeonExits? exits;

    readonly DungeonLabels labels;

    static ZyrDungeon() => ClientFiles.Reloaded += static () => (catalog, zones, exits) = (null, null, null);

    ZyrDungeon(int regionId, DofFile dof, string name, SceneObject? parent)
    {
        (RegionId, Dof) = (regionId, dof);
        Root = new($"dungeon {regionId & ~Position.DungeonBit} {name}", parent);
        try
        {
            templateHolder = new("templates", Root) { ActiveSelf = false };
            BuildRooms();
            var origin = Root.Transform.Position;
            var floors = ReadFloors();
            Navigation = new(dof, regionId, path => floors[path], origin.X, origin.Y, origin.Z, Exits().For(regionId));
            MinimapFolder = ClientFiles.Table("RegionInfo.txt", () => (zones ??= RegionInfo.Parse(TextOf("RegionInfo.txt"))).ZoneAt(regionId, 0, 0)?.Tag, static () => null);
            labels = ClientFiles.Table(TextZoneName, () => DungeonLabels.Load(dof, ClientFiles.ReadMedia(TextZoneName)), static () => new DungeonLabels());
        }
        catch
        {
            Destroy();
            throw;
        }
    }

    /// <summary>The one that was loaded last, until it is destroyed.</summary>
    public static ZyrDungeon? Current { get; private set; }

    /// <summary>With its dungeon bit.</summary>
    public int RegionId { get; }
    public DofFile Dof { get; }
    public SceneObject Root { get; }
    public NavDungeon? Navigation { get; private set; }
    /// <summary>The folder of its small maps; null without any.</summary>
    public string? MinimapFolder { get; }
    public int Rooms => rooms.Count;

    /// <param name="parent">Its place is the dungeon's origin.</param>
    /// <exception cref="InvalidOperationException">No list has this dungeon.</exception>
    /// <exception cref="FileNotFoundException">Its file is missing.</exception>
    /// <exception cref="FormatException">Its file is damaged.</exception>
    public static ZyrDungeon Load(int regionId, SceneObject? parent = null)
    {
        var path = PathOf(regionId) ?? throw new InvalidOperationException($"dungeon {regionId & ~Position.DungeonBit} is not in dungeoninfo.txt");
        var bytes = ClientFiles.ReadData(path) ?? throw new FileNotFoundException("Missing " + path);
        var dungeon = new ZyrDungeon(regionId, DofFile.Parse(bytes, (uint)regionId), Path.GetFileNameWithoutExtension(path.Replace('\\', '/')), parent);
        ZyrNavigation.World.Dungeon = dungeon.Navigation;
        return Current = dungeon;
    }

    /// <summary>The loaded dungeon, if it is that region's.</summary>
    public static ZyrDungeon? For(int regionId) => Current is { Root.Gone: false } dungeon && dungeon.RegionId == regionId ? dungeon : null;

    /// <summary>What one walks on in each kind of room; a large dungeon has more than a hundred.</summary>
    ConcurrentDictionary<string, NavObjectMesh?> ReadFloors()
    {
        var (files, floors) = (ClientFiles.Files, new ConcurrentDictionary<string, NavObjectMesh?>(StringComparer.OrdinalIgnoreCase));
        Parallel.ForEach(ModelPaths, new ParallelOptions { MaxDegreeOfParallelism = Workers }, path => floors[path] = FloorOf(path, files));
        return floors;
    }

    /// <summary>Null where it can't be read, which costs these rooms alone.</summary>
    static NavObjectMesh? FloorOf(string path, GameFileSystem files)
    {
        try
        {
            return MapObjectNav.Read(files, path);
        }
        catch (IOException failure)
        {
            Log.Warning($"[ZyrMobile] dungeon room navmesh {path}: {failure.Message}");
            return null;
        }
    }

    /// <summary>The file of a dungeon's rooms.</summary>
    public static string? PathOf(int regionId) => Catalog().GetValueOrDefault(regionId & ~Position.DungeonBit);

    /// <summary>The text of a room's or floor's name; empty without one.</summary>
    public string Label(string? name) => labels.Text(name);

    /// <summary>The room at a point, or else the one whose middle is nearest; −1 without rooms.</summary>
    public int RoomIndexAt(Vector3 point)
    {
        var (best, nearest) = (-1, float.PositiveInfinity);
        for (var i = 0; i < rooms.Count; i++)
        {
            var distance = rooms[i].Holds(point) ? -1 : Vector3.DistanceSquared(rooms[i].Node.Transform.Position, point);
            if (distance < nearest)
                (best, nearest) = (i, distance);
        }
        return best;
    }

    public DofBlock? RoomAt(Vector3 point) => RoomIndexAt(point) is >= 0 and var room ? Dof.Blocks[room] : null;

    public void Destroy()
    {
        foreach (var model in unfinished)
            model.Cancel();
        unfinished.Clear();
        Root.Destroy();
        if (Navigation != null && ZyrNavigation.World.Dungeon == Navigation)
            ZyrNavigation.World.Dungeon = null;
        Navigation = null;
        rooms.Clear();
        toPlace.Clear();
        (currentRoom, focusRoom) = (Undecided, NoRoom);
        if (Current != this)
            return;
        Current = null;
        ClearFog();
    }

    static Dictionary<int, string> Catalog() => catalog ??= DungeonInfo.Parse(TextOf(@"Dungeon\dungeoninfo.txt"));

    static string? TextOf(string path) => ClientFiles.ReadData(path) is { } bytes ? ZyrText.Latin1.GetString(bytes) : null;

    /// <summary>The ways out of all dungeons; none when their list can't be read.</summary>
    static DungeonExits Exits()
    {
        if (exits != null)
            return exits;
        try
        {
            exits = DungeonExits.Build(DungeonExits.Text(ClientFiles.ReadData(@"navmesh\objext.ifo") ?? throw new FileNotFoundException("missing")), ReadRegion,
                MapFormats.ParseObjectIfo(ClientFiles.ReadData(@"navmesh\object.ifo")), Catalog(), skipped: null);
            Log.Info($"[ZyrMobile] dungeon ways out (objext.ifo): {exits.Count}");
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] objext.ifo: {failure.Message}");
            exits = DungeonExits.Build(null, static _ => null, null, null, null);
        }
        return exits;

        static NavMeshRegion? ReadRegion(ushort region) =>
            ClientFiles.ReadData(NavMeshRegion.FileName(region)) is { } bytes ? NavMeshRegion.Parse(bytes) : null;
    }
}
