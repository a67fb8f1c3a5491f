/*
 * Shows a simulated effect on a software raster. The constructor compiles the effect file, creates
 * the simulation and prepares a Part with picture and shape for each node that renders. The caller
 * moves time on through Running; Draw only reads the elements alive at that moment and can be
 * called after any step. Plates and meshes are drawn one by one through DrawElement, while other
 * kinds become bands through DrawBand.
 */
using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Draws a running effect from its files, so that it can be judged without a graphics card.</summary>
public sealed class EffectView
{
    const uint Adds = 2;

    /// <summary>
    /// Corners, uvs and indices belong together by position. The arrays are shared by the Parts of
    /// all nodes without a mesh, so they must not be written to.
    /// </summary>
    static readonly Vector3[] PlateCorners = [new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0), new(-0.5f, -0.5f, 0)];
    static readonly Vector2[] PlateUvs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
    static readonly int[] PlateIndices = [0, 1, 2, 0, 2, 3];

    /// <summary>
    /// Has the same index as Effect.Nodes and the NodeIndex of the elements; null stands for a node
    /// that draws nothing.
    /// </summary>
    readonly Part?[] parts;

    public EffectView(IReadOnlyDictionary<string, byte[]> files, string path, bool loop)
    {
        Effect = CompiledEffect.Compile(EffFile.Parse(files[path]));
        Running = new(Effect, loop, 7);
        parts = [.. Effect.Nodes.Select(node => node.Render is { } render ? MakePart(files, node, render) : null)];
    }

    public CompiledEffect Effect { get; }
    public EffectSimulation Running { get; }

    /// <param name="view">From the world to pixels, with z away from the viewer.</param>
    public void Draw(Raster raster, Matrix4x4 view)
    {
        // The columns of the view hold the world directions of pixel x, pixel y and depth, each as
        // long as the scale. Dividing by the length of the first makes all three unit vectors,
        // which holds only while the view scales all axes alike. Up is negated because pixel y
        // grows downwards.
        var scale = 1 / new Vector3(view.M11, view.M21, view.M31).Length();
        var camera = new Camera(view,
            new Vector3(view.M11, view.M21, view.M31) * scale,
            new Vector3(view.M12, view.M22, view.M32) * -scale,
            new Vector3(view.M13, view.M23, view.M33) * scale);
        for (var node = 0; node < parts.Length; node++)
        {
            if (parts[node] is not { } part)
                continue;
            // Keeps the order of Instances, and so does GroupBy below. A band depends on it, since
            // it joins neighbours in the list; grouping by parent keeps the trails of different
            // parents apart.
            List<EffectInstance> elements = [];
            foreach (var element in Running.Instances)
                if (element.NodeIndex == node)
                    elements.Add(element);
            if (part.Render.Kind is EffectRenderKind.Plate or EffectRenderKind.Mesh)
                elements.ForEach(element => DrawElement(raster, camera, part, element));
            else
                foreach (var chain in elements.GroupBy(element => element.Parent))
                    DrawBand(raster, camera, part, [.. chain]);
        }
    }

    static void DrawElement(Raster raster, Camera camera, Part part, EffectInstance element)
    {
        var visual = EffectSampling.Sample(element, element.Age);
        // A view mode that Basis doesn't know gives null, and the element is left out.
        if (Basis(camera, part.Render.ViewMode, element) is not { } basis)
            return;
        // One row for each step of life, held at the last when the age runs past it. X and Y are
        // the offset and Z and W the size of the part shown, so without a slide the whole picture
        // is used.
        var slide = part.Slide is { } rows ? rows[Math.Min(rows.Length - 1, (int)visual.FrameAge)] : new(0, 0, 1, 1);
        // Taken once outside the loop, because stack memory is only given back when the method
        // returns.
        Span<Vector3> corners = stackalloc Vector3[3];
        Span<Vector2> uvs = stackalloc Vector2[3];
        for (var i = 0; i < part.Indices.Length; i += 3)
        {
            for (var k = 0; k < 3; k++)
            {
                var vertex = part.Indices[i + k];
                // The size comes first, then the element's own shape, then the turn to the viewer.
                // The position is added afterwards, so none of these moves the element from its
                // place.
                var place = element.Position + Vector3.TransformNormal(part.Corners[vertex] * visual.Scale, element.Shape * basis);
                corners[k] = Vector3.Transform(place, camera.View);
                uvs[k] = new Vector2(slide.X, slide.Y) + part.Uvs[vertex] * new Vector2(slide.Z, slide.W);
            }
            raster.Blend(corners, uvs, part.Picture, Tint(element), part.Render.Resource.DstBlend == Adds);
        }
    }

    /// <summary>A band through the places of elements that follow each other.</summary>
    static void DrawBand(Raster raster, Camera camera, Part part, EffectInstance[] chain)
    {
        const int between = 3;
        // Three points for each pair of neighbours and one for the end: four elements give ten
        // points. A single element gives one point, and nothing is drawn.
        var count = (chain.Length - 1) * between + 1;
        var points = new (Vector3 Place, float Width, Vector4 Tint)[Math.Max(0, count)];
        for (var i = 0; i < count; i++)
        {
            int s = i / between, last = chain.Length - 1;
            var t = i % between / (float)between;
            // Indices are held within the chain, so at the ends the first or last element stands
            // in for missing neighbours.
            Vector3 p0 = chain[Math.Max(s - 1, 0)].Position, p1 = chain[s].Position, p2 = chain[Math.Min(s + 1, last)].Position, p3 = chain[Math.Min(s + 2, last)].Position;
            float t2 = t * t, t3 = t2 * t;
            // A uniform cubic B-spline, whose four weights add up to 6. It is smooth but only
            // passes near the places: at t = 0 it gives (p0 + 4 * p1 + p2) / 6.
            var place = (p0 * (1 - 3 * t + 3 * t2 - t3) + p1 * (4 - 6 * t2 + 3 * t3) + p2 * (1 + 3 * t + 3 * t2 - 3 * t3) + p3 * t3) / 6;
            var next = chain[Math.Min(s + 1, last)];
            points[i] = (place, Brush.Mix(chain[s].Scale.X, next.Scale.X, t), Vector4.Lerp(Tint(chain[s]), Tint(next), t));
        }
        Span<Vector3> corners = stackalloc Vector3[4];
        for (var i = 0; i + 1 < count; i++)
        {
            for (var end = 0; end < 2; end++)
            {
                var (place, width, _) = points[i + end];
                // The direction runs from the point before to the point after. Neighbouring pieces
                // work out the same corners for the point they share, so the band has no gaps at
                // its bends.
                var way = points[Math.Min(i + end + 1, count - 1)].Place - points[Math.Max(i + end - 1, 0)].Place;
                var across = Vector3.Cross(way, camera.Forward);
                // Square to both the path and the line of sight, so the band turns its surface to
                // the viewer; width counts for each side. Where the path stands still or runs
                // along the line of sight there is no such direction, and the band narrows to a
                // point instead of giving NaN.
                across = across.LengthSquared() > 1e-9f ? Vector3.Normalize(across) * width : default;
                corners[end * 2] = Vector3.Transform(place + across, camera.View);
                corners[end * 2 + 1] = Vector3.Transform(place - across, camera.View);
            }
            // U goes from 0 to 1 over the whole chain, however long it is. Two elements already
            // make four points, so the divisor is at least 3 here.
            float u0 = i / (count - 1f), u1 = (i + 1) / (count - 1f);
            var adds = part.Render.Resource.DstBlend == Adds;
            raster.Blend([corners[0], corners[1], corners[2]], [new(u0, 0), new(u0, 1), new(u1, 0)], part.Picture, points[i].Tint, adds);
            raster.Blend([corners[1], corners[3], corners[2]], [new(u0, 1), new(u1, 1), new(u1, 0)], part.Picture, points[i].Tint, adds);
        }
    }

    /// <summary>
    /// The rows of the result say where the shape's x, y and z axes point in the world.
    /// UprightBillboard swaps only the height for the world's y.
    /// </summary>
    static Matrix4x4? Basis(Camera camera, string view, EffectInstance element) => view switch
    {
        EffectRender.Billboard => Rows(camera.Right, camera.Up, camera.Forward),
        EffectRender.UprightBillboard => Rows(camera.Right, Vector3.UnitY, camera.Forward),
        EffectRender.SpeedBillboard => Along(element.Velocity),
        EffectRender.NoView => element.Matrix,
        _ => null,
    };

    /// <summary>The height points where the element moves, the surface stays upright.</summary>
    static Matrix4x4 Along(Vector3 velocity)
    {
        // Without movement, or straight up or down, there is no sideways direction to normalize,
        // so the shape stays unturned. For a velocity along x, its height lies along x, its width
        // along -y and its surface faces z.
        if (velocity.LengthSquared() < 1e-12f)
            return Matrix4x4.Identity;
        var way = Vector3.Normalize(velocity);
        var across = Vector3.Cross(way, Vector3.UnitY);
        if (across.LengthSquared() < 1e-12f)
            return Matrix4x4.Identity;
        across = Vector3.Normalize(across);
        return Rows(Vector3.Normalize(Vector3.Cross(way, across)), way, across);
    }

    static Matrix4x4 Rows(Vector3 x, Vector3 y, Vector3 z) => new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);

    static Vector4 Tint(EffectInstance element)
    {
        var color = element.Diffuse;
        // Unpacks alpha, red, green and blue, from the highest byte down, into x = red to w =
        // alpha: 0x80FF0000 becomes (1, 0, 0, 0.5).
        return new Vector4(color >> 16 & 255, color >> 8 & 255, color & 255, color >> 24) / 255;
    }

    /// <summary>
    /// Decodes once what each Draw needs. The texture, and the mesh if one is named, must be among
    /// the files, as the lookup has no fallback. Flat mesh arrays are regrouped, three numbers to a
    /// corner and two to a uv.
    /// </summary>
    static Part MakePart(IReadOnlyDictionary<string, byte[]> files, EffectNode node, EffectRender render)
    {
        var picture = Ddj.Decode(files[render.Texture]);
        var slide = EffectSampling.TextureSlide(render.TextureSlide, node.LifeTicks);
        if (render.MeshPath == null)
            return new(render, picture, slide, PlateCorners, PlateUvs, PlateIndices);
        var mesh = Bms.Parse(files[render.MeshPath]);
        return new(render, picture, slide,
            [.. Enumerable.Range(0, mesh.VertexCount).Select(i => new Vector3(mesh.Positions.AsSpan(i * 3, 3)))],
            [.. Enumerable.Range(0, mesh.VertexCount).Select(i => new Vector2(mesh.Uvs[i * 2], mesh.Uvs[i * 2 + 1]))],
            [.. mesh.Indices.Select(i => (int)i)]);
    }

    readonly record struct Camera(Matrix4x4 View, Vector3 Right, Vector3 Up, Vector3 Forward);

    sealed record Part(EffectRender Render, RgbaImage Picture, Vector4[]? Slide, Vector3[] Corners, Vector2[] Uvs, int[] Indices);
}
