namespace ZyrMobile.Data;

// After how long without a touch the screen sleeps while the bot hunts. SleepRules says how it does.
public static partial class MacroHunt
{
    public const string SleepLabel = "Configure Sleep Mode";

    /// <summary>In five minutes.</summary>
    public const int SleepDefault = 3;

    public static IReadOnlyList<string> SleepItems { get; } = ["Disable", "In 1 min", "In 3 min", "In 5 min", "In 10 min", "In 30 min"];
    public static IReadOnlyList<int> SleepSeconds { get; } = [0, 60, 180, 300, 600, 1800];
}
