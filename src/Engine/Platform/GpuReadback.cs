using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>Pixels on their way from the device, without anyone waiting for them.</summary>
public sealed unsafe class GpuReadback : IDisposable
{
    readonly int size;
    uint buffer;
    nint fence;

    /// <summary>Asks for red, green, blue, alpha bytes of what is drawn into now, bottom row first.</summary>
    public GpuReadback(int x, int y, int width, int height)
    {
        var gl = Gpu.Api;
        size = width * height * 4;
        buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)size, null, BufferUsageARB.StreamRead);
        gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        fence = GpuFences.Set();
    }

    /// <summary>Some drivers give no fence; reading then waits by itself.</summary>
    public bool IsThere => fence == 0 || Gpu.Api.ClientWaitSync(fence, SyncObjectMask.Bit, 0)
        is GLEnum.AlreadySignaled or GLEnum.ConditionSatisfied;

    public void Read(Span<byte> into)
    {
        var gl = Gpu.Api;
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        gl.GetBufferSubData(BufferTargetARB.PixelPackBuffer, 0, into[..size]);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
    }

    public void Dispose()
    {
        if (buffer != 0 && Gpu.IsReady)
        {
            Gpu.Api.DeleteSync(fence);
            Gpu.Api.DeleteBuffer(buffer);
        }
        (fence, buffer) = (0, 0);
    }
}
