using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Which regions a plan between two of them needs, and the world made of them.</summary>
public static class NavPlanArea
{
    /// <summary>The box around both regions is taken whole up to this many, or up to the larger number with a wide margin.</summary>
    public const int MaxRegions = 64, MaxWideRegions = 128;
    public const int WideMargin = 2;
    /// <summary>The most regions of a corridor, which is taken instead.</summary>
    public const int MaxCorridor = 160;
    /// <summary>Half the corridor's width in regions, at the least.</summary>
    public const float CorridorWidth = 1.6f;
    public const int MaxMargin = 4;

    const int LastX = 255, LastZ = 127;

    public static float CorridorWidthOf(int margin) => Math.Max(0, Math.Min(MaxMargin, margin) - 1) + CorridorWidth;

    /// <summary>The regions to plan over, or none when start and goal lie too far apart.</summary>
    public static List<int>? Regions(int startRegion, int goalRegion, int margin)
    {
        if (((startRegion | goalRegion) & MapConstants.DungeonBit) != 0)
            return null;
        margin = Math.Clamp(margin, 0, MaxMargin);
        int sx = MapConstants.RegionX(startRegion), sz = MapConstants.RegionY(startRegion);
        int gx = MapConstants.RegionX(goalRegion), gz = MapConstants.RegionY(goalRegion);
        var (left, right) = (Math.Max(0, Math.Min(sx, gx) - margin), Math.Min(LastX, Math.Max(sx, gx) + margin));
        var (low, high) = (Math.Max(0, Math.Min(sz, gz) - margin), Math.Min(LastZ, Math.Max(sz, gz) + margin));
        var isWhole = (right - left + 1) * (high - low + 1) <= (margin < WideMargin ? MaxRegions : MaxWideRegions);

        var width = CorridorWidthOf(margin);
        var beside = isWhole ? 0 : (int)MathF.Ceiling(width);
        var regions = new List<int>();
        for (var z = Math.Max(0, low - beside); z <= Math.Min(LastZ, high + beside); z++)
            for (var x = Math.Max(0, left - beside); x <= Math.Min(LastX, right + beside); x++)
            {
                if (!isWhole && NavObjectMesh.DistanceSq(x, z, sx, sz, gx, gz) > width * width)
                    continue;
                if (!isWhole && regions.Count == MaxCorridor)
                    return null;
                regions.Add(MapConstants.RegionId(x, z));
            }
        return regions;
    }

    public static bool Fits(int startRegion, int goalRegion, int margin) => Regions(startRegion, goalRegion, margin) != null;

    /// <summary>A world in which the start region's own coordinates hold.</summary>
    /// <param name="ox">The start region's place on the map.</param>
    public static NavWorld? Build(
        GameFileSystem? fs, Func<uint, NavObjectMesh?> meshOf, int startRegion, int goalRegion, int margin, out int ox, out int oz) =>
        Build(fs == null ? null : region => ReadGround(fs, region), meshOf, startRegion, goalRegion, margin, out ox, out oz);

    /// <summary>The same from files that are kept between plans.</summary>
    public static NavWorld? Build(NavPlanFiles files, int startRegion, int goalRegion, int margin, out int ox, out int oz) =>
        Build(files.Region, files.MeshOf, startRegion, goalRegion, margin, out ox, out oz);

    static NavWorld? Build(
        Func<int, NavPlanFiles.Ground?>? groundOf, Func<uint, NavObjectMesh?> meshOf, int startRegion, int goalRegion, int margin, out int ox, out int oz)
    {
        (ox, oz) = (MapConstants.RegionX(startRegion), startRegion >> 8 & 0xFF);
        if (groundOf == null || Regions(startRegion, goalRegion, margin) is not { } regions)
            return null;
        var world = new NavWorld(meshOf);
        foreach (var region in regions)
            AddRegion(world, groundOf(region), region, ox, oz);
        return world;
    }

    /// <summary>Adds a region, counted from another one; nothing when it has no ground to walk on.</summary>
    internal static void AddRegion(NavWorld world, NavPlanFiles.Ground? ground, int region, int ox, int oz)
    {
        if (ground != null)
            world.SetRegion(region, ground.Nav, ground.Terrain,
                (MapConstants.RegionX(region) - ox) * MapConstants.RegionSize, (MapConstants.RegionY(region) - oz) * MapConstants.RegionSize);
    }

    internal static NavPlanFiles.Ground? ReadGround(GameFileSystem files, int region)
    {
        return Read("Data", NavMeshRegion.FileName(region), NavMeshRegion.Parse) is { } nvm
            ? new(nvm, Read("Map", $"{MapConstants.RegionY(region)}\\{MapConstants.RegionX(region)}.m", MapFormats.ParseTerrain)) : null;

        T? Read<T>(string archive, string path, Func<byte[], T> parse) where T : class
        {
            if (files.Read(archive, path) is not { } bytes)
                return null;
            try
            {
                return parse(bytes);
            }
            catch (FormatException e)
            {
                throw new FormatException($"{archive}\\{path}: {e.Message}", e);
            }
        }
    }
}
