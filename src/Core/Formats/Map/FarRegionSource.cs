namespace ZyrMobile.Formats;

/// <summary>What far land of a region is made from: heights, baked colours and water. Only read once built.</summary>
public sealed class FarRegionSource
{
    /// <summary>Edge of the colour picture, a pixel for every vertex.</summary>
    public const int ColorSize = MapConstants.VerticesPerSide;
    /// <summary>Grey, for a tile without a readable texture.</summary>
    public const uint UnknownTile = 0xFF808080;

    const float MiddleShade = 0.5f, MostLight = 1.5f;

    FarRegionSource(int regionId, MapTerrain terrain)
    {
        RegionId = regionId;
        WaterType = [.. terrain.WaterType];
        WaterHeight = [.. terrain.WaterHeight];
        WaveType = [.. terrain.WaveType];
        BlockHeightMax = [.. terrain.BlockHeightMax];
        BlockHeightMin = [.. terrain.BlockHeightMin];
        for (var i = 0; i < Heights.Length; i++)
        {
            var height = float.IsFinite(terrain.Heights[i]) ? terrain.Heights[i] : 0;
            Heights[i] = height;
            MinHeight = MathF.Min(MinHeight, height);
            MaxHeight = MathF.Max(MaxHeight, height);
        }
        WaterKinds = WaterSurface.BlockKinds(Heights, WaterType, WaterHeight, WaveType);
    }

    public int RegionId { get; }
    public float[] Heights { get; } = new float[MapConstants.Vertices];
    /// <summary>Red, green, blue and 255 of each vertex.</summary>
    public byte[] Colors { get; } = new byte[MapConstants.Vertices * 4];
    public sbyte[] WaterType { get; }
    public float[] WaterHeight { get; }
    public byte[] WaveType { get; }
    /// <summary>Kinds of <see cref="WaterSurface"/> by block.</summary>
    public byte[] WaterKinds { get; }
    public float[] BlockHeightMax { get; }
    public float[] BlockHeightMin { get; }
    public float MinHeight { get; } = float.PositiveInfinity;
    public float MaxHeight { get; } = float.NegativeInfinity;

    /// <param name="shading">The region's shadow map.</param>
    public static FarRegionSource Build(int regionId, MapTerrain terrain, TileColors? tiles, RgbaImage? shading)
    {
        ArgumentNullException.ThrowIfNull(terrain);
        var source = new FarRegionSource(regionId, terrain);
        float r = MiddleShade, g = MiddleShade, b = MiddleShade;
        for (int z = 0, vertex = 0; z < ColorSize; z++)
            for (var x = 0; x < ColorSize; x++, vertex++)
            {
                var tile = UnknownTile;
                if (tiles != null && tiles.TryGet(terrain.TextureIds[vertex], out var known))
                    tile = known;
                if (shading is { HasPixels: true })
                    Sample(shading, x / (float)(ColorSize - 1), z / (float)(ColorSize - 1), out r, out g, out b);
                source.Colors[vertex * 4] = Bake((byte)(tile >> 16), r);
                source.Colors[vertex * 4 + 1] = Bake((byte)(tile >> 8), g);
                source.Colors[vertex * 4 + 2] = Bake((byte)tile, b);
                source.Colors[vertex * 4 + 3] = 255;
            }
        return source;
    }

    /// <summary>The colour at a point of a picture, blended between the four pixels around it.</summary>
    public static void Sample(RgbaImage picture, float u, float v, out float r, out float g, out float b)
    {
        float px = u * picture.Width - 0.5f, py = v * picture.Height - 0.5f;
        float left = MathF.Floor(px), top = MathF.Floor(py);
        float tx = px - left, ty = py - top;
        int x0 = Inside(left, picture.Width), x1 = Inside(left + 1, picture.Width);
        int y0 = Inside(top, picture.Height), y1 = Inside(top + 1, picture.Height);
        var pixels = picture.Rgba!;
        (r, g, b) = (Channel(0), Channel(1), Channel(2));

        float Channel(int channel) =>
            ((1 - ty) * ((1 - tx) * At(x0, y0, channel) + tx * At(x1, y0, channel))
                + ty * ((1 - tx) * At(x0, y1, channel) + tx * At(x1, y1, channel))) / 255;
        float At(int x, int y, int channel) => pixels[(y * picture.Width + x) * 4 + channel];
        static int Inside(float v, int size) => (int)Math.Clamp(v, 0, size - 1);
    }

    /// <summary>A tile's colour in the light of the shadow map, half as bright: the drawing doubles it.</summary>
    public static byte Bake(byte albedo, float shade) =>
        (byte)Math.Clamp(MathF.Round(albedo / 255f * MathF.Min(2 * shade, MostLight) * 0.5f * 255), 0, 255);
}
