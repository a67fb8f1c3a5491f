using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>
/// Where windows open: centred on the whole screen as long as they stay in its safe part, or two side by
/// side. Sizes and places that are no numbers, or absurd ones, count as 0.
/// </summary>
public static class WindowPlacement
{
    /// <summary>Between two paired windows, at scale 1.</summary>
    public const float PairGap = 8;

    public const float MinFitScale = 0.1f;

    public static readonly WindowFit PartyMatchFit = new(0.7f, 0.8f), BrenxFit = new(0.95f, 0.9f);

    const float Absurd = 1e7f;

    /// <summary>The scale at which a window keeps to its fit: never above 1.</summary>
    public static float FitScale(PlaceRect screen, PlaceRect safe, float width, float height, WindowFit fit)
    {
        var band = Symmetric(screen, safe);
        (width, height) = (Size(width), Size(height));
        if (!fit.IsSet || width <= 0 || height <= 0 || band.Width <= 0 || band.Height <= 0)
            return 1;
        var scale = Math.Min(band.Width * Math.Min(1, fit.WidthShare) / width, band.Height * Math.Min(1, fit.HeightShare) / height);
        return float.IsNaN(scale) ? 1 : Math.Clamp(scale, MinFitScale, 1);
    }

    /// <summary>The largest part of the screen that is safe and has the screen's own centre.</summary>
    public static PlaceRect Symmetric(PlaceRect screen, PlaceRect safe)
    {
        screen = Clean(screen);
        safe = Safe(screen, safe);
        var x = Math.Max(safe.X - screen.X, screen.Right - safe.Right);
        var y = Math.Max(safe.Y - screen.Y, screen.Bottom - safe.Bottom);
        return new(screen.X + x, screen.Y + y, Math.Max(0, screen.Width - 2 * x), Math.Max(0, screen.Height - 2 * y));
    }

    public static PlaceRect Centre(PlaceRect screen, PlaceRect safe, float width, float height)
    {
        var (across, down) = Axes(screen, safe);
        (width, height) = (Size(width), Size(height));
        return new(across.Middle(width), down.Middle(height), width, height);
    }

    /// <summary>Sets a partner window left and the inventory right of it; at the screen's edges when both don't fit.</summary>
    public static void Pair(PlaceRect screen, PlaceRect safe, float partnerWidth, float partnerHeight,
        float inventoryWidth, float inventoryHeight, float gap, out PlaceRect partner, out PlaceRect inventory)
    {
        var (across, down) = Axes(screen, safe);
        (partnerWidth, partnerHeight) = (Size(partnerWidth), Size(partnerHeight));
        (inventoryWidth, inventoryHeight) = (Size(inventoryWidth), Size(inventoryHeight));
        var total = partnerWidth + Size(gap) + inventoryWidth;
        var fits = total <= across.Band;
        var left = fits ? across.Middle(total) : across.LowEdge(partnerWidth);
        var right = fits ? left + partnerWidth + Size(gap) : across.HighEdge(inventoryWidth);
        partner = new(left, down.Middle(partnerHeight), partnerWidth, partnerHeight);
        inventory = new(right, down.Middle(inventoryHeight), inventoryWidth, inventoryHeight);
    }

    /// <summary>Right of a window that stays where it is, or at the screen's edge.</summary>
    public static PlaceRect Beside(PlaceRect screen, PlaceRect safe, PlaceRect partner, float width, float height, float gap)
    {
        var (across, down) = Axes(screen, safe);
        (width, height) = (Size(width), Size(height));
        var x = Clean(partner).Right + Size(gap);
        if (x < across.BandMin || x + width > across.BandMax)
            x = across.HighEdge(width);
        return new(x, down.Middle(height), width, height);
    }

    static (Axis Across, Axis Down) Axes(PlaceRect screen, PlaceRect safe)
    {
        screen = Clean(screen);
        safe = Safe(screen, safe);
        var band = Symmetric(screen, safe);
        return (new(screen.X, screen.Right, band.X, band.Right, safe.X, safe.Right),
            new(screen.Y, screen.Bottom, band.Y, band.Bottom, safe.Y, safe.Bottom));
    }

    static PlaceRect Safe(PlaceRect screen, PlaceRect safe)
    {
        safe = Clean(safe);
        float left = Math.Max(screen.X, safe.X), top = Math.Max(screen.Y, safe.Y);
        float width = Math.Min(screen.Right, safe.Right) - left, height = Math.Min(screen.Bottom, safe.Bottom) - top;
        return width >= 1 && height >= 1 ? new(left, top, width, height) : screen;
    }

    static PlaceRect Clean(PlaceRect rect) =>
        IsSound(rect.X) && IsSound(rect.Y) && IsSound(rect.Width) && IsSound(rect.Height)
            ? rect with { Width = Math.Max(0, rect.Width), Height = Math.Max(0, rect.Height) }
            : default;

    static float Size(float value) => IsSound(value) && value > 0 ? value : 0;

    static bool IsSound(float value) => Math.Abs(value) < Absurd;

    /// <summary>One direction of the screen, with its safe part and the band that is safe on both sides.</summary>
    readonly record struct Axis(float ScreenMin, float ScreenMax, float BandMin, float BandMax, float SafeMin, float SafeMax)
    {
        public float Band => BandMax - BandMin;

        public float Middle(float size)
        {
            var centred = (ScreenMin + ScreenMax - size) / 2;
            if (size <= Band)
                return centred;
            return size <= SafeMax - SafeMin ? Math.Min(Math.Max(centred, SafeMin), SafeMax - size) : SafeMin;
        }

        public float LowEdge(float size) => size <= Band ? BandMin : SafeMin;
        public float HighEdge(float size) => size <= Band ? BandMax - size : Math.Max(SafeMin, SafeMax - size);
    }
}

/// <summary>The largest shares of the screen's free middle that a window may take before it is scaled down.</summary>
public readonly record struct WindowFit(float WidthShare, float HeightShare)
{
    public bool IsSet => WidthShare > 0 && HeightShare > 0;

    public override string ToString() =>
        IsSet ? string.Create(CultureInfo.InvariantCulture, $"{WidthShare} × width, {HeightShare} × height") : "no fit";
}
