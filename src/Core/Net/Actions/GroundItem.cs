namespace ZyrMobile.Net;

/// <summary>A drop that the player might pick up.</summary>
/// <param name="OwnerJid">Account that may take it, 0 for everybody.</param>
public readonly record struct GroundItem(uint Uid, float X, float Y, float Z, uint OwnerJid);
