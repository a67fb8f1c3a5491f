using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>The largest shares of the screen's free middle that a window may take before it is scaled down.</summary>
public readonly record struct WindowFit(float WidthShare, float HeightShare)
{
    public bool IsSet => WidthShare > 0 && HeightShare > 0;

    public override string ToString() =>
        IsSet ? string.Create(CultureInfo.InvariantCulture, $"{WidthShare} × width, {HeightShare} × height") : "no fit";
}
