namespace ZyrMobile.Net;

/// <summary>A player put something on or took it off.</summary>
public readonly record struct EquipChange(uint UniqueId, byte Slot, uint RefItemId, byte Plus, bool Equipped);
