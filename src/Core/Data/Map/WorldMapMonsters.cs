using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>How the map shows monsters: the lines of their list, and the zones where they live.</summary>
public static class WorldMapMonsters
{
    public const uint PickedColor = 0x80E9C624, NearColor = 0x80D9D2C6, FarColor = 0x80B63143;
    public const int IconSize = 32, MaxTilesPerRow = 512;
    public const string OverlayFolder = @"interface\worldmap\monster\";

    /// <summary>So many levels above the player's, a monster is too strong for him.</summary>
    public const int FarAbove = 7;

    const int MaxPixels = 16_777_216, MaxCells = 256;
    // Zones are told apart by colour; these two are the ground between them.
    const uint NoZone = 0, ClearWhite = 0x00FFFFFF;
    const string Field = "field";

    public static uint SubRowColor(int monsterLevel, int myLevel) =>
        (monsterLevel - myLevel) switch { >= FarAbove => 0xFFFF0000, > 3 => 0xFFEF8282, >= 0 => 0xFFFFFFFF, _ => 0xFF80C0E5 };

    /// <summary>0 for monsters that aren't shown by level: those below mine, and those far above.</summary>
    public static uint LevelListColor(int monsterLevel, int myLevel) => (uint)(monsterLevel - myLevel) switch { < 4 => NearColor, < FarAbove => FarColor, _ => 0 };

    public static string SubRowText(string lv, int level, string name) => $"{lv}{level} {name}";

    public static string NameKey(WorldMapGuideMonster? m) => m == null ? "" : $"SN_{m.MobCode}";

    public static string? MainRowKey(WorldMapData? data, WorldMapGuideMonster? m) =>
        m == null ? null : data?.Files.GuideAreas.Find(area => area.CodeName == m.MobCode)?.StringName;

    /// <summary>−1 for an area without a map.</summary>
    public static int MapOfArea(WorldMapData? data, string? area) =>
        string.IsNullOrEmpty(area) ? -1 : area == Field ? WorldMapData.WorldMapId : data?.Files.GuideAreas.Find(each => each.Area == area)?.Link ?? -1;

    public static void IconPoint(WorldMapGuideMonster m, bool entireMap, int worldLeft, int worldTop, out int px, out int py) =>
        IconPoint(m.RegionX, m.RegionY, m.PosX, m.PosY, entireMap, worldLeft, worldTop, out px, out py);

    public static void IconPoint(int regionX, int regionY, int posX, int posY, bool entireMap, int worldLeft, int worldTop, out int px, out int py)
    {
        (px, py) = (posX, posY);
        if (entireMap)
            WorldMapData.WorldPixel(regionX, regionY, worldLeft, worldTop, ref px, ref py);
    }

    public static string OverlayPicture(string area, int x, int y) => $"{OverlayFolder}{area}_{x}x{y}.ddj";

    public static bool OverlayCell(WorldMapAreaInfo? area, int x, int y, out int column, out int row)
    {
        (column, row) = (0, 0);
        if (area is not { RegionsPerTileX: >= 1, RegionsPerTileY: >= 1 } || x < area.StartX || y > area.StartY)
            return false;
        (column, row) = ((x - area.StartX) / area.RegionsPerTileX, (area.StartY - y) / area.RegionsPerTileY);
        return column < MaxCells && row < MaxCells;
    }

    /// <summary>Colours the zones with the given codes, and leaves out those that another monster has taken.</summary>
    public static byte[]? Tint(RgbaImage? zones, IReadOnlyList<uint>? codes, uint argb, IReadOnlySet<uint>? claimed)
    {
        if (zones is not { HasPixels: true, Rgba: { } pixels } || (long)zones.Width * zones.Height > MaxPixels)
            return null;
        var tinted = new byte[zones.Width * zones.Height * 4];
        for (var i = 0; i < tinted.Length; i += 4)
        {
            var code = (uint)pixels[i + 3] << 24 | (uint)pixels[i] << 16 | (uint)pixels[i + 1] << 8 | pixels[i + 2];
            var shown = code is not (NoZone or ClearWhite) && codes?.Contains(code) == true && claimed?.Contains(code) != true;
            var color = shown ? argb : ClearWhite;
            (tinted[i], tinted[i + 1], tinted[i + 2], tinted[i + 3]) = ((byte)(color >> 16), (byte)(color >> 8), (byte)color, (byte)(color >> 24));
        }
        return tinted;
    }
}
