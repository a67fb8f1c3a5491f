using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>Which feet leave prints, how long these last, where they lie and how they are laid onto the ground.</summary>
public static class Footprints
{
    /// <summary>How long a print lasts, and for how much of that it fades at the end.</summary>
    public const int LifeMs = 20000, FadeMs = 1020;

    const int Sand = 1, Snow = 9;
    const float CellSize = 20, Band = 50, Splay = 0.0785398f;
    /// <summary>The upward share of a normal below which ground is too steep for a print.</summary>
    const float Steepest = 0.25f;

    public static string? TextureOf(int groundMaterial) => groundMaterial switch
    {
        Snow => "effect\\footstep_snow.ddj",
        Sand => "effect\\footstep_sand.ddj",
        _ => null,
    };

    public static bool IsRight(uint word) => word != 0;

    /// <summary>Feet point a little outwards.</summary>
    public static float AngleOf(float angle, bool right) => right ? angle - Splay : angle + Splay;

    public static bool LeavesBothFeet(bool player) => player;

    public static int Alpha(int remainingMs, int lifeMs, int fadeInMs, int alpha)
    {
        if (remainingMs < 1)
            return 0;
        if (remainingMs < FadeMs)
            return (int)((long)remainingMs * alpha / FadeMs);
        var age = lifeMs - remainingMs;
        return fadeInMs > 0 && age < fadeInMs ? (int)((long)Math.Max(0, age) * alpha / fadeInMs) : alpha;
    }

    /// <summary>The terrain's triangles around a point, three corners each.</summary>
    /// <param name="height">The ground's height at x and z; null where there is none.</param>
    public static List<Vector3> GroundTriangles(Vector3 centre, float width, float length, Func<float, float, float?>? height)
    {
        var points = new List<Vector3>();
        if (height == null || !float.IsFinite(centre.LengthSquared()) || !float.IsFinite(width + length))
            return points;
        var reach = (int)Math.Clamp(Math.Floor(Math.Max(width, length) / CellSize + 1), 0, 64);
        int cellX = (int)MathF.Floor(centre.X / CellSize), cellZ = (int)MathF.Floor(centre.Z / CellSize);
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var z = cellZ - reach; z <= cellZ + reach; z++)
            for (var x = cellX - reach; x <= cellX + reach; x++)
            {
                if (!Corners(x, z, height, corners))
                    continue;
                for (var i = 0; i < 6; i++)
                    points.Add(corners[MapTerrain.CellCorner(x, z, i)]);
            }
        return points;
    }

    /// <summary>Cuts a flat rectangle out of the ground; false when nothing of it is left.</summary>
    /// <param name="angle">The width runs along (cos, sin) in x and z, the length along (sin, −cos).</param>
    /// <param name="indices">Triangles over the points.</param>
    public static bool Clip(
        IReadOnlyList<Vector3>? triangles, Vector3 centre, float angle, bool mirror, float width, float length,
        List<Vector3> positions, List<Vector2> uvs, List<int> indices)
    {
        positions.Clear();
        uvs.Clear();
        indices.Clear();
        if (triangles == null || !float.IsFinite(centre.LengthSquared() + angle) || !(width > 0 && length > 0) || !float.IsFinite(width + length))
            return false;

        var (sin, cos) = MathF.SinCos(angle);
        Vector3 across = new(cos, 0, sin), along = new(sin, 0, -cos);
        ReadOnlySpan<Plane> sides =
        [
            new(across, width / 2), new(-across, width / 2), new(along, length / 2), new(-along, length / 2),
            new(Vector3.UnitY, Band), new(-Vector3.UnitY, Band),
        ];
        // Each side can add one corner to the triangle.
        Span<Vector3> polygon = stackalloc Vector3[9], cut = stackalloc Vector3[9];
        for (var i = 0; i + 2 < triangles.Count; i += 3)
        {
            for (var k = 0; k < 3; k++)
                polygon[k] = triangles[i + k] - centre;
            var normal = Vector3.Cross(polygon[1] - polygon[0], polygon[2] - polygon[0]);
            if (!(normal.Y > normal.Length() * Steepest))
                continue;
            var count = 3;
            foreach (var side in sides)
            {
                count = Cut(polygon[..count], side, cut);
                cut[..count].CopyTo(polygon);
            }
            if (count < 3)
                continue;

            var first = positions.Count;
            foreach (var point in polygon[..count])
            {
                var u = Vector3.Dot(point, across) / width + 0.5f;
                positions.Add(point + centre);
                uvs.Add(new(mirror ? 1 - u : u, Vector3.Dot(point, along) / length + 0.5f));
            }
            for (var k = 2; k < count; k++)
                indices.AddRange([first, first + k - 1, first + k]);
        }
        return positions.Count > 0;
    }

    static bool Corners(int x, int z, Func<float, float, float?> height, Span<Vector3> corners)
    {
        for (var i = 0; i < 4; i++)
        {
            float cornerX = (x + (i & 1)) * CellSize, cornerZ = (z + (i >> 1)) * CellSize;
            if (height(cornerX, cornerZ) is not { } y || !float.IsFinite(y))
                return false;
            corners[i] = new(cornerX, y, cornerZ);
        }
        return true;
    }

    /// <summary>Keeps the part of a polygon in front of a plane.</summary>
    static int Cut(ReadOnlySpan<Vector3> polygon, Plane side, Span<Vector3> result)
    {
        var count = 0;
        for (var i = 0; i < polygon.Length; i++)
        {
            Vector3 from = polygon[i], to = polygon[(i + 1) % polygon.Length];
            float before = Plane.DotCoordinate(side, from), after = Plane.DotCoordinate(side, to);
            if (before >= 0)
                result[count++] = from;
            if (before >= 0 != after >= 0)
                result[count++] = Vector3.Lerp(from, to, before / (before - after));
        }
        return count;
    }
}
