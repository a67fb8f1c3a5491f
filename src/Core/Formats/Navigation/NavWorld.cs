namespace ZyrMobile.Formats;

/// <summary>
/// Everything one can walk on: the ground of the loaded regions, the objects that stand on it and at
/// most one dungeon. It finds the floor under a point, its height, and how far a walk gets.
/// </summary>
/// <remarks>
/// Its owner places the regions; each covers a square of 1920 units. A world belongs to one thread.
/// </remarks>
/// <param name="meshOf">Finds the mesh of an object of the object list. It is asked on first use.</param>
public sealed partial class NavWorld(Func<uint, NavObjectMesh?> meshOf)
{
    readonly Func<uint, NavObjectMesh?> meshOf = meshOf ?? throw new ArgumentNullException(nameof(meshOf));
    readonly Dictionary<int, Region> regions = [];
    // In the order they came: the first that covers a point owns it.
    readonly List<Region> regionList = [];
    // An object's handle is its place here; freed places are taken again.
    readonly List<Placed?> placed = [];
    readonly Dictionary<long, int> handles = [];
    readonly Stack<int> freeHandles = [];
    readonly InstanceGate instanceGate = new();
    NavDungeon? dungeon;

    /// <summary>Rules of areas that open and close.</summary>
    public INavZoneGate? Zones { get; set; }
    /// <summary>Names of single objects, for zones that are called after them.</summary>
    public NavObjectStrings? ObjectStrings { get; set; }
    /// <summary>Changes with everything that may make a state or a height stale.</summary>
    public int Version { get; private set; }
    public int RegionCount => regions.Count;

    public NavDungeon? Dungeon
    {
        get => dungeon;
        set
        {
            if (dungeon == value)
                return;
            dungeon = value;
            Version++;
        }
    }

    public bool HasRegion(int regionId) => regions.ContainsKey(regionId);

    /// <summary>Adds or replaces a region.</summary>
    /// <param name="terrain">Gives the heights; without it the ground is flat at 0.</param>
    /// <param name="x0">Where its own coordinates begin in the world.</param>
    public void SetRegion(int regionId, NavMeshRegion nvm, MapTerrain? terrain, float x0, float z0)
    {
        ArgumentNullException.ThrowIfNull(nvm);
        RemoveRegion(regionId);
        var region = new Region(regionId, nvm, terrain, x0, z0, new int[nvm.Objects.Count]);
        for (var i = 0; i < region.Handles.Length; i++)
        {
            var handle = region.Handles[i] = HandleOf(nvm.Objects[i], x0, z0);
            placed[handle]!.Uses++;
            placed[handle]!.Links[regionId] = nvm.Objects[i].Links;
        }
        regions.Add(regionId, region);
        regionList.Add(region);
        Version++;
    }

    public void RemoveRegion(int regionId)
    {
        if (!regions.Remove(regionId, out var region))
            return;
        regionList.Remove(region);
        foreach (var handle in region.Handles)
        {
            if (placed[handle] is not { } each)
                continue;
            each.Links.Remove(regionId);
            if (--each.Uses > 0)
                continue;
            handles.Remove(each.Key);
            placed[handle] = null;
            freeHandles.Push(handle);
        }
        Version++;
    }

    public void Clear()
    {
        regions.Clear();
        regionList.Clear();
        placed.Clear();
        handles.Clear();
        freeHandles.Clear();
        dungeon = null;
        Version++;
    }

    /// <summary>The object list's key of a placed object, 0 for a handle that isn't in use.</summary>
    public uint AssetOf(int handle) => PlacedAt(handle)?.AssetId ?? 0;

    public NavObjectMesh? MeshOf(int handle) => PlacedAt(handle) is { } each ? each.Mesh ??= meshOf(each.AssetId) : null;

    public bool TryTerrainHeight(float x, float z, out float y)
    {
        y = 0;
        if (RegionAt(x, z) is not { } region || region.HeightAt(x, z) is var height && !float.IsFinite(height))
            return false;
        y = height;
        return true;
    }

    /// <summary>The floor nearest to a point's height under or over it; a dungeon's come first.</summary>
    public bool Locate(float x, float y, float z, out NavState state)
    {
        state = NavState.None;
        if (!float.IsFinite(x) || !float.IsFinite(y) || !float.IsFinite(z))
            return false;
        return dungeon != null && dungeon.Locate(x, y, z, out state)
            || RegionAt(x, z) is { } region && Locate(region, x, y, z, out state);
    }

    /// <summary>The same for coordinates of a region, which may lie up to one region beside it.</summary>
    public bool LocateInRegion(int region, float lx, float y, float lz, out NavState state)
    {
        state = NavState.None;
        if (!float.IsFinite(lx) || !float.IsFinite(y) || !float.IsFinite(lz))
            return false;
        if ((region & MapConstants.DungeonBit) == 0)
        {
            var column = MapConstants.RegionX(region) + Beside(ref lx);
            var row = MapConstants.RegionY(region) + Beside(ref lz);
            region = MapConstants.RegionId(column & 0xFF, row & 0xFF);
        }
        return regions.TryGetValue(region, out var found) && Locate(found, lx + found.X0, y, lz + found.Z0, out state);

        static int Beside(ref float v)
        {
            var step = v < 0 ? -1 : v >= MapConstants.RegionSize ? 1 : 0;
            v -= step * MapConstants.RegionSize;
            return step;
        }
    }

    /// <summary>The height of the floor that a state is on, at its x and z.</summary>
    public float HeightOf(NavState s)
    {
        if (dungeon != null && s.Region == dungeon.RegionId)
            return dungeon.HeightOf(s);
        if (!regions.TryGetValue(s.Region, out var region))
            return s.Y;
        if (s.Object < 0)
            return region.HeightAt(s.X, s.Z);
        if (MeshOf(s.Object) is not { } mesh || (uint)s.Cell >= (uint)mesh.CellCount)
            return s.Y;
        var frame = placed[s.Object]!.Frame;
        frame.ToLocal(s.X, s.Z, out var lx, out var lz);
        return mesh.PlaneY(s.Cell, lx, lz) + frame.Y;
    }

    // Objects are found once, even when several regions list them; the first region places them.
    int HandleOf(in NavObjectInstance instance, float x0, float z0)
    {
        var key = (instance.AssetId & 0xFFFF) | (long)instance.Uid << 16 | (long)instance.Region << 32;
        if (handles.TryGetValue(key, out var handle))
            return handle;
        var added = new Placed(key, instance.AssetId, (uint)(instance.Uid | instance.Region << 16),
            NavFrame.Of(instance.X + x0, instance.Y, instance.Z + z0, instance.Yaw));
        if (freeHandles.TryPop(out handle))
            placed[handle] = added;
        else
        {
            handle = placed.Count;
            placed.Add(added);
        }
        return handles[key] = handle;
    }

    Placed? PlacedAt(int handle) => (uint)handle < (uint)placed.Count ? placed[handle] : null;

    Region? RegionAt(float x, float z)
    {
        foreach (var region in regionList)
            if (region.Covers(x, z))
                return region;
        return null;
    }

    bool Locate(Region region, float x, float y, float z, out NavState state)
    {
        state = NavState.None;
        var cell = region.Nvm.CellAt(x - region.X0, z - region.Z0);
        if (cell < 0)
            return false;

        // The floor nearest in height wins; the ground where an object's is no nearer.
        var ground = region.HeightAt(x, z);
        var best = float.IsFinite(ground) ? ground - y : float.PositiveInfinity;
        int onObject = -1, onCell = cell;
        var reference = y;
        foreach (var index in region.ObjectsOf(cell))
        {
            if (index >= region.Handles.Length || MeshOf(region.Handles[index]) is not { } mesh)
                continue;
            var frame = placed[region.Handles[index]]!.Frame;
            frame.ToLocal(x, z, out var lx, out var lz);
            var found = mesh.FindCell(lx, lz, reference - frame.Y, out var height);
            if (found < 0)
                continue;
            reference = height + frame.Y;
            if (MathF.Abs(reference - y) < MathF.Abs(best))
                (onObject, onCell, best) = (region.Handles[index], found, reference - y);
        }
        if (onObject < 0 && (region.Nvm.IsTileBlocked(x - region.X0, z - region.Z0) || !float.IsFinite(best)))
            return false;
        state = new(region.Id, onCell, onObject, x, y + best, z);
        return true;
    }

    sealed record Region(int Id, NavMeshRegion Nvm, MapTerrain? Terrain, float X0, float Z0, int[] Handles)
    {
        public bool Covers(float x, float z) =>
            x >= X0 && x < X0 + MapConstants.RegionSize && z >= Z0 && z < Z0 + MapConstants.RegionSize;

        public float HeightAt(float x, float z) => Terrain?.HeightAt(x - X0, z - Z0) ?? 0;

        public ReadOnlySpan<ushort> ObjectsOf(int cell) =>
            Nvm.CellObjects.AsSpan(Nvm.CellObjectStart[cell]..Nvm.CellObjectStart[cell + 1]);

        public bool Holds(int cell, float x, float z)
        {
            var rect = Nvm.CellRects.AsSpan(cell * 4, 4);
            return x - X0 >= rect[0] && x - X0 < rect[2] && z - Z0 >= rect[1] && z - Z0 < rect[3];
        }

        /// <summary>Whether a point lies in a cell or no farther beside it.</summary>
        public bool Touches(int cell, float x, float z, float slack)
        {
            var rect = Nvm.CellRects.AsSpan(cell * 4, 4);
            return x - X0 >= rect[0] - slack && x - X0 <= rect[2] + slack && z - Z0 >= rect[1] - slack && z - Z0 <= rect[3] + slack;
        }

        /// <summary>Brings a point into a cell, or onto its border.</summary>
        public void Keep(int cell, ref float x, ref float z)
        {
            var rect = Nvm.CellRects.AsSpan(cell * 4, 4);
            x = MathF.Max(rect[0], MathF.Min(rect[2], x - X0)) + X0;
            z = MathF.Max(rect[1], MathF.Min(rect[3], z - Z0)) + Z0;
        }

        /// <summary>Where a way out of a cell meets the cell's border; its start when that lies outside.</summary>
        public void Border(int cell, float fromX, float fromZ, float dx, float dz, out float x, out float z)
        {
            var rect = Nvm.CellRects.AsSpan(cell * 4, 4);
            var t = MathF.Min(Share(fromX - X0, dx, rect[0], rect[2]), Share(fromZ - Z0, dz, rect[1], rect[3]));
            (x, z) = (fromX + t * dx, fromZ + t * dz);

            static float Share(float from, float delta, float low, float high) =>
                !(from >= low && from <= high) ? 0 : delta == 0 ? 1 : Math.Clamp(((delta > 0 ? high : low) - from) / delta, 0, 1);
        }

        /// <summary>The middle of a cell in the world.</summary>
        public void Centre(int cell, out float x, out float z)
        {
            var rect = Nvm.CellRects.AsSpan(cell * 4, 4);
            x = X0 + (rect[0] + rect[2]) / 2;
            z = Z0 + (rect[1] + rect[3]) / 2;
        }
    }

    sealed class Placed(long key, uint assetId, uint instanceKey, NavFrame frame)
    {
        public long Key => key;
        public uint AssetId => assetId;
        /// <summary>Names the one object among all of its kind.</summary>
        public uint InstanceKey => instanceKey;
        public NavFrame Frame { get; } = frame;
        public NavObjectMesh? Mesh { get; set; }
        /// <summary>Loaded regions that list it.</summary>
        public int Uses { get; set; }
        /// <summary>By region, since each numbers its objects anew.</summary>
        public Dictionary<int, NavObjectLink[]?> Links { get; } = [];
    }

    // A zone called "event" is named by the object itself.
    sealed class InstanceGate : INavZoneGate
    {
        public INavZoneGate? Zones { get; set; }
        public NavObjectStrings? Names { get; set; }
        public uint Key { get; set; }

        public bool Blocks(string zoneKey, bool entering)
        {
            if (zoneKey is "event" or "EVENT")
                return Names != null && Names.TryGetName(Key, out var name) && Zones!.Blocks(name, entering);
            return Zones!.Blocks(zoneKey, entering);
        }
    }
}
