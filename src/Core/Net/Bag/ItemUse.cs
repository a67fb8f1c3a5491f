namespace ZyrMobile.Net;

/// <summary>The server's answer to the use of an item.</summary>
/// <param name="Stack">What is left.</param>
/// <param name="TypeId">Type word of the used item.</param>
public readonly record struct ItemUse(bool Success, ushort ErrorCode, byte Slot, ushort Stack, ushort TypeId);
