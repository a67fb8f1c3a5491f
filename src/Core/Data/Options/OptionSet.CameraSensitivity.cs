namespace ZyrMobile.Data;

// By how much faster or slower than usual the camera turns.
public sealed partial class OptionSet
{
    public const int SensitivityMax = 100;

    /// <summary>0.25 to 4; 1 in the middle.</summary>
    public static float SensitivityFactor(int value) =>
        MathF.Pow(4, (Math.Clamp(value, 0, SensitivityMax) - DefaultSensitivity) / (float)DefaultSensitivity);
}
