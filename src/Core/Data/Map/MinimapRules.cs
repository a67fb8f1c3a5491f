using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>Where a mark lies on the minimap, from its middle; y grows downwards.</summary>
/// <param name="Edge">It is farther away and sits on the rim.</param>
public readonly record struct MinimapPlace(float X, float Y, float Distance, bool Edge);

/// <summary>What the minimap shows, and where. Zoom is the size of a region on it.</summary>
public static partial class MinimapRules
{
    public const float CircleSize = 105, ObjectMargin = 8, EdgeRadius = 47;
    public const float RegionUnits = MapConstants.RegionSize;
    public static bool ObjectShown(float dx, float dz, float zoom) => Distance(dx, dz, zoom) < CircleSize / 2 - ObjectMargin;

    public static MinimapPlace Place(float dx, float dz, float zoom)
    {
        float x = dx / RegionUnits * zoom, z = dz / RegionUnits * zoom, distance = Distance(dx, dz, zoom);
        var pinned = distance >= EdgeRadius;
        var pull = pinned ? EdgeRadius / distance : 1;
        return new(x * pull, -z * pull, distance, pinned);
    }

    /// <summary>Radians that the sign for "farther over there" turns.</summary>
    public static float ArrowTurn(float dx, float dz) =>
        dx == 0 && dz == 0 ? 0 : -(float)(Math.Atan2(dz, dx) + Math.PI);

    public static float ArrowDegreesYUp(float dx, float dz) => ArrowTurn(dx, dz) * -57.29578f;

    /// <summary>Whether something can be shown on the map that I see.</summary>
    public static bool SameLayer(int region, int myRegion, bool sameFloor) =>
        WorldMapData.IsDungeonRegion(region) ? FloorDecides(region, myRegion) && sameFloor : !WorldMapData.IsDungeonRegion(myRegion);

    public static bool FloorDecides(int region, int myRegion) => WorldMapData.IsDungeonRegion(region) && (ushort)region == (ushort)myRegion;

    public static bool PartyMemberListed(uint memberId, uint myMemberId, uint memberWorld, uint myWorld) => memberId != myMemberId && memberWorld == myWorld;

    static float Distance(float dx, float dz, float zoom) => MathF.Sqrt(dx * dx + dz * dz) / RegionUnits * zoom;
}
