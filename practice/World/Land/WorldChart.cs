using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Land;

/// <summary>The country round the land as somebody drew it who never went there: a coast, hills and woods in ink on old paper.</summary>
static class WorldChart
{
    /// <summary>Pixels between two hills or trees.</summary>
    const int Pitch = 20;

    /// <summary>The coast's distance from the village, in pixels of the world's map.</summary>
    static readonly Vector2 coast = new(240, 200);

    static readonly Vector2 village = MiddleOf(Names.Regions.Village), isle = MiddleOf(Names.Regions.Isle);

    static readonly Vector3 ink = new(0.36f, 0.25f, 0.15f), meadow = new(0.71f, 0.71f, 0.45f), water = new(0.56f, 0.67f, 0.66f),
        wood = new(0.50f, 0.57f, 0.33f), rock = new(0.76f, 0.66f, 0.50f), snow = new(0.95f, 0.92f, 0.84f);

    public static Vector3 At(Vector2 at)
    {
        var paper = Brush.Mix(new Vector3(0.80f, 0.71f, 0.53f), new(0.89f, 0.82f, 0.66f), Brush.Clouds(new(at / 90, 2.5f), 4)) * (0.97f + 0.06f * Brush.Random((int)at.X, (int)at.Y));
        var shore = FromVillage(at);
        if (shore > 1)
        {
            // Lines follow the coast, fainter the further out.
            var waves = Brush.Band(shore, 1.05f, 0.004f, 0.006f) * 0.5f + Brush.Band(shore, 1.11f, 0.004f, 0.006f) * 0.35f + Brush.Band(shore, 1.18f, 0.004f, 0.006f) * 0.2f;
            return Brush.Mix(Brush.Mix(paper, water, 0.75f - 0.25f * Brush.Smooth(1, 1.5f, shore)), ink, Math.Max(waves, 1 - Brush.Smooth(1, 1.012f, shore)));
        }
        var ground = Brush.Mix(paper, meadow, 0.8f * (1 - Brush.Smooth(0.35f, 1, shore)) + 0.15f);
        return Drawn(at, ground);
    }

    /// <summary>1 at the coast. The isle has its sea round it.</summary>
    static float FromVillage(Vector2 at) =>
        Math.Max(((at - village) / coast).Length(), 1.5f - Vector2.Distance(at, isle) / 90) + 0.55f * (Brush.Clouds(new(at / 75, 7.5f), 4) - 0.5f);

    static Vector2 MiddleOf(int region) =>
        new Vector2(MapConstants.RegionX(region) - WorldMapData.WorldFirstTileX + 0.5f, WorldMapData.WorldFirstTileY - MapConstants.RegionY(region) + 0.5f) *
        (WorldMapData.WorldTile / WorldMapData.WorldTileStep);

    static Vector3 Drawn(Vector2 at, Vector3 ground)
    {
        int column = (int)(at.X / Pitch), row = (int)(at.Y / Pitch);
        // What stands further down the paper stands in front.
        for (var y = row + 1; y >= row - 1; y--)
            for (var x = column - 1; x <= column + 1; x++)
            {
                var foot = new Vector2(x + 0.3f + 0.4f * Brush.Random(x, y, 1), y + 0.55f + 0.3f * Brush.Random(x, y, 2)) * Pitch;
                var kind = Brush.Noise(x / 4f, y / 4f);
                if (kind is > 0.42f and < 0.6f || Brush.Random(x, y, 3) < 0.25f || FromVillage(foot) > 0.9f)
                    continue;
                if ((kind > 0.5f ? Hill(at - foot) : Tree(at - foot)) is { } drawn)
                    return drawn;
            }
        return ground;
    }

    static Vector3? Hill(Vector2 at)
    {
        const float height = 14, half = 10;
        var inside = Math.Min(at.Y + height - Math.Abs(at.X) * (height / half), -at.Y);
        return inside < 0 ? null : inside < 1.3f && at.Y < -0.8f ? ink : at.Y < 4.5f - height ? snow : at.X > 0.15f * at.Y + 1 ? rock * 0.78f : rock;
    }

    static Vector3? Tree(Vector2 at)
    {
        const float radius = 4.6f;
        var from = (at + new Vector2(0, 7)).Length();
        return from < radius - 1 ? at.X > 0.5f ? wood * 0.85f : wood : from < radius || Math.Abs(at.X) < 0.8f && at.Y is > -3 and < 0 ? ink : null;
    }
}
