using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>Textures that are drawn into.</summary>
public sealed unsafe class GpuTarget : IDisposable
{
    uint id;

    public GpuTarget(GpuTexture color, GpuTexture? depth)
    {
        (Width, Height) = (color.Width, color.Height);
        var gl = Gpu.Api;
        id = gl.GenFramebuffer();
        GpuState.Framebuffer(id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color.Id, 0);
        if (depth != null)
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, depth.Id, 0);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status == GLEnum.FramebufferComplete)
            return;
        Dispose();
        throw new NotSupportedException($"The device can't draw into {Width} x {Height} {color.Pixels}: {status}");
    }

    public int Width { get; }
    public int Height { get; }

    public void Bind()
    {
        GpuState.Framebuffer(id);
        GpuState.Viewport(0, 0, Width, Height);
    }

    /// <summary>Draws to the window again.</summary>
    public static void BindWindow()
    {
        GpuState.Framebuffer(0);
        GpuState.Viewport(0, 0, GpuState.Window.Width, GpuState.Window.Height);
    }

    /// <summary>Copies all colours into another target, stretched smoothly; null is the window.</summary>
    public static void Copy(GpuTarget? from, GpuTarget? to)
    {
        var gl = Gpu.Api;
        var (width, height) = from == null ? GpuState.Window : (from.Width, from.Height);
        var (wide, high) = to == null ? GpuState.Window : (to.Width, to.Height);
        GpuState.Framebuffer(to?.id ?? 0);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from?.id ?? 0);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, wide, high, ClearBufferMask.ColorBufferBit,
            (width, height) == (wide, high) ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
        GpuFences.Hold();
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, to?.id ?? 0);
    }

    /// <summary>Reads red, green, blue, alpha bytes of what is drawn into now, bottom row first. This waits for the device.</summary>
    public static void Read(int x, int y, int width, int height, Span<byte> into)
    {
        if (into.Length < width * height * 4)
            throw new ArgumentException("Too little room for the pixels", nameof(into));
        fixed (byte* first = into)
            Gpu.Api.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
    }

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
        {
            GpuState.DroppedFramebuffer(id);
            Gpu.Api.DeleteFramebuffer(id);
        }
        id = 0;
    }
}
