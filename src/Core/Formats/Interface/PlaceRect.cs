using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>A rectangle on the canvas; y grows downwards.</summary>
public readonly record struct PlaceRect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{X},{Y} {Width}×{Height}");
}
