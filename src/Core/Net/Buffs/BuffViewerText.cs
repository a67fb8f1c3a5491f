using System.Globalization;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

/// <summary>The end of a buff's tip in the windows of targets, party members and pets.</summary>
public static class BuffViewerText
{
    const uint Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>Begins with a line break; empty for 0 seconds.</summary>
    public static string TimeLine(uint seconds, Func<string, string?>? texts)
    {
        if (seconds == 0)
            return "";
        var text = $"\n{Resolve(texts, "UIIT_STT_REMAIN_TIME", "Remain time")} ";
        if (seconds >= Day)
            text += Part(seconds / Day, "PARAM_DAY", "Day") + " ";
        if (seconds >= Hour)
            text += Part(seconds % Day / Hour, "PARAM_HOUR", "Hour") + " ";
        if (seconds >= Minute)
            text += Part(seconds % Hour / Minute, "PARAM_MINUTE", "Minute") + " ";
        return text + Part(seconds % Minute, "PARAM_SECOND", "Second");

        string Part(uint number, string key, string word) => number.ToString(CultureInfo.InvariantCulture) + Resolve(texts, key, word);
    }

    public static string TargetLine(string? target, Func<string, string?>? texts) =>
        string.IsNullOrEmpty(target) ? "" : $"{Resolve(texts, "UIIT_STT_TARGETTING", "Target")} : {target}";

    /// <param name="afterParameters">The tip ends with a line of what the skill does.</param>
    public static string Tail(bool isPseudoState, bool afterParameters, uint seconds, string? target, Func<string, string?>? texts)
    {
        var time = isPseudoState ? "" : TimeLine(seconds, texts);
        var targeted = TargetLine(target, texts);
        if (time.Length + targeted.Length == 0)
            return "";
        var between = time.Length > 0 && targeted.Length > 0 ? "\n" : "";
        return (afterParameters && !isPseudoState ? "\n" : "") + time + between + targeted;
    }
}
