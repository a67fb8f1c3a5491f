/*
 * Brings regions of the map into the scene and takes them out again. Prepare reads a region's
 * files and lays everything out in a RegionData without making scene objects, so it can run on a
 * worker. Build then turns that data into objects on the main thread, one step at a time: Begin
 * enters the region in loaded and loadedOrder, then come its patches, its water and its objects.
 * Unload may come between two steps; it takes the region out of loaded, which is how a waiting
 * Build learns that it has to stop.
 */
using System.Collections;
using System.Diagnostics;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Regions come and go.</summary>
partial class ZyrRegionBuilder
{
    /// <summary>Reads a region and lays it out on a worker; null when it has no terrain.</summary>
    public Task<RegionData?> PrepareAsync(int regionId)
    {
        // Both lines belong on the caller's side: KnownTemplates copies the keys of a plain
        // dictionary that the main thread goes on changing, so the worker gets a set of its own.
        ZyrTextureCache.Init();
        var (files, known) = (ClientFiles.Files, KnownTemplates());
        return ZyrLoads.Run("region prepare", () => Prepare(regionId, files, true, known));
    }

    /// <summary>The same on the calling thread, whichever it is.</summary>
    /// <param name="known">Models that needn't be read ahead; null reads none.</param>
    public RegionData? Prepare(int regionId, GameFileSystem files, bool withObjects, IReadOnlySet<string>? known)
    {
        var stem = RegionData.StemOf(regionId);
        if (!ThreadReadBuffer.TryParse(files, "Map", stem + ".m", MapFormats.ParseTerrain, out var terrain))
        {
            // TryAdd succeeds for one caller only, so a region without land is logged once per
            // builder, even when several workers ask for it.
            if (missing.TryAdd(regionId, true))
                Log.Warning($"There is no land in region {regionId}");
            return null;
        }
        var data = new RegionData(regionId, terrain);
        ReadShading(data, files);
        ReadNav(data, files);
        LayOutTerrain(data);
        data.WaterKinds = WaterSurface.BlockKinds(terrain.Heights, terrain.WaterType, terrain.WaterHeight, terrain.WaveType);
        MeasureBlocks(data);
        // Grass is made only when at least one texture of the terrain has plants.
        if (terrain.TextureIds.Any(id => GrassOf(id) is { Length: > 0 }))
            data.Grass = new(terrain, GrassOf);
        // These are the pictures that TerrainMaterial will ask for during Build; decoding them
        // here keeps that work out of the frame.
        ZyrTextureCache.DecodeAhead(data.Patches.Select(patch => TileFile(patch.TexId)), "Map", files);
        if (withObjects)
            ReadObjects(data, files, known);
        return data;
    }

    /// <summary>
    /// Builds a region in steps; advance it once a frame until it ends. Each step does something before it looks at the
    /// budget. It ends early when the region is unloaded meanwhile.
    /// </summary>
    public IEnumerator Build(RegionData? data, float budgetMs, BuildCount? count = null)
    {
        // One step for each patch and each listed object, and one for the water: 12 patches and
        // 300 objects make 313. Without data the total is 0.
        if (count != null)
            (count.Done, count.Total) = (0, data == null ? 0 : data.Patches.Count + (data.Objects?.Count ?? 0) + 1);
        if (data == null)
            yield break;
        // Begin adds the id to a dictionary that refuses duplicates, so data prepared for a region
        // already there is dropped and only its arrays are returned.
        if (loaded.ContainsKey(data.RegionId))
        {
            data.GiveBackArrays();
            yield break;
        }

        var started = Stopwatch.GetTimestamp();
        var region = Begin(data);
        foreach (var patch in data.Patches)
        {
            AddPatch(region, patch);
            Count();
            if (!IsOver())
                continue;
            yield return null;
            if (!IsThere())
            {
                data.GiveBackArrays();
                yield break;
            }
            // The clock starts anew after each wait; otherwise the time between two frames would
            // count against the budget.
            started = Stopwatch.GetTimestamp();
        }
        // AddPatch reads these arrays and the last patch is made, so they needn't stay rented
        // while the objects are built.
        data.GiveBackArrays();
        AddWater(region);
        region.HasGround = true;
        Count();

        Objects.AddSource(data.RegionId, data.Objects, near: true);
        // The list may change while the steps wait.
        foreach (var key in Objects.KeysOf(data.RegionId)?.ToArray() ?? [])
        {
            Objects.MakeIfWanted(key);
            Count();
            if (!IsOver())
                continue;
            yield return null;
            if (!IsThere())
                yield break;
            started = Stopwatch.GetTimestamp();
        }
        // Total was counted from data.Objects, but the steps went through KeysOf, which can give
        // another number. Count caps Done, and this closes any gap.
        if (count != null)
            count.Done = count.Total;

        bool IsOver() => Stopwatch.GetElapsedTime(started).TotalMilliseconds > budgetMs;
        // Compares the region itself and not just its id: one that was unloaded and loaded again
        // during a wait is another LoadedRegion, and these steps mustn't add to it.
        bool IsThere() => loaded.GetValueOrDefault(data.RegionId) == region;
        void Count()
        {
            if (count != null)
                count.Done = Math.Min(count.Total, count.Done + 1);
        }
    }

    /// <summary>Prepares and builds a region at once; null when it has no terrain.</summary>
    public SceneObject? BuildRegion(int regionId, bool withObjects = true)
    {
        if (!loaded.ContainsKey(regionId))
        {
            ZyrTextureCache.Init();
            // No elapsed time exceeds an infinite budget, so Build never waits and runs through in
            // one go. Without terrain it gets null, ends at once, and the lookup below finds
            // nothing.
            for (var steps = Build(Prepare(regionId, ClientFiles.Files, withObjects, null), float.PositiveInfinity); steps.MoveNext();)
            {
            }
        }
        return loaded.GetValueOrDefault(regionId)?.Root;
    }

    /// <summary>
    /// Also ends a region that is still being built. An id that isn't loaded changes nothing.
    /// </summary>
    public void Unload(int regionId)
    {
        if (!loaded.Remove(regionId, out var region))
            return;
        loadedOrder.Remove(regionId);
        LoadedChanges++;
        Objects.ReleaseSource(regionId, near: true);
        region.Root.Destroy();
        foreach (var owned in region.Owned)
            owned.Destroy();
        // Materials made without shading have 0 in their key and are shared by all regions without
        // shading, so they stay until Dispose.
        if (region.Shading is not { } shading)
            return;
        // Removing entries during the loop is allowed for a Dictionary; adding some would end it
        // with an exception. The shading goes last, after the materials that use it.
        foreach (var (key, material) in terrainMaterials)
            if (key.Shading == shading.Id)
            {
                terrainMaterials.Remove(key);
                material.Destroy();
            }
        shading.Destroy();
    }

    /// <summary>What stands in a region; null when nobody has listed it. Any thread.</summary>
    public static List<MapObject>? ReadObjects(int regionId, GameFileSystem files) =>
        ThreadReadBuffer.TryParse(files, "Map", RegionData.StemOf(regionId) + ".o2", MapFormats.ParseObjects2Listed, out var objects) ? objects : null;

    /// <summary>
    /// Fills in two things from one file: the callback stores the cell shades itself and returns
    /// the decoded picture, which takes up the rest from start to length. When only the picture
    /// fails, the shades are already set. A failure becomes a warning and the region goes on
    /// without the picture.
    /// </summary>
    static void ReadShading(RegionData data, GameFileSystem files)
    {
        try
        {
            if (!ThreadReadBuffer.TryParse(files, "Map", data.Stem + ".t", (bytes, length) =>
            {
                data.Terrain.CellShade = MapFormats.ParseTerrainCellShade(bytes, length);
                var start = MapFormats.TerrainShadowDdsOffset(bytes, length);
                return ZyrTextureCache.DecodeShading(bytes, start, length - start);
            }, out var shading))
                return;
            data.Shading = shading;
        }
        catch (Exception failure)
        {
            data.Warnings.Add($"Terrain shading {data.Stem}.t: {failure.Message}");
        }
    }

    /// <summary>
    /// Takes a block's lowest and highest ground from the terrain's own table, or from its vertices
    /// when BlockHeightRange has no answer. The loops include the far edge, so neighbouring blocks
    /// both count the vertices they share. A height that isn't finite counts as 0, since a single
    /// NaN would pass through Min and Max into the result.
    /// </summary>
    static void MeasureBlocks(RegionData data)
    {
        var terrain = data.Terrain;
        for (var block = 0; block < data.BlockMinY.Length; block++)
        {
            if (!MapObjectView.BlockHeightRange(terrain.BlockHeightMin, terrain.BlockHeightMax, null, null, block, out var low, out var high))
            {
                (low, high) = (float.PositiveInfinity, float.NegativeInfinity);
                var (x0, z0) = (block % BlocksPerSide * FarTerrain.CellsPerBlock, block / BlocksPerSide * FarTerrain.CellsPerBlock);
                for (var z = z0; z <= z0 + FarTerrain.CellsPerBlock; z++)
                    for (var x = x0; x <= x0 + FarTerrain.CellsPerBlock; x++)
                    {
                        var height = float.IsFinite(terrain.Height(x, z)) ? terrain.Height(x, z) : 0;
                        (low, high) = (Math.Min(low, height), Math.Max(high, height));
                    }
            }
            (data.BlockMinY[block], data.BlockMaxY[block]) = (low, high);
        }
    }

    /// <summary>
    /// Nav is stored before the collision of its objects is prepared, so a failure there costs the
    /// remaining objects but not the navmesh.
    /// </summary>
    void ReadNav(RegionData data, GameFileSystem files)
    {
        try
        {
            if (!ThreadReadBuffer.TryParse(files, "Data", NavMeshRegion.FileName(data.RegionId), NavMeshRegion.Parse, out var nav))
                return;
            data.Nav = nav;
            if (TerrainColliders)
                foreach (var placed in nav.Objects)
                    if (ObjectPath((int)placed.AssetId, out var path))
                        ZyrNavigation.PrepareObject(placed.AssetId, path, files);
        }
        catch (Exception failure)
        {
            data.Warnings.Add($"[ZyrMobile] navmesh of region {data.RegionId}: {failure.Message}");
        }
    }

    void ReadObjects(RegionData data, GameFileSystem files, IReadOnlySet<string>? known)
    {
        try
        {
            data.Objects = ReadObjects(data.RegionId, files);
        }
        catch (Exception failure)
        {
            data.Warnings.Add($"Objects of {data.Stem}.o2: {failure.Message}");
        }
        if (known == null || data.Objects == null)
            return;
        // Ignores case as the templates do: forty copies of one model, however spelled, are read
        // ahead once.
        var read = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var placed in data.Objects)
            if (ObjectPath(placed.ObjectId, out var path) && !known.Contains(path) && read.Add(path))
                ZyrResources.Prefetch(path, files, clips: 1);
    }

    /// <summary>
    /// Main thread part that comes before any patch. Warnings gathered while preparing are logged
    /// here, and loaded and loadedOrder get the id together, because the lookups by index go from
    /// one to the other.
    /// </summary>
    LoadedRegion Begin(RegionData data)
    {
        foreach (var warning in data.Warnings)
            Log.Warning(warning);
        var id = data.RegionId;
        var root = new SceneObject($"region_{id} ({MapConstants.RegionX(id)},{MapConstants.RegionY(id)})", Parent);
        root.Transform.LocalPosition = RegionOffset(id);
        var region = new LoadedRegion(data, root);
        if (data.Shading != null)
            region.Shading = ZyrTextureCache.ShadingTexture(data.Shading, data.Stem + ".t");
        // Data lives as long as the region; the decoded picture isn't needed once the texture is
        // made.
        data.Shading = null;
        loaded.Add(id, region);
        loadedOrder.Add(id);
        LoadedChanges++;
        if (!TerrainColliders)
            return region;
        // Init is given the root's scene position, so the root must have been placed before.
        root.Add<ZyrTerrainGround>(ground => ground.Init(id, data.Terrain, data.Nav, root.Transform.Position));
        if (data.Ground != null)
            new SceneObject("ground", root) { Layer = SceneryLayer }.Add<MeshCollider>().Mesh = data.Ground;
        return region;
    }

    TileGrass[]? GrassOf(int textureId) => tiles.TryGetValue(textureId, out var tile) ? tile.Grass : null;
}
