namespace ZyrMobile.Net;

/// <summary>Flashes over a slot whose item was changed.</summary>
public enum ItemSlotEffect { Repair, Transgender, Revive }
