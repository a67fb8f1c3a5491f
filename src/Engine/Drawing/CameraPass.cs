using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

public enum PassStage
{
    BeforeOpaque,
    /// <summary>After everything of the scene, blended things too.</summary>
    BeforePostProcessing,
    PostProcessing,
    AfterPostProcessing,
}

/// <summary>
/// A step of its own within a camera's picture. Add it to the camera in the begin event of every frame that needs it.
/// Passes run by stage, then by order, then as they were added.
/// </summary>
public abstract class CameraPass(PassStage stage, int order = 0)
{
    public PassStage Stage { get; } = stage;
    public int Order { get; } = order;

    protected internal abstract void Draw(CameraPicture picture);
}

/// <summary>What a camera has drawn so far, for its passes.</summary>
public sealed class CameraPicture
{
    RenderTarget? target, next;

    public Camera Camera { get; private set; } = null!;
    public int Width => target!.Width;
    public int Height => target!.Height;

    /// <summary>The colours so far.</summary>
    public Texture Color => target!.Color;
    public Texture Depth => target!.Depth!;

    /// <summary>Draws the colours anew through a material, which finds them as `_MainTex`; the result takes their place.</summary>
    public void Replace(Material material, int pass)
    {
        next ??= new("camera colours", Width, Height, Depth);
        Engine.Drawing.Draw.Fill(next, material, pass, Color);
        (target, next) = (next, target);
        Bind();
    }

    /// <summary>Draws into the picture again, after a pass drew elsewhere.</summary>
    public void Bind() => target!.Device.Bind();

    /// <summary>Draws a mesh into the picture now, each part with a material and a pass of its own.</summary>
    public void Draw(Mesh mesh, ReadOnlySpan<(Material Material, int Pass)> parts, in Matrix4x4 place)
    {
        Bind();
        DrawList.DrawNow(mesh, parts, place);
    }

    internal RenderTarget Begin(Camera camera, int width, int height)
    {
        Camera = camera;
        if (target == null || target.Width != width || target.Height != height)
        {
            Free();
            target = new("camera", width, height);
        }
        return target;
    }

    internal RenderTarget Target => target!;

    internal void Free()
    {
        // One of the two owns the depth that both use.
        next?.Destroy();
        target?.Destroy();
        (target, next) = (null, null);
    }
}
