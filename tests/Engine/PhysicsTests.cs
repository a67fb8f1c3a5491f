using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class PhysicsTests
{
    const uint Everything = uint.MaxValue;

    readonly RayHit[] hits = new RayHit[8];
    readonly Collider[] touched = new Collider[8];

    public PhysicsTests() => Scene.Begin();

    [Fact]
    public void HitsAndOverlapsAreThoseOfALookAtEveryTriangle()
    {
        var random = new Random(3);
        var soup = Soup(random, 400);
        var mesh = new CollisionMesh("soup", soup, [.. Enumerable.Range(0, soup.Length)]);
        var objects = Enumerable.Range(0, 60).Select(i =>
        {
            var thing = new SceneObject($"{i}");
            thing.Add<MeshCollider>().Mesh = mesh;
            return thing;
        }).ToArray();

        var met = 0;
        for (var round = 0; round < 300; round++)
        {
            // Some move each time, so that the tree is changed between rays; some are mirrored and uneven.
            foreach (var thing in random.GetItems(objects, 5))
                thing.Transform.SetLocal(Point(random, 60), Space.Turn(random.Next(360), random.Next(360), 0),
                    new(0.5f + random.NextSingle(), 1, random.Next(2) * 2 - 1));
            var ray = new Ray(Point(random, 80), Space.Direction(Point(random, 1)));
            var back = round % 2 == 0;

            var nearest = objects.Select(thing => Nearest(thing, soup, ray, back)).Min();
            var found = Physics.Cast(ray, 100, Everything, out var hit, back);
            Assert.Equal(nearest <= 100, found);
            if (found)
                Assert.Equal(nearest, hit.Distance, 0.01f);
            met += found ? 1 : 0;

            var box = new Bounds(Point(random, 60), new(0.05f, 20, 0.05f));
            var expected = objects.Count(thing => Corners(thing, soup).Chunk(3).Any(t => BoxTouches(box, t)));
            Assert.Equal(Math.Min(expected, touched.Length), Physics.Overlap(box, Everything, touched));
        }
        Assert.InRange(met, 30, 290);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(33, 0.7f)]
    public void NoRaySlipsBetweenTriangles(float yaw, float scale)
    {
        const int side = 24;
        var positions = new List<Vector3>();
        var indices = new List<int>();
        for (var z = 0; z <= side; z++)
            for (var x = 0; x <= side; x++)
            {
                positions.Add(new(x * 20, MathF.Sin(x * 5 + z * 3) * 6, z * 20));
                if (x == side || z == side)
                    continue;
                var at = z * (side + 1) + x;
                indices.AddRange([at, at + side + 1, at + 1, at + 1, at + side + 1, at + side + 2]);
            }
        var ground = new SceneObject("ground");
        ground.Add<MeshCollider>().Mesh = new("ground", positions.ToArray(), indices.ToArray());
        ground.Transform.SetLocal(new(1234.5f, 10, -77), Space.Turn(0, yaw, 0), new(scale));

        // On the corners and the edges, straight down and slanted.
        for (var z = 1f; z < side; z += 0.5f)
            for (var x = 1f; x < side; x += 0.5f)
            {
                var above = ground.Transform.ToWorld(new(x * 20, 500, z * 20));
                Assert.True(Physics.Cast(new(above, -Vector3.UnitY), 1000, Everything, out _), $"down at {x}, {z}");
                Assert.True(Physics.Cast(new(above, Space.Direction(ground.Transform.ToWorld(new(240, 0, 240)) - above)), 1000, Everything, out _),
                    $"slanted from {x}, {z}");
            }
    }

    [Fact]
    public void OnlyWhatIsThereAndWantedIsMet()
    {
        var near = Box("near", 10, 3);
        var far = Box("far", 20, 5);
        far.Owner.Transform.LocalScale = new(4, 4, 4); // its face comes to 18
        var wall = new SceneObject("wall") { Layer = 3 };
        wall.Transform.LocalPosition = new(0, 0, 30);
        // Clockwise from behind: seen from the start it shows its back.
        wall.Add<MeshCollider>().Mesh = new("wall", [new(-9, -9, 0), new(0, 9, 0), new(9, -9, 0)], [0, 2, 1]);

        Assert.Equal("near 9, far 18", Meet());
        Assert.Equal("near 9, far 18, wall 30", Meet(backFaces: true));
        Assert.Equal("far 18", Meet(layers: 1 << 5));
        Assert.Equal("near 9", Meet(places: 1));
        Assert.Equal("near 9", Meet(length: 17.9f));
        Assert.Equal("far 8", Meet(from: 10)); // from within the near one

        near.Owner.Layer = 5;
        far.Owner.Transform.LocalPosition = new(0, 0, 8);
        Assert.Equal("far 6, near 9", Meet(layers: 1 << 5));
        near.IsTrigger = true;
        Assert.Equal("far 6", Meet());
        far.Owner.ActiveSelf = false;
        near.IsTrigger = false;
        Assert.Equal("near 9", Meet());
        near.Size = Vector3.Zero;
        near.Owner.Destroy();
        Assert.Equal("", Meet());
        Assert.False(Physics.Cast(new(Vector3.Zero, default), 10, Everything, out _));

        string Meet(float from = 0, float length = float.PositiveInfinity, uint layers = Everything, int places = 8, bool backFaces = false)
        {
            var count = Physics.CastAll(new(new(0, 0, from), Vector3.UnitZ), length, layers, hits.AsSpan(0, places), backFaces);
            return string.Join(", ", hits.Take(count).Select(hit => $"{hit.Collider.Owner.Name} {hit.Distance:0.##}"));
        }
    }

    [Fact]
    public void AnUprightBoxTouchesTurnedBoxesExactly()
    {
        var box = Box("box", 0, 0);
        box.Size = new(10, 1, 10);
        box.Transform.LocalRotation = Space.Turn(0, 45, 0);
        // The corner reaches 7.07 along x; its upright outline would reach as far along both axes.
        Assert.Equal(1, Physics.Overlap(new(new(7, 0, 0), new(0.1f)), Everything, touched));
        Assert.Equal(0, Physics.Overlap(new(new(5, 0, 5), new(0.1f)), Everything, touched));
        Assert.Equal(1, Physics.Overlap(new(default, new(0.1f)), Everything, touched));
    }

    [Fact]
    public void AskingAllocatesNothing()
    {
        var boxes = Enumerable.Range(0, 500).Select(i => Box($"{i}", i * 3, 0)).ToArray();
        Ask();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Ask();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Ask()
        {
            foreach (var box in boxes)
                box.Transform.LocalPosition += Vector3.UnitX * 0.01f;
            Physics.CastAll(new(default, Vector3.UnitZ), 1000, Everything, hits);
            Physics.Overlap(new(default, new(50)), Everything, touched);
        }
    }

    static BoxCollider Box(string name, float z, int layer)
    {
        var thing = new SceneObject(name) { Layer = layer };
        thing.Transform.LocalPosition = new(0, 0, z);
        var box = thing.Add<BoxCollider>();
        box.Size = name == "near" ? new(2) : Vector3.One;
        return box;
    }

    static Vector3[] Soup(Random random, int triangles)
    {
        var soup = new Vector3[triangles * 3];
        for (var i = 0; i < soup.Length; i++)
            soup[i] = i % 3 == 0 ? Point(random, 8) : soup[i - i % 3] + Point(random, 2);
        return soup;
    }

    static Vector3 Point(Random random, float reach) =>
        new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2 * reach;

    static Vector3[] Corners(SceneObject thing, Vector3[] soup) => [.. soup.Select(thing.Transform.ToWorld)];

    static float Nearest(SceneObject thing, Vector3[] soup, Ray ray, bool back)
    {
        var mirrored = thing.Transform.World.GetDeterminant() < 0;
        var nearest = float.PositiveInfinity;
        foreach (var t in Corners(thing, soup).Chunk(3))
        {
            var (ab, ac) = (t[1] - t[0], t[2] - t[0]);
            var across = Vector3.Cross(ray.Direction, ac);
            var facing = Vector3.Dot(ab, across);
            if (!back && facing > 0 == mirrored)
                continue;
            var way = ray.Origin - t[0];
            var u = Vector3.Dot(way, across) / facing;
            var v = Vector3.Dot(ray.Direction, Vector3.Cross(way, ab)) / facing;
            var distance = Vector3.Dot(ac, Vector3.Cross(way, ab)) / facing;
            if (u >= 0 && v >= 0 && u + v <= 1 && distance >= 0)
                nearest = Math.Min(nearest, distance);
        }
        return nearest;
    }

    // Cuts the triangle along the box's sides; something is left when they touch.
    static bool BoxTouches(Bounds box, Vector3[] triangle)
    {
        var shape = triangle.ToList();
        for (var side = 0; side < 6; side++)
        {
            var sign = side < 3 ? 1 : -1;
            float Depth(Vector3 point) => box.Extents[side % 3] - sign * (point - box.Center)[side % 3];
            var left = new List<Vector3>();
            for (var i = 0; i < shape.Count; i++)
            {
                var (a, b) = (shape[i], shape[(i + 1) % shape.Count]);
                var (from, to) = (Depth(a), Depth(b));
                if (from >= 0)
                    left.Add(a);
                if (from >= 0 != to >= 0)
                    left.Add(Vector3.Lerp(a, b, from / (from - to)));
            }
            shape = left;
        }
        return shape.Count > 0;
    }
}
