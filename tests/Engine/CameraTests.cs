using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using static ZyrMobile.Tests.Engine.DrawnPicture;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class CameraTests : IDisposable
{
    static readonly Vector4 Red = new(1, 0, 0, 1), Green = new(0, 1, 0, 1);

    readonly DrawnPicture picture = new();

    public void Dispose() => picture.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void PointsRaysAndPlanesAgree(float size)
    {
        var camera = picture.Camera;
        (camera.Size, camera.Near, camera.Far) = (size, 1, 100);
        camera.Transform.LocalPosition = new(1, 2, 3);
        camera.Transform.LocalRotation = Space.Turn(10, 30, 0);
        var point = camera.Transform.ToWorld(new(1, -0.5f, 10));
        var seen = camera.ToScreen(point);
        Assert.Equal(10, seen.Z, 3);
        Assert.True(seen.X > 2 && seen.Y < 2);
        Assert.True(Vector3.Distance(point, camera.FromViewport(new(seen.X / 4, seen.Y / 4, 10))) < 1e-3f);

        var ray = camera.RayAt(new(seen.X, seen.Y));
        var along = Vector3.Dot(point - ray.Origin, ray.Direction);
        Assert.True(Vector3.Distance(point, ray.At(along)) < 1e-3f);

        Span<Plane> planes = stackalloc Plane[6];
        camera.GetPlanes(planes);
        foreach (var plane in planes)
            Assert.True(Plane.DotCoordinate(plane, point) > 0);
        Assert.Equal(9, Plane.DotCoordinate(planes[4], point), 2);
        Assert.Equal(90, Plane.DotCoordinate(planes[5], point), 2);
    }

    [Fact]
    public void FarFromTheOriginNothingShowsThroughAndClicksHit()
    {
        const float far = 167_040, apart = 0.01f;
        var camera = picture.Camera;
        (camera.Size, camera.Near, camera.Far, camera.Target) = (0, 1, 3000, new("far", 32, 32));
        // As skin under clothes: their corners lie elsewhere, and would be rounded differently.
        Show(Square(40), Plain(Red)).Transform.LocalPosition = new(far, 0, 20);
        Show(Square(7), Plain(Green)).Transform.LocalPosition = new(far, 0, 20 + apart);
        for (var turn = 0; turn < 10; turn++)
        {
            camera.Transform.SetLocal(new(far, 3, 0), Space.Turn(5, turn * 3, 0), Vector3.One);
            picture.Frame();
            Assert.DoesNotContain(camera.Target!.Read().Chunk(4), static pixel => pixel[1] > 0);

            var point = new Vector3(far + 8, 1, 20);
            var seen = camera.ToScreen(point);
            var ray = camera.RayAt(new(seen.X, seen.Y));
            Assert.True(Vector3.Distance(point, ray.At(Vector3.Distance(point, ray.Origin))) < 0.05f);
        }
    }

    [Fact]
    public void AMirroredViewShowsTheRightFaces()
    {
        Show(Red);
        picture.Camera.View = picture.Camera.View * Matrix4x4.CreateScale(1, -1, 1);
        Near((255, 0, 0), picture.Pixel());
        picture.Camera.Projection = Matrix4x4.CreateTranslation(9, 0, 0) * picture.Camera.Projection;
        Near((0, 0, 0), picture.Pixel());
    }

    [Fact]
    public void ADisabledCameraDrawsOnRequestAndHandlersChangeOnePictureAlone()
    {
        Show(Square(), Plain(Vector4.One, "Lit"));
        var second = new SceneObject("second").Add<Camera>();
        (second.IsEnabled, second.Size, second.Target) = (false, 1, new("second", 4, 4));
        void Begin(Camera camera) => Surroundings.Ambient = camera == second ? Red : Green;
        Cameras.Beginning += Begin;
        second.Render();
        picture.Frame();
        Cameras.Beginning -= Begin;
        Near((255, 0, 0), Read(second.Target));
        Near((0, 255, 0), Read(picture.Camera.Target!));
    }

    [Fact]
    public void PassesRunInOrderAndMayReplaceTheColours()
    {
        var heard = "";
        Show(Red);
        var copy = new Material("Copy");
        copy.Set("_SrcBlend", 1);
        CameraPass[] passes =
        [
            new Step(PassStage.AfterPostProcessing, 0, _ => heard += "d"),
            new Step(PassStage.BeforePostProcessing, 1, p =>
            {
                heard += "c";
                p.Draw(Square(0.5f), [(Plain(Green), 0)], Matrix4x4.CreateTranslation(0.5f, 0.5f, 3));
            }),
            new Step(PassStage.BeforePostProcessing, 0, p =>
            {
                heard += "b";
                Assert.Equal((4, 4), (p.Depth.Width, p.Color.Width));
                p.Replace(copy, 0);
            }),
            new Step(PassStage.BeforeOpaque, 0, _ => heard += "a"),
            new Step(PassStage.BeforePostProcessing, 2, _ => throw new InvalidOperationException("a pass that fails")),
        ];
        void Begin(Camera camera)
        {
            foreach (var pass in passes)
                camera.Add(pass);
        }
        Cameras.Beginning += Begin;
        picture.Frame();
        Cameras.Beginning -= Begin;
        Assert.Equal("abcd", heard);
        Near((255, 0, 0), Read(picture.Camera.Target!));
        Near((0, 255, 0), Read(picture.Camera.Target!, 3, 3));
    }

    // A thing's outline is drawn into a picture, made smaller, and shown in the scene: each with its own pass.
    [Fact]
    public void NumberedPassesServeTheirOwnStep()
    {
        File.WriteAllText(Path.Combine(AppContext.BaseDirectory, "Shaders", "Outline.glsl"), """
            #queue 2100
            #scene 1
            #include "view.glsl"
            uniform mat4 _Seen;
            #pass 0
            #vertex
            void main() { gl_Position = _Seen * vec4(vec4(position, 1) * place(), 1); }
            #fragment
            out vec4 result;
            void main() { result = vec4(1); }
            #pass 1
            #vertex
            out vec2 uv;
            void main() { uv = uv0; gl_Position = onScreen(vec4(position, 1) * place()); }
            #fragment
            uniform sampler2D _MainTex;
            in vec2 uv;
            out vec4 result;
            void main() { result = vec4(0, texture(_MainTex, uv).r, 0, 1); }
            #pass 2
            #include "picture.glsl"
            void main() { result = texture(_MainTex, uv); }
            """);
        var (outline, small) = (new RenderTarget("outline", 8, 8, depth: false), new RenderTarget("small", 4, 4, depth: false));
        var material = new Material("Outline");
        var thing = Show(Square(0.5f), Plain(Red));
        thing.Owner.Layer = 9;
        picture.Camera.LayerMask = 1;
        Show(Square(), material, 6).Properties!.Set("_MainTex", small.Color);
        var pass = new Step(PassStage.BeforeOpaque, 0, _ =>
        {
            Shader.Globals.Set("_Seen", Matrix4x4.CreateTranslation(0.5f, 0.5f, -5));
            outline.Begin(Vector4.Zero, (4, 0, 4, 4));
            Draw.Now([thing], material, 0);
            Draw.Fill(small, material, 2, outline.Color);
        });
        void Begin(Camera camera) => camera.Add(pass);
        Cameras.Beginning += Begin;
        picture.Frame();
        Cameras.Beginning -= Begin;
        // The upper right quarter of the lower right quarter; the square's texture begins at its top.
        Assert.Equal(255, Read(outline, 7, 3).R);
        Assert.Equal(0, Read(outline, 5, 3).R + Read(outline, 7, 1).R + Read(outline, 3, 3).R);
        Near((0, 255, 0), Read(picture.Camera.Target!, 3, 2));
        Near((0, 0, 0), Read(picture.Camera.Target!, 0, 2));
    }

    [Fact]
    public void CamerasShareTheWindowAtAnyScale()
    {
        Show(Red).Transform.LocalPosition = new(-1, 0, 5);
        var above = Show(Green);
        (above.Owner.Layer, above.Transform.LocalPosition) = (3, new(1, 0, 5));
        picture.Camera.Target = null;
        picture.Camera.LayerMask = 1;
        var second = new SceneObject("second").Add<Camera>();
        (second.Size, second.Order, second.Clear, second.LayerMask) = (1, 1, CameraClear.Depth, 1u << 3);
        foreach (var scale in new[] { 1, 0.65f })
        {
            Cameras.Scale = scale;
            var pixels = picture.Window();
            Near((255, 0, 0), pixels[0]);
            Near((0, 255, 0), pixels[^1]);
        }
        Cameras.Scale = 1;
    }

    [Fact]
    public void PixelsComeBackWithTheirNumber()
    {
        Show(Red);
        picture.Frame();
        var arrived = new List<(int Request, byte Red, int Bytes)>();
        void Take(int request, ReadOnlySpan<byte> pixels) => arrived.Add((request, pixels[0], pixels.Length));
        var first = Readback.Ask(picture.Camera.Target!, Take);
        var second = Readback.Ask(picture.Camera.Target!, Take);
        Assert.Empty(arrived);
        for (var i = 0; i < 100 && arrived.Count < 2; i++)
            picture.Frame();
        Assert.Equal([(first, 255, 64), (second, 255, 64)], arrived);
    }

    sealed class Step(PassStage stage, int order, Action<CameraPicture> step) : CameraPass(stage, order)
    {
        protected override void Draw(CameraPicture picture) => step(picture);
    }
}
