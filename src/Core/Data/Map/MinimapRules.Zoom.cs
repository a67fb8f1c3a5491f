namespace ZyrMobile.Data;

// How near the minimap shows the ground: the size of a region on it.
public static partial class MinimapRules
{
    public const float PhoneZoomStart = 64, ZoomStep = 19.2f, ZoomMin = 64, ZoomMax = 256;
    public const float ZoomPerMs = 0.05f, MaxFrameMs = 3000;

    public static float ZoomIn(float target) => MathF.Min(target + ZoomStep, ZoomMax);
    public static float ZoomOut(float target) => MathF.Max(target - ZoomStep, ZoomMin);

    public static float StepZoom(float current, float target, float frameMs)
    {
        var step = frameMs > 0 ? MathF.Min(frameMs, MaxFrameMs) * ZoomPerMs : 0;
        return current < target ? MathF.Min(current + step, target) : MathF.Max(current - step, target);
    }
}
