namespace ZyrMobile.Data;

/// <summary>A teleport on the way: between which points, and where one leaves.</summary>
/// <param name="Fee">Before taxes.</param>
/// <param name="Zone">One walks into it instead of asking somebody.</param>
public readonly record struct AutoPathHop(uint From, uint To, ulong Fee, bool Zone, int FromRegion, float FromX, float FromY, float FromZ, uint FromKey);
