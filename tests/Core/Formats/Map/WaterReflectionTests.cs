/*
 * Checks the arithmetic of water mirrors: the camera under the surface, the place of a point in
 * the mirror picture, and the slopes that make ripples.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class WaterReflectionTests
{
    [Fact]
    public void TheMirroredCameraLooksBackUp()
    {
        float eye = 30, forward = -0.5f, upX = 0.1f, upZ = 0.2f;
        WaterReflection.MirrorCamera(10, ref eye, ref forward, ref upX, ref upZ);
        // The eye goes as far below the water as it was above: 2 × 10 - 30 = -10.
        Assert.Equal((-10, 0.5f, -0.1f, -0.2f), (eye, forward, upX, upZ));
        Assert.True(WaterReflection.IsUnderwater(10.4f, 10, true));
        Assert.False(WaterReflection.IsUnderwater(10.5f, 10, true));

        Assert.Equal((0.65f, 0.8f), (WaterReflection.ScaleU(1.2990381f), WaterReflection.ScaleV(-1.7320508f)));
        WaterReflection.Project(1, 2, 4, 0.5f, 0.5f, false, out var u, out var v);
        // 0.5 + 1 × 0.5 / 4, so the offset shrinks with the depth of 4.
        Assert.Equal(0.625f, u, 5);
        Assert.Equal(-0.27f, v, 5);
        WaterReflection.Project(1, 2, 4, 0.5f, 0.5f, true, out _, out v);
        Assert.Equal(0.27f, v, 5);
    }

    [Fact]
    public void RipplesTurnAndTheirSlopesJoinAtTheEdges()
    {
        WaterReflection.BumpMatrix(Math.PI / 9, out var m00, out var m01, out var m10, out var m11);
        Assert.Equal([0, -0.04f, 0.04f, 0], new[] { m00, m01, m10, m11 }, (a, b) => MathF.Abs(a - b) < 1e-6f);

        var row = new RgbaImage { Width = 3, Height = 1, Rgba = [0, 0, 10, 0, 0, 0, 61, 0, 0, 0, 200, 0] };
        // Left less right blue, halved and cut toward zero. The row wraps round: the first pixel
        // has (200 - 61) / 2 = 69.
        Assert.Equal([69, 0, -95, 0, 25, 0], WaterReflection.BuildBumpMap(row)!.Select(b => (int)b));
        row.Rgba = new byte[11];
        // Three pixels need 12 bytes.
        Assert.Null(WaterReflection.BuildBumpMap(row));
    }
}
