namespace ZyrMobile.Data;

// The warning of low HP and MP.
public static partial class HudRules
{
    /// <summary>Below this part of a full gauge of HP or MP its warning blinks.</summary>
    public const float LowVitals = 0.3f;

    /// <summary>Pictures that blink while HP or MP are low, in rows from the top.</summary>
    public const int CautionFrames = 8, CautionColumns = 4, CautionRows = 2, CautionFrameMs = 100;

    /// <summary>HP or MP are so low that the player is warned.</summary>
    public static bool Caution(long value, long max) =>
        max >= 1 && (float)(Math.Clamp(value, 0, max) / (double)max) is not 0 and < LowVitals;

    public static int CautionFrame(long ms) => (int)(Math.Max(0, ms) / CautionFrameMs % CautionFrames);
}
