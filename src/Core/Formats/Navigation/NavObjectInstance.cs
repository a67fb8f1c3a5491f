namespace ZyrMobile.Formats;

/// <summary>A placed object that one can walk on or that stands in the way.</summary>
/// <param name="AssetId">Key of the object list.</param>
/// <param name="X">Local to the region of the listing file, like <paramref name="Z"/>.</param>
/// <param name="Yaw">Radians.</param>
/// <param name="Region">Its home region; with <paramref name="Uid"/> the same in every file that lists it.</param>
/// <param name="Links">Where its outline meets that of other objects.</param>
public readonly record struct NavObjectInstance(
    uint AssetId, float X, float Y, float Z, float Yaw, ushort Uid, ushort Region, NavObjectLink[]? Links);

/// <summary>Walking out through <paramref name="Edge"/> leads onto another object of the same file.</summary>
/// <param name="LinkedObject">Its place in the list, 0xFFFF for none.</param>
public readonly record struct NavObjectLink(ushort LinkedObject, ushort LinkedEdge, ushort Edge);
