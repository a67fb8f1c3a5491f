namespace ZyrMobile.Net;

/// <summary>The pointer's picture over something, and whether that lights up.</summary>
public readonly record struct HoverPick(int Cursor, bool Hovers);
