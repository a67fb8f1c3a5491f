/*
 * Turns the living elements of one effect into vertices, indices and one index range for each part
 * of the asset, then hands them to a renderer. Build groups the elements by node and walks the
 * parts in their order: plates and meshes go through AddElements and AddForm, bands through
 * AddBands and AddBand, with Smooth rounding those of kind LinkPipe. Arrays, counters, matrix and
 * eye are static and overwritten by each Build, so two calls must not overlap.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Makes triangles of the living elements of one effect after the other, in arrays that all effects share: plates and
/// meshes element by element, and bands through those that follow each other.
/// </summary>
static class EffectGeometry
{
    // Grows to the largest effect.
    static ShapeVertex[] vertices = new ShapeVertex[1024];
    static int[] indices = new int[2048];
    static int vertexCount, indexCount;
    static MeshPart[] parts = new MeshPart[8];

    // Elements by node, each node's in the order of their birth.
    static readonly EffectInstance[] Sorted = new EffectInstance[EffectSimulation.MaxInstances];
    static int[] ends = new int[16];
    static readonly long[] Chains = new long[EffectSimulation.MaxInstances];

    static Place[] points = new Place[64], smooth = new Place[64];

    static Matrix4x4 toWorld;
    static Vector3 eye;
    static Matrix4x4 cameraAxes;

    /// <summary>Fills a renderer, with a part for each of the asset's.</summary>
    /// <param name="world">From the space of the elements, whose axes are the world's.</param>
    /// <param name="eyeAt">The camera's place among the elements.</param>
    /// <returns>False when there is nothing to draw.</returns>
    public static bool Build(ShapeRenderer shown, ZyrEffectAsset asset, ReadOnlySpan<EffectInstance> elements, in Matrix4x4 world, Transform camera, Vector3 eyeAt)
    {
        (vertexCount, indexCount, toWorld, eye) = (0, 0, world, eyeAt);
        cameraAxes = Matrix4x4.CreateFromQuaternion(camera.Rotation);
        SortByNode(elements, asset.Nodes.Count);
        if (parts.Length < asset.Parts.Length)
            parts = new MeshPart[asset.Parts.Length];
        for (var i = 0; i < asset.Parts.Length; i++)
        {
            var first = indexCount;
            foreach (var node in asset.Parts[i].Nodes)
            {
                var start = node == 0 ? 0 : ends[node - 1];
                var own = Sorted.AsSpan(start, ends[node] - start);
                var resource = asset.Nodes[node]!;
                if (resource.Render.Kind is EffectRenderKind.Plate or EffectRenderKind.Mesh)
                    AddElements(resource, own, asset.Parts[i].IsSolid);
                else
                    AddBands(resource.Render.Kind, own);
            }
            // A part without elements still gets its empty range, so that ranges and asset parts
            // keep the same index.
            parts[i] = new(first, indexCount - first);
        }
        // The array outlives the call and would keep references to the elements; this comes before
        // the early return so that it happens either way.
        Sorted.AsSpan(0, elements.Length).Clear();
        if (indexCount == 0)
            return false;
        shown.Set(vertices.AsSpan(0, vertexCount), indices.AsSpan(0, indexCount), parts.AsSpan(0, asset.Parts.Length));
        return true;
    }

    /// <summary>
    /// A counting sort that keeps the order within a node. For three nodes with 2, 0 and 3 elements
    /// the array holds 2, 0, 3, then the starts 0, 2, 2, and after the copying the ends 2, 2, 5.
    /// Build reads node n from ends[n - 1] up to ends[n].
    /// </summary>
    static void SortByNode(ReadOnlySpan<EffectInstance> elements, int nodes)
    {
        if (ends.Length < nodes)
            ends = new int[nodes];
        var starts = ends.AsSpan(0, nodes);
        starts.Clear();
        foreach (var element in elements)
            starts[element.NodeIndex]++;
        var at = 0;
        foreach (ref var start in starts)
            (start, at) = (at, at + start);
        // Each start moves on to its node's end.
        foreach (var element in elements)
            Sorted[starts[element.NodeIndex]++] = element;
    }

    /// <summary>
    /// A mesh node can stand in two parts, one solid and one not; each of its elements is drawn in
    /// just one of them. Plates are drawn only when solid is false.
    /// </summary>
    static void AddElements(NodeResource resource, ReadOnlySpan<EffectInstance> elements, bool solid)
    {
        var isMesh = resource.Render.Kind == EffectRenderKind.Mesh;
        var view = resource.Render.ViewMode;
        var (right, up, forward) = (Row(cameraAxes, 0), Row(cameraAxes, 1), Row(cameraAxes, 2));
        var facing = view switch
        {
            EffectRender.Billboard => Axes(right, up, forward),
            EffectRender.UprightBillboard => Axes(right, Vector3.UnitY, forward),
            _ => default,
        };
        foreach (var element in elements)
        {
            // A mesh is solid until its colour begins to change.
            if (solid == (element.DiffuseRan || !isMesh))
                continue;
            Matrix4x4 axes;
            switch (view)
            {
                case EffectRender.Billboard or EffectRender.UprightBillboard: axes = facing; break;
                case EffectRender.SpeedBillboard: axes = Along(element.Velocity); break;
                case EffectRender.NoView: axes = element.Matrix; break;
                default: return;
            }
            var visual = EffectSampling.Sample(element, element.Age);
            var scale = isMesh ? visual.Scale : visual.Scale with { Z = 1 };
            // Vectors are rows, so the leftmost matrix acts first: the element's shape, then its
            // axes, then the world. Setting the translation drops whatever the shape or the
            // element's matrix brought along.
            var to = element.Shape * axes;
            to.Translation = element.Position;
            to *= toWorld;
            // Scaling the rows stretches the form before it is turned. With 4 slide steps a
            // FrameAge of 6.7 stays at step 3; without a slide the whole picture is used.
            AddForm(resource, Row(to, 0) * scale.X, Row(to, 1) * scale.Y, Row(to, 2) * scale.Z, to.Translation,
                Colors.Pack(Tint(visual.Color)), resource.Slide is { } slide ? slide[Math.Min(slide.Length - 1, (int)visual.FrameAge)] : new(0, 0, 1, 1));
        }
    }

    /// <summary>
    /// The picture is a corner and a size: with (0.5, 0, 0.5, 0.5) the uv (1, 1) becomes (1, 0.5).
    /// </summary>
    static void AddForm(NodeResource resource, Vector3 x, Vector3 y, Vector3 z, Vector3 at, uint color, Vector4 picture)
    {
        var (form, uvs, triangles) = (resource.Vertices, resource.Uvs, resource.Indices);
        var first = vertexCount;
        var to = Growing.Take(ref vertices, ref vertexCount, form.Length);
        Vector2 corner = new(picture.X, picture.Y), size = new(picture.Z, picture.W);
        for (var i = 0; i < to.Length; i++)
            to[i] = new(at + x * form[i].X + y * form[i].Y + z * form[i].Z, color, corner + uvs[i] * size);
        var order = Growing.Take(ref indices, ref indexCount, triangles.Length);
        for (var i = 0; i < order.Length; i++)
            order[i] = first + triangles[i];
    }

    /// <summary>The height points where the element moves, the surface stays upright.</summary>
    static Matrix4x4 Along(Vector3 velocity)
    {
        const float shortest = 1e-12f;
        var speed = velocity.Length();
        // At speed 0 this gives NaN, not an exception, and the test below then returns the
        // identity. Straight up needs no turn, and its cross product with UnitY would be zero.
        var way = velocity / speed;
        if (speed <= shortest || way == Vector3.UnitY)
            return Matrix4x4.Identity;
        var across = Unit(Vector3.Cross(way, Vector3.UnitY));
        return Axes(Unit(Vector3.Cross(way, across)), way, across);

        static Vector3 Unit(Vector3 vector) => vector.Length() is > shortest and var length ? vector / length : default;
    }

    static void AddBands(EffectRenderKind kind, Span<EffectInstance> elements)
    {
        if (elements.Length < 2)
            return;
        // A band goes through the children of one parent, from the oldest to the youngest.
        var chains = Chains.AsSpan(0, elements.Length);
        // Parent id in the upper half, own id in the lower: child 9 of parent 1 sorts before child
        // 5 of parent 2. Elements without a parent share the upper half 0 and so form one chain.
        for (var i = 0; i < chains.Length; i++)
            chains[i] = (long)(elements[i].Parent?.Id ?? 0) << 32 | (uint)elements[i].Id;
        chains.Sort(elements);
        for (int start = 0, end; start < chains.Length; start = end)
        {
            for (end = start + 1; end < chains.Length && chains[end] >> 32 == chains[start] >> 32;)
                end++;
            if (end - start > 1)
                AddBand(kind, elements[start..end]);
        }
    }

    static void AddBand(EffectRenderKind kind, ReadOnlySpan<EffectInstance> chain)
    {
        var count = 0;
        Reserve(ref points, chain.Length);
        foreach (var element in chain)
        {
            // Measured from the last point kept, so a run of elements at one place leaves only its
            // first.
            if (kind == EffectRenderKind.LinkPipe && count > 0 && LinkPipe.SamePlace(points[count - 1].At, element.Position))
                continue;
            var visual = EffectSampling.Sample(element, element.Age);
            points[count++] = new(element.Position, visual.Scale.X, Tint(visual.Color), Row(element.Matrix, 1));
        }
        if (count < 2)
            return;
        ReadOnlySpan<Place> places = kind == EffectRenderKind.LinkPipe ? Smooth(points.AsSpan(0, count)) : points.AsSpan(0, count);
        // Ends closer than 0.0001 draw nothing, even if the band wanders far between them.
        if (Vector3.DistanceSquared(places[0].At, places[^1].At) < 1e-8f)
            return;

        var last = places.Length - 1;
        var first = vertexCount;
        var to = Growing.Take(ref vertices, ref vertexCount, places.Length * 2);
        for (var i = 0; i <= last; i++)
        {
            ref readonly var place = ref places[i];
            // LinkObject bands lie as their elements do. The others face the eye, with the way
            // taken from the neighbours on both sides, or from one side at the ends.
            var side = kind == EffectRenderKind.LinkObject ? place.Side * place.Width
                : Across(place.At - eye, places[Math.Min(i + 1, last)].At - places[Math.Max(i - 1, 0)].At) * Math.Abs(place.Width);
            // With 5 places LinkObject gets 1, 1/3, -1/3, -1, -5/3, the others 0 to 1 in quarters.
            // Max keeps a LinkObject band of two places from dividing by zero.
            var u = kind == EffectRenderKind.LinkObject ? 1 - 2f * i / Math.Max(last - 1, 1) : (float)i / last;
            var color = Colors.Pack(place.Color);
            to[i * 2] = new(Vector3.Transform(place.At + side, toWorld), color, new(u, 0));
            to[i * 2 + 1] = new(Vector3.Transform(place.At - side, toWorld), color, new(u, 1));
        }
        var order = Growing.Take(ref indices, ref indexCount, last * 6);
        for (var i = 0; i < last; i++)
        {
            // Even vertices lie on one edge, odd ones on the other; both triangles of a step turn
            // the same way round.
            var at = first + i * 2;
            ReadOnlySpan<int> both = [at, at + 1, at + 2, at + 1, at + 3, at + 2];
            both.CopyTo(order[(i * 6)..]);
        }
    }

    /// <summary>Turns the width of a band to the eye.</summary>
    static Vector3 Across(Vector3 sight, Vector3 way)
    {
        var across = Vector3.Cross(sight, way);
        // This is the length of sight times that of way times the sine of their angle, so
        // comparing it with sight makes the test independent of the distance to the eye.
        var length = across.Length();
        // Seen along its way, a band has no width.
        return length > 1e-5f * sight.Length() ? across / length : default;
    }

    /// <summary>Three points for each step of the chain, on a curve that passes near its places.</summary>
    static ReadOnlySpan<Place> Smooth(ReadOnlySpan<Place> chain)
    {
        const int parts = 3;
        var last = chain.Length - 1;
        Reserve(ref smooth, last * parts + 1);
        for (var i = 0; i < last * parts; i++)
        {
            var (s, sub) = Math.DivRem(i, parts);
            var t = LinkPipe.T(sub);
            float t2 = t * t, t3 = t2 * t;
            ref readonly var from = ref chain[s];
            ref readonly var to = ref chain[s + 1];
            // Weights of a uniform cubic B-spline, which add up to 6. At t = 0 the point is one
            // sixth the previous place, four sixths this one and one sixth the next; at either end
            // of the chain the end itself stands in for the missing neighbour.
            var at = (chain[Math.Max(s - 1, 0)].At * (1 - 3 * t + 3 * t2 - t3) + from.At * (4 - 6 * t2 + 3 * t3)
                + to.At * (1 + 3 * t + 3 * t2 - 3 * t3) + chain[Math.Min(s + 2, last)].At * t3) / 6;
            smooth[i] = new(at, LinkPipe.Width(from.Width, to.Width, sub), Vector4.Lerp(from.Color, to.Color, t), from.Side);
        }
        // The loop stops short of the end, so the last place is set exactly. Four places make 10
        // points.
        smooth[last * parts] = chain[last];
        return smooth.AsSpan(0, last * parts + 1);
    }

    static Vector3 Row(in Matrix4x4 m, int row) => row switch { 0 => new(m.M11, m.M12, m.M13), 1 => new(m.M21, m.M22, m.M23), _ => new(m.M31, m.M32, m.M33) };

    static Vector4 Tint(in Color4 color) => new(color.R, color.G, color.B, color.A);

    static Matrix4x4 Axes(Vector3 x, Vector3 y, Vector3 z) => new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);

    /// <summary>
    /// Drops the old contents, so call it before filling. From 64, a need of 70 gives 128 and a
    /// need of 200 gives 200.
    /// </summary>
    static void Reserve<T>(ref T[] array, int length)
    {
        if (array.Length < length)
            array = new T[Math.Max(length, array.Length * 2)];
    }

    /// <summary>A point of a band.</summary>
    /// <param name="Side">The direction of its width, for those that lie as their elements do.</param>
    readonly record struct Place(Vector3 At, float Width, Vector4 Color, Vector3 Side);
}
