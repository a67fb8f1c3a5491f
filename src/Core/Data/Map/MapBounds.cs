namespace ZyrMobile.Data;

/// <summary>What a map picture shows, in map units, and its size in pixels.</summary>
/// <param name="ScaleX">Map units of a pixel.</param>
public readonly record struct MapBounds(int MinX, int MaxX, int MinZ, int MaxZ, int DrawX, int DrawY, float ScaleX, float ScaleY);
