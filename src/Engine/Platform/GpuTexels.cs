using System.Numerics;
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// A long list of four-float texels that shaders read by number: places, bones, values of each object. It has several
/// parts, which are written in turns: the device still reads from one while the next is filled, and nobody waits.
/// </summary>
/// <param name="unit">Its texture unit.</param>
public sealed unsafe class GpuTexels(int unit) : IDisposable
{
    /// <summary>The units of the two lists that shaders know, kept free of pictures: `zTexels` and `zBones`.</summary>
    public const int Objects = 15, Bones = 14;

    /// <summary>The device must be able to show all of them at once.</summary>
    public const int Parts = 4;

    const int LeastPart = 1 << 12, TexelBytes = 16;
    const ulong LongestWait = 1_000_000_000; // ns

    readonly nint[] fences = new nint[Parts];
    uint buffer = Gpu.Api.GenBuffer(), id = Gpu.Api.GenTexture();
    int size, part, used;

    /// <summary>The number of the texel that is written next.</summary>
    public int Next => part * size + used;

    /// <summary>How many can be written now.</summary>
    public int Room => size - used;

    /// <summary>Goes on to a part with room for as many. All that was written before must have been drawn with.</summary>
    public void Turn(int least)
    {
        if (least > size)
        {
            Grow(least);
            return;
        }
        var gl = Gpu.Api;
        fences[part] = GpuFences.Set();
        (part, used) = ((part + 1) % Parts, 0);
        if (fences[part] == 0)
            return;
        gl.ClientWaitSync(fences[part], SyncObjectMask.Bit, LongestWait);
        gl.DeleteSync(fences[part]);
        fences[part] = 0;
    }

    /// <summary>Adds some for which there is room, and shows the list to shaders.</summary>
    public void Write(ReadOnlySpan<Vector4> texels)
    {
        var gl = Gpu.Api;
        GpuState.Texture(unit, id, TextureTarget.TextureBuffer);
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        var (at, length) = (Next * TexelBytes, texels.Length * TexelBytes);
        // Nothing reads that range any more: the driver needs no care.
        var to = gl.MapBufferRange(BufferTargetARB.TextureBuffer, at, (nuint)length,
            MapBufferAccessMask.WriteBit | MapBufferAccessMask.UnsynchronizedBit | MapBufferAccessMask.InvalidateRangeBit);
        if (to != null)
        {
            texels.CopyTo(new(to, texels.Length));
            gl.UnmapBuffer(BufferTargetARB.TextureBuffer);
        }
        else
            gl.BufferSubData(BufferTargetARB.TextureBuffer, at, texels);
        used += texels.Length;
    }

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
        {
            DropFences();
            GpuState.DroppedTexture(id);
            Gpu.Api.DeleteTexture(id);
            Gpu.Api.DeleteBuffer(buffer);
        }
        (id, buffer) = (0, 0);
    }

    // The device keeps the old storage as long as it needs it.
    void Grow(int least)
    {
        DropFences();
        // Always a power of two: some drivers compile every shader again when that changes.
        size = Math.Max(LeastPart, (int)BitOperations.RoundUpToPowerOf2((uint)least));
        (part, used) = (0, 0);
        var gl = Gpu.Api;
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(Parts * size * TexelBytes), null, BufferUsageARB.StreamDraw);
        GpuState.EditTexels(unit, id);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, buffer);
    }

    void DropFences()
    {
        foreach (ref var fence in fences.AsSpan())
        {
            if (fence != 0)
                Gpu.Api.DeleteSync(fence);
            fence = 0;
        }
    }
}
