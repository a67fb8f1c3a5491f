using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>Bytes on the device: vertices, indices, or values that shaders read.</summary>
public sealed unsafe class GpuBuffer : IDisposable
{
    // Uploads use a binding of their own: the index binding belongs to the bound vertex array.
    const BufferTargetARB Upload = BufferTargetARB.CopyWriteBuffer;

    bool changesOften;

    internal uint Id { get; private set; } = Gpu.Api.GenBuffer();

    public int Length { get; private set; }
    public int Capacity { get; private set; }

    /// <summary>
    /// Replaces the whole content. The device may still use the old one: then it gets new storage, and nobody waits.
    /// A buffer that is filled again counts as one that changes often and grows in steps.
    /// </summary>
    public void Fill<T>(ReadOnlySpan<T> data) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        var gl = Gpu.Api;
        gl.BindBuffer(Upload, Id);
        Length = bytes.Length;
        if (Capacity == 0)
        {
            Capacity = Length;
            gl.BufferData(Upload, bytes, BufferUsageARB.StaticDraw);
            return;
        }
        if (!changesOften || Length > Capacity)
        {
            changesOften = true;
            if (Length > Capacity)
                Capacity = (int)Math.Min(Array.MaxLength, Math.Max(Length, Capacity * 3L / 2));
            gl.BufferData(Upload, (nuint)Capacity, null, BufferUsageARB.StreamDraw);
        }
        if (Length == 0)
            return;
        var to = gl.MapBufferRange(Upload, 0, (nuint)Length, MapBufferAccessMask.WriteBit | MapBufferAccessMask.InvalidateBufferBit);
        if (to != null)
        {
            bytes.CopyTo(new(to, Length));
            gl.UnmapBuffer(Upload);
        }
        else
            gl.BufferSubData(Upload, 0, bytes);
    }

    /// <summary>Changes some bytes of the content.</summary>
    public void Patch<T>(int offset, ReadOnlySpan<T> data) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        Check(offset, bytes.Length);
        Gpu.Api.BindBuffer(Upload, Id);
        Gpu.Api.BufferSubData(Upload, offset, bytes);
    }

    public GpuBuffer Copy()
    {
        var copy = new GpuBuffer { Length = Length, Capacity = Length };
        var gl = Gpu.Api;
        gl.BindBuffer(Upload, copy.Id);
        gl.BufferData(Upload, (nuint)Length, null, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.CopyReadBuffer, Id);
        gl.CopyBufferSubData(CopyBufferSubDataTarget.CopyReadBuffer, CopyBufferSubDataTarget.CopyWriteBuffer, 0, 0, (nuint)Length);
        return copy;
    }

    /// <summary>Makes it the uniform block of that number.</summary>
    public void BindBlock(int number) => Gpu.Api.BindBufferBase(BufferTargetARB.UniformBuffer, (uint)number, Id);

    public void Dispose()
    {
        if (Id != 0 && Gpu.IsReady)
            Gpu.Api.DeleteBuffer(Id);
        Id = 0;
    }

    void Check(int offset, int length)
    {
        if (offset < 0 || length > Length - offset)
            throw new ArgumentOutOfRangeException(nameof(offset), $"{length} bytes at {offset} of {Length}");
    }
}
