/*
 * Paints a 256 by 256 map of one finished region draft. Of first lays down the ground, blending
 * the tile colours of a cell's four vertices, scaling them by the draft's shadow map and tinting
 * what lies under water or ice. Marks for houses, bridges, wells and trees come second, because
 * each write simply replaces the pixel beneath. All pixels go through Set, which turns region
 * coordinates, where z grows northward, into rows counted from the top.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>Draws a region from above, as maps show it: north is up.</summary>
public static class MapPicture
{
    const int Size = 256;
    const float UnitsPerPixel = MapConstants.RegionSize / Size;

    public static RgbaImage Of(RegionDraft draft)
    {
        var picture = new RgbaImage { Width = Size, Height = Size, Rgba = new byte[Size * Size * 4] };
        // The shadow map is read with this picture's own pixel index, so Size must equal
        // RegionDraft.ShadowSize. Its red runs from 72 to 152, and dividing by 110 scales the
        // ground by about 0.65 to 1.38.
        var light = draft.ShadowMap().Rgba!;
        for (var i = 0; i < Size * Size; i++)
        {
            float x = (i % Size + 0.5f) * UnitsPerPixel, z = (i / Size + 0.5f) * UnitsPerPixel;
            var color = GroundAt(x / MapConstants.CellSize, z / MapConstants.CellSize) * (light[i * 4] / 110f);
            // Depth is the water level minus the ground. A dry block has water type -1, so the
            // depth has no effect there. Open water hides half the ground at once and all of it
            // from a depth of 15: at 6 the mix is 0.7.
            var depth = -draft.Terrain.SurfaceHeightAt(x, z, out var block) + draft.Terrain.WaterHeight[block];
            if (depth > 0 && draft.Terrain.WaterType[block] == MapTerrain.OpenWater)
                color = Brush.Mix(color, new(0.14f, 0.38f, 0.5f), MathF.Min(1, 0.5f + depth / 30));
            else if (depth > 0 && draft.Terrain.WaterType[block] == MapTerrain.Ice)
                color = new(0.75f, 0.88f, 0.95f);
            Set(i % Size, i / Size, color);
        }
        foreach (var placed in draft.Placements)
        {
            var (radius, color) = placed.Kind switch
            {
                Names.MapObjects.House => (5f, new Vector3(0.55f, 0.24f, 0.16f)),
                Names.MapObjects.Bridge => (5, new(0.6f, 0.45f, 0.28f)),
                Names.MapObjects.Well => (2, new(0.6f, 0.6f, 0.62f)),
                Names.MapObjects.Oak => (2, new(0.17f, 0.34f, 0.12f)),
                Names.MapObjects.Pine => (2, new(0.1f, 0.26f, 0.18f)),
                _ => (0, default),
            };
            var at = draft.Local(placed.At) / UnitsPerPixel;
            for (var dz = -radius; dz <= radius && radius > 0; dz++)
                for (var dx = -radius; dx <= radius; dx++)
                    if (placed.Kind == Names.MapObjects.House || dx * dx + dz * dz <= radius * radius)
                        Set((int)(at.X + dx), (int)(at.Z + dz), color);
        }
        return picture;

        // Between the corners of a cell one ground fades into the next.
        Vector3 GroundAt(float column, float row)
        {
            var corner = (int)row * RegionDraft.Side + (int)column;
            var (right, up) = (column % 1, row % 1);
            return Vector3.Lerp(Vector3.Lerp(Corner(0), Corner(1), right), Vector3.Lerp(Corner(RegionDraft.Side), Corner(RegionDraft.Side + 1), right), up);

            Vector3 Corner(int next) => GroundColor(draft.Terrain.TextureIds[corner + next]);
        }

        void Set(int x, int z, Vector3 color)
        {
            // As uint a negative number is huge, so one comparison drops the parts of a mark that
            // stick out on either side.
            if ((uint)x >= Size || (uint)z >= Size)
                return;
            var bytes = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
            var pixel = picture.Rgba.AsSpan(((Size - 1 - z) * Size + x) * 4, 4);
            (pixel[0], pixel[1], pixel[2], pixel[3]) = ((byte)bytes.X, (byte)bytes.Y, (byte)bytes.Z, 255);
        }
    }

    static Vector3 GroundColor(int tile) => tile switch
    {
        Names.Tiles.Wood => new(0.3f, 0.42f, 0.2f),
        Names.Tiles.Path => new(0.66f, 0.54f, 0.36f),
        Names.Tiles.Paving => new(0.62f, 0.58f, 0.5f),
        Names.Tiles.Rock => new(0.48f, 0.45f, 0.42f),
        Names.Tiles.Sand => new(0.76f, 0.68f, 0.46f),
        Names.Tiles.Snow => new(0.7f, 0.75f, 0.8f),
        _ => new(0.42f, 0.56f, 0.26f),
    };
}
