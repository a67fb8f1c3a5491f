/*
 * Keeps a list of footprints, each already cut to the ground's triangles, and draws them as one
 * mesh with a part for sand and one for snow. Add and Clear only change the list and set isDirty;
 * Update ages the prints, drops those whose time is over and calls Rebuild when something visible
 * changed. Made must have found the shader, or shown stays null and Add refuses each print.
 */
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The prints of feet on sand and snow, as one mesh. They fade after a while.</summary>
public sealed class ZyrFootprints : Component
{
    public const int MaxPrints = 1024, MaxVertices = 60000;

    const string ShaderName = "ZyrMobile/Footprint";
    const int FullAlpha = 255;
    const float Width = 2, Length = 3.5f;

    /// <summary>Sand and snow; each is a part of the mesh.</summary>
    static readonly string[] texturePaths = [Footprints.TextureOf(1)!, Footprints.TextureOf(9)!];

    /// <summary>
    /// Oldest first, as Add appends; both the limit in Add and the one in Rebuild rely on that
    /// order.
    /// </summary>
    readonly List<Print> prints = new(64);
    readonly List<Vector3> vertices = [], clipped = [];
    readonly List<Vector2> uvs = [], clippedUvs = [];
    readonly List<uint> colors = [];
    readonly List<int> indices = [], snow = [], clippedIndices = [];
    MeshRenderer? shown;
    bool hidden, isDirty;

    /// <summary>The ground's height at x and z; null where there is none.</summary>
    public Func<float, float, float?>? GroundHeight { get; set; }

    public int Count => prints.Count;

    /// <summary>
    /// Only drawing stops while this is set: prints can still be added, and they go on ageing.
    /// </summary>
    public bool Hidden
    {
        get => hidden;
        set
        {
            hidden = value;
            Show();
        }
    }

    public static ZyrFootprints Create() => new SceneObject("Footprints").Add<ZyrFootprints>();

    /// <param name="material">What the ground is made of.</param>
    /// <param name="angle">The yaw of the foot.</param>
    /// <returns>Whether the ground takes a print there.</returns>
    public bool Add(int material, Vector3 at, float angle, bool mirror)
    {
        // The index in texturePaths is also the part of the mesh, 0 for sand and 1 for snow. A
        // material without one of these textures gives −1.
        var kind = Array.IndexOf(texturePaths, Footprints.TextureOf(material));
        if (kind < 0 || shown == null
            || !Footprints.Clip(Footprints.GroundTriangles(at, Width, Length, GroundHeight), at, angle, mirror, Width, Length, clipped, clippedUvs, clippedIndices))
            return false;
        // When 1024 prints are there, the oldest makes room for the new one.
        if (prints.Count == MaxPrints)
            prints.RemoveAt(0);
        // Interface pictures begin with their bottom row.
        prints.Add(new(kind == 1, [.. clipped], [.. clippedUvs.Select(static uv => uv with { Y = 1 - uv.Y })], [.. clippedIndices]));
        return isDirty = true;
    }

    public void Clear()
    {
        // Marks the mesh as outdated so that the next Update empties it; without that, Update
        // would return early on an empty list and the old prints would stay in view.
        isDirty |= prints.Count > 0;
        prints.Clear();
    }

    protected override void Made()
    {
        if (!Shader.Get(ShaderName).IsSupported)
        {
            Log.Warning("[ZyrMobile] footprints: no shader, none are drawn");
            return;
        }
        shown = Owner.Add<MeshRenderer>(static renderer =>
        {
            (renderer.Mesh, renderer.Hidden) = (new("footprints"), true);
            // The materials must keep the order of texturePaths, because Rebuild gives the mesh
            // its parts in that order.
            renderer.SetMaterials([.. texturePaths.Select(static path =>
            {
                var material = new Material(ShaderName, path);
                material.Set("_BaseMap", ZyrUiTextures.Load(path));
                return material;
            })]);
        });
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Footprints);
        if (prints.Count == 0 && !isDirty)
            return;
        // A long pause counts as one LongestFrame at most, so prints do not vanish all at once
        // after it.
        var ms = Math.Min(Clock.Delta, Clock.LongestFrame) * 1000;
        // Print is a struct, so it is changed by reference within the list; a plain loop would
        // change copies. The list must not grow or shrink while the span is in use, hence the
        // removal afterwards.
        foreach (ref var print in CollectionsMarshal.AsSpan(prints))
        {
            print.RemainingMs -= ms;
            var alpha = Footprints.Alpha((int)print.RemainingMs, Footprints.LifeMs, 0, FullAlpha);
            // Alpha is a whole number, so frames in which it stays the same for all prints need no
            // new mesh.
            isDirty |= alpha != print.Alpha;
            print.Alpha = alpha;
        }
        prints.RemoveAll(static print => print.RemainingMs <= 0);
        if (isDirty)
            Rebuild();
    }

    protected override void Destroyed()
    {
        // The mesh, the materials and their textures belong to this component. Each texture is
        // reached through its material and so goes first.
        shown?.Mesh?.Destroy();
        foreach (var material in shown == null ? default : shown.Materials)
        {
            material?.GetTexture("_BaseMap")?.Destroy();
            material?.Destroy();
        }
    }

    void Rebuild()
    {
        isDirty = false;
        vertices.Clear();
        uvs.Clear();
        colors.Clear();
        indices.Clear();
        snow.Clear();
        foreach (var print in prints)
        {
            var first = vertices.Count;
            // Stops at the first print that would not fit: with 59998 vertices, one of 4 would
            // make 60002. The newer prints are the ones left out.
            if (first + print.Points.Length > MaxVertices)
                break;
            vertices.AddRange(print.Points);
            uvs.AddRange(print.Uvs);
            // White with the print's alpha in the top byte: an alpha of 128 gives 0x80FFFFFF.
            for (var i = 0; i < print.Points.Length; i++)
                colors.Add(0xFFFFFF | (uint)print.Alpha << 24);
            // A print counts its indices from its own first point, so they are moved on by the
            // vertices before it: with first at 6, index 2 becomes 8.
            foreach (var index in print.Indices)
                (print.IsSnow ? snow : indices).Add(first + index);
        }
        if (shown?.Mesh is { } mesh)
        {
            // Taken before the snow is appended, as it is where the second part starts: 12 indices
            // of sand and 6 of snow give the parts (0, 12) and (12, 6).
            var onSand = indices.Count;
            indices.AddRange(snow);
            mesh.SetPositions(CollectionsMarshal.AsSpan(vertices));
            mesh.SetUvs(0, CollectionsMarshal.AsSpan(uvs));
            mesh.SetColors(CollectionsMarshal.AsSpan(colors));
            mesh.SetIndices(CollectionsMarshal.AsSpan(indices), new MeshPart(0, onSand), new MeshPart(onSand, snow.Count));
        }
        Show();
    }

    void Show() => shown?.Hidden = hidden || indices.Count == 0;

    record struct Print(bool IsSnow, Vector3[] Points, Vector2[] Uvs, int[] Indices)
    {
        /// <summary>
        /// Set through the constructor; default(Print) would have 0 here and be removed by the next
        /// Update.
        /// </summary>
        public float RemainingMs = Footprints.LifeMs;
        /// <summary>−1 until first shown.</summary>
        public int Alpha = -1;
    }
}
