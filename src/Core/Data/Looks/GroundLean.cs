using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>How bodies on four legs tilt with the ground.</summary>
public static class GroundLean
{
    const float Cell = MapConstants.CellSize;
    // Half of the way over which a floor's slope is measured.
    const float FloorRun = 8;
    const float Percent = 0.01f;
    const int Sweeps = 16;

    public static bool Leans(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 1 or 3 };

    /// <summary>How much of the slope it follows, along its body and across; from the tilt of its reference row.</summary>
    public static void Factors(uint tilt, out float pitch, out float roll) => (pitch, roll) = ((tilt >> 24) * Percent, (tilt >> 16 & 0xFF) * Percent);

    /// <summary>The normal of the ground or floor that somebody stands on; straight up in dungeons.</summary>
    /// <param name="terrain">Of his region, whose corner lies at <paramref name="x0"/> and <paramref name="z0"/>.</param>
    /// <returns>Whether he stands anywhere.</returns>
    public static bool GroundNormal(NavWorld? world, in NavState at, MapTerrain? terrain, float x0, float z0, float y, out Vector3 normal)
    {
        normal = Vector3.UnitY;
        if (!at.Valid || (at.Region & MapConstants.DungeonBit) != 0)
            return at.Valid;
        if (at.Object >= 0)
            normal = FloorNormal(world, at);
        else if (terrain != null)
            normal = TerrainNormal(terrain, at.X - x0, at.Z - z0, y);
        return true;
    }

    /// <summary>The axes of a body that stands on a slope.</summary>
    /// <param name="yaw">Of its own forward axis: 0 is +z, a quarter turn −x.</param>
    /// <returns>Whether it can be drawn so.</returns>
    public static bool Basis(Vector3 normal, float yaw, float pitch, float roll, out Vector3 right, out Vector3 up, out Vector3 forward)
    {
        var (sin, cos) = MathF.SinCos(yaw);
        right = Vector3.Cross(normal, new(-sin, 0, cos));
        forward = Vector3.Cross(right, normal);
        forward = Unit(forward with { Y = forward.Y * pitch });
        right = Unit(right with { Y = right.Y * roll });
        up = Unit(Vector3.Cross(forward, right));
        return IsUsable(right) && IsUsable(up) && IsUsable(forward);
    }

    /// <summary>Turns a tilted frame to another yaw; its slopes stay.</summary>
    public static void TurnFrame(float yaw, ref Vector3 right, ref Vector3 forward)
    {
        var (sin, cos) = MathF.SinCos(yaw);
        (right.X, right.Z, forward.X, forward.Z) = (cos, sin, -sin, cos);
    }

    /// <summary>Whether three axes are a rotation, and so need no <see cref="Split"/>.</summary>
    public static bool IsRotation(Vector3 right, Vector3 up, Vector3 forward)
    {
        return IsNear(right.LengthSquared(), 1) && IsNear(up.LengthSquared(), 1) && IsNear(forward.LengthSquared(), 1)
            && IsNear(Vector3.Dot(right, up), 0) && IsNear(Vector3.Dot(up, forward), 0) && IsNear(Vector3.Dot(forward, right), 0);

        static bool IsNear(float value, float wanted) => MathF.Abs(value - wanted) <= 0.0001f;
    }

    /// <summary>The rotation whose axes these are.</summary>
    public static Quaternion Rotation(Vector3 right, Vector3 up, Vector3 forward) => Quaternion.CreateFromRotationMatrix(new(
        right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));

    /// <summary>
    /// Takes axes that aren't square to each other apart: what is first turned by <paramref name="inner"/>, then
    /// scaled, then turned by <paramref name="outer"/> has them.
    /// </summary>
    /// <returns>False for axes in a plane, or mirrored ones.</returns>
    public static bool Split(Vector3 right, Vector3 up, Vector3 forward, out Quaternion outer, out Vector3 scale, out Quaternion inner)
    {
        (outer, scale, inner) = (Quaternion.Identity, Vector3.One, Quaternion.Identity);
        if (!(Vector3.Dot(right, Vector3.Cross(up, forward)) is > 1e-6f and < float.PositiveInfinity))
            return false;

        // Turning pairs of columns until all are square to each other leaves the outer axes, scaled.
        Span<Vector3> columns = [right, up, forward];
        Span<Vector3> turned = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        for (var sweep = 0; sweep < Sweeps; sweep++)
            if (!(Square(columns, turned, 0, 1) | Square(columns, turned, 0, 2) | Square(columns, turned, 1, 2)))
                break;
        scale = new(columns[0].Length(), columns[1].Length(), columns[2].Length());
        outer = Rotation(columns[0] / scale.X, columns[1] / scale.Y, columns[2] / scale.Z);
        inner = Quaternion.Conjugate(Rotation(turned[0], turned[1], turned[2]));
        return float.IsFinite(outer.LengthSquared() + inner.LengthSquared());
    }

    static bool Square(Span<Vector3> columns, Span<Vector3> turned, int p, int q)
    {
        var product = Vector3.Dot(columns[p], columns[q]);
        if (MathF.Abs(product) < 1e-6f)
            return false;
        var theta = (columns[q].LengthSquared() - columns[p].LengthSquared()) / (2 * product);
        var tan = (theta < 0 ? -1 : 1) / (MathF.Abs(theta) + MathF.Sqrt(theta * theta + 1));
        var cos = 1 / MathF.Sqrt(tan * tan + 1);
        var sin = tan * cos;
        (columns[p], columns[q]) = (cos * columns[p] - sin * columns[q], sin * columns[p] + cos * columns[q]);
        (turned[p], turned[q]) = (cos * turned[p] - sin * turned[q], sin * turned[p] + cos * turned[q]);
        return true;
    }

    static Vector3 TerrainNormal(MapTerrain terrain, float x, float z, float y)
    {
        if (!float.IsFinite(x) || !float.IsFinite(z))
            return Vector3.UnitY;
        int a = CellOf(x), b = CellOf(z);
        var block = b / MapConstants.CellsPerBlock * MapConstants.BlocksPerSide + a / MapConstants.CellsPerBlock;
        if (terrain.WaterType[block] == MapTerrain.Ice && terrain.WaterHeight[block] == y)
            return Vector3.UnitY;
        float here = terrain.Height(a, b), across = terrain.Height(a + 1, b + 1);
        // The cell's two triangles share the diagonal between these corners.
        var (alongX, alongZ) = z - b * Cell < x - a * Cell
            ? (terrain.Height(a + 1, b) - here, across - terrain.Height(a + 1, b))
            : (across - terrain.Height(a, b + 1), terrain.Height(a, b + 1) - here);
        return Upward(alongX / Cell, alongZ / Cell);

        static int CellOf(float v) => (int)Math.Clamp(v / Cell, 0, MapConstants.CellsPerRegion - 1);
    }

    static Vector3 FloorNormal(NavWorld? world, in NavState at) => world == null ? Vector3.UnitY : Upward(
        (world.HeightOf(at with { X = at.X + FloorRun }) - world.HeightOf(at with { X = at.X - FloorRun })) / (2 * FloorRun),
        (world.HeightOf(at with { Z = at.Z + FloorRun }) - world.HeightOf(at with { Z = at.Z - FloorRun })) / (2 * FloorRun));

    static Vector3 Upward(float slopeX, float slopeZ) =>
        float.IsFinite(slopeX) && float.IsFinite(slopeZ) ? Unit(new(-slopeX, 1, -slopeZ)) : Vector3.UnitY;

    static Vector3 Unit(Vector3 v) => v.Length() is > 0 and var length ? v / length : default;

    static bool IsUsable(Vector3 v) => v.LengthSquared() is > 0.5f and < float.PositiveInfinity;
}
