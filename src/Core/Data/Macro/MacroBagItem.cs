namespace ZyrMobile.Data;

/// <summary>What lies in a slot of the bag.</summary>
public readonly record struct MacroBagItem(byte Slot, RefObject? Ref, int Count);
