using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>How the numbers of one vertex attribute are stored.</summary>
public enum GpuNumbers
{
    Float1 = 1, Float2, Float3, Float4,
    /// <summary>Four bytes that shaders see as 0 to 1.</summary>
    Color,
    /// <summary>Two bytes that shaders see as whole numbers.</summary>
    Bytes2,
    /// <summary>The same of 16 bits each.</summary>
    Shorts2,
}

/// <summary>Which buffers feed which inputs of a vertex shader.</summary>
public sealed unsafe class GpuVertexArray : IDisposable
{
    /// <summary>The inputs, the same for every shader.</summary>
    public const int Position = 0, Normal = 1, Color = 2, Uv = 3, Bones = 7, Weights = 8;

    uint id = Gpu.Api.GenVertexArray();

    /// <param name="stride">Bytes from one vertex to the next.</param>
    public void Set(int input, GpuBuffer buffer, GpuNumbers numbers, int stride, int offset = 0)
    {
        var gl = Gpu.Api;
        GpuState.VertexArray(id);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer.Id);
        gl.EnableVertexAttribArray((uint)input);
        switch (numbers)
        {
            case GpuNumbers.Color:
                gl.VertexAttribPointer((uint)input, 4, VertexAttribPointerType.UnsignedByte, true, (uint)stride, (void*)offset);
                break;
            case GpuNumbers.Bytes2 or GpuNumbers.Shorts2:
                gl.VertexAttribIPointer((uint)input, 2, numbers == GpuNumbers.Bytes2 ? VertexAttribIType.UnsignedByte : VertexAttribIType.UnsignedShort, (uint)stride, (void*)offset);
                break;
            default:
                gl.VertexAttribPointer((uint)input, (int)numbers, VertexAttribPointerType.Float, false, (uint)stride, (void*)offset);
                break;
        }
    }

    public void Clear(int input)
    {
        GpuState.VertexArray(id);
        Gpu.Api.DisableVertexAttribArray((uint)input);
    }

    public void SetIndices(GpuBuffer buffer)
    {
        GpuState.VertexArray(id);
        Gpu.Api.BindBuffer(BufferTargetARB.ElementArrayBuffer, buffer.Id);
    }

    /// <summary>Draws triangles with the program and state that are set.</summary>
    public void Draw(int firstIndex, int indexCount, bool wide, int copies = 1)
    {
        GpuState.VertexArray(id);
        var type = wide ? DrawElementsType.UnsignedInt : DrawElementsType.UnsignedShort;
        var at = (void*)(firstIndex * (wide ? 4 : 2));
        if (copies == 1)
            Gpu.Api.DrawElements(PrimitiveType.Triangles, (uint)indexCount, type, at);
        else
            Gpu.Api.DrawElementsInstanced(PrimitiveType.Triangles, (uint)indexCount, type, at, (uint)copies);
        GpuFences.Drew(indexCount * copies);
    }

    /// <summary>Draws triangles whose corners the shader makes itself from their number.</summary>
    public void DrawPlain(int vertexCount)
    {
        GpuState.VertexArray(id);
        Gpu.Api.DrawArrays(PrimitiveType.Triangles, 0, (uint)vertexCount);
    }

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
        {
            GpuState.DroppedVertexArray(id);
            Gpu.Api.DeleteVertexArray(id);
        }
        id = 0;
    }
}
