using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>An object in a dungeon room, placed in the dungeon's space.</summary>
public sealed class DofEntry
{
    /// <summary>Bits of <see cref="ExtraFlag"/>.</summary>
    public const uint Collision = 2, Water = 4;

    public string Name { get; set; } = "";
    public string Path { get; set; } = "";
    public Vec3 Position { get; set; }
    /// <summary>Radians about each axis.</summary>
    public Vec3 Rotation { get; set; }
    public Vec3 Scale { get; set; }
    public uint ExtraFlag { get; set; }
    /// <summary>Its light among those of the room.</summary>
    public uint Id { get; set; }
    public float CollisionRadiusSq { get; set; }

    /// <summary>One cannot walk through it: it blocks a circle.</summary>
    public bool IsCollision => (ExtraFlag & Collision) != 0;
    public bool IsWater => (ExtraFlag & Water) != 0;

    /// <summary>The rotation as a 3 × 3 matrix, row by row.</summary>
    public float[] RotationMatrix()
    {
        var (sx, cx) = Turn(Rotation.X);
        var (sy, cy) = Turn(Rotation.Y);
        var (sz, cz) = Turn(Rotation.Z);
        return
        [
            (float)(cy * cz), (float)(-cy * sz), (float)-sy,
            (float)(cx * sz - sx * sy * cz), (float)(sx * sy * sz + cx * cz), (float)(-sx * cy),
            (float)(cx * sy * cz + sx * sz), (float)(sx * cz - cx * sy * sz), (float)(cx * cy),
        ];

        static (double Sin, double Cos) Turn(float angle) => Math.SinCos(float.IsFinite(angle) ? angle : 0);
    }
}
