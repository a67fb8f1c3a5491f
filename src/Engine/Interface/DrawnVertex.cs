using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Interface;

/// <summary>A corner as the graphics card gets it.</summary>
[StructLayout(LayoutKind.Sequential)]
struct DrawnVertex
{
    public Vector2 Position;

    /// <summary>In texels for glyphs and plain colours, else a share of the texture.</summary>
    public Vector2 Uv;
    public uint Color;

    /// <summary>
    /// 0 glyph pictures and plain colours, else the batch's texture of that number; with <see cref="Repeats"/>
    /// where it goes on beyond its edges.
    /// </summary>
    public byte Slot;

    /// <summary>The batch's masks of that number.</summary>
    public byte Cut;
    readonly short unused;

    public const byte Repeats = 128;
}
