namespace ZyrMobile.Net;

/// <summary>Somebody whom the player might attack.</summary>
/// <param name="Alive">For a player: he may be picked.</param>
public readonly record struct NearbyMonster(uint Uid, float X, float Y, float Z, bool Alive, int Level);
