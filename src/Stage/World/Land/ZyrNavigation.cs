using System.Collections.Concurrent;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Where one can stand and walk: the ground of the loaded regions, the objects on it, and a dungeon. Main thread only, but for
/// what says otherwise; asking allocates nothing.
/// </summary>
public static partial class ZyrNavigation
{
    /// <summary>A walk ends this far before what blocks it.</summary>
    public const float StopShort = 0.2f;
    /// <summary>Least time between two versions of the ground.</summary>
    public const float GroundBumpSeconds = 0.25f;

    const float ShortestWalk = 0.0001f;

    // Object ids → meshes; those that were asked for once are not read again.
    static readonly ConcurrentDictionary<uint, NavObjectMesh> AssetMeshes = [];
    static readonly ConcurrentDictionary<uint, bool> AssetsRead = [];
    static readonly NavWalk Walk = new();
    static readonly TerrainWalls Walls = new();

    static int groundVersion;
    static bool isGroundDirty;
    static double lastBump = double.NegativeInfinity;

    // Other game files number their objects anew.
    static ZyrNavigation() => ClientFiles.Reloaded += static () =>
    {
        AssetMeshes.Clear();
        AssetsRead.Clear();
    };

    public static NavWorld World { get; } = new(MeshOfAsset);

    /// <summary>Areas that open and close.</summary>
    public static NavEventZones EventZones
    {
        get;
        set
        {
            field = value;
            World.Zones = value;
        }
    } = new();

    /// <summary>Changes at most four times a second while ground comes and goes; what depends on the ground compares it.</summary>
    public static int GroundVersion
    {
        get
        {
            if (isGroundDirty && Clock.UnscaledTime - lastBump >= GroundBumpSeconds)
            {
                (isGroundDirty, lastBump) = (false, Clock.UnscaledTime);
                groundVersion++;
            }
            return groundVersion;
        }
    }

    public static void GroundChanged() => isGroundDirty = true;

    public static bool Locate(Vector3 position, out NavState state) => World.Locate(position.X, position.Y, position.Z, out state);

    /// <returns>Bits of <see cref="NavStep"/>.</returns>
    public static int Step(ref NavState state, Vector3 target, bool player) =>
        World.Step(ref state, target.X, target.Y, target.Z, player ? NavWorld.PlayerFlag : 0);

    /// <summary>How far a straight walk gets.</summary>
    /// <param name="surface">The object on which the walker stands.</param>
    public static Vector3 WalkStop(Vector3 from, Vector3 to, ZyrNavObject? surface = null)
    {
        if (!float.IsFinite(from.X + from.Z) || !float.IsFinite(to.X + to.Z))
            return from;
        var way = new Vector2(to.X - from.X, to.Z - from.Z);
        var length = way.Length();
        if (length <= ShortestWalk)
            return to;

        var height = float.IsFinite(from.Y) ? from.Y : 0;
        var nearest = TerrainY(from.X, from.Z, out var ground) ? MathF.Abs(ground - height) : float.PositiveInfinity;
        var middle = (from + to) / 2;
        int startObject = -1, startCell = -1;
        var isOnSurface = false;
        Walk.Clear();
        foreach (var floor in ZyrNavObject.Active)
        {
            if (floor.Nav is not { EdgeCount: > 0 } mesh || !floor.IsNear(middle, length / 2))
                continue;
            var (a, b) = (floor.ToLocal(new(from.X, height, from.Z)), floor.ToLocal(new(to.X, height, to.Z)));
            if (!Walk.Add(mesh, a.X, a.Z, b.X, b.Z) || isOnSurface)
                continue;
            var cell = mesh.FindCell(a.X, a.Z, a.Y, out var y);
            if (cell < 0)
                continue;
            isOnSurface = floor == surface;
            var difference = MathF.Abs(floor.ToWorld(a with { Y = y }).Y - height);
            if (isOnSurface || difference < nearest)
                (startObject, startCell, nearest) = (Walk.Count - 1, cell, difference);
        }
        (Walls.From, Walls.To) = (from, to);
        var result = Walk.Run(length, startObject, startCell, Walls);
        Walk.Clear();
        return result.Blocked ? from + (to - from) * (Math.Max(length * result.Fraction - StopShort, 0) / length) : to;
    }

    public static void AddRegion(ZyrTerrainGround ground)
    {
        if (ground is { Nav: { } nav, RegionId: >= 0 })
            World.SetRegion(ground.RegionId, nav, ground.Terrain, ground.X0, ground.Z0);
    }

    public static void RemoveRegion(ZyrTerrainGround ground)
    {
        if (ground.RegionId >= 0)
            World.RemoveRegion(ground.RegionId);
    }

    /// <summary>The mesh of an object of the object list, once it was read. Any thread.</summary>
    public static NavObjectMesh? MeshOfAsset(uint objectId) => AssetMeshes.GetValueOrDefault(objectId);

    /// <summary>Reads an object's mesh, unless somebody has begun to. Any thread.</summary>
    public static void PrepareObject(uint objectId, string path, GameFileSystem files)
    {
        if (!AssetMeshes.ContainsKey(objectId) && AssetsRead.TryAdd(objectId, true) && MapObjectNav.Read(files, path) is { } mesh)
            AssetMeshes.TryAdd(objectId, mesh);
    }

    /// <summary>Takes an object's mesh from its built model, unless it is known.</summary>
    public static void RegisterObject(int objectId, SceneObject? template)
    {
        if (objectId >= 0 && !AssetMeshes.ContainsKey((uint)objectId) && template?.GetBelow<ZyrNavObject>(inactiveToo: true)?.Nav is { } mesh)
            AssetMeshes.TryAdd((uint)objectId, mesh);
    }

    public static void LoadEventZones(IEnumerable<string>? lines) => EventZones = NavEventZones.ParseLines(lines);

    public static void LoadObjectStrings(byte[]? bytes) => World.ObjectStrings = NavObjectStrings.Parse(bytes);

    /// <summary>The walls in the ground of all loaded regions, for the walk that is asked about.</summary>
    sealed class TerrainWalls : INavTerrainWalls
    {
        public Vector3 From { get; set; }
        public Vector3 To { get; set; }

        public float FirstWall(float from)
        {
            if (!(from >= 0 && from < 1))
                return 1;
            var start = Vector3.Lerp(From, To, from);
            var first = 1f;
            foreach (var ground in ZyrTerrainGround.Active)
            {
                if (ground.Nav is not { } nav || !Meets(start.X, To.X, ground.X0) || !Meets(start.Z, To.Z, ground.Z0))
                    continue;
                first = Math.Min(first, nav.FirstBlockedFraction(start.X - ground.X0, start.Z - ground.Z0, To.X - ground.X0, To.Z - ground.Z0));
            }
            return first < 1 ? from + (1 - from) * first : 1;
        }

        static bool Meets(float a, float b, float corner) => Math.Max(a, b) >= corner && Math.Min(a, b) <= corner + MapConstants.RegionSize;
    }
}
