using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>A light from far away that shines along its object's forward axis.</summary>
public sealed class Light : Component
{
    /// <summary>More than these are left out, the youngest first.</summary>
    public const int Most = 4;

    static readonly List<Light> Shining = [];

    public Vector4 Color { get; set; } = Vector4.One;
    public float Intensity { get; set; } = 1;

    internal static IReadOnlyList<Light> All => Shining;

    protected override void Enabled() => Shining.Add(this);
    protected override void Disabled() => Shining.Remove(this);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (Color, Intensity) = (((Light)source).Color, ((Light)source).Intensity);
    }
}
