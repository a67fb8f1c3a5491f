using System.Numerics;
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>How pixels are tested and blended, in the codes that materials use.</summary>
/// <param name="Source">Blend factor of the new colour: 0 zero, 1 one, 2 destination colour, 3 source colour,
/// 4 one minus destination colour, 5 source alpha, 6 one minus source colour, 7 destination alpha,
/// 8 one minus destination alpha, 9 source alpha saturated, 10 one minus source alpha.</param>
/// <param name="Target">The same for the colour that is there.</param>
/// <param name="Cull">0 draws both faces, 1 hides front faces, 2 back faces.</param>
/// <param name="DepthTest">1 never, 2 less, 3 equal, 4 less or equal, 5 greater, 6 not equal, 7 greater or equal, 8 always.</param>
public readonly record struct GpuDrawState(
    byte Source = 1, byte Target = 0, byte Cull = 2, byte DepthTest = 4, bool DepthWrite = true,
    float OffsetFactor = 0, float OffsetUnits = 0)
{
    public bool IsBlended => Source != 1 || Target != 0;

    /// <summary>It brightens what is there, by as much whatever that is, and hides nothing.</summary>
    public bool OnlyAdds => Source is 1 or 5 && Target == 1 && !DepthWrite;
}

/// <summary>What the context is set to. All changes go through here.</summary>
public static class GpuState
{
    const int Units = 32, EditUnit = GpuTexels.Objects + 1;

    static readonly BlendingFactor[] Factors =
    [
        BlendingFactor.Zero, BlendingFactor.One, BlendingFactor.DstColor, BlendingFactor.SrcColor,
        BlendingFactor.OneMinusDstColor, BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcColor,
        BlendingFactor.DstAlpha, BlendingFactor.OneMinusDstAlpha, BlendingFactor.SrcAlphaSaturate,
        BlendingFactor.OneMinusSrcAlpha,
    ];

    static readonly uint[] textures = new uint[Units];
    static int unit;
    static uint program, vertexArray, framebuffer;
    static GpuDrawState state;
    static bool known, mirrored;
    static (int X, int Y, int Width, int Height) viewport;

    /// <summary>The window's size in pixels.</summary>
    public static (int Width, int Height) Window { get; set; } = (1, 1);

    /// <summary>Forgets what is set, after something else used the context.</summary>
    public static void Begin()
    {
        var gl = Gpu.Api;
        known = false;
        (program, vertexArray, framebuffer, unit) = (0, 0, 0, 0);
        Array.Clear(textures);
        gl.UseProgram(0);
        gl.BindVertexArray(0);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.Dither);
        gl.FrontFace(FrontFaceDirection.CW);
        (mirrored, viewport) = (false, default);
        // Meshes without colours are white, without normals face up.
        gl.VertexAttrib4((uint)GpuVertexArray.Color, 1f, 1f, 1f, 1f);
        gl.VertexAttrib3((uint)GpuVertexArray.Normal, 0f, 1f, 0f);
        Apply(new());
    }

    public static void Apply(in GpuDrawState wanted)
    {
        if (known && wanted == state)
            return;
        var gl = Gpu.Api;
        if (!known || wanted.IsBlended != state.IsBlended)
            Switch(EnableCap.Blend, wanted.IsBlended);
        if (wanted.IsBlended && (!known || wanted.Source != state.Source || wanted.Target != state.Target || !state.IsBlended))
            // What is blended over an opaque picture leaves it opaque.
            gl.BlendFuncSeparate(Factor(wanted.Source), Factor(wanted.Target), wanted.Source == 5 ? BlendingFactor.One : Factor(wanted.Source), Factor(wanted.Target));
        if (!known || wanted.Cull != state.Cull)
        {
            Switch(EnableCap.CullFace, wanted.Cull != 0);
            if (wanted.Cull != 0)
                gl.CullFace(wanted.Cull == 1 ? TriangleFace.Front : TriangleFace.Back);
        }
        if (!known || wanted.DepthTest != state.DepthTest || wanted.DepthWrite != state.DepthWrite)
        {
            // Without the test the device writes no depth either.
            Switch(EnableCap.DepthTest, wanted.DepthTest != 8 || wanted.DepthWrite);
            gl.DepthFunc(DepthFunction.Never + Math.Clamp(wanted.DepthTest - 1, 0, 7));
            gl.DepthMask(wanted.DepthWrite);
        }
        if (!known || wanted.OffsetFactor != state.OffsetFactor || wanted.OffsetUnits != state.OffsetUnits)
        {
            Switch(EnableCap.PolygonOffsetFill, wanted.OffsetFactor != 0 || wanted.OffsetUnits != 0);
            gl.PolygonOffset(wanted.OffsetFactor, wanted.OffsetUnits);
        }
        state = wanted;
        known = true;
    }

    /// <summary>A mirrored view or object turns clockwise triangles round.</summary>
    public static void Mirror(bool value)
    {
        if (mirrored == value)
            return;
        mirrored = value;
        Gpu.Api.FrontFace(value ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
    }

    public static void Viewport(int x, int y, int width, int height)
    {
        if (viewport == (x, y, width, height))
            return;
        viewport = (x, y, width, height);
        Gpu.Api.Viewport(x, y, (uint)width, (uint)height);
    }

    /// <summary>Clears the bound target; null leaves that part alone.</summary>
    public static void Clear(Vector4? color, float? depth)
    {
        var gl = Gpu.Api;
        ClearBufferMask mask = 0;
        if (color is { } c)
        {
            gl.ClearColor(c.X, c.Y, c.Z, c.W);
            mask |= ClearBufferMask.ColorBufferBit;
        }
        if (depth is { } d)
        {
            Apply(state with { DepthWrite = true });
            gl.ClearDepth((double)d); // The one that takes a float is newer than OpenGL 3.3.
            mask |= ClearBufferMask.DepthBufferBit;
        }
        if (mask != 0)
            gl.Clear(mask);
    }

    internal static void Program(uint id)
    {
        if (program == id)
            return;
        program = id;
        Gpu.Api.UseProgram(id);
    }

    internal static void VertexArray(uint id)
    {
        if (vertexArray == id)
            return;
        vertexArray = id;
        Gpu.Api.BindVertexArray(id);
    }

    internal static void Framebuffer(uint id)
    {
        if (framebuffer == id)
            return;
        GpuFences.Hold();
        framebuffer = id;
        Gpu.Api.BindFramebuffer(FramebufferTarget.Framebuffer, id);
    }

    internal static void Texture(int at, uint id, TextureTarget target = TextureTarget.Texture2D)
    {
        if (textures[at] == id)
            return;
        textures[at] = id;
        Active(at);
        Gpu.Api.BindTexture(target, id);
    }

    /// <summary>Binds a texture for an upload or a setting, where it takes no place from those that are drawn with.</summary>
    internal static void Edit(uint id)
    {
        Texture(EditUnit, id);
        Active(EditUnit);
    }

    /// <summary>Binds a list of texels at its place, to give it a buffer.</summary>
    internal static void EditTexels(int at, uint id)
    {
        Texture(at, id, TextureTarget.TextureBuffer);
        // It may have been bound there all along, while another unit is the active one.
        Active(at);
    }

    // The driver gives the numbers of deleted things to new ones.
    internal static void DroppedTexture(uint id)
    {
        for (var i = 0; i < textures.Length; i++)
            if (textures[i] == id)
                textures[i] = 0;
    }

    internal static void DroppedVertexArray(uint id)
    {
        if (vertexArray == id)
            vertexArray = 0;
    }

    internal static void DroppedProgram(uint id)
    {
        if (program == id)
            Program(0);
    }

    internal static void DroppedFramebuffer(uint id)
    {
        if (framebuffer == id)
            Framebuffer(0);
    }

    static void Active(int at)
    {
        if (unit == at)
            return;
        unit = at;
        Gpu.Api.ActiveTexture(TextureUnit.Texture0 + at);
    }

    static BlendingFactor Factor(byte code) => Factors[Math.Min(code, Factors.Length - 1)];

    static void Switch(EnableCap what, bool on)
    {
        if (on)
            Gpu.Api.Enable(what);
        else
            Gpu.Api.Disable(what);
    }
}
