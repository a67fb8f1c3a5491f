using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>Draws the pictures of all cameras, one after the other.</summary>
public static class Cameras
{
    /// <summary>World cameras may draw this much smaller than the window.</summary>
    public const float SmallestScale = 0.65f;

    static readonly List<Camera> Running = [];
    static readonly CameraPicture Picture = new();
    static Material? copy;
    static bool drawing;

    static Cameras() => Gpu.Stopping += Picture.Free;

    /// <summary>A camera is about to draw: light, fog, global values and passes can be set for it alone.</summary>
    public static event Action<Camera>? Beginning;
    public static event Action<Camera>? Ended;

    /// <summary>The window's size in pixels.</summary>
    public static (int Width, int Height) Screen => GpuState.Window;

    /// <summary>The first that shows in the window; null without one.</summary>
    public static Camera? Main => Running.Find(static camera => camera.Target == null);

    /// <summary>How large cameras draw that show in the window, from <see cref="SmallestScale"/> to 1; the interface stays sharp.</summary>
    public static float Scale { get; set => field = Math.Clamp(value, SmallestScale, 1); } = 1;

    /// <summary>Draws all running cameras; once a frame.</summary>
    public static void Draw()
    {
        Readback.Deliver();
        RenderList.BeginFrame();
        if (!Running.Exists(static camera => camera.Target == null))
        {
            GpuTarget.BindWindow();
            GpuState.Clear(new(0, 0, 0, 1), 1);
        }
        DrawList.IsStill = true;
        for (var i = 0; i < Running.Count; i++)
            try
            {
                Render(Running[i]);
            }
            catch (Exception failure)
            {
                Log.Error($"Camera \"{Running[i].Owner.Name}\" failed", failure);
            }
        DrawList.IsStill = false;
        Skip();
        GpuTarget.BindWindow();
    }

    /// <summary>Ends a frame that isn't drawn: what was meant for this frame alone is dropped.</summary>
    public static void Skip() => RenderList.EndFrame();

    internal static void Join(Camera camera)
    {
        var at = Running.FindIndex(other => (other.Order, other.Id).CompareTo((camera.Order, camera.Id)) > 0);
        Running.Insert(at < 0 ? Running.Count : at, camera);
    }

    internal static void Leave(Camera camera) => Running.Remove(camera);

    internal static void Render(Camera camera)
    {
        // A pass or handler may ask for another camera's picture, but not for one within itself.
        if (drawing)
            throw new InvalidOperationException("A camera is drawing already; ask before its begin event ends");
        if (camera.Target is { Gone: true })
            return;
        camera.Passes.Clear();
        Handlers.Tell(Beginning, camera, "at the begin of a camera");
        drawing = true;
        try
        {
            DrawPicture(camera);
        }
        finally
        {
            drawing = false;
            GpuState.Mirror(false);
            DrawList.IsViewMirrored = false;
        }
        Handlers.Tell(Ended, camera, "at the end of a camera");
    }

    static void DrawPicture(Camera camera)
    {
        var (width, height) = (camera.PixelWidth, camera.PixelHeight);
        var scale = camera.Target == null ? Scale : 1;
        var between = camera.Passes.Count > 0 || scale < 1;
        var own = between ? Picture.Begin(camera, Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale))) : camera.Target;
        if (between && camera.Clear != CameraClear.Color)
            GpuTarget.Copy(camera.Target?.Device, own!.Device);

        var view = camera.View;
        var block = ViewBlock.Of(view, camera.Eye, camera.Projection, own?.Width ?? width, own?.Height ?? height);
        block.Use();
        Run(camera, PassStage.BeforeOpaque);
        RenderTarget.Bind(own);
        if (camera.Clear != CameraClear.Nothing)
            GpuState.Clear(camera.Clear == CameraClear.Color ? camera.ClearColor : null, 1);

        RenderList.Settle();
        Span<Plane> planes = stackalloc Plane[6];
        camera.GetPlanes(planes);
        RenderList.Look(planes, camera.LayerMask);
        // A view usually turns left-handed space into right-handed.
        DrawList.IsViewMirrored = view.GetDeterminant() > 0;
        DrawList.Draw(new(block.Eye.X, block.Eye.Y, block.Eye.Z));

        if (!between)
            return;
        Run(camera, PassStage.BeforePostProcessing);
        Run(camera, PassStage.PostProcessing);
        Run(camera, PassStage.AfterPostProcessing);
        // Drivers can be set to smooth the window's edges by themselves, and then refuse to stretch a copy into it.
        if (camera.Target == null && scale < 1)
            Engine.Drawing.Draw.Fill(null, copy ??= new("Copy", "camera"), 0, Picture.Target.Color);
        else
            GpuTarget.Copy(Picture.Target.Device, camera.Target?.Device);
    }

    static void Run(Camera camera, PassStage stage)
    {
        foreach (var pass in camera.Passes)
            if (pass.Stage == stage)
                try
                {
                    if (stage != PassStage.BeforeOpaque)
                        Picture.Bind();
                    pass.Draw(Picture);
                }
                catch (Exception failure)
                {
                    Log.Error($"{pass.GetType().Name} failed", failure);
                }
    }
}
