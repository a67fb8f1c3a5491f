namespace ZyrMobile.Formats;

/// <summary>How a window stands at the moment.</summary>
/// <param name="Screen">The area it lives in.</param>
/// <param name="Safe">The part of that area without cut-outs and round corners.</param>
/// <param name="Width">Its width at scale 1, as its height is.</param>
/// <param name="Parent">Tells apart what windows stand in.</param>
public readonly record struct WindowNow(PlaceRect Screen, PlaceRect Safe, float Width, float Height, float Scale, int Parent);
