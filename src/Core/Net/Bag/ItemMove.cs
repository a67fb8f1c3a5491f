namespace ZyrMobile.Net;

/// <summary>An item changed its place in the bag.</summary>
public readonly record struct ItemMove(byte From, byte To, ushort Count);
