namespace ZyrMobile.Data;

// The flames that burn around the player's face while he rages.
public static partial class HudRules
{
    /// <summary>Their pictures, and how long each shows.</summary>
    public const int FlameFrames = 12, FlameColumns = 8, FlameCellWidth = 16, FlameCellHeight = 28, FlameFrameMs = 50;
}
