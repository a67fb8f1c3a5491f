using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class DrawingTests : IDisposable
{
    readonly EngineHost host = new(new("drawing", 64, 64, Headless: true));

    public void Dispose() => host.Dispose();

    [Fact]
    public void AClockwiseQuadFacesTheCameraAndKeepsItsTextureUpright()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Size = 1;
        camera.Target = new("picture", 4, 4);
        var quad = new Mesh("quad");
        // Clockwise from the side of negative z.
        quad.SetPositions([new(-1, -1, 5), new(-1, 1, 5), new(1, 1, 5), new(1, -1, 5)]);
        quad.SetUvs(0, [0, 1, 0, 0, 1, 0, 1, 1]);
        quad.SetIndices([0, 1, 2, 0, 2, 3]);
        var material = new Material("Unlit");
        material.Set("_BaseMap", Texture.From("four", 2, 2,
            [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255], filter: ZyrMobile.Engine.Platform.GpuFilter.Point));
        var shown = new SceneObject("quad").Add<MeshRenderer>();
        (shown.Mesh, shown.Material) = (quad, material);

        host.Frame();
        var pixels = camera.Target.Read();
        Assert.Equal([0, 0, 255], pixels[..3]);
        Assert.Equal([255, 0, 0], pixels[48..51]);
        Assert.Equal([0, 255, 0], pixels[60..63]);

        shown.Transform.LocalRotation = Space.Turn(0, 180, 0);
        shown.Transform.LocalPosition = new(0, 0, 10);
        host.Frame();
        Assert.Equal([0, 0, 0], camera.Target.Read()[..3]);
    }
}
