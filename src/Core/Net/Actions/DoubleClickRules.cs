using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a double tap does.</summary>
public static class DoubleClickRules
{
    public enum Branch { None, Player, Cos, Monster }

    /// <summary>Side of the box around the first tap that the second must hit, in desktop pixels.</summary>
    public const float BoxPixels = 19;

    public static float BoxScreenPixels(float screenPixelsPerPcPixel) => BoxPixels;

    public static Branch For(SpawnKind? kind, bool isMe) => Branch.None;
}
