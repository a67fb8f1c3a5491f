using System.Numerics;
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>A long list of four-float texels that shaders read by number: places, bones, values of each object.</summary>
/// <param name="unit">Its texture unit.</param>
public sealed class GpuTexels(int unit) : IDisposable
{
    /// <summary>The units of the two lists that shaders know, kept free of pictures: `zTexels` and `zBones`.</summary>
    public const int Objects = 15, Bones = 14;

    const int LeastBytes = 1 << 16;

    readonly GpuBuffer buffer = new();
    uint id = Gpu.Api.GenTexture();
    int shown = -1;

    public void Fill(ReadOnlySpan<Vector4> texels)
    {
        // Always a power of two: some drivers compile every shader again when that changes.
        buffer.Fill(texels, Math.Max(LeastBytes, (int)BitOperations.RoundUpToPowerOf2((uint)(texels.Length * 16))));
        GpuState.Texture(unit, id, TextureTarget.TextureBuffer);
        // The view must be made anew when the storage grows.
        if (shown == buffer.Capacity)
            return;
        shown = buffer.Capacity;
        Gpu.Api.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, buffer.Id);
    }

    public void Bind() => GpuState.Texture(unit, id, TextureTarget.TextureBuffer);

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
        {
            GpuState.DroppedTexture(id);
            Gpu.Api.DeleteTexture(id);
        }
        id = 0;
        buffer.Dispose();
    }
}
