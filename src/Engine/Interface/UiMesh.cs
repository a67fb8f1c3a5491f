using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Interface;

/// <summary>A corner of a quad in the units of its rectangle.</summary>
public struct UiVertex
{
    public Vector2 Position;

    /// <summary>In the texture, from its bottom left.</summary>
    public Vector2 Uv;

    /// <summary>Red, green, blue and alpha from the lowest byte on.</summary>
    public uint Color;
}

/// <summary>
/// What a graphic draws: quads of four corners each, in the order bottom left, top left, top right, bottom right.
/// </summary>
public sealed class UiMesh
{
    readonly List<UiVertex> vertices = [];

    public int Quads => vertices.Count / 4;

    public Span<UiVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    /// <summary>Texture places are those of glyph pictures, not of the graphic's texture.</summary>
    internal bool IsText { get; set; }

    /// <summary>The texture goes on beyond its edges, whatever its own setting.</summary>
    public bool Repeats { get; set; }

    public void Clear()
    {
        vertices.Clear();
        (IsText, Repeats) = (false, false);
    }

    public void Add(Area place, Area texture, uint color)
    {
        var at = vertices.Count;
        CollectionsMarshal.SetCount(vertices, at + 4);
        var quad = CollectionsMarshal.AsSpan(vertices).Slice(at, 4);
        var (left, bottom, right, top) = (place.X, place.Y, place.X + place.Width, place.Y + place.Height);
        var (u, v, u2, v2) = (texture.X, texture.Y, texture.X + texture.Width, texture.Y + texture.Height);
        quad[0] = new() { Position = new(left, bottom), Uv = new(u, v), Color = color };
        quad[1] = new() { Position = new(left, top), Uv = new(u, v2), Color = color };
        quad[2] = new() { Position = new(right, top), Uv = new(u2, v2), Color = color };
        quad[3] = new() { Position = new(right, bottom), Uv = new(u2, v), Color = color };
    }

    /// <summary>Adds four free corners.</summary>
    public void Add(ReadOnlySpan<UiVertex> quad)
    {
        if (quad.Length != 4)
            throw new ArgumentException("A quad has four corners", nameof(quad));
        vertices.AddRange(quad);
    }

    /// <summary>Puts copies of all quads behind them, moved by each offset and in another colour.</summary>
    internal void AddBehind(ReadOnlySpan<Vector2> offsets, Vector4 color)
    {
        var count = vertices.Count;
        if (count == 0 || (long)count * (offsets.Length + 1) > int.MaxValue / 2)
            return;
        CollectionsMarshal.SetCount(vertices, count * (offsets.Length + 1));
        var all = CollectionsMarshal.AsSpan(vertices);
        var source = all[^count..];
        all[..count].CopyTo(source);
        for (var i = 0; i < offsets.Length; i++)
        {
            var copy = all.Slice(i * count, count);
            for (var v = 0; v < count; v++)
            {
                ref readonly var from = ref source[v];
                copy[v] = new()
                {
                    Position = from.Position + offsets[i],
                    Uv = from.Uv,
                    Color = Colors.Pack(color with { W = color.W * (from.Color >> 24) / 255 }),
                };
            }
        }
    }
}

/// <summary>Changes what the graphic on the same object draws, each time its mesh is made.</summary>
public interface IMeshHook
{
    void ChangeMesh(UiMesh mesh);
}

/// <summary>Colours as the device takes them for each corner.</summary>
public static class Colors
{
    public static uint Pack(Vector4 color)
    {
        var bytes = Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)bytes.X | (uint)bytes.Y << 8 | (uint)bytes.Z << 16 | (uint)bytes.W << 24;
    }
}
