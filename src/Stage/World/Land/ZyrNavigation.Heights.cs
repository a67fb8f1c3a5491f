namespace ZyrMobile.Stage.World;

/// <summary>The height of the ground and of the floors of objects.</summary>
partial class ZyrNavigation
{
    /// <summary>The farthest that floors are looked for above and below.</summary>
    public const float FloorReach = 1000;
    /// <summary>Half the width of the column in which floors are looked for.</summary>
    public const float ColumnHalfWidth = 0.05f;
    /// <summary>How high a floor one steps onto, off the terrain and over it.</summary>
    public const float StepOnto = 21, StepOntoField = 8;
    /// <summary>A floor may lie this much below the terrain and still carry.</summary>
    public const float TerrainSlack = 0.01f;
    /// <summary>How near the terrain something must be to stand in its shade.</summary>
    public const float OnTerrainTolerance = 0.05f;

    const float SameHeight = 0.001f, MiddleShade = 0.6f;
    const uint GroundMask = ~(1u << ZyrEntity.PickLayer | 1u << ZyrNavObject.BlockerLayer);

    static readonly Collider[] GroundColliders = new Collider[32];

    /// <summary>The height of the terrain, or of ice on it.</summary>
    public static bool TerrainY(float x, float z, out float y)
    {
        foreach (var ground in ZyrTerrainGround.Active)
            if (ground.Covers(x, z, out var localX, out var localZ) && ground.Terrain!.HeightAt(localX, localZ) is var height && float.IsFinite(height))
            {
                y = height;
                return true;
            }
        y = 0;
        return false;
    }

    /// <summary>The light of the ground's cell, for what stands on the terrain.</summary>
    public static bool TerrainShade(Vector3 position, out float ambient)
    {
        ambient = MiddleShade;
        if (!float.IsFinite(position.X + position.Y + position.Z))
            return false;
        foreach (var ground in ZyrTerrainGround.Active)
            if (ground.Covers(position.X, position.Z, out var x, out var z))
                return MathF.Abs(position.Y - ground.Terrain!.HeightAt(x, z)) <= OnTerrainTolerance && ground.Terrain.CellShadeAt(x, z, out ambient);
        return false;
    }

    /// <summary>The floor or ground nearest to a height; that height where there is none.</summary>
    public static float GroundY(Vector3 position, float hint)
    {
        if (!float.IsFinite(position.X + position.Z))
            return hint;
        if (!float.IsFinite(hint))
            hint = float.IsFinite(position.Y) ? position.Y : 0;
        var (best, difference) = (hint, float.PositiveInfinity);
        if (World.Locate(position.X, hint, position.Z, out var state))
            best = state.Y;
        else if (!TerrainY(position.X, position.Z, out best))
        {
            best = hint;
            OfferFloors(position, hint, FloorReach, float.NegativeInfinity, ref best, ref difference);
            return best;
        }
        difference = MathF.Abs(best - hint);
        if (difference > SameHeight)
            OfferFloors(position, hint, Math.Min(difference, FloorReach), float.NegativeInfinity, ref best, ref difference);
        return best;
    }

    /// <summary>The height of somebody who walks, in every frame.</summary>
    /// <param name="surface">The object that carries him; kept from frame to frame.</param>
    public static bool TryWalkY(Vector3 position, float currentY, ref ZyrNavObject? surface, out float y)
    {
        y = currentY;
        if (!float.IsFinite(position.X + position.Z))
            return false;
        if (!float.IsFinite(currentY))
            y = currentY = float.IsFinite(position.Y) ? position.Y : 0;
        var isOnTerrain = TerrainY(position.X, position.Z, out var terrain);

        var (best, difference) = (currentY, float.PositiveInfinity);
        if (surface is { Runs: true } && surface.OfferFloor(position, currentY, float.NegativeInfinity, ref best, ref difference))
        {
            y = isOnTerrain ? Math.Max(terrain, best) : best;
            return true;
        }
        (best, difference) = (currentY, isOnTerrain ? StepOntoField : StepOnto);
        surface = OfferFloors(position, currentY, difference, isOnTerrain ? terrain - TerrainSlack : float.NegativeInfinity, ref best, ref difference);
        if (surface == null && isOnTerrain)
        {
            y = terrain;
            return true;
        }
        if (surface == null)
        {
            difference = float.PositiveInfinity;
            surface = OfferFloors(position, currentY, FloorReach, float.NegativeInfinity, ref best, ref difference);
        }
        y = best;
        return surface != null;
    }

    /// <summary>Looks for a floor nearer to a height than the best so far.</summary>
    /// <returns>The object whose floor was taken.</returns>
    public static ZyrNavObject? OfferFloors(Vector3 position, float reference, float reach, float minY, ref float best, ref float difference)
    {
        ZyrNavObject? taken = null;
        var column = new Bounds(position with { Y = reference }, new(ColumnHalfWidth, reach, ColumnHalfWidth));
        foreach (ref var collider in GroundColliders.AsSpan(0, Physics.Overlap(column, GroundMask, GroundColliders)))
        {
            if (collider.Owner.Get<ZyrNavObject>() is { } floor && floor.OfferFloor(position, reference, minY, ref best, ref difference))
                taken = floor;
            collider = null!;
        }
        return taken;
    }
}
