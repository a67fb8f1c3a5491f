/*
 * Builds one region's terrain from a Country, marks its closed cells and works out how light falls
 * on it. The constructor samples the heights, picks tiles from height and slope, fills blocks with
 * water and then closes cells; later steps read what earlier ones left in Terrain, so their order
 * matters. CellShade and ShadowMap share LightAt, which joins slope, hill shadows and the shades
 * of placed objects. The country is asked in its own coordinates, while Terrain and the light
 * count from the region's corner.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>One region of a country: its ground, what stands on it, and where one can't go.</summary>
public sealed class RegionDraft
{
    public const int Side = MapConstants.VerticesPerSide, Cells = MapConstants.CellsPerRegion;
    /// <summary>Pixels along the shadow map.</summary>
    public const int ShadowSize = 256;

    const int Blocks = 6, CellsPerBlock = 16;
    const byte NoWater = 0xFF;
    /// <summary>The texture scale that repeats twice as often.</summary>
    const byte Fine = 3;
    const float DeepWater = 10, TooSteep = 0.95f;
    // Where the light of the shadow map comes from.
    static readonly Vector3 Sun = Vector3.Normalize(new(0.55f, 0.75f, 0.35f));

    readonly Country country;
    readonly Vector2 corner;
    /// <summary>
    /// Both are made at the first call for light, when heights and placements are already there,
    /// and then kept. A draft whose light nobody asks for is spared many calls of country.Height.
    /// </summary>
    readonly Lazy<float[]> hillLight;
    readonly Lazy<(Vector2 Centre, float Radius)[]> shades;

    public RegionDraft(Country country, int id)
    {
        this.country = country;
        Id = id;
        corner = country.CornerOf(id);
        hillLight = new(MakeHillLight);
        shades = new(MakeShades);
        Placements = [.. country.PlacementsIn(id)];
        for (var z = 0; z < Side; z++)
            for (var x = 0; x < Side; x++)
                Terrain.Heights[z * Side + x] = country.Height(corner.X + x * MapConstants.CellSize, corner.Y + z * MapConstants.CellSize);
        // This needs a pass of its own: SlopeAt looks at the vertices on either side, so all
        // heights must be there before the first tile is picked.
        for (var z = 0; z < Side; z++)
            for (var x = 0; x < Side; x++)
                Terrain.TextureIds[z * Side + x] = (ushort)country.Tile(corner.X + x * MapConstants.CellSize,
                    corner.Y + z * MapConstants.CellSize, Terrain.Height(x, z), SlopeAt(x, z));
        for (var vertex = 0; vertex < Terrain.TextureIds.Length; vertex++)
            Terrain.TextureScales[vertex] = Terrain.TextureIds[vertex] is Names.Tiles.Meadow or Names.Tiles.Wood ? Fine : (byte)0;
        Array.Fill(Terrain.Brightness, (byte)128);
        for (var block = 0; block < Blocks * Blocks; block++)
            FillBlock(block);
        for (var tile = 0; tile < Closed.Length; tile++)
            Closed[tile] = IsClosed(tile % Cells, tile / Cells);
    }

    public int Id { get; }
    public MapTerrain Terrain { get; } = new();
    /// <summary>Places are counted like the country's.</summary>
    public IReadOnlyList<Placement> Placements { get; }
    /// <summary>Ground that is too steep or too deep under water, by tile.</summary>
    public bool[] Closed { get; } = new bool[Cells * Cells];

    /// <summary>A place of the country in this region's own coordinates.</summary>
    public Vector3 Local(Vector3 at) => at - new Vector3(corner.X, 0, corner.Y);

    /// <summary>The light of what stands in each cell.</summary>
    public byte[] CellShade() => [.. Enumerable.Range(0, Cells * Cells).Select(cell =>
        (byte)(150 + 100 * LightAt((cell % Cells + 0.5f) * MapConstants.CellSize, (cell / Cells + 0.5f) * MapConstants.CellSize)))];

    /// <summary>The light that the sun leaves on the ground: twice as bright is full sun.</summary>
    public RgbaImage ShadowMap()
    {
        var picture = new RgbaImage { Width = ShadowSize, Height = ShadowSize, Rgba = new byte[ShadowSize * ShadowSize * 4] };
        const float texel = MapConstants.RegionSize / ShadowSize;
        for (var i = 0; i < ShadowSize * ShadowSize; i++)
        {
            // Light 0 gives 72, 78, 90 and light 1 gives 152, 150, 144, so blue leads in shade and
            // red in the sun. MapPicture reads the red byte back as brightness and depends on its
            // range.
            var light = LightAt((i % ShadowSize + 0.5f) * texel, (i / ShadowSize + 0.5f) * texel);
            // Shade is a little blue, as the sky is.
            picture.Rgba[i * 4] = (byte)(72 + 80 * light);
            picture.Rgba[i * 4 + 1] = (byte)(78 + 72 * light);
            picture.Rgba[i * 4 + 2] = (byte)(90 + 54 * light);
            picture.Rgba[i * 4 + 3] = 255;
        }
        return picture;
    }

    void FillBlock(int block)
    {
        int x0 = block % Blocks * CellsPerBlock, z0 = block / Blocks * CellsPerBlock;
        float low = float.MaxValue, high = float.MinValue;
        // One vertex more than cells each way, 17 by 17, because neighbouring blocks share the
        // vertices on their common edge.
        for (var i = 0; i < (CellsPerBlock + 1) * (CellsPerBlock + 1); i++)
        {
            var height = Terrain.Height(x0 + i % (CellsPerBlock + 1), z0 + i / (CellsPerBlock + 1));
            (low, high) = (MathF.Min(low, height), MathF.Max(high, height));
        }
        (Terrain.BlockHeightMin[block], Terrain.BlockHeightMax[block]) = (low, high);
        (Terrain.WaterType[block], Terrain.WaveType[block]) = (-1, NoWater);
        Terrain.EnvironmentId[block] = Environment.ValeId;

        const float half = CellsPerBlock * MapConstants.CellSize / 2;
        var middle = corner + new Vector2(x0, z0) * MapConstants.CellSize + new Vector2(half, half);
        foreach (var pool in country.Pools)
        {
            // A pool fills the blocks that it reaches into, where their ground lies below it.
            var nearest = Vector2.Max(Vector2.Abs(pool.Centre - middle) - new Vector2(half, half), Vector2.Zero);
            // Nearest is the gap between the pool's centre and the block's square, zero when the
            // centre lies inside. Were half 160, a centre 200 east and 100 north of the middle
            // would leave a gap of 40. Where several pools fill one block, the last in
            // country.Pools wins.
            if (nearest.Length() > pool.Reach || low >= pool.Level)
                continue;
            Terrain.WaterType[block] = pool.Ice ? MapTerrain.Ice : MapTerrain.OpenWater;
            Terrain.WaterHeight[block] = pool.Level;
            Terrain.WaveType[block] = (byte)WaterSurface.WaveType(Terrain.Heights, pool.Level, block);
        }
    }

    bool IsClosed(int x, int z)
    {
        ReadOnlySpan<float> corners = [Terrain.Height(x, z), Terrain.Height(x + 1, z), Terrain.Height(x, z + 1), Terrain.Height(x + 1, z + 1)];
        float low = corners[0], high = corners[0];
        foreach (var height in corners)
            (low, high) = (MathF.Min(low, height), MathF.Max(high, height));
        var block = z / CellsPerBlock * Blocks + x / CellsPerBlock;
        // Open water closes a cell whose lowest corner is more than 10 under the surface: at level
        // 8, below -2. Steepness compares the spread of the corners with 0.95 of a cell's side, on
        // dry land and in open water alike. Neither test applies to ice, so cells in an ice block
        // stay open.
        return Terrain.WaterType[block] == MapTerrain.OpenWater && low < Terrain.WaterHeight[block] - DeepWater
            || Terrain.WaterType[block] != MapTerrain.Ice && high - low > TooSteep * MapConstants.CellSize;
    }

    float SlopeAt(int x, int z) => new Vector2(
        (Terrain.Height(x + 1, z) - Terrain.Height(x - 1, z)) / (2 * MapConstants.CellSize),
        (Terrain.Height(x, z + 1) - Terrain.Height(x, z - 1)) / (2 * MapConstants.CellSize)).Length();

    // From 0 in deep shade to 1 in the sun.
    float LightAt(float x, float z)
    {
        const float reach = 12;
        // Height differences across 24 units, with 24 as the upward part, make the normal. Flat
        // ground gives 0, 1, 0, whose product with Sun is about 0.75, so level open land stays
        // short of full light.
        var normal = Vector3.Normalize(new(
            Terrain.SurfaceHeightAt(x - reach, z) - Terrain.SurfaceHeightAt(x + reach, z), 2 * reach,
            Terrain.SurfaceHeightAt(x, z - reach) - Terrain.SurfaceHeightAt(x, z + reach)));
        var light = MathF.Max(0, Vector3.Dot(normal, Sun)) * HillLightAt(x / MapConstants.CellSize, z / MapConstants.CellSize);
        foreach (var placed in shades.Value)
        {
            var distance = Vector2.Distance(placed.Centre, new(x, z));
            // The range begins below zero, so even the middle of a shade keeps some light, and at
            // the rim the factor reaches 1 without an edge. Overlapping shades multiply.
            if (distance < placed.Radius)
                light *= Brush.Smooth(-0.6f, 1, distance / placed.Radius);
        }
        return light;
    }

    float HillLightAt(float x, float z)
    {
        // A point on the far edge is held to the last cell, where its weight toward the next
        // vertex is 1; otherwise the lookup would run past the row.
        int x0 = Math.Min((int)x, Cells - 1), z0 = Math.Min((int)z, Cells - 1), corner = z0 * Side + x0;
        var light = hillLight.Value;
        return Brush.Mix(Brush.Mix(light[corner], light[corner + 1], x - x0), Brush.Mix(light[corner + Side], light[corner + Side + 1], x - x0), z - z0);
    }

    // What hills on the way to the sun leave of its light, at each vertex.
    float[] MakeHillLight()
    {
        var way = Vector2.Normalize(new(Sun.X, Sun.Z));
        var rise = Sun.Y / new Vector2(Sun.X, Sun.Z).Length();
        var lights = new float[Side * Side];
        for (var vertex = 0; vertex < lights.Length; vertex++)
        {
            lights[vertex] = 1;
            var at = corner + new Vector2(vertex % Side, vertex / Side) * MapConstants.CellSize;
            // Eight samples, from 20 to about 342 units away, lie close together nearby and far
            // apart in the distance. The ray climbs about 1.15 per unit, so at 20 it is 23 above
            // the vertex. Ground begins to dim the light from 3 below the ray and takes 70 percent
            // from 12 above it, and the samples multiply. Heights come from the country because
            // the ray may leave the region.
            for (var step = 20f; step < 500; step *= 1.5f)
            {
                var over = country.Height(at.X + way.X * step, at.Y + way.Y * step) - Terrain.Heights[vertex] - rise * step;
                lights[vertex] *= 1 - 0.7f * Brush.Smooth(-3, 12, over);
            }
        }
        return lights;
    }

    (Vector2 Centre, float Radius)[] MakeShades() => [.. Placements.Select(placed =>
    {
        var at = Local(placed.At);
        var (radius, height) = placed.Kind switch
        {
            Names.MapObjects.House => (95f, 30f),
            Names.MapObjects.Oak or Names.MapObjects.Pine => (32, 22),
            Names.MapObjects.Well or Names.MapObjects.Rock => (20, 6),
            _ => (0, 0),
        };
        // The shade's middle moves away from the sun in proportion to the height: about 16.6 and
        // 10.6 units for a house. Kinds with radius 0 are dropped.
        return (new Vector2(at.X - Sun.X * height, at.Z - Sun.Z * height), radius);
    }).Where(shade => shade.Item2 > 0)];
}
