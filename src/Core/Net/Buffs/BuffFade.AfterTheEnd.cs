namespace ZyrMobile.Net;

/// <summary>
/// The flash over an icon whose buff has ended: a strip of pictures, under which the icon fades. Until then only the gauge
/// tells how much is left.
/// </summary>
public static class BuffFade
{
    public const string Picture = @"icon\buf_effect.ddj";
    public const int SheetWidth = 512, SheetHeight = 64, FrameWidth = 50, FrameHeight = 52;
    public const int EndFrame = 9;

    const double TickSeconds = 0.1;
    const int FadeFromFrame = 4, AlphaStep = 85;

    /// <summary>Where the flash lies around an icon.</summary>
    public static (int X, int Y) Offset(int iconWidth, int iconHeight) => (iconWidth - FrameWidth >> 1, iconHeight - FrameHeight >> 1);

    public static int FrameAt(double seconds) =>
        seconds > 0 ? (int)Math.Min(EndFrame, Math.Floor(seconds / TickSeconds + 1e-9)) : 0;

    public static bool Done(int frame) => frame >= EndFrame;

    /// <summary>How much of the icon is left, of 255.</summary>
    public static int AlphaAt(int frame) => Math.Clamp(255 - (frame - FadeFromFrame + 1) * AlphaStep, 0, 255);

    /// <summary>The picture's part of the strip, from the top left.</summary>
    public static (float Left, float Top, float Right, float Bottom) Uv(int frame)
    {
        var left = Math.Max(0, frame) * FrameWidth;
        return (left / (float)SheetWidth, 0, (left + FrameWidth) / (float)SheetWidth, FrameHeight / (float)SheetHeight);
    }
}
