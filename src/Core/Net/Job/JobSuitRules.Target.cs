using System.Globalization;

namespace ZyrMobile.Net;

// What the target window tells of somebody in a job suit. States are 1 trader, 2 thief, 3 hunter.
public static partial class JobSuitRules
{
    static readonly string[] classNames = ["MERCHANT", "THIEF", "HUNTER"];

    /// <summary>Here the mark always shows.</summary>
    public static string TargetName(string? name) => Mark + name;

    public static string? TargetIcon(byte state) =>
        state is >= 1 and <= 3 ? $@"interface\targetwindow\tw_job_{classNames[state - 1].ToLowerInvariant()}.ddj" : null;

    /// <summary>Key of the name that a job has at its level.</summary>
    /// <param name="country">0 Chinese, 1 European.</param>
    public static string? TargetClassKey(byte state, int country, byte level) => state is >= 1 and <= 3 && country is (0 or 1)
        ? string.Create(CultureInfo.InvariantCulture, $"UIIT_STT_CLASS_{(country == 1 ? "EU_" : "")}{classNames[state - 1]}_{level}")
        : null;

    public static string TargetGrade(byte level, string? gradeWord) => string.Create(CultureInfo.InvariantCulture, $"{level}{gradeWord}");
}
