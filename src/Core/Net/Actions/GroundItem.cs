namespace ZyrMobile.Net;

/// <summary>A drop that the player might pick up.</summary>
public readonly record struct GroundItem(uint Uid, float X, float Y, float Z, uint OwnerJid);
