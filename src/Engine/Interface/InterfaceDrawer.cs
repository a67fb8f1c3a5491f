using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Interface;

/// <summary>Draws the canvases' quads; only what changed since the last frame is sent to the graphics card.</summary>
sealed class InterfaceDrawer : IDisposable
{
    const int Choice = GpuVertexArray.Bones;

    static readonly GpuDrawState blended = new(Source: 5, Target: 10, Cull: 0, DepthTest: 8, DepthWrite: false);

    readonly ShaderText text = new("Interface");
    readonly Dictionary<(int Textures, bool Cuts, bool Shapes), Variant> variants = [];
    readonly GpuBuffer indices = new();
    Texture glyphs = null!;
    int indexedQuads;

    public void Draw()
    {
        glyphs = GlyphTexture.Send();
        GpuTarget.BindWindow();
        GpuState.Viewport(0, 0, (int)Canvas.ScreenSize.X, (int)Canvas.ScreenSize.Y);
        GpuState.Apply(blended);
        var running = Canvas.Running;
        for (var i = 0; i < running.Count; i++)
            if (running[i].IsDrawnApart)
                Draw(running[i]);
    }

    public void Dispose()
    {
        foreach (var variant in variants.Values)
            variant.Program.Dispose();
        indices.Dispose();
    }

    void Draw(Canvas canvas)
    {
        var mesh = canvas.Mesh;
        var buffers = canvas.Drawn as Buffers;
        if (buffers == null)
            canvas.Drawn = buffers = new(indices);
        buffers.Send(mesh);
        foreach (var batch in mesh.Batches)
        {
            if (batch.Below is { } below)
            {
                Draw(below);
                continue;
            }
            if (batch.Quads == 0)
                continue;
            var variant = VariantFor(batch);
            variant.Use(glyphs);
            for (var i = 0; i < batch.TextureCount; i++)
                if (batch.Textures[i] is { Gone: false } texture)
                    texture.Device.Bind(variant.Units[i + 1]);
                else
                    canvas.MarkOrder();
            if (batch.HasCuts)
                variant.Program.Set(variant.Cuts, MemoryMarshal.Cast<Vector4, float>(batch.CutValues()));
            if (batch.HasShapes)
                variant.Program.Set(variant.Shapes, batch.ShapeValues());
            Index(batch.FirstQuad + batch.Quads);
            buffers.Array.Draw(batch.FirstQuad * 6, batch.Quads * 6, wide: true);
        }
    }

    Variant VariantFor(DrawnBatch batch)
    {
        var textures = batch.TextureCount switch { 0 => 0, 1 => 1, <= 4 => 4, _ => DrawnBatch.MostTextures };
        var key = (textures, batch.HasCuts, batch.HasShapes);
        if (!variants.TryGetValue(key, out var variant))
            variants[key] = variant = new(text, textures, batch.HasCuts, batch.HasShapes);
        return variant;
    }

    /// <summary>All canvases share one list of corners, two triangles a quad.</summary>
    void Index(int quads)
    {
        if (quads <= indexedQuads)
            return;
        indexedQuads = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(quads, 1024));
        var corners = new int[indexedQuads * 6];
        for (var i = 0; i < indexedQuads; i++)
            ((ReadOnlySpan<int>)[i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3]).CopyTo(corners.AsSpan(i * 6));
        indices.Fill<int>(corners);
    }

    /// <summary>The shader for batches with up to so many textures, with or without masks.</summary>
    sealed class Variant
    {
        readonly GpuValue screen;

        public Variant(ShaderText text, int textures, bool cuts, bool shapes)
        {
            var keywords = new List<string>();
            if (textures > 0)
                keywords.Add($"TEXTURES_{textures}");
            if (cuts)
                keywords.Add("CUTS");
            if (shapes)
                keywords.Add("SHAPES");
            var (vertex, fragment) = text.Write(0, keywords, skinned: false);
            Program = new(vertex, fragment);
            foreach (var value in Program.Values)
                if (value.Name == "uScreen")
                    screen = value;
                else if (value.Name == "uCuts")
                    Cuts = value;
                else if (value.Name == "uShapes")
                    Shapes = value;
                else
                    Units[value.Name == "uGlyphs" ? 0 : value.Name[^1] - '0'] = value.Start;
        }

        public GpuProgram Program { get; }
        public GpuValue Cuts { get; }
        public GpuValue Shapes { get; }
        public int[] Units { get; } = new int[DrawnBatch.MostTextures + 1];

        public void Use(Texture glyphs)
        {
            Program.Use();
            Program.Set(screen, [Canvas.ScreenSize.X, Canvas.ScreenSize.Y]);
            glyphs.Device.Bind(Units[0]);
        }
    }

    /// <summary>
    /// A canvas's quads on the graphics card, several times over: changes go to a copy that no earlier frame
    /// still draws from, and only what it misses.
    /// </summary>
    sealed class Buffers : IDisposable
    {
        const int Copies = 3;

        readonly Copy[] copies = new Copy[Copies];
        int current;

        public Buffers(GpuBuffer indices)
        {
            for (var i = 0; i < Copies; i++)
                copies[i] = new(indices);
        }

        public GpuVertexArray Array => copies[current].Array;

        public void Send(CanvasMesh mesh)
        {
            var changed = mesh.Changed;
            if (changed.First == changed.End)
                return;
            mesh.Changed = default;
            foreach (var copy in copies)
                copy.Miss(changed);
            current = (current + 1) % Copies;
            copies[current].Take(mesh.Vertices);
        }

        public void Dispose()
        {
            foreach (var copy in copies)
                copy.Dispose();
        }
    }

    sealed class Copy : IDisposable
    {
        static readonly int stride = Marshal.SizeOf<DrawnVertex>();

        readonly GpuBuffer vertices = new();
        (int First, int End) missing;

        public Copy(GpuBuffer indices)
        {
            // With the place in the texture, which follows it.
            Set(GpuVertexArray.Position, GpuNumbers.Float4, nameof(DrawnVertex.Position));
            Set(GpuVertexArray.Color, GpuNumbers.Color, nameof(DrawnVertex.Color));
            Set(Choice, GpuNumbers.Bytes2, nameof(DrawnVertex.Slot));
            Array.SetIndices(indices);

            void Set(int input, GpuNumbers numbers, string field) =>
                Array.Set(input, vertices, numbers, stride, (int)Marshal.OffsetOf<DrawnVertex>(field));
        }

        public GpuVertexArray Array { get; } = new();

        public void Miss((int First, int End) quads) => missing = missing.First == missing.End
            ? quads
            : (Math.Min(missing.First, quads.First), Math.Max(missing.End, quads.End));

        public void Take(ReadOnlySpan<DrawnVertex> all)
        {
            var (first, end) = (missing.First * 4, Math.Min(missing.End * 4, all.Length));
            missing = default;
            if (all.Length * stride > vertices.Length)
                vertices.Fill(all);
            else if (first < end)
                vertices.Patch(first * stride, all[first..end]);
        }

        public void Dispose()
        {
            Array.Dispose();
            vertices.Dispose();
        }
    }
}
