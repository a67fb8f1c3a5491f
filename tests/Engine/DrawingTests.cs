using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using static ZyrMobile.Tests.Engine.DrawnPicture;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class DrawingTests : IDisposable
{
    static readonly Vector4 Red = new(1, 0, 0, 1), Green = new(0, 1, 0, 1), Blue = new(0, 0, 1, 1);

    readonly DrawnPicture picture = new();

    public void Dispose() => picture.Dispose();

    [Fact]
    public void AClockwiseSquareFacesTheCameraAndKeepsItsTextureUpright()
    {
        var material = new Material("Unlit");
        material.Set("_BaseMap", Texture.From("four", 2, 2,
            [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255], filter: GpuFilter.Point));
        var square = Show(Square(), material);
        Near((0, 0, 255), picture.Pixel());
        Near((255, 0, 0), picture.Pixel(0, 3));
        Near((0, 255, 0), picture.Pixel(3, 3));

        square.Transform.LocalRotation = Space.Turn(0, 180, 0);
        Near((0, 0, 0), picture.Pixel());
        // Mirrored, the same corners run clockwise again.
        square.Transform.LocalScale = new(1, 1, -1);
        Near((0, 255, 0), picture.Pixel(0, 3));
        material.Set("_Cull", 0);
        square.Transform.LocalScale = Vector3.One;
        Near((0, 255, 0), picture.Pixel(0, 3));
    }

    [Theory]
    [InlineData(1, 0, 255, 128, 0)]
    [InlineData(5, 10, 128, 64, 128)]
    [InlineData(5, 1, 128, 64, 255)]
    [InlineData(2, 0, 0, 0, 0)]
    [InlineData(4, 1, 255, 128, 255)]
    [InlineData(0, 6, 0, 0, 255)]
    [InlineData(0, 3, 0, 0, 0)]
    [InlineData(7, 8, 255, 128, 0)]
    public void BlendCodesMixTheColours(int source, int target, int r, int g, int b)
    {
        Show(Blue, 6);
        var material = Plain(new(1, 0.5f, 0, 0.5f));
        material.Set("_SrcBlend", source);
        material.Set("_DstBlend", target);
        Show(Square(), material);
        Near((r, g, b), picture.Pixel());
    }

    [Fact]
    public void QueuesDepthAndAgeDecideWhatIsOnTop()
    {
        var near = Show(Red, 2);
        var far = Show(Green, 4);
        Near((255, 0, 0), picture.Pixel());
        // Drawn last and without a look at the depth.
        far.Material!.Queue = 2450;
        far.Material.Set("_ZTest", 8);
        Near((0, 255, 0), picture.Pixel());
        near.Material!.Queue = 2451;
        near.Material.Set("_ZTest", 8);
        Near((255, 0, 0), picture.Pixel());

        // Blended ones up to 2500 come by age, above that far to near.
        foreach (var one in new[] { near, far })
        {
            one.Material!.Set("_ZWrite", 0);
            one.Material.Set("_SrcBlend", 5);
            one.Material.Set("_DstBlend", 10);
            one.Material.Queue = 2500;
        }
        Near((0, 255, 0), picture.Pixel());
        near.Material.Queue = far.Material.Queue = 3000;
        Near((255, 0, 0), picture.Pixel());
        far.Transform.LocalPosition = new(0, 0, 1);
        Near((0, 255, 0), picture.Pixel());
        far.Transform.LocalPosition = near.Transform.LocalPosition;
        Near((0, 255, 0), picture.Pixel());
    }

    [Fact]
    public void LightsShineThroughEachOtherButNotThroughSmoke()
    {
        var (red, blue, smoke) = (Plain(new(0.25f, 0, 0, 1)), Plain(new(0, 0, 0.25f, 1)), Plain(new(0, 1, 0, 0.5f)));
        foreach (var (material, target) in new[] { (red, 1), (blue, 1), (smoke, 10) })
        {
            material.Queue = 3000;
            material.Set("_ZWrite", 0);
            material.Set("_SrcBlend", 5);
            material.Set("_DstBlend", target);
        }
        var depth = 10;
        foreach (var material in new[] { red, blue, red, smoke, blue, red, blue })
            Show(Square(), material, --depth);
        Near((128, 128, 160), picture.Pixel());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyWhatACameraSeesIsDrawn(bool grouped)
    {
        var shown = Show(Red);
        if (grouped)
            shown.Group = new(shown.Owner) { Box = shown.LocalBounds };
        shown.Owner.Layer = 7;
        picture.Camera.LayerMask = 1u << 7;
        Near((255, 0, 0), picture.Pixel());
        Assert.True(shown.IsVisible);

        foreach (var (hide, bring) in new (Action, Action)[]
        {
            (() => shown.Owner.Layer = 3, () => shown.Owner.Layer = 7),
            (() => shown.Hidden = true, () => shown.Hidden = false),
            (() => shown.IsEnabled = false, () => shown.IsEnabled = true),
            (() => shown.Transform.LocalPosition = new(3, 0, 5), () => shown.Transform.LocalPosition = new(0, 0, 5)),
            (() => shown.Owner.ActiveSelf = false, () => shown.Owner.ActiveSelf = true),
        })
        {
            hide();
            Near((0, 0, 0), picture.Pixel());
            Assert.False(shown.IsVisible);
            bring();
            Near((255, 0, 0), picture.Pixel());
        }
        shown.Material!.Destroy();
        Near((0, 0, 0), picture.Pixel());
        shown.Material = Plain(Green);
        Near((0, 255, 0), picture.Pixel());
        shown.Owner.Destroy();
        Near((0, 0, 0), picture.Pixel());
    }

    [Fact]
    public void MeshesMayChangeAfterTheyAreShown()
    {
        var mesh = new Mesh("later");
        var shown = Show(mesh, Plain(Red));
        Near((0, 0, 0), picture.Pixel());
        mesh.SetPositions([new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        Near((255, 0, 0), picture.Pixel());

        // Two parts with 32-bit indices, each with its own material; a slice of a larger array.
        var indices = new int[] { 9, 9, 0, 1, 2, 0, 2, 3, 9 };
        mesh.SetIndices(indices.AsSpan(2, 6), new MeshPart(0, 3), new MeshPart(3, 3));
        shown.SetMaterial(1, Plain(Green));
        Near((255, 0, 0), picture.Pixel(0, 3));
        Near((0, 255, 0), picture.Pixel(3, 0));

        Assert.Throws<ArgumentException>(() => mesh.SetIndices([0, 1, 4]));
        Assert.Equal(6, mesh.IndexCount);
        var copy = mesh.Copy("copy");
        mesh.SetPositions([Vector3.Zero]);
        Near((0, 0, 0), picture.Pixel());
        shown.Mesh = copy;
        Near((0, 255, 0), picture.Pixel(3, 0));
    }

    [Fact]
    public void WhatLeavesAGroupOutOfViewIsSeenWhereItIsNow()
    {
        var body = new SceneObject("body");
        var held = Show(Red);
        held.Owner.Attach(body);
        held.Group = new(body) { Box = new(default, new(10)) };
        Near((255, 0, 0), picture.Pixel());
        body.Transform.LocalPosition = new(100, 0, 0);
        Near((0, 0, 0), picture.Pixel());
        held.Transform.Position = new(0, 0, 5);
        held.Owner.Attach(null, keepWorld: true);
        Near((255, 0, 0), picture.Pixel());
    }

    [Fact]
    public void InterleavedVerticesAndByteColoursArrive()
    {
        var mesh = new Mesh("mixed");
        mesh.SetVertices(
            [
                -1, -1, 0, 0, 1, 0, 0,
                -1, 1, 0, 0, 1, 0, 0,
                1, 1, 0, 0, 1, 0, 0,
            ], (MeshStream.Position, 3), (MeshStream.Color, 4));
        mesh.SetIndices([0, 1, 2]);
        Assert.Equal(new(Vector3.Zero, new(1, 1, 0)), mesh.Bounds);
        Show(mesh, new("Unlit"));
        Near((0, 255, 0), picture.Pixel(0, 3));
        mesh.SetColors([0xFFFF0000, 0xFFFF0000, 0xFFFF0000]);
        Near((0, 0, 255), picture.Pixel(0, 3));
    }

    [Fact]
    public void EachObjectKeepsItsOwnValuesBesideSharedOnes()
    {
        var (mesh, material) = (Square(0.5f), Plain(Red));
        var (left, right) = (Show(mesh, material), Show(mesh, material));
        left.Transform.LocalPosition = new(-0.5f, 0, 5);
        right.Transform.LocalPosition = new(0.5f, 0, 5);
        right.Properties!.Set("_Color", Green);
        Near((255, 0, 0), picture.Pixel(0, 1));
        Near((0, 255, 0), picture.Pixel(3, 1));

        // Another writer adds a texture, which only this object has.
        right.Properties.Set("_BaseMap", Texture.Black);
        Near((255, 0, 0), picture.Pixel(0, 1));
        Near((0, 0, 0), picture.Pixel(3, 1));
        right.Properties.Remove("_BaseMap");
        Near((0, 255, 0), picture.Pixel(3, 1));
        right.Properties = null;
        Near((255, 0, 0), picture.Pixel(3, 1));
    }

    [Fact]
    public void DrawsWithoutObjectsLastOneFrame()
    {
        var (mesh, material) = (Square(0.25f), Plain(Red));
        var block = new PropertyBlock();
        block.Set("_Color", new ReadOnlySpan<Vector4>([Red, Green, Blue]));
        Draw.Copies(mesh, 0, material,
            [
                Matrix4x4.CreateTranslation(-0.75f, -0.75f, 5), Matrix4x4.CreateTranslation(-0.25f, -0.75f, 5),
                Matrix4x4.CreateTranslation(0.25f, -0.75f, 5),
            ], block);
        Draw.Once(mesh, 0, material, Matrix4x4.CreateTranslation(0.75f, -0.75f, 5));
        picture.Frame();
        Near((255, 0, 0), Read(picture.Camera.Target!));
        Near((0, 255, 0), Read(picture.Camera.Target!, 1));
        Near((0, 0, 255), Read(picture.Camera.Target!, 2));
        Near((255, 0, 0), Read(picture.Camera.Target!, 3));
        Near((0, 0, 0), picture.Pixel(3));
        Assert.Throws<ArgumentException>(() => Draw.Copies(mesh, 0, material, new Matrix4x4[Draw.MostCopies + 1]));
    }

    [Fact]
    public void BonesBendTheMesh()
    {
        var mesh = Square();
        // The upper corners follow the second bone, the lower ones the first.
        mesh.SetSkin([0, 0, 1, 0, 1, 0, 0, 0], [1, 0, 1, 0, 1, 0, 0.5f, 0.5f]);
        var body = new SceneObject("body") { Transform = { LocalPosition = new(0, 0, 5) } };
        var rig = body.Add<Rig>(rig => rig.Plan = new(new RigBone(-1, default, Quaternion.Identity), new RigBone(0, Vector3.UnitY, Quaternion.Identity)));
        body.Add<SkinnedRenderer>(r => (r.Mesh, r.Material, r.Rig, r.LocalBounds) = (mesh, Plain(Red), rig, new(Vector3.Zero, new(5))));
        var held = rig.Hang(1, "top");
        Near((255, 0, 0), picture.Pixel(1, 3));
        rig.Set(1, Vector3.Zero, Quaternion.Identity);
        rig.Posed();
        Assert.Equal(new(0, 0, 5), held.Transform.Position);
        Near((0, 0, 0), picture.Pixel(1, 3));
        Near((255, 0, 0), picture.Pixel(1, 0));

        // A copy has bones of its own, and what hangs from them.
        var copy = body.Copy();
        body.Destroy();
        copy.Get<Rig>()!.Rest(1);
        copy.Get<Rig>()!.Posed();
        Near((255, 0, 0), picture.Pixel(1, 3));
        Assert.Equal(new(0, 1, 5), copy.Find("top")!.Transform.Position);
    }

    [Fact]
    public void BodiesKeepTheirShapeWhileTheSceneGrows()
    {
        var mesh = Square();
        mesh.SetSkin([0, 0, 0, 0, 0, 0, 0, 0], [1, 0, 1, 0, 1, 0, 1, 0]);
        var plan = new RigPlan(new RigBone(-1, default, Quaternion.Identity));
        var bodies = new List<SceneObject>();
        var (crate, green) = (Square(), Plain(Green));
        foreach (var (crates, people) in new[] { (10, 1), (3000, 1), (3000, 3000), (9000, 3000) })
        {
            for (var i = 0; i < crates; i++)
                Show(crate, green, 8);
            while (bodies.Count < people)
            {
                var body = new SceneObject("body") { Transform = { LocalPosition = new(0, 0, 5) } };
                var rig = body.Add<Rig>(rig => rig.Plan = plan);
                body.Add<SkinnedRenderer>(shown => (shown.Mesh, shown.Material, shown.Rig) = (mesh, Plain(Red), rig));
                bodies.Add(body);
            }
            for (var frame = 0; frame < 6; frame++)
            {
                // Each frame they stand elsewhere: what was sent before must not count any more.
                foreach (var body in bodies)
                    body.Transform.LocalPosition = new(frame % 2 * 1.5f - 0.5f, 0, 5);
                Near(frame % 2 == 0 ? (255, 0, 0) : (0, 255, 0), picture.Pixel());
                Near(frame % 2 == 0 ? (0, 255, 0) : (255, 0, 0), picture.Pixel(3));
            }
        }
    }

    [Fact]
    public void LightFogAndKeywordsReachTheSurface()
    {
        var material = Plain(Vector4.One, "Lit");
        material.Set("_BaseMap", Texture.From("half", 1, 1, [255, 255, 255, 100]));
        Show(Square(), material);
        Near((51, 51, 51), picture.Pixel());
        var sun = new SceneObject("sun").Add<Light>();
        sun.Color = new(0.5f, 0, 0, 1);
        Near((179, 51, 51), picture.Pixel());
        sun.Transform.LocalRotation = Space.Turn(0, 180, 0);
        Near((51, 51, 51), picture.Pixel());
        sun.IsEnabled = false;

        (Surroundings.Fog, Surroundings.FogColor, Surroundings.FogStart, Surroundings.FogEnd) = (FogKind.Linear, Green, 0, 10);
        Near((26, 153, 26), picture.Pixel(2, 2));
        Surroundings.Fog = FogKind.Off;

        // 100 of 255 lies below the shader's limit of a half.
        Shader.SetKeyword("CUTOUT", true);
        Near((0, 0, 0), picture.Pixel());
        Shader.SetKeyword("CUTOUT", false);
        material.SetKeyword("CUTOUT");
        Near((0, 0, 0), picture.Pixel());
        material.Set("_Cutoff", 0.3f);
        Near((51, 51, 51), picture.Pixel());
    }

    [Fact]
    public void ABrokenShaderNamesItsLineAndAStandInDraws()
    {
        File.WriteAllText(Path.Combine(AppContext.BaseDirectory, "Shaders", "Broken.glsl"),
            "#include \"view.glsl\"\n#vertex\nvoid main() { gl_Position = vec4(0); }\n#fragment\n\nvoid main() { nonsense(); }\n");
        var heard = new List<string>();
        void Listen(LogLevel level, string text, Exception? cause) => heard.Add(text);
        Log.Written += Listen;
        Show(Square(), Plain(Red, "Test/Broken"));
        Show(Square(), Plain(Green, "Test/Missing"), 6);
        Near((255, 0, 0), picture.Pixel());
        picture.Frame();
        Log.Written -= Listen;
        Assert.Equal(2, heard.Count);
        Assert.Contains("Broken.glsl:6: ", heard[^1]);
        Assert.Contains("Missing.glsl is missing", heard[0]);
        Assert.False(Shader.Get("Test/Broken").IsSupported);
        Assert.True(Shader.Get("Lit").IsSupported);
    }

    [Fact]
    public void ASmallDeviceTakesTheObjectsInTurns()
    {
        var room = Gpu.LargestTexels;
        Gpu.LargestTexels = 10;
        var (mesh, material) = (Square(0.25f), Plain(Red));
        for (var i = 0; i < 4; i++)
            Show(mesh, material).Transform.LocalPosition = new(i * 0.5f - 0.75f, 0.25f, 5);
        picture.Frame();
        Gpu.LargestTexels = room;
        for (var i = 0; i < 4; i++)
            Near((255, 0, 0), Read(picture.Camera.Target!, i, 2));
    }

    [Fact]
    public void ASteadyFrameAllocatesNothing()
    {
        var (mesh, material) = (Square(), Plain(Red));
        var shown = Enumerable.Range(0, 50).Select(i => Show(mesh, material, i + 1)).ToArray();
        shown[3].Properties!.Set("_Color", Green);
        material.Copy().Set("_SrcBlend", 5);
        void Frame(int number)
        {
            foreach (var one in shown)
                one.Transform.LocalPosition = new(0, number % 2 * 0.1f, one.Transform.LocalPosition.Z);
            Draw.Once(mesh, 0, material, Matrix4x4.Identity);
            picture.Frame();
        }
        // Long enough for the lists on the device to begin again.
        for (var i = 0; i < 150; i++)
            Frame(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Frame(i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
