/*
 * Times ray casts through the engine's physics against Raylib's plain tests. Hills makes one mesh,
 * which Run uses for 25 fields, and scatters 5000 boxes over them. Look casts all rays through the
 * scene, while Scan tests each ray against each box and one field without any tree. A last
 * measurement shows what a cast costs after some boxes have moved.
 */
using System.Numerics;
using Raylib_cs;
using ZyrMobile.Engine;
using Ray = ZyrMobile.Engine.Ray;

namespace ZyrMobile.Bench;

/// <summary>Looks for the nearest thing under a pointer, among thousands, beside Raylib's own ray tests of the same shapes.</summary>
static class Rays
{
    const int Fields = 5, Cells = 96, Things = 5000, Moving = 500, Looks = 100;
    const float FieldSide = 1920;

    public static void Run()
    {
        Scene.Begin();
        // The fixed seed gives the same boxes and rays in each run, so that results can be
        // compared.
        var random = new Random(1);
        var (positions, indices) = Hills();
        var building = Measure.Ms(() => _ = new CollisionMesh("hills", positions, indices), 5);
        Console.WriteLine(FormattableString.Invariant($"collision tree of {indices.Length / 3} triangles: {building:0.0} ms"));

        var mesh = new CollisionMesh("hills", positions, indices);
        for (var i = 0; i < Fields * Fields; i++)
        {
            var field = new SceneObject("field");
            // The mesh reaches from 0 to 1920 from its own corner, so steps of FieldSide lay the
            // fields edge to edge, 9600 wide in all.
            field.Transform.LocalPosition = new(i % Fields * FieldSide, 0, i / Fields * FieldSide);
            field.Add<MeshCollider>().Mesh = mesh;
        }
        var things = new SceneObject[Things];
        for (var i = 0; i < Things; i++)
        {
            things[i] = new SceneObject("thing") { Layer = 29 };
            things[i].Transform.LocalPosition = new(random.NextSingle() * Fields * FieldSide, 20, random.NextSingle() * Fields * FieldSide);
            things[i].Add<BoxCollider>().Size = new(12, 20, 12);
        }
        var rays = new Ray[Looks];
        for (var i = 0; i < Looks; i++)
        {
            var from = new Vector3(random.NextSingle() * Fields * FieldSide, 120, random.NextSingle() * Fields * FieldSide);
            // The downward part is fixed and the sideways parts stay within half a unit, so rays
            // slope down from a height of 120 towards boxes and hills.
            rays[i] = new(from, Space.Direction(new(random.NextSingle() - 0.5f, -0.4f, random.NextSingle() - 0.5f)));
        }

        var shift = 1f;
        void Move()
        {
            // The sign turns at each call, so the boxes hop between two places and never drift
            // away, however often the measurement runs.
            shift = -shift;
            for (var i = 0; i < Moving; i++)
                things[i].Transform.LocalPosition += new Vector3(shift, 0, shift);
        }

        void Look()
        {
            foreach (var ray in rays)
                Physics.Cast(ray, 8000, uint.MaxValue, out _);
        }

        Measure.Compare($"{Looks} rays among {Things} boxes and {Fields * Fields} fields of hills", Look, () => Scan(rays, things, positions, indices), 3);
        var frame = Measure.Ms(() =>
        {
            // The cast has to follow the move: the physics answers with the new places, so the
            // work of taking them in falls within the measured time.
            Move();
            Physics.Cast(rays[0], 8000, uint.MaxValue, out _);
        });
        Console.WriteLine(FormattableString.Invariant($"taking in {Moving} moved boxes: {frame:0.000} ms a frame"));
    }

    static unsafe void Scan(Ray[] rays, SceneObject[] things, Vector3[] positions, int[] indices)
    {
        // Raylib's meshes have 16-bit indices. The cast loses nothing as there are 97 x 97 = 9409
        // corners, but more than 65536 would wrap round.
        var short16 = new ushort[indices.Length];
        for (var i = 0; i < indices.Length; i++)
            short16[i] = (ushort)indices[i];
        // The mesh holds bare pointers into these arrays, so they must stay pinned until the last
        // ray is tested.
        fixed (Vector3* vertices = positions)
        fixed (ushort* corners = short16)
        {
            var mesh = new Mesh { VertexCount = positions.Length, TriangleCount = indices.Length / 3, Vertices = (float*)vertices, Indices = corners };
            foreach (var ray in rays)
            {
                var sight = new Raylib_cs.Ray(ray.Origin, ray.Direction);
                foreach (var thing in things)
                {
                    var middle = thing.Transform.Position;
                    // The offsets are half the collider's 12 x 20 x 12 and must change with it, or
                    // the two sides test different boxes.
                    Raylib.GetRayCollisionBox(sight, new(middle - new Vector3(6, 10, 6), middle + new Vector3(6, 10, 6)));
                }
                // Only the field below the ray's start: the least that a scan could do.
                Raylib.GetRayCollisionMesh(sight, mesh, Matrix4x4.Identity);
            }
        }
    }

    static (Vector3[] Positions, int[] Indices) Hills()
    {
        var positions = new Vector3[(Cells + 1) * (Cells + 1)];
        var indices = new List<int>();
        for (var z = 0; z <= Cells; z++)
            for (var x = 0; x <= Cells; x++)
            {
                var at = z * (Cells + 1) + x;
                positions[at] = new(x * FieldSide / Cells, 15 * MathF.Sin(x * 0.4f) * MathF.Cos(z * 0.3f), z * FieldSide / Cells);
                // The last row and column have corners but start no cell. The first cell gives the
                // triangles 0, 97, 1 and 1, 97, 98; all cells together give 18432.
                if (x < Cells && z < Cells)
                    indices.AddRange([at, at + Cells + 1, at + 1, at + 1, at + Cells + 1, at + Cells + 2]);
            }
        return (positions, [.. indices]);
    }
}
