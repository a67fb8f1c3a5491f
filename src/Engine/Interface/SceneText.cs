using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>A text that stands in the scene, in the x-y plane of its object.</summary>
[UpdateOrder(late: UpdateOrderAttribute.Last)]
public sealed class SceneText : Component
{
    // Letters are drawn this large and then stretched.
    const int Pixels = 64;

    static readonly TextGenerator layout = new(32);
    static readonly List<Vector3> places = [];
    static readonly List<Vector2> uvs = [];
    static readonly List<uint> colors = [];
    static readonly List<int> corners = [];
    static Material? material;

    readonly Mesh mesh = new("text");
    string text = "";
    Font font = Font.Default;
    float height = 1;
    bool bold;
    Vector4 color = Vector4.One;
    Alignment alignment = Alignment.MiddleCenter;
    bool stale = true;
    (int, int) drawnFrom;

    public string Text { get => text; set => Set(ref text, value ?? ""); }
    public Font Font { get => font; set => Set(ref font, value); }

    /// <summary>Size of the letters in units of the scene.</summary>
    public float Height { get => height; set => Set(ref height, value); }
    public bool Bold { get => bold; set => Set(ref bold, value); }
    public Vector4 Color { get => color; set => Set(ref color, value); }

    /// <summary>Which point of the text stands at the object's place.</summary>
    public Alignment Alignment { get => alignment; set => Set(ref alignment, value); }

    protected override void Made()
    {
        if (!material.Lives())
            material = new("SceneText");
        var renderer = Owner.Get<MeshRenderer>() ?? Owner.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, material);
    }

    protected override void Destroyed() => mesh.Destroy();

    protected internal override void LateUpdate()
    {
        var atlas = GlyphAtlas.Shared;
        // New glyphs may move the pictures of the old ones.
        if (!stale && drawnFrom == (atlas.Generation, atlas.Height))
            return;
        Build(atlas);
        if (drawnFrom != (atlas.Generation, atlas.Height))
            Build(atlas);
        stale = false;
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (SceneText)source;
        (text, font, height, bold, color, alignment) = (from.text, from.font, from.height, from.bold, from.color, from.alignment);
    }

    /// <summary>Gives the shared material the pictures as they are in this frame.</summary>
    internal static void Send()
    {
        if (material.Lives())
            material.Set("_BaseMap", GlyphTexture.Send());
    }

    void Build(GlyphAtlas atlas)
    {
        drawnFrom = (atlas.Generation, atlas.Height);
        places.Clear();
        uvs.Clear();
        colors.Clear();
        corners.Clear();
        layout.Layout(text, new(font, Pixels) { Alignment = alignment, Bold = bold }, default);
        var sized = font.Sized(Pixels, bold, false);
        var unit = height / Pixels;
        var packed = Colors.Pack(color);
        var cells = layout.Cells;
        var rows = layout.Rows;
        for (var r = 0; r < rows.Length; r++)
            for (var i = rows[r].Start; i < (r + 1 < rows.Length ? rows[r + 1].Start : cells.Length); i++)
            {
                if (cells[i].Code is 0 or '\n')
                    continue;
                var glyph = sized.Of(cells[i].Code);
                if (!glyph.IsShown(atlas))
                    continue;
                var left = rows[r].Left + cells[i].X + glyph.Left;
                var top = glyph.Top + cells[i].Lift - rows[r].Top - Font.Baseline(Pixels);
                Add(new(left, top - glyph.Height, glyph.Width, glyph.Height), glyph);
            }
        mesh.SetPositions(CollectionsMarshal.AsSpan(places));
        mesh.SetUvs(0, CollectionsMarshal.AsSpan(uvs));
        mesh.SetColors(CollectionsMarshal.AsSpan(colors));
        mesh.SetIndices(CollectionsMarshal.AsSpan(corners));

        void Add(Area area, Glyph glyph)
        {
            var first = places.Count;
            Vector2 scale = new(1f / GlyphAtlas.Width, 1f / atlas.Height);
            ReadOnlySpan<(float X, float Y)> ends = [(0, 0), (0, 1), (1, 1), (1, 0)];
            foreach (var (x, y) in ends)
            {
                places.Add(new((area.X + x * area.Width) * unit, (area.Y + y * area.Height) * unit, 0));
                uvs.Add(new Vector2(glyph.X + x * glyph.Width, glyph.Y + (1 - y) * glyph.Height) * scale);
                colors.Add(packed);
            }
            corners.AddRange((ReadOnlySpan<int>)[first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        stale = true;
    }
}
