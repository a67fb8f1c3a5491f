using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>A picture that cameras and passes draw into. Its bottom row lies at v = 0.</summary>
public sealed class RenderTarget : DrawingObject
{
    readonly bool sharesDepth;

    /// <exception cref="NotSupportedException">The device can't draw into such a target.</exception>
    public RenderTarget(string name, int width, int height, bool depth = true, GpuFilter filter = GpuFilter.Bilinear,
        GpuWrap wrap = GpuWrap.Clamp) : base(name)
    {
        try
        {
            Color = new(name, width, height, GpuPixels.Rgba8, 1, filter, wrap);
            Color.Upload(0, []);
            if (depth)
            {
                Depth = new(name + " depth", width, height, GpuPixels.Depth, 1, GpuFilter.Point);
                Depth.Upload(0, []);
            }
            Device = new(Color.Device, Depth?.Device);
        }
        catch
        {
            Destroy();
            throw;
        }
    }

    /// <summary>Another target's partner: it uses the same depth.</summary>
    internal RenderTarget(string name, int width, int height, Texture depth) : base(name)
    {
        Color = new(name, width, height);
        Color.Upload(0, []);
        (Depth, sharesDepth) = (depth, true);
        Device = new(Color.Device, depth.Device);
    }

    public int Width => Color.Width;
    public int Height => Color.Height;
    public Texture Color { get; } = null!;
    public Texture? Depth { get; }
    public GpuTarget Device { get; } = null!;

    /// <summary>Draws into it from now on: what <see cref="Draw.Now(Mesh, int, Material, int, in Matrix4x4, PropertyBlock?)"/> draws lands here.</summary>
    /// <param name="clear">Fills it with a colour first, and empties its depth.</param>
    /// <param name="area">The pixels that the picture fills, from the bottom left.</param>
    public void Begin(Vector4? clear = null, (int X, int Y, int Width, int Height)? area = null)
    {
        Device.Bind();
        if (clear != null)
            GpuState.Clear(clear, Depth == null ? null : 1);
        if (area is var (x, y, width, height))
            GpuState.Viewport(x, y, width, height);
    }

    /// <summary>Draws into it from now on; null is the window.</summary>
    internal static void Bind(RenderTarget? target)
    {
        if (target != null)
            target.Device.Bind();
        else
            GpuTarget.BindWindow();
    }

    /// <summary>Reads red, green, blue, alpha bytes, bottom row first. This waits for the device.</summary>
    public byte[] Read()
    {
        var pixels = new byte[Width * Height * 4];
        Device.Bind();
        GpuTarget.Read(0, 0, Width, Height, pixels);
        return pixels;
    }

    protected override void Free()
    {
        Device?.Dispose();
        Color?.Destroy();
        if (!sharesDepth)
            Depth?.Destroy();
    }
}
