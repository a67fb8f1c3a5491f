namespace ZyrMobile.Data;

/// <summary>Places that teleport whoever walks into them.</summary>
public sealed class TeleportZones
{
    public static TeleportZones Empty { get; } = new();
}
