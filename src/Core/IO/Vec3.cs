using System.Numerics;

namespace ZyrMobile.IO;

/// <summary>Three floats in the order in which game files store them.</summary>
public readonly record struct Vec3(float X, float Y, float Z)
{
    public static implicit operator Vector3(Vec3 v) => new(v.X, v.Y, v.Z);

    public override string ToString() => $"({X}, {Y}, {Z})";
}
