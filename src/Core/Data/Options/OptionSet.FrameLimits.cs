namespace ZyrMobile.Data;

// How many frames a second are drawn at most.
public sealed partial class OptionSet
{
    /// <summary>For a window that nobody sees.</summary>
    public const int HiddenFps = 20;

    static readonly int[] FpsLimits = [30, 60, 90, 120];

    /// <summary>The limits that a display can show, and 0 for none.</summary>
    public static int[] FpsChoices(int hz) => [.. FpsLimits.Where(limit => limit <= hz), 0];
    public static int ValidFpsLimit(int value) => FpsLimits.Contains(value) ? value : 0;
    public static int FrameRateFor(int limit, int hz) => ValidFpsLimit(limit) is > 0 and var valid && valid < hz ? valid : hz;
}
