namespace ZyrMobile.Net;

/// <summary>Somebody whom the player might attack.</summary>
public readonly record struct NearbyMonster(uint Uid, float X, float Y, float Z, bool Alive, int Level);
