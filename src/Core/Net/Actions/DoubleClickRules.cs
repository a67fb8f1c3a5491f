using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a double tap is, and whom it attacks.</summary>
public static class DoubleClickRules
{
    /// <summary>Side of the box in which both presses lie, in pixels of a desktop screen.</summary>
    public const float BoxPcPixels = 19;

    /// <summary>Longest time between the presses: in the world, and on the slots of windows.</summary>
    public const int TimeMs = 500;
    public const float SlotSeconds = 0.4f;

    /// <summary>Whom it attacks; nobody by <see cref="None"/>.</summary>
    public enum Branch { None, Player, Cos, Monster }

    public static float BoxScreenPixels(float screenPixelsPerPcPixel) =>
        screenPixelsPerPcPixel > 0 && float.IsFinite(screenPixelsPerPcPixel) ? BoxPcPixels * screenPixelsPerPcPixel : BoxPcPixels;

    public static Branch For(SpawnKind? kind, bool isMe) => isMe ? Branch.None : kind switch
    {
        SpawnKind.Player => Branch.Player,
        SpawnKind.Monster => Branch.Monster,
        SpawnKind.Cos => Branch.Cos,
        _ => Branch.None,
    };
}
