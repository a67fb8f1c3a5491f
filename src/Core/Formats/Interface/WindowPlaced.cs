using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>Where a window is to go, and at which scale.</summary>
public readonly record struct WindowPlaced(int Id, float Scale, PlaceRect At)
{
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"#{Id} ×{Scale} at {At}");
}
