using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrAutoPath
{
    /// <summary>Golden arrows on the ground along the way ahead.</summary>
    public sealed class Arrows : IDisposable
    {
        const float Spacing = 12, FirstAt = 9, Lift = 0.4f, HalfWidth = 2.6f, Length = 4.4f;
        const int MaxArrows = 1500;
        /// <summary>Arrows this near are set on the ground again twice a second.</summary>
        const float ProbeReach = 320, HighestStep = 40, LeastStep = 0.01f;
        const double ProbeSeconds = 0.5;

        /// <summary>So many arrows of a new way are set on the ground in a frame.</summary>
        const int FirstProbes = 100;

        /// <summary>So near before the player there is none.</summary>
        const float Ahead = 6;
        const uint Gold = 215u << 24 | 72 << 16 | 186 << 8 | 238;

        // Across and along, in half widths and lengths: the tip, the wings and the shaft.
        static readonly Vector2[] Shape = [new(0, 1), new(-1, 0.05f), new(1, 0.05f), new(-0.34f, 0.12f), new(0.34f, 0.12f), new(0.34f, -0.95f), new(-0.34f, -0.95f)];
        static readonly int[] Triangles = [0, 2, 1, 3, 4, 5, 3, 5, 6];

        readonly Placed[] arrows = new Placed[MaxArrows];
        readonly Vector3[] points = new Vector3[MaxArrows * Shape.Length];
        readonly uint[] colors = new uint[MaxArrows * Shape.Length];
        readonly int[] indices = new int[MaxArrows * Triangles.Length];
        readonly List<Vector3> line = new(64);
        int count, first, grounded, version = -1;
        bool dirty;
        double probedAt;
        (Mesh Mesh, Material Material)? drawn;

        record struct Placed(Vector3 At, Vector2 Way, int Segment, float Along);

        /// <param name="ground">The height of the ground near a point, or not a number.</param>
        public void Draw(ZyrAutoPath path, Func<Vector3, float, float>? ground)
        {
            if (version != path.Version)
                Lay(path);
            for (var last = Math.Min(count, grounded + FirstProbes); grounded < last; grounded++)
                SetOnGround(ref arrows[grounded], ground);
            var me = path.me();
            if (Clock.UnscaledTime - probedAt >= ProbeSeconds && me is { } near)
                SetOnGround(near, ground);
            var next = FirstAhead(path, me);
            dirty |= next != first;
            first = next;
            if (first >= count)
                return;
            drawn ??= Make();
            var (mesh, material) = drawn.Value;
            if (dirty)
                Write(mesh);
            dirty = false;
            Engine.Drawing.Draw.Once(mesh, 0, material, Matrix4x4.Identity);
        }

        public void Dispose()
        {
            drawn?.Mesh.Destroy();
            drawn?.Material.Destroy();
            drawn = null;
        }

        void Lay(ZyrAutoPath path)
        {
            (version, count, first, grounded, probedAt, dirty) = (path.Version, 0, 0, 0, Clock.UnscaledTime, true);
            path.PlanLine(line);
            float covered = 0, next = FirstAt;
            for (var i = 0; i + 1 < line.Count; i++)
            {
                var way = new Vector2(line[i + 1].X - line[i].X, line[i + 1].Z - line[i].Z);
                var length = way.Length();
                if (length < LeastStep)
                    continue;
                for (; next <= covered + length && count < MaxArrows; next += Spacing)
                    arrows[count++] = new(Vector3.Lerp(line[i], line[i + 1], (next - covered) / length), way / length, i, next - covered);
                covered += length;
            }
        }

        void SetOnGround(Vector3 me, Func<Vector3, float, float>? ground)
        {
            probedAt = Clock.UnscaledTime;
            for (var i = first; i < count; i++)
                if (Flat(arrows[i].At, me) <= ProbeReach)
                    SetOnGround(ref arrows[i], ground);
        }

        void SetOnGround(ref Placed arrow, Func<Vector3, float, float>? ground)
        {
            if (ground != null && ground(arrow.At, arrow.At.Y) is var height && MathF.Abs(height - arrow.At.Y) is > LeastStep and <= HighestStep)
                (arrow.At, dirty) = (arrow.At with { Y = height }, true);
        }

        int FirstAhead(ZyrAutoPath path, Vector3? me)
        {
            var i = first;
            while (i < count && arrows[i].Segment < path.LegIndex)
                i++;
            if (me is not { } at || path.LegIndex + 1 >= line.Count)
                return i;
            var (from, to) = (line[path.LegIndex], line[path.LegIndex + 1]);
            var way = new Vector2(to.X - from.X, to.Z - from.Z);
            if (way.Length() < LeastStep)
                return i;
            var along = Vector2.Dot(new(at.X - from.X, at.Z - from.Z), Vector2.Normalize(way));
            while (i < count && arrows[i].Segment == path.LegIndex && arrows[i].Along < along + Ahead)
                i++;
            return i;
        }

        void Write(Mesh mesh)
        {
            var (vertices, corners) = (0, 0);
            for (var i = first; i < count; i++)
            {
                var (at, way, _, _) = arrows[i];
                foreach (var triangle in Triangles)
                    indices[corners++] = vertices + triangle;
                foreach (var point in Shape)
                {
                    var (across, along) = (point.X * HalfWidth, point.Y * Length);
                    points[vertices++] = at + new Vector3(way.X * along + way.Y * across, Lift, way.Y * along - way.X * across);
                }
            }
            mesh.SetPositions(points.AsSpan(0, vertices));
            mesh.SetColors(colors.AsSpan(0, vertices));
            mesh.SetIndices(indices.AsSpan(0, corners));
        }

        (Mesh, Material) Make()
        {
            Array.Fill(colors, Gold);
            // Shows the colour of the corners, mixed with the fog.
            var material = new Material("ZyrMobile/Effect", "auto-path arrows");
            foreach (var (name, value) in new[] { ("_SrcBlend", 5), ("_DstBlend", 10), ("_Cull", 0), ("_ColorOp", 2), ("_ColorArg1", 0), ("_AlphaOp", 2), ("_AlphaArg1", 0) })
                material.Set(name, value);
            return (new("auto-path arrows"), material);
        }
    }
}
