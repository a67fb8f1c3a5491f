namespace ZyrMobile.Net;

/// <summary>A place inside a region.</summary>
/// <param name="Pad1">Unused, but kept in files.</param>
public readonly record struct GmPlace(ushort Region, float X, float Y, float Z, ushort WorldId, ushort Pad1 = 0, ushort Pad2 = 0);
