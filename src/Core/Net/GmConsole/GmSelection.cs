namespace ZyrMobile.Net;

/// <summary>Whom a game master has selected.</summary>
/// <param name="Found">He is still there.</param>
/// <param name="IsPlayer">Another player.</param>
public readonly record struct GmSelection(uint Uid, bool Found, bool IsPlayer, string? Name, byte JobState);
