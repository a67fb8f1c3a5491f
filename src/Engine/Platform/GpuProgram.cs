/*
 * Compiles and links a pair of shaders and lists their uniforms outside blocks as GpuValue
 * records, which callers hand back to Read and Set. Each record that isn't a texture points with
 * Start into one float array, which mirrors what the program holds on the device. The constructor
 * reads the float values into that mirror from the driver and ties textures to their units. Set
 * compares with the mirror and calls the driver only on a difference. Those calls reach whichever
 * program is in use, so Use must come before Set.
 */
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// Up to Matrix the number is the count of floats in one element, and Size relies on that by
/// casting. Int and Texture are mere labels, which Size handles apart.
/// </summary>
public enum GpuValueKind { Float1 = 1, Float2, Float3, Float4, Matrix = 16, Int = 20, Texture = 21 }

/// <summary>A value that a program reads.</summary>
/// <param name="Count">More than 1 for an array.</param>
/// <param name="Start">Where its floats lie among the program's; for a texture its unit.</param>
public readonly record struct GpuValue(string Name, GpuValueKind Kind, int Count, int Location, int Start)
{
    /// <summary>Floats of one element; none for textures.</summary>
    public int Size => Kind switch { GpuValueKind.Texture => 0, GpuValueKind.Int => 1, _ => (int)Kind };
}

/// <summary>A vertex and a fragment shader, linked. It remembers its values, so that only changes are sent.</summary>
public sealed unsafe class GpuProgram : IDisposable
{
    /// <summary>Some old drivers tell 0 when they are asked for it.</summary>
    const uint LongestName = 256;

    /// <summary>
    /// The values lie one after another, each from its Start on. Whole numbers set as such are kept
    /// as raw bits.
    /// </summary>
    readonly float[] current;
    uint id;

    /// <exception cref="FormatException">A shader doesn't compile; the message is the driver's.</exception>
    public GpuProgram(string vertex, string fragment)
    {
        var gl = Gpu.Api;
        id = gl.CreateProgram();
        try
        {
            var parts = (Compile(ShaderType.VertexShader, vertex), Compile(ShaderType.FragmentShader, fragment));
            gl.AttachShader(id, parts.Item1);
            gl.AttachShader(id, parts.Item2);
            // An attached shader lives on until its program goes, so this only gives up our hold
            // on it.
            gl.DeleteShader(parts.Item1);
            gl.DeleteShader(parts.Item2);
            gl.LinkProgram(id);
            if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
                throw new FormatException(gl.GetProgramInfoLog(id));
        }
        catch
        {
            // A constructor that throws leaves the caller nothing to dispose, so the program must
            // go here.
            gl.DeleteProgram(id);
            throw;
        }
        Values = List(out var floats);
        current = new float[floats];
        // Uniform1 below acts on the program in use, so this one must be bound first.
        GpuState.Program(id);
        foreach (var value in Values)
            if (value.Kind == GpuValueKind.Texture)
                gl.Uniform1(value.Location, value.Name switch { "zTexels" => GpuTexels.Objects, "zBones" => GpuTexels.Bones, _ => value.Start });
            else if (value.Kind != GpuValueKind.Int)
                ReadStart(value);
    }

    public GpuValue[] Values { get; }

    public void Use() => GpuState.Program(id);

    /// <summary>Gives a uniform block its number.</summary>
    public void SetBlock(string name, int number)
    {
        // The driver gives the highest uint for a name it doesn't know; such a block is passed
        // over silently.
        var index = Gpu.Api.GetUniformBlockIndex(id, name);
        if (index != uint.MaxValue)
            Gpu.Api.UniformBlockBinding(id, index, (uint)number);
    }

    /// <summary>The value as it is now; after linking, the one that the shader's text gives.</summary>
    public ReadOnlySpan<float> Read(in GpuValue value) => current.AsSpan(value.Start, value.Size * value.Count);

    /// <summary>Sends a value if it differs. The program must be in use.</summary>
    public void Set(in GpuValue value, ReadOnlySpan<float> floats)
    {
        // Fewer floats than the value holds change only its beginning, and surplus ones are cut
        // off. With a Float4 array of 3, 8 floats are compared and copied, but all 12 are sent. A
        // texture has no floats here, so nothing is ever sent for it.
        var known = current.AsSpan(value.Start, value.Size * value.Count);
        floats = floats[..Math.Min(floats.Length, known.Length)];
        if (floats.SequenceEqual(known[..floats.Length]))
            return;
        floats.CopyTo(known);
        var gl = Gpu.Api;
        var count = (uint)value.Count;
        fixed (float* first = known)
            switch (value.Kind)
            {
                case GpuValueKind.Float1: gl.Uniform1(value.Location, count, first); break;
                case GpuValueKind.Float2: gl.Uniform2(value.Location, count, first); break;
                case GpuValueKind.Float3: gl.Uniform3(value.Location, count, first); break;
                case GpuValueKind.Float4: gl.Uniform4(value.Location, count, first); break;
                case GpuValueKind.Matrix: gl.UniformMatrix4(value.Location, count, false, first); break;
                case GpuValueKind.Int: gl.Uniform1(value.Location, (int)*first); break;
            }
    }

    /// <summary>Sends a whole number. The program must be in use.</summary>
    public void Set(in GpuValue value, int number)
    {
        // Comparing bits keeps large numbers apart: as floats, 16777217 and 16777216 would be the
        // same.
        ref var known = ref current[value.Start];
        if (BitConverter.SingleToInt32Bits(known) == number)
            return;
        known = BitConverter.Int32BitsToSingle(number);
        Gpu.Api.Uniform1(value.Location, number);
    }

    public void Dispose()
    {
        if (id != 0 && Gpu.IsReady)
        {
            // This must come before the deletion: the driver may give the number to a new program,
            // which GpuState would then take for the one already in use.
            GpuState.DroppedProgram(id);
            Gpu.Api.DeleteProgram(id);
        }
        id = 0;
    }

    static uint Compile(ShaderType type, string text)
    {
        var gl = Gpu.Api;
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, text);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0)
            return shader;
        // The log goes with the shader, so it is read before the deletion.
        var why = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw new FormatException(why);
    }

    GpuValue[] List(out int floats)
    {
        var gl = Gpu.Api;
        var found = new List<GpuValue>();
        var unit = 0;
        floats = 0;
        for (uint i = 0; i < gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms); i++)
        {
            gl.GetActiveUniform(id, i, LongestName, out _, out var count, out UniformType type, out string name);
            var location = gl.GetUniformLocation(id, name);
            if (location < 0)
                continue; // It belongs to a block.
            var kind = type switch
            {
                UniformType.Float => GpuValueKind.Float1,
                UniformType.FloatVec2 => GpuValueKind.Float2,
                UniformType.FloatVec3 => GpuValueKind.Float3,
                UniformType.FloatVec4 => GpuValueKind.Float4,
                UniformType.FloatMat4 => GpuValueKind.Matrix,
                UniformType.Int or UniformType.Bool => GpuValueKind.Int,
                UniformType.Sampler2D or UniformType.SamplerBuffer => GpuValueKind.Texture,
                _ => throw new FormatException($"0:1: uniform {name} has the type {type}, which materials can't set"),
            };
            var isTexture = kind == GpuValueKind.Texture;
            // Textures count units, all others count floats. A Float3, a Sampler2D and a Matrix in
            // this order start at 0, 0 and 3, and floats ends at 19.
            var value = new GpuValue(name.Replace("[0]", ""), kind, count, location, isTexture ? unit : floats);
            found.Add(value);
            // Only these take the next free unit; the constructor gives buffers named zTexels or
            // zBones fixed ones.
            if (type == UniformType.Sampler2D)
                unit++;
            floats += value.Size * count;
        }
        // Units count from 0, so as many textures as the number Bones still fit below that unit.
        return unit > GpuTexels.Bones
            ? throw new FormatException($"0:1: {unit} textures are more than {GpuTexels.Bones}")
            : [.. found];
    }

    void ReadStart(in GpuValue value)
    {
        // Room for the largest element, a matrix. The driver gives one element per call, and those
        // of an array have successive locations. For a Float3 array with Start 5, element 2 goes
        // to 11.
        Span<float> one = stackalloc float[16];
        for (var i = 0; i < value.Count; i++)
        {
            fixed (float* first = one)
                Gpu.Api.GetUniform(id, value.Location + i, first);
            one[..value.Size].CopyTo(current.AsSpan(value.Start + i * value.Size));
        }
    }
}
