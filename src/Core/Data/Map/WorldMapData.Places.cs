/*
 * Converts between places in a region, map units and pixels of a picture, and keeps a scrolled
 * picture within its view. MapUnits and Bounds both count from the same origin region, which is
 * why PixelOf can subtract one from the other. FieldOfPixel goes the way back for the field, while
 * dungeons have a pair of their own that shifts x and takes only the row of the region. The
 * methods hold no state, so a caller has to pass the bounds of the very map that it draws.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

// Places and pixels. A map unit is ten units of the world; pictures count their pixels from the top left.
public sealed partial class WorldMapData
{
    public const float ClientUnits = 10;
    public const int RegionUnits = 192, OriginRegionX = 135, OriginRegionY = 92;
    /// <summary>The world's picture: tiles, and the numbers in their names.</summary>
    public const int WorldColumns = 33, WorldRows = 11, WorldTile = 128, WorldWidth = 4224, WorldHeight = 1408,
        WorldFirstTileX = 46, WorldFirstTileY = 113, WorldTileStep = 4;
    public const int BigViewWidth = 640, BigViewHeight = 384, SmallViewWidth = 256, SmallViewHeight = 256;
    /// <summary>Where in the view the guide puts what it shows.</summary>
    public const int BigGuideX = 304, BigGuideY = 176, SmallGuideX = 104, SmallGuideY = 104;
    /// <summary>A mark is hit within this many pixels of its middle, less the slack.</summary>
    public const int MarkHalf = 8, MarkHitSlack = 2;

    /// <summary>
    /// 135 × 192 = 25920 and 92 × 192 = 17664 map units.
    /// </summary>
    const int OriginX = OriginRegionX * RegionUnits, OriginZ = OriginRegionY * RegionUnits;
    /// <summary>
    /// 128 / 4 = 32 pixels of the world's picture for a region.
    /// </summary>
    const int WorldPixelsPerRegion = WorldTile / WorldTileStep, DungeonTilePixels = 256;
    /// <summary>
    /// A row above 127 would set bit 15 of the region's number, which belongs to dungeons.
    /// </summary>
    const int LastColumn = 255, LastRow = 127;

    public static bool IsDungeonRegion(int region) => (region & MapConstants.DungeonBit) != 0;
    public static bool IsFortressMap(int id) => id is >= FirstFortressMap and < FirstDungeonMap;
    public static bool IsDungeonMap(int id) => id >= FirstDungeonMap;

    public static WorldMapMode ModeOf(int mapId) =>
        IsDungeonMap(mapId) ? WorldMapMode.Dungeon : mapId == WorldMapId ? WorldMapMode.World : WorldMapMode.Local;

    public static void MapUnits(int region, float x, float z, out float mapX, out float mapZ)
    {
        // The low byte of a region is its column, the next one its row. Region 0x5C87 is column
        // 135 and row 92, the origin, so x = 960 there gives 96 + 25920 − 25920 = 96.
        mapX = x / ClientUnits + (region & 0xFF) * RegionUnits - OriginX;
        mapZ = z / ClientUnits + ((region & 0xFFFF) >> 8) * RegionUnits - OriginZ;
    }

    /// <summary>
    /// Here the right and top edges are offsets within the last column and row, unlike those of a
    /// dungeon map.
    /// </summary>
    public static MapBounds BoundsOf(WorldMapInfo map) => Bounds(
        map.Left * RegionUnits + map.LtX, map.Right * RegionUnits + map.RbX, map.Bottom * RegionUnits + map.RbY, map.Top * RegionUnits + map.LtY, map.DrawX, map.DrawY);

    /// <summary>
    /// A dungeon map covers whole regions, so one is added to Right and Top to reach the far side
    /// of the last.
    /// </summary>
    public static MapBounds BoundsOf(DungeonMapInfo map) => Bounds(
        map.Left * RegionUnits, (map.Right + 1) * RegionUnits, map.Bottom * RegionUnits, (map.Top + 1) * RegionUnits, map.DrawX, map.DrawY);

    /// <summary>
    /// Map units of a pixel, such as 384 / 256 = 1.5. A picture without size or an extent of zero
    /// gives 1, and a negative extent its absolute value, so dividing by the scale is always
    /// possible.
    /// </summary>
    public static float SafeScale(int extent, int draw) =>
        draw >= 1 && (float)extent / draw is not 0 and var scale && float.IsFinite(scale) ? MathF.Abs(scale) : 1;

    /// <summary>
    /// Map z grows upwards and pixels downwards, so y is taken from the bottom of the picture. With
    /// MinZ 0, DrawY 256 and ScaleY 1.5, a mapZ of 96 lies at 256 − 64 = 192.
    /// </summary>
    public static void PixelOfMapUnits(in MapBounds bounds, float mapX, float mapZ, out float px, out float py) =>
        (px, py) = ((mapX - bounds.MinX) / bounds.ScaleX, bounds.DrawY - (mapZ - bounds.MinZ) / bounds.ScaleY);

    public static void PixelOf(in MapBounds bounds, int region, float x, float z, out float px, out float py)
    {
        MapUnits(region, x, z, out var mapX, out var mapZ);
        PixelOfMapUnits(bounds, mapX, mapZ, out px, out py);
    }

    /// <summary>False beside the world.</summary>
    public static bool FieldOfPixel(in MapBounds bounds, float px, float py, out int region, out float x, out float z)
    {
        float mapX = bounds.ScaleX * px + bounds.MinX, mapZ = bounds.ScaleY * (bounds.DrawY - py) + bounds.MinZ;
        // Floor and not a cast, since places left of the origin are negative. A mapX of −10 gives
        // column −1 and x = (−10 + 192) × 10 = 1820, and the column then becomes 134.
        int column = (int)MathF.Floor(mapX / RegionUnits), row = (int)MathF.Floor(mapZ / RegionUnits);
        (x, z) = ((mapX - column * RegionUnits) * ClientUnits, (mapZ - row * RegionUnits) * ClientUnits);
        (column, row) = (column + OriginRegionX, row + OriginRegionY);
        // Filled in even when the result is false, so the caller must look at the result before
        // using it.
        region = column | row << 8;
        return column is >= 0 and <= LastColumn && row is >= 0 and <= LastRow && !float.IsNaN(x) && !float.IsNaN(z);
    }

    /// <summary>
    /// The region's column plays no part. For a picture of four regions, 768 units on 1024 pixels,
    /// and TexNumX 4, the shift is 384 − 768 = −384 and the scale 0.75, so x = 0 lands at −512 +
    /// 1024 = 512, the middle.
    /// </summary>
    public static void DungeonPixelOf(DungeonMapInfo map, in MapBounds bounds, int region, float x, float z, out float px, out float py)
    {
        px = (x / ClientUnits + DungeonShift(map, bounds)) / bounds.ScaleX + map.DrawX;
        py = map.DrawY - (z / ClientUnits + DungeonRow(region) - bounds.MinZ) / bounds.ScaleY;
    }

    /// <summary>
    /// Undoes DungeonPixelOf. It needs the same map, bounds and region, and z comes out relative to
    /// that region's row.
    /// </summary>
    public static void DungeonPointOfPixel(DungeonMapInfo map, in MapBounds bounds, int region, float px, float py, out float x, out float z)
    {
        x = (bounds.ScaleX * (px - map.DrawX) - DungeonShift(map, bounds)) * ClientUnits;
        z = (bounds.ScaleY * (map.DrawY - py) + bounds.MinZ - DungeonRow(region)) * ClientUnits;
    }

    /// <summary>A dungeon's places stay as they are.</summary>
    public static void WorldXZ(int region, float x, float z, out float worldX, out float worldZ) => (worldX, worldZ) = IsDungeonRegion(region)
        ? (x, z) : (MapConstants.RegionX(region) * MapConstants.RegionSize + x, MapConstants.RegionY(region) * MapConstants.RegionSize + z);

    /// <summary>A place of the field as my region counts.</summary>
    public static void InMyFrame(int myRegion, int region, float x, float z, out float fx, out float fz) => (fx, fz) = IsDungeonRegion(myRegion | region)
        ? (x, z)
        : (x - (MapConstants.RegionX(myRegion) - MapConstants.RegionX(region)) * MapConstants.RegionSize,
            z - (MapConstants.RegionY(myRegion) - MapConstants.RegionY(region)) * MapConstants.RegionSize);

    /// <summary>
    /// A distance, not a place: dpy grows with z, so it points up where pixel rows count down.
    /// </summary>
    public static void MarkDelta(in MapBounds bounds, float dWorldX, float dWorldZ, out float dpx, out float dpy) =>
        (dpx, dpy) = ((dWorldX - 0.5f) / (bounds.ScaleX * ClientUnits), (dWorldZ - 0.5f) / (bounds.ScaleY * ClientUnits));

    /// <summary>The storey of the first dungeon, by height.</summary>
    public static int FloorOfHeight(float y) => y switch { < 70 => 0, < 210 => 1, < 350 => 2, _ => 3 };

    /// <summary>
    /// The storeys of dungeon 1 share a region, so there height decides as well: y = 100 is storey
    /// 1 and needs the map with Layer 2.
    /// </summary>
    public static bool MemberOnDungeonMap(DungeonMapInfo? map, int region, float y) =>
        map != null && IsDungeonRegion(region) && map.RegionId == (region & 0x7FFF) && (map.RegionId != 1 || map.Layer == FloorOfHeight(y) + 1);

    /// <summary>
    /// Columns count up and rows down in the names: column 1, row 1 is "50x109".
    /// </summary>
    public static string WorldTileName(int column, int row) =>
        $@"interface\worldmap\map\map_world_{WorldFirstTileX + WorldTileStep * column}x{WorldFirstTileY - WorldTileStep * row}.ddj";

    public static string DungeonTileName(DungeonMapInfo map, int i, int j) => $"{map.Path}{map.Left + i}x{map.Top - j}.ddj";
    public static float DungeonTileSize(DungeonMapInfo map) => map.Scale * DungeonTilePixels;

    /// <summary>Keeps a picture from being moved out of its view.</summary>
    public static void ClampScroll(ref int dx, ref int dy, int scrollX, int scrollY, int viewW, int viewH, int picW, int picH)
    {
        dx = Clamp(dx, scrollX, viewW, picW);
        dy = Clamp(dy, scrollY, viewH, picH);

        static int Clamp(int move, int scroll, int view, int picture)
        {
            // Half a pixel off, so that an edge exactly at the border counts as inside. With
            // scroll −10 a move of 30 is cut to 10. With scroll 0, a picture of 1000 and a view of
            // 640, a move of −500 is cut to −359.
            var edge = scroll - 0.5f;
            if (move >= 1 && edge + move > 0)
                return (int)-edge;
            return move < 0 && edge + picture + move < view ? (int)(view - (edge + picture)) : move;
        }
    }

    /// <summary>Where a picture lies with a pixel in the middle of the view.</summary>
    public static void CentreScroll(float px, float py, int viewW, int viewH, int picW, int picH, out int scrollX, out int scrollY)
    {
        (scrollX, scrollY) = ((int)(viewW / 2 - px), (int)(viewH / 2 - py));
        // From a scroll of 0 the move is the scroll itself. For px = 100 in a view of 640 it would
        // be 220, which would bare the left side, so it becomes 0.
        ClampScroll(ref scrollX, ref scrollY, 0, 0, viewW, viewH, picW, picH);
    }

    public static void GuideScroll(int px, int py, bool small, int viewW, int viewH, int picW, int picH, out int scrollX, out int scrollY)
    {
        (scrollX, scrollY) = ((small ? SmallGuideX : BigGuideX) - px, (small ? SmallGuideY : BigGuideY) - py);
        ClampScroll(ref scrollX, ref scrollY, 0, 0, viewW, viewH, picW, picH);
    }

    public static void LocalInfoPixel(WorldMapLocalInfo row, int worldLeft, int worldTop, out int px, out int py)
    {
        (px, py) = (row.X, row.Y);
        // Rows of the world map hold a pixel within their region; those of other maps already
        // count from the picture's corner.
        if (row.MapId == WorldMapId)
            WorldPixel(row.RegionX, row.RegionY, worldLeft, worldTop, ref px, ref py);
    }

    public static bool HitsMark(float x, float y, float cx, float cy)
    {
        return Hits(x, cx) && Hits(y, cy);

        // Around a middle of 100 this runs from 93.5 to 105.5, so whole pixels 94 to 105 hit.
        static bool Hits(float at, float middle) =>
            at >= (int)(middle - MarkHalf) - 0.5f + MarkHitSlack && at <= (int)(middle + MarkHalf) - 0.5f - MarkHitSlack;
    }

    /// <summary>Moves a pixel within a region to that of the world's picture.</summary>
    internal static void WorldPixel(int regionX, int regionY, int worldLeft, int worldTop, ref int px, ref int py)
    {
        // One region right of the left edge and two below the top add 32 and 64 pixels.
        px += (regionX - worldLeft) * WorldPixelsPerRegion;
        py += (worldTop - regionY) * WorldPixelsPerRegion;
    }

    /// <summary>
    /// The origin is taken off each edge but not off the extents, where it would cancel out.
    /// </summary>
    static MapBounds Bounds(int minX, int maxX, int minZ, int maxZ, int drawX, int drawY) =>
        new(minX - OriginX, maxX - OriginX, minZ - OriginZ, maxZ - OriginZ, drawX, drawY, SafeScale(maxX - minX, drawX), SafeScale(maxZ - minZ, drawY));

    static int DungeonShift(DungeonMapInfo map, in MapBounds bounds) => map.TexNumX / 2 * RegionUnits - (bounds.MaxX - bounds.MinX);
    /// <summary>
    /// Bit 15 stays in the row: region 0x8001 is row 128, so 128 × 192 − 17664 = 6912. The map's
    /// Bottom must count rows the same way, since MinZ is subtracted from this.
    /// </summary>
    static int DungeonRow(int region) => (region >> 8 & 0xFF) * RegionUnits - OriginZ;
}
