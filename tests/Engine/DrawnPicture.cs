using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Tests.Engine;

/// <summary>A small scene before a camera that shows x and y from −1 to 1, and the colours that come out.</summary>
sealed class DrawnPicture : IDisposable
{
    // Another driver may round otherwise.
    const int Tolerance = 3;

    readonly EngineHost host = new(new("drawing", 64, 64, Headless: true));

    public DrawnPicture(int side = 4)
    {
        (Surroundings.Ambient, Surroundings.Fog) = (new(0.2f, 0.2f, 0.2f, 1), FogKind.Off);
        Camera = new SceneObject("camera").Add<Camera>();
        (Camera.Size, Camera.Target) = (1, new("picture", side, side));
    }

    public Camera Camera { get; }

    /// <summary>A square before the camera that covers its whole picture, clockwise as the camera sees it.</summary>
    public static Mesh Square(float half = 1)
    {
        var mesh = new Mesh("square");
        mesh.SetPositions([new(-half, -half, 0), new(-half, half, 0), new(half, half, 0), new(half, -half, 0)]);
        mesh.SetNormals([-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ]);
        mesh.SetUvs(0, [0, 1, 0, 0, 1, 0, 1, 1]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    public static Material Plain(Vector4 color, string shader = "Unlit")
    {
        var material = new Material(shader);
        material.Set("_Color", color);
        return material;
    }

    public static MeshRenderer Show(Mesh mesh, Material material, float depth = 5)
    {
        var renderer = new SceneObject("shown").Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, material);
        renderer.Transform.LocalPosition = new(0, 0, depth);
        return renderer;
    }

    public static MeshRenderer Show(Vector4 color, float depth = 5) => Show(Square(), Plain(color), depth);

    /// <summary>Draws a frame; tests may read other targets after it.</summary>
    public void Frame() => host.Frame(0.016f);

    /// <summary>Draws a frame and reads a pixel, counted from the bottom left.</summary>
    public (int R, int G, int B, int A) Pixel(int x = 0, int y = 0)
    {
        Frame();
        return Read(Camera.Target!, x, y);
    }

    /// <summary>Draws a frame and reads the window, bottom row first.</summary>
    public (int R, int G, int B, int A)[] Window()
    {
        var bytes = new byte[host.Window.Width * host.Window.Height * 4];
        void Take() => GpuTarget.Read(0, 0, host.Window.Width, host.Window.Height, bytes);
        host.Rendered += Take;
        Frame();
        host.Rendered -= Take;
        return [.. bytes.Chunk(4).Select(static p => ((int)p[0], (int)p[1], (int)p[2], (int)p[3]))];
    }

    public static (int R, int G, int B, int A) Read(RenderTarget target, int x = 0, int y = 0)
    {
        var pixels = target.Read();
        var at = (y * target.Width + x) * 4;
        return (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]);
    }

    public static void Near((int R, int G, int B) expected, (int R, int G, int B, int A) actual)
    {
        if (Math.Abs(expected.R - actual.R) > Tolerance || Math.Abs(expected.G - actual.G) > Tolerance || Math.Abs(expected.B - actual.B) > Tolerance)
            Assert.Fail($"expected {expected}, not {actual}");
    }

    public void Dispose() => host.Dispose();
}
