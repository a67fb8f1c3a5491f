using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>
/// What the large map shows: the world in tiles, where the land is drawn on old paper, parts of the land by themselves, the
/// cellar, and where beasts live.
/// </summary>
public static class WorldMapPictures
{
    public const string Vale = Folder + "vale.ddj", FarHill = Folder + "farhill.ddj", Heronwatch = Folder + "heronwatch.ddj";

    /// <summary>What the names of a cellar floor's tiles begin with.</summary>
    public static string CellarTiles(int floor) => $"{Folder}{FloorName(floor)}_";

    static string FloorName(int floor) => Names.Cellar.Floors[floor].ToLowerInvariant();

    /// <summary>Pixels of the land's maps along a side, and of a tile of the cellar's.</summary>
    public const int Side = 768, CellarTile = 1024;

    /// <summary>The vale's map shows these regions, from the one in the south-west, and ends before the fortress's land.</summary>
    public const int ValeColumns = 3, ValeRows = 2, ValeCorner = Names.Regions.Village - 256 - 1, ValeHeight = Side / ValeColumns * ValeRows;

    /// <summary>Colours that tell the homes of beasts apart.</summary>
    public const uint WolfCode = 0xFFC82828, BoarCode = 0xFF28A03C, RobberCode = 0xFF2850C8, StoutWolfCode = 0xFFC8A028, StonesCode = 0xFF8C28C8, HatchCode = 0xFF28B4B4, KingCode = 0xFFB46428;

    const string Folder = @"interface\worldmap\map\", MinimapTiles = @"minimap_d\cellar\";
    const int Tile = WorldMapData.WorldTile, Step = WorldMapData.WorldTileStep, Region = Tile / Step;

    /// <summary>Tiles around the land, too, so that one sees no end of the paper there.</summary>
    const int FirstColumn = 25, Rows = 9;

    static readonly (uint Code, Vector2 At, float Reach)[] homes =
        [(WolfCode, new(700, 1550), 760), (WolfCode, new(4700, 900), 620), (BoarCode, new(1330, 1510), 560), (KingCode, new(4900, 1500), 420), (RobberCode, new(5080, 1060), 400),
        (StoutWolfCode, Land.Vale.WestMeadow, 110), (StonesCode, Land.Vale.ValeStones, 130), (HatchCode, Land.Vale.HatchAt, 130)];

    /// <summary>Places of the land's own tiles, as their names count.</summary>
    public static IEnumerable<(int X, int Y)> LandTiles => from x in new[] { 166, 170 } from y in new[] { 101, 97 } select (x, y);

    /// <param name="regions">Each seen from above.</param>
    public static void Write(PracticeFolder folder, IReadOnlyDictionary<int, RgbaImage> regions)
    {
        Parallel.For(FirstColumn * Rows, WorldMapData.WorldColumns * Rows, i =>
            folder.Write("Media", WorldMapData.WorldTileName(i / Rows, i % Rows), TextureFiles.AsPng(WorldTile(i / Rows, i % Rows, regions))));
        folder.Write("Media", Vale, TextureFiles.AsPng(LandMap(regions, ValeCorner, ValeColumns, ValeRows)));
        folder.Write("Media", FarHill, TextureFiles.AsPng(LandMap(regions, Names.Regions.FarHill)));
        folder.Write("Media", Heronwatch, TextureFiles.AsPng(LandMap(regions, Names.Regions.Heronwatch)));
        for (var floor = 0; floor < Names.Cellar.Floors.Length; floor++)
            for (var x = 127; x <= 128; x++)
                for (var y = 127; y <= 128; y++)
                {
                    var tile = CellarMap(x - 128, y - 128, floor);
                    folder.Write("Media", $"{CellarTiles(floor)}{x}x{y}.ddj", TextureFiles.AsPng(tile));
                    folder.Write("Media", $"{MinimapTiles}{FloorName(floor)}_{x}x{y}.ddj", TextureFiles.AsPng(tile));
                }
        foreach (var (x, y) in LandTiles)
            folder.Write("Media", $"{WorldMapMonsters.OverlayFolder}field_{x}x{y}.ddj", TextureFiles.AsPng(Homes(x, y)));
    }

    static RgbaImage WorldTile(int column, int row, IReadOnlyDictionary<int, RgbaImage> regions) => Draw(Tile, Tile, (x, y) =>
    {
        var at = new Vector2(column * Tile + x, row * Tile + y);
        var paper = WorldChart.At(at);
        var region = MapConstants.RegionId(WorldMapData.WorldFirstTileX + (int)at.X / Region, WorldMapData.WorldFirstTileY - (int)at.Y / Region);
        if (!regions.TryGetValue(region, out var land))
            return paper;
        // The land fades into the paper at its coast.
        float u = at.X % Region / Region, v = at.Y % Region / Region, edge = 1;
        edge = Math.Min(edge, regions.ContainsKey(region - 1) ? 1 : u);
        edge = Math.Min(edge, regions.ContainsKey(region + 1) ? 1 : 1 - u);
        edge = Math.Min(edge, regions.ContainsKey(region + 256) ? 1 : v);
        edge = Math.Min(edge, regions.ContainsKey(region - 256) ? 1 : 1 - v);
        return Brush.Mix(paper, Mean(land, u, v, 1f / Region), Brush.Smooth(0, 0.45f, edge + 0.1f * (Brush.Noise(at.X / 5, at.Y / 5) - 0.5f)));
    });

    /// <param name="corner">The region in the south-west.</param>
    static RgbaImage LandMap(IReadOnlyDictionary<int, RgbaImage> regions, int corner, int columns = 1, int rows = 1)
    {
        var side = Side / columns;
        return Draw(Side, rows * side, (x, y) => Between(regions[corner + x / side + (rows - 1 - y / side) * 256], (x % side + 0.5f) / side, (y % side + 0.5f) / side));
    }

    /// <summary>A floor's vault, and the stairs to the other one.</summary>
    /// <param name="column">Of the region that it shows; the cellar's middle is the corner of region 0, 0.</param>
    static RgbaImage CellarMap(int column, int row, int level) => Draw(CellarTile, CellarTile, (px, py) =>
    {
        const float unit = MapConstants.RegionSize / CellarTile, lowerAt = 2 * Floors.CellarHalfDepth + Floors.StairsLength;
        float x = column * MapConstants.RegionSize + px * unit, z = row * MapConstants.RegionSize + (CellarTile - py) * unit;
        var upper = level == 0 ? 0 : Inside(x, z, 0, Floors.CellarHalfWidth, Floors.CellarHalfDepth);
        var lower = level == 1 ? 0 : Inside(x, z, lowerAt, Floors.CellarHalfWidth, Floors.CellarHalfDepth);
        var stairs = Inside(x, z, lowerAt / 2, Floors.StairsHalfWidth, Floors.StairsLength / 2 + 4);
        var floor = Math.Max(Math.Max(upper, lower), stairs);
        var rock = new Vector3(0.24f, 0.21f, 0.18f) * (0.85f + 0.3f * Brush.Clouds(new(x / 60, z / 60, 0.5f), 3));
        var slabs = MathF.Min(Math.Abs(x / 24 - MathF.Round(x / 24)), Math.Abs(z / 24 - MathF.Round(z / 24))) < 0.05f ? 0.8f : 1;
        var stone = (lower >= floor ? new Vector3(0.42f, 0.4f, 0.42f) : new(0.55f, 0.49f, 0.4f)) * slabs;
        if (stairs >= floor)
            stone = new Vector3(0.5f, 0.45f, 0.38f) * (z / 12 - MathF.Floor(z / 12) < 0.3f ? 0.65f : 1);
        return floor > 4 ? stone : floor > 0 ? new(0.08f, 0.07f, 0.06f) : rock;

        // How deep inside of a room, in units.
        static float Inside(float x, float z, float middle, float halfWidth, float halfDepth) => Math.Min(halfWidth - Math.Abs(x), halfDepth - Math.Abs(z - middle));
    });

    static RgbaImage Homes(int tileX, int tileY)
    {
        var picture = new RgbaImage { Width = Tile, Height = Tile, Rgba = new byte[Tile * Tile * 4] };
        for (var i = 0; i < Tile * Tile; i++)
        {
            // From the corner of the village's region.
            var at = new Vector2((tileX - MapConstants.RegionX(Names.Regions.Village)) * Region + i % Tile,
                (tileY + 1 - MapConstants.RegionY(Names.Regions.Village)) * Region - i / Tile) * (MapConstants.RegionSize / Region);
            foreach (var (code, home, reach) in homes)
                if (Vector2.Distance(at, home) + 300 * (Brush.Clouds(new(at / 400, 1.5f), 2) - 0.5f) < reach)
                    (picture.Rgba[i * 4], picture.Rgba[i * 4 + 1], picture.Rgba[i * 4 + 2], picture.Rgba[i * 4 + 3]) = ((byte)(code >> 16), (byte)(code >> 8), (byte)code, (byte)(code >> 24));
        }
        return picture;
    }

    static RgbaImage Draw(int width, int height, Func<int, int, Vector3> color)
    {
        var picture = new RgbaImage { Width = width, Height = height, Rgba = new byte[width * height * 4] };
        for (var i = 0; i < width * height; i++)
        {
            var bytes = Vector3.Clamp(color(i % width, i / width), Vector3.Zero, Vector3.One) * 255;
            (picture.Rgba[i * 4], picture.Rgba[i * 4 + 1], picture.Rgba[i * 4 + 2], picture.Rgba[i * 4 + 3]) = ((byte)bytes.X, (byte)bytes.Y, (byte)bytes.Z, 255);
        }
        return picture;
    }

    /// <summary>The colour at a place of a picture, mixed from the pixels around it.</summary>
    static Vector3 Between(RgbaImage picture, float u, float v)
    {
        float x = Math.Clamp(u * picture.Width - 0.5f, 0, picture.Width - 1), y = Math.Clamp(v * picture.Height - 0.5f, 0, picture.Height - 1);
        int left = (int)x, top = (int)y;
        return Vector3.Lerp(Vector3.Lerp(At(left, top), At(left + 1, top), x - left), Vector3.Lerp(At(left, top + 1), At(left + 1, top + 1), x - left), y - top) / 255;

        Vector3 At(int column, int row)
        {
            var at = (Math.Min(row, picture.Height - 1) * picture.Width + Math.Min(column, picture.Width - 1)) * 4;
            return new(picture.Rgba![at], picture.Rgba[at + 1], picture.Rgba[at + 2]);
        }
    }

    /// <summary>The mean colour of a square of a picture, in shares of its sides from the top left.</summary>
    static Vector3 Mean(RgbaImage picture, float u, float v, float size)
    {
        int left = (int)(u * picture.Width), top = (int)(v * picture.Height), side = Math.Max(1, (int)(size * picture.Width));
        var sum = Vector3.Zero;
        for (var y = top; y < top + side; y++)
            for (var x = left; x < left + side; x++)
            {
                var at = (y * picture.Width + x) * 4;
                sum += new Vector3(picture.Rgba![at], picture.Rgba[at + 1], picture.Rgba[at + 2]);
            }
        return sum / (side * side * 255);
    }
}
