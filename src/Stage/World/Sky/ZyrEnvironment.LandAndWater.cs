/*
 * Looks after the far land, the map objects and the plants around the player, and answers where
 * the nearest visible water lies. UpdateFarView makes a far ring for the current region builder,
 * makes a new one when the builder changes, and runs each part under Guard, so that a failing part
 * doesn't stop the others. FindWaterPlane hands the blocks of the loaded regions, then those of
 * the far ring, to one WaterSearch. DisposeFarView frees the parts and takes back the hook set on
 * the builder's objects.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>What is seen of the land around the player, and where its water lies.</summary>
partial class ZyrEnvironment : IWaterPlaneSource
{
    /// <summary>
    /// The builder that FarRing was made for; UpdateFarView compares it with the current one.
    /// </summary>
    ZyrRegionBuilder? farRegions;
    /// <summary>
    /// Null once it has failed; it isn't made again.
    /// </summary>
    ZyrGrass? grass = new();

    /// <summary>The land beyond the loaded regions; only in the world, not in the lobby.</summary>
    public ZyrFarTerrain? FarRing { get; private set; }

    /// <inheritdoc/>
    public bool FindWaterPlane(ReadOnlySpan<Plane> frustum, out float height, out bool isPlayerOverWater)
    {
        (height, isPlayerOverWater) = (0, false);
        if (Dungeon != null || Regions == null || !Focus.Lives() || frustum.Length < Frustum.Planes)
            return false;
        var search = new WaterSearch(Regions, Focus.Transform.Position);
        for (var i = 0; i < Regions.LoadedCount; i++)
            if (Regions.LoadedWater(i, out var region, out var kinds, out var heights))
                search.Look(Regions, region, kinds, heights, frustum);
        // Loaded regions have been searched already and are left out here.
        for (var i = 0; FarRing != null && i < FarRing.ShownCount; i++)
            if (FarRing.ShownRegion(i, out var region, out var source) && !Regions.IsLoaded(region))
                search.Look(Regions, region, source!.WaterKinds, source.WaterHeight, frustum);
        (height, isPlayerOverWater) = (search.Height, search.IsPlayerOverWater);
        // The player may be over water even when this is false, as that doesn't depend on what the
        // frustum shows.
        return search.Found;
    }

    void UpdateFarView(bool isSkyOn)
    {
        var regions = Regions is { TerrainColliders: true } ? Regions : null;
        // A ring that failed stays away until the builder changes, because farRegions still equals
        // regions.
        if (farRegions != regions)
        {
            FarRing?.Dispose();
            farRegions = regions;
            FarRing = regions == null ? null : new(regions, Owner, ViewDistance);
        }
        if (regions != null)
        {
            regions.Objects.FarHeights ??= FarHeights;
            regions.Objects.FarHeightsKnown = FarRing?.Reads ?? 0;
            // The result isn't used, so this part is tried again at the next update. The lambdas
            // are static and get the environment as an argument: they capture nothing and need no
            // new object in each frame.
            Guard("map objects", static each => each.farRegions!.Objects.Tick(each.Camera, each.ViewDistance, each.Dungeon == null));
        }
        if (FarRing != null && Camera.Lives() && !Guard("far terrain", isSkyOn ? static each => each.TickFar(false) : static each => each.TickFar(true)))
        {
            FarRing.Dispose();
            FarRing = null;
        }
        if (grass != null && !Guard("plants", static each => each.grass!.Tick(each.farRegions, each.Dungeon == null ? each.Camera : null, each.Focus)))
        {
            grass.Dispose();
            grass = null;
        }
    }

    /// <summary>
    /// Without a living focus the camera's place stands in for the player's.
    /// </summary>
    void TickFar(bool hidden)
    {
        var eye = Camera!.Transform.Position;
        FarRing!.Tick(eye, Focus.Lives() ? Focus.Transform.Position : eye, hidden);
    }

    bool FarHeights(int regionId, int block, out float low, out float high)
    {
        (low, high) = (0, 0);
        return FarRing?.BlockHeights(regionId, block, out low, out high) == true;
    }

    /// <summary>Runs a part that the rest can do without; false when it failed.</summary>
    bool Guard(string what, Action<ZyrEnvironment> step)
    {
        try
        {
            step(this);
            return true;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] {what}", failure);
            return false;
        }
    }

    void DisposeFarView()
    {
        FarRing?.Dispose();
        grass?.Dispose();
        (FarRing, grass) = (null, null);
        // Only its own hook is removed; another environment may have set one on the same builder
        // since.
        if (farRegions?.Objects.FarHeights?.Target == this)
            farRegions.Objects.FarHeights = null;
        farRegions = null;
    }

    /// <summary>Looks for the nearest visible water block by block; of equals the first counts.</summary>
    struct WaterSearch
    {
        readonly int playerX, playerZ;
        /// <summary>
        /// Squared, in blocks; the largest value means that nothing was found.
        /// </summary>
        long nearest = long.MaxValue;

        public WaterSearch(ZyrRegionBuilder regions, Vector3 player)
        {
            var region = regions.ToRegion(player, out var local);
            MapObjectView.GlobalBlock(region, ZyrRegionBuilder.BlockOf(local), out playerX, out playerZ);
        }

        public float Height { get; private set; }
        public bool IsPlayerOverWater { get; private set; }
        public readonly bool Found => nearest < long.MaxValue;

        public void Look(ZyrRegionBuilder regions, int region, byte[]? kinds, float[]? heights, ReadOnlySpan<Plane> frustum)
        {
            // Either array may be missing or shorter than the other; only blocks that have both a
            // kind and a height are looked at.
            for (var block = 0; kinds != null && heights != null && block < Math.Min(kinds.Length, heights.Length); block++)
            {
                if (kinds[block] == WaterSurface.KindNone || !float.IsFinite(heights[block]))
                    continue;
                MapObjectView.GlobalBlock(region, block, out var x, out var z);
                // Tested before distance and frustum, so it holds even when the player looks away
                // from the water.
                IsPlayerOverWater |= (x, z) == (playerX, playerZ);
                var distance = MapObjectView.SquaredBlockDistance(x, z, playerX, playerZ);
                // Also spares the frustum test for blocks that couldn't win.
                if (distance >= nearest)
                    continue;
                var corner = regions.BlockOffset(region, block);
                // Water is flat, so its box gets a height of one unit: water at 30 is tested from
                // 29.5 to 30.5.
                if (Frustum.Meets(frustum, Frustum.Block(corner, heights[block] - 0.5f, heights[block] + 0.5f)))
                    (nearest, Height) = (distance, heights[block]);
            }
        }
    }
}
