namespace ZyrMobile.Net;

/// <summary>Somebody begins to walk.</summary>
/// <param name="HasSource">The server tells where he is, too.</param>
public readonly record struct MovementUpdate(
    uint UniqueId, Movement Movement, bool HasSource, ushort SourceRegion, float SourceX, float SourceY, float SourceZ);

/// <summary>Somebody stopped.</summary>
/// <param name="Angle">65535 is a full turn.</param>
public readonly record struct MovementStop(uint UniqueId, ushort Region, float X, float Y, float Z, ushort Angle);
