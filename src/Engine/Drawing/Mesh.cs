using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>A run of a mesh's indices that is drawn with a material of its own.</summary>
public readonly record struct MeshPart(int First, int Count);

/// <summary>What the vertices of a mesh are made of.</summary>
public enum MeshStream
{
    Position = GpuVertexArray.Position,
    Normal = GpuVertexArray.Normal,
    Color = GpuVertexArray.Color,
    Uv0 = GpuVertexArray.Uv,
    Uv1,
    Uv2,
    Uv3,
}

/// <summary>
/// Triangles, clockwise from their front. Each stream is uploaded on its own from a slice of any array, once or in
/// every frame; colours missing are white.
/// </summary>
public sealed class Mesh(string name = "") : DrawingObject(name)
{
    const int Streams = GpuVertexArray.Weights + 1;

    readonly GpuVertexArray inputs = new();
    readonly GpuBuffer?[] buffers = new GpuBuffer?[Streams];
    readonly (int Stride, int Offset, GpuNumbers Numbers)[] layouts = new (int, int, GpuNumbers)[Streams];
    GpuBuffer? indices;
    MeshPart[] parts = [];
    Bounds bounds;
    bool ownBounds, wide;
    int highest = -1;

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public ReadOnlySpan<MeshPart> Parts => parts;

    /// <summary>Meshes in use whose bounds or number of parts changed since the last frame.</summary>
    internal static List<Mesh> ChangedOnes { get; } = [];
    internal bool IsUsed { get; set; }
    internal bool IsChanged { get; set; }

    /// <summary>The box round it, worked out from the positions unless one is given.</summary>
    public Bounds Bounds
    {
        get => bounds;
        set
        {
            ownBounds = true;
            SetBounds(value);
        }
    }

    [OverloadResolutionPriority(1)]
    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        VertexCount = positions.Length;
        Fill((int)MeshStream.Position, positions, GpuNumbers.Float3);
        if (!ownBounds)
            SetBounds(Bounds.Around(positions));
    }

    public void SetPositions(ReadOnlySpan<float> positions) => SetPositions(MemoryMarshal.Cast<float, Vector3>(positions));

    [OverloadResolutionPriority(1)]
    public void SetNormals(ReadOnlySpan<Vector3> normals) => Fill((int)MeshStream.Normal, normals, GpuNumbers.Float3);
    public void SetNormals(ReadOnlySpan<float> normals) => Fill((int)MeshStream.Normal, normals, GpuNumbers.Float3);

    /// <param name="set">0 to 3.</param>
    public void SetUvs(int set, ReadOnlySpan<Vector2> uvs) => Fill(UvStream(set), uvs, GpuNumbers.Float2);
    public void SetUvs(int set, ReadOnlySpan<float> uvs) => Fill(UvStream(set), uvs, GpuNumbers.Float2);

    [OverloadResolutionPriority(1)]
    public void SetColors(ReadOnlySpan<Vector4> colors) => Fill((int)MeshStream.Color, colors, GpuNumbers.Float4);

    /// <summary>Colours as red, green, blue, alpha bytes.</summary>
    public void SetColors(ReadOnlySpan<byte> colors) => Fill((int)MeshStream.Color, colors, GpuNumbers.Color);
    public void SetColors(ReadOnlySpan<uint> colors) => Fill((int)MeshStream.Color, colors, GpuNumbers.Color);

    /// <summary>Two bones and their weights for each vertex.</summary>
    /// <param name="bones">Two numbers a vertex, as the <see cref="Rig"/> counts them; one more than its last is no bone.</param>
    /// <param name="weights">Two floats a vertex.</param>
    public void SetSkin(ReadOnlySpan<ushort> bones, ReadOnlySpan<float> weights)
    {
        Fill(GpuVertexArray.Bones, bones, GpuNumbers.Shorts2);
        Fill(GpuVertexArray.Weights, weights, GpuNumbers.Float2);
    }

    /// <summary>All streams from one array in which the floats of a vertex follow each other.</summary>
    /// <param name="layout">The streams in that order, with their floats a vertex.</param>
    public void SetVertices(ReadOnlySpan<float> vertices, params ReadOnlySpan<(MeshStream Stream, int Floats)> layout)
    {
        var floats = 0;
        foreach (var (_, size) in layout)
            floats += size;
        if (floats == 0 || vertices.Length % floats != 0)
            throw new ArgumentException($"{vertices.Length} floats are no vertices of {floats}", nameof(vertices));
        VertexCount = vertices.Length / floats;
        var shared = buffers[(int)layout[0].Stream] ??= new();
        shared.Fill(vertices);
        var at = 0;
        foreach (var (stream, size) in layout)
        {
            Attach((int)stream, shared, (floats * 4, at * 4, (GpuNumbers)size));
            if (stream == MeshStream.Position && !ownBounds)
                SetBounds(BoundsOf(vertices[at..], floats));
            at += size;
        }
    }

    /// <summary>Triangles with 16-bit indices.</summary>
    /// <param name="parts">Runs for one material each; all indices are one part without them.</param>
    public void SetIndices(ReadOnlySpan<ushort> indices, params ReadOnlySpan<MeshPart> parts)
    {
        ushort top = 0;
        foreach (var index in indices)
            top = Math.Max(top, index);
        FillIndices(indices, indices.IsEmpty ? -1 : top, parts);
        wide = false;
    }

    /// <summary>Triangles with 32-bit indices.</summary>
    public void SetIndices(ReadOnlySpan<int> indices, params ReadOnlySpan<MeshPart> parts)
    {
        uint top = 0;
        foreach (var index in indices)
            top = Math.Max(top, (uint)index);
        FillIndices(indices, indices.IsEmpty ? -1 : top, parts);
        wide = true;
    }

    /// <summary>Takes what many renderers show together, for <see cref="DrawRun"/>. The indices are known to be right.</summary>
    internal void SetShapes(ReadOnlySpan<ShapeVertex> vertices, ReadOnlySpan<int> indices)
    {
        const int bytes = 24;
        var shared = buffers[(int)MeshStream.Position] ??= new();
        shared.Fill(vertices);
        Attach((int)MeshStream.Position, shared, (bytes, 0, GpuNumbers.Float3));
        Attach((int)MeshStream.Color, shared, (bytes, 12, GpuNumbers.Color));
        Attach((int)MeshStream.Uv0, shared, (bytes, 16, GpuNumbers.Float2));
        if (this.indices == null)
            inputs.SetIndices(this.indices = new());
        this.indices.Fill(indices);
    }

    internal void DrawRun(in MeshPart run) => inputs.Draw(run.First, run.Count, wide: true);

    /// <summary>A mesh of its own with the same content.</summary>
    public Mesh Copy(string name)
    {
        var copy = new Mesh(name)
        {
            VertexCount = VertexCount, IndexCount = IndexCount, parts = [.. parts], bounds = bounds, ownBounds = ownBounds,
            wide = wide, highest = highest, indices = indices?.Copy(),
        };
        for (var i = 0; i < Streams; i++)
            if (buffers[i] is { } buffer)
            {
                var first = Array.IndexOf(buffers, buffer);
                copy.Attach(i, first < i ? copy.buffers[first]! : buffer.Copy(), layouts[i]);
            }
        if (copy.indices != null)
            copy.inputs.SetIndices(copy.indices);
        return copy;
    }

    /// <summary>Draws a part with the program and state that are set.</summary>
    internal void Draw(int part, int copies)
    {
        // Vertices may have been replaced by fewer after the indices were checked.
        if ((uint)part >= (uint)parts.Length || highest >= VertexCount || parts[part].Count == 0)
            return;
        inputs.Draw(parts[part].First, parts[part].Count, wide, copies);
    }

    protected override void Free()
    {
        inputs.Dispose();
        indices?.Dispose();
        foreach (var buffer in buffers)
            buffer?.Dispose();
    }

    static int UvStream(int set) => set is >= 0 and < 4
        ? GpuVertexArray.Uv + set
        : throw new ArgumentOutOfRangeException(nameof(set), set, "There are four sets, 0 to 3");

    static Bounds BoundsOf(ReadOnlySpan<float> vertices, int stride)
    {
        if (vertices.Length < 3)
            return default;
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        for (var i = 0; i + 2 < vertices.Length; i += stride)
        {
            var point = new Vector3(vertices.Slice(i, 3));
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }
        return Bounds.Between(min, max);
    }

    void Fill<T>(int stream, ReadOnlySpan<T> data, GpuNumbers numbers) where T : unmanaged
    {
        // An empty stream counts as missing.
        if (data.IsEmpty && stream != (int)MeshStream.Position)
        {
            inputs.Clear(stream);
            layouts[stream] = default;
            return;
        }
        // A buffer that holds other streams too stays theirs.
        var buffer = buffers[stream] is { } own && layouts[stream].Stride <= SizeOf(numbers) ? own : new();
        buffer.Fill(data);
        Attach(stream, buffer, (SizeOf(numbers), 0, numbers));
    }

    static int SizeOf(GpuNumbers numbers) => numbers switch
    {
        GpuNumbers.Color or GpuNumbers.Shorts2 => 4,
        GpuNumbers.Bytes2 => 2,
        _ => (int)numbers * 4,
    };

    void Attach(int stream, GpuBuffer buffer, (int Stride, int Offset, GpuNumbers Numbers) layout)
    {
        if (buffers[stream] == buffer && layouts[stream] == layout)
            return;
        buffers[stream] = buffer;
        layouts[stream] = layout;
        inputs.Set(stream, buffer, layout.Numbers, layout.Stride, layout.Offset);
    }

    void FillIndices<T>(ReadOnlySpan<T> data, long top, ReadOnlySpan<MeshPart> parts) where T : unmanaged
    {
        if (top >= VertexCount)
            throw new ArgumentException($"\"{Name}\": index {top} points behind {VertexCount} vertices");
        foreach (var part in parts)
            if (part.First < 0 || part.Count < 0 || part.First > data.Length - part.Count)
                throw new ArgumentException($"\"{Name}\": {part} lies outside {data.Length} indices");
        if (indices == null)
        {
            indices = new();
            inputs.SetIndices(indices);
        }
        indices.Fill(data);
        IndexCount = data.Length;
        highest = (int)top;
        var before = this.parts.Length;
        if (parts.Length > 0)
        {
            if (parts.Length != this.parts.Length)
                this.parts = new MeshPart[parts.Length];
            parts.CopyTo(this.parts);
        }
        else if (before == 1)
            this.parts[0] = new(0, data.Length);
        else
            this.parts = [new(0, data.Length)];
        if (this.parts.Length != before)
            Changed();
    }

    void SetBounds(in Bounds value)
    {
        if (bounds == value)
            return;
        bounds = value;
        Changed();
    }

    void Changed()
    {
        if (!IsUsed || IsChanged)
            return;
        IsChanged = true;
        ChangedOnes.Add(this);
    }
}
