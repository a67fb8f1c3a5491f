using System.Numerics;
using System.Runtime.CompilerServices;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>What all shaders know of the camera, laid out as the block `View` in view.glsl.</summary>
struct ViewBlock
{
    public const int Number = 0;

    static GpuBuffer? buffer;

    /// <summary>The last one begins at the eye.</summary>
    public Matrix4x4 ToCamera, Projection, ToClip;
    /// <summary>Place of the camera, and the seconds since the start.</summary>
    public Vector4 Eye;
    /// <summary>Width and height in pixels, then one divided by each.</summary>
    public Vector4 Screen;
    /// <summary>Fog colour, and its kind.</summary>
    public Vector4 FogColor;
    /// <summary>Start, one divided by the length of the way to its end, density.</summary>
    public Vector4 Fog;
    public Vector4 Ambient;
    public Lights Directions, Colors;

    static ViewBlock() => Gpu.Stopping += static () =>
    {
        buffer?.Dispose();
        buffer = null;
    };

    public static ViewBlock Of(in Matrix4x4 toCamera, Vector3 eye, in Matrix4x4 projection, int width, int height)
    {
        var block = new ViewBlock
        {
            ToCamera = toCamera,
            Projection = projection,
            ToClip = toCamera with { Translation = default } * projection,
            Eye = new(eye, (float)(Clock.Time % 3600)),
            Screen = new(width, height, 1f / width, 1f / height),
            FogColor = Surroundings.FogColor with { W = (int)Surroundings.Fog },
            Fog = new(Surroundings.FogStart, 1 / Math.Max(1e-3f, Surroundings.FogEnd - Surroundings.FogStart), Surroundings.FogDensity, 0),
            Ambient = Surroundings.Ambient,
        };
        for (var i = 0; i < Math.Min(Light.Most, Light.All.Count); i++)
        {
            var light = Light.All[i];
            block.Directions[i] = new(-light.Transform.Forward, 0);
            block.Colors[i] = light.Color * light.Intensity;
        }
        return block;
    }

    public readonly void Use()
    {
        buffer ??= new();
        buffer.Fill(new ReadOnlySpan<ViewBlock>(in this));
        buffer.BindBlock(Number);
    }

    [InlineArray(Light.Most)]
    public struct Lights
    {
        Vector4 first;
    }
}
