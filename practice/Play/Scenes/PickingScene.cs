/*
 * Casts a ray through the mouse into a small landscape of hills, rings and boxes, marks the
 * nearest point it meets and names everything along it. Build makes the shapes, each with a
 * collider, and hooks Pick to the host's Interacting event; Step only moves the mouse in scripted
 * runs. Pick keeps the renderer it met last in a field, so the highlight changes only when the
 * mouse reaches another thing. Sheet and BoxSurface make the geometry from formulas, for drawing
 * and, with sheets, for the mesh colliders too.
 */
using ZyrMobile.Engine.Drawing;
using static ZyrMobile.Practice.Play.Scenes.InterfaceArt;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>What lies under the mouse, found by a ray through hills, rings and boxes.</summary>
public sealed class PickingScene : PlayScene
{
    const int ThingLayer = 29, MarkLayer = 2;

    static readonly Vector4 Grass = new(0.36f, 0.5f, 0.3f, 1), Clay = new(0.72f, 0.5f, 0.36f, 1), Picked = new(1, 0.85f, 0.35f, 1);

    // In a run with pictures the mouse goes here: a box, a ring, through the ring, the ground, the sky.
    static readonly (int Frame, Vector2 Part)[] route =
        [(5, new(0.29f, 0.47f)), (15, new(0.548f, 0.49f)), (25, new(0.5f, 0.47f)), (35, new(0.3f, 0.2f)), (45, new(0.5f, 0.97f))];

    /// <summary>
    /// Reused for every ray, so only the first count entries belong to the present one; a ray
    /// reports at most 8 hits.
    /// </summary>
    readonly RayHit[] hits = new RayHit[8];
    EngineHost host = null!;
    Camera camera = null!;
    SceneObject mark = null!;
    Label told = null!;
    /// <summary>
    /// What the last ray met first, the hills included though they aren't coloured; null for the
    /// sky.
    /// </summary>
    Renderer? shining;
    bool isScripted;

    public override string Name => "picking";
    public override string Shows => "what a ray through the mouse meets: hills, rings with holes, boxes";
    /// <summary>
    /// Five frames after each move of the mouse: 10, 20, 30, 40 and 50.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [.. route.Select(static stop => stop.Frame + 5)];

    public override void Build(EngineHost host, PlayOptions options)
    {
        (this.host, isScripted) = (host, options.Headless || options.Shots != null);
        camera = new SceneObject("Camera").Add<Camera>();
        camera.ClearColor = new(0.55f, 0.66f, 0.78f, 1);
        camera.Transform.SetLocal(new(0, 46, -95), Space.Turn(20, 0, 0), Vector3.One);
        new SceneObject("Sun").Add<Light>().Transform.LocalRotation = Space.Turn(50, 35, 0);

        Place("hills", Sheet(48, 48, static (u, v) =>
        {
            // Spreads the sheet over X from -110 to 110 and Z from -80 to 140, with hills up to 5
            // high or deep.
            var (x, z) = (u * 220 - 110, v * 220 - 80);
            return new(x, 5 * MathF.Sin(x * 0.08f) * MathF.Cos(z * 0.07f), z);
        }), Grass, default, 0);
        var ring = Sheet(48, 20, static (u, v) =>
        {
            // The tube runs backwards so that v × u points out of the ring. At u = v = 0, v leads
            // to -Z and u to +Y, whose cross product is +X, away from the middle; without the
            // minus the front would face inward.
            var (around, tube) = (u * MathF.Tau, -v * MathF.Tau);
            // Goes from 6 to 12, which leaves a hole of radius 6 for the ray to pass through.
            var outward = 9 + 3 * MathF.Cos(tube);
            return new(outward * MathF.Cos(around), outward * MathF.Sin(around), 3 * MathF.Sin(tube));
        });
        Place("near ring", ring, Clay, new(0, 14, -10), 0);
        Place("far ring", ring, Clay, new(6, 15, 30), 35);
        Place("lying ring", ring, Clay, new(44, 7, 5), 0).LocalRotation = Space.Turn(80, 0, 20);
        for (var i = 0; i < 5; i++)
            PlaceBox($"box {i + 1}", new(-44 + i * 3, 8 + i, i * 22 - 20), i * 18);

        mark = new SceneObject("Mark") { Layer = MarkLayer };
        // The mark has no collider, so the ray can't hit it, though it sits right at the picked
        // point.
        Draw(mark, Sheet(12, 8, static (u, v) => Ball(u, v) * 0.9f), Picked);
        var line = At(Canvas(default), "Line", 16, 12, 900, 30);
        told = Text(line, "", 20, Pale);
        told.Owner.Add<Shadow>();
        host.Interacting += Pick;
    }

    public override void Step(int frame)
    {
        // Stops are parts of the window with Y counted from the bottom: 0.3, 0.2 in a window of
        // 1000 by 800 is 300, 160. The sky is near the top at 0.97.
        foreach (var stop in route)
            if (isScripted && stop.Frame == frame)
                host.Window.Script.MoveMouse(stop.Part * new Vector2(host.Window.Width, host.Window.Height));
    }

    void Pick()
    {
        // The mask lets every layer through. What follows takes hits[0] as the nearest and the
        // rest as lying behind it, so it depends on that order.
        var count = Physics.CastAll(camera.RayAt(Input.Mouse), camera.Far, uint.MaxValue, hits);
        mark.ActiveSelf = count > 0;
        var under = count > 0 ? hits[0].Collider.Owner.Get<Renderer>() : null;
        // Colours change only when another renderer is met, and the old one is reset before the
        // new one is remembered.
        if (under != shining)
        {
            shining?.Properties = null;
            // The hills are on layer 0 and so keep their colour, but they still become the
            // remembered renderer, which clears the thing left behind.
            if (under?.Owner.Layer == ThingLayer)
                under.Properties!.Set("_Color", Picked);
            shining = under;
        }
        if (count > 0)
            mark.Transform.LocalPosition = hits[0].Point;
        told.Text = count == 0 ? "nothing" : string.Join(", behind it ",
            hits.Take(count).Select(static hit => $"{hit.Collider.Owner.Name} at {hit.Distance:0.0}"));
    }

    static Transform Place(string name, Surface surface, Vector4 color, Vector3 position, float yaw)
    {
        // The colour decides the layer: whatever is Grass counts as ground and never lights up.
        var thing = new SceneObject(name) { Layer = color == Grass ? 0 : ThingLayer };
        thing.Transform.SetLocal(position, Space.Turn(0, yaw, 0), Vector3.One);
        Draw(thing, surface, color);
        // Built from the same triangles as the drawn mesh, so a ray goes through a ring's hole
        // just as the eye does. The transform is returned so that the caller can tilt the thing
        // further.
        thing.Add<MeshCollider>().Mesh = new(name, surface.Positions, surface.Indices);
        return thing.Transform;
    }

    static void PlaceBox(string name, Vector3 position, float yaw)
    {
        var thing = new SceneObject(name) { Layer = ThingLayer };
        thing.Transform.SetLocal(position, Space.Turn(0, yaw, 0), Vector3.One);
        // BoxSurface takes half the size and the collider all of it, so 5, 6, 5 here must stay
        // half of 10, 12, 10 below.
        Draw(thing, BoxSurface(new(5, 6, 5)), Clay);
        thing.Add<BoxCollider>().Size = new(10, 12, 10);
    }

    static void Draw(SceneObject thing, Surface surface, Vector4 color)
    {
        // Mesh and material are made per thing, even where several share one surface, as the three
        // rings do.
        var mesh = new Mesh(thing.Name);
        mesh.SetPositions(surface.Positions);
        mesh.SetNormals(surface.Normals);
        mesh.SetIndices(surface.Indices);
        var material = new Material("Lit");
        material.Set("_Color", color);
        var shown = thing.Add<MeshRenderer>();
        (shown.Mesh, shown.Material) = (mesh, material);
    }

    static Vector3 Ball(float u, float v)
    {
        // A ball of radius 1: u goes once round, v climbs from the bottom pole at 0 to the top one
        // at 1.
        var (around, up) = (u * MathF.Tau, (v - 0.5f) * MathF.PI);
        return new(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around));
    }

    /// <summary>A curved sheet over u and v from 0 to 1; its front is where v × u points.</summary>
    static Surface Sheet(int columns, int rows, Func<float, float, Vector3> place)
    {
        // Step for the slopes on both sides of a point. At the edges place is asked for u and v
        // slightly below 0 or above 1, so it must accept them.
        const float near = 1e-3f;
        var positions = new List<Vector3>();
        var normals = new List<Vector3>();
        var indices = new List<int>();
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                // Taken before the point is added, so it is that point's own index.
                var (u, v, at) = ((float)column / columns, (float)row / rows, positions.Count);
                positions.Add(place(u, v));
                normals.Add(Vector3.Normalize(Vector3.Cross(place(u, v + near) - place(u, v - near), place(u + near, v) - place(u - near, v))));
                // Points in the last row or column start no cell. A row holds columns + 1 points,
                // so with 48 columns the first cell is 0, 49, 1 and 1, 49, 50; this winding agrees
                // with the normal, v × u.
                if (row < rows && column < columns)
                    indices.AddRange([at, at + columns + 1, at + 1, at + 1, at + columns + 1, at + columns + 2]);
            }
        return new([.. positions], [.. normals], [.. indices]);
    }

    static Surface BoxSurface(Vector3 reach)
    {
        var positions = new List<Vector3>();
        var normals = new List<Vector3>();
        var indices = new List<int>();
        foreach (var outward in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ])
        {
            // Shifting the axes gives a direction at right angles to outward: +X gives +Z, and up
            // is then Z × X = +Y.
            var side = new Vector3(outward.Y, outward.Z, outward.X);
            var up = Vector3.Cross(side, outward);
            var at = positions.Count;
            // Each side has four corners of its own, 24 in all, because corners shared between
            // sides couldn't hold three different normals and the edges would look round.
            positions.AddRange([(outward - side - up) * reach, (outward - side + up) * reach, (outward + side + up) * reach, (outward + side - up) * reach]);
            normals.AddRange([outward, outward, outward, outward]);
            indices.AddRange([at, at + 1, at + 2, at, at + 2, at + 3]);
        }
        return new([.. positions], [.. normals], [.. indices]);
    }

    /// <summary>
    /// Normals go with Positions one to one; Indices come in threes, one triangle each.
    /// </summary>
    sealed record Surface(Vector3[] Positions, Vector3[] Normals, int[] Indices);
}
