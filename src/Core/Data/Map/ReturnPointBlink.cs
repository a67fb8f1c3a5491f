namespace ZyrMobile.Data;

/// <summary>Lets the icons of return points blink between the two halves of their picture.</summary>
public sealed class ReturnPointBlink
{
    /// <summary>How long each half shows.</summary>
    public const float Seconds = ReverseReturnMap.BlinkMilliseconds / 1000f;

    /// <summary>−1 before the first tick.</summary>
    public int Frame { get; set; } = -1;

    public void Tick() => Frame = Frame == 0 ? 1 : 0;

    /// <summary>The part of the picture to draw, in its widths and heights.</summary>
    public void Uv(out float u, out float v, out float width, out float height) =>
        (u, v, width, height) = Frame < 0 ? default : (ReverseReturnMap.FrameU(Frame), 0f, 0.5f, 1f);
}
