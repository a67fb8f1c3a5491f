/*
 * Turns the time a buff has left into text, taking unit words from the game's texts with English
 * as the fallback. RemainingText works in milliseconds and picks one of three layouts by size,
 * while TimeLine works in seconds and puts larger units in front as they are reached. The two
 * classes give the same unit names different scales, so neither set of constants fits the other's
 * numbers.
 */
using System.Globalization;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

// How the time that a buff still has is written: on the player's own board, and below in the windows of others.
public static partial class BuffProtocol
{
    const long Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>Null for a buff without an end.</summary>
    public static string? RemainingText(long msLeft, bool endless, Func<string, string?>? texts)
    {
        if (endless)
            return null;
        var left = Math.Max(0, msLeft);
        var label = Resolve(texts, "UIIT_STT_REMAIN_TIME", "Remaining time");
        if (left < Minute)
            return $"{label} {Seconds(left)}";
        // From an hour on, days and hours are both written, even as 0, and seconds are dropped:
        // 3,725,000 ms gives 0 days, 1 hour, 2 minutes.
        return left < Hour
            ? $"{label} {Minutes(left)} {Seconds(left % Minute)}"
            : $"{label}: {left / Day}{Resolve(texts, "PARAM_DAY", "Day")} {left % Day / Hour}{Resolve(texts, "PARAM_HOUR", "Hour")} {Minutes(left % Hour)}";

        string Minutes(long ms) => $"{ms / Minute}{Resolve(texts, "PARAM_MINUTE", "Minute")}";
        string Seconds(long ms) => $"{ms / Second}{Resolve(texts, "PARAM_SECOND", "Second")}";
    }
}

public static partial class BuffViewerText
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
        // Tests the whole time, not the remainder, so units between stay as zeros: 86,405 gives 1
        // day, 0 hours, 0 minutes, 5 seconds.
        if (seconds >= Minute)
            text += Part(seconds % Hour / Minute, "PARAM_MINUTE", "Minute") + " ";
        return text + Part(seconds % Minute, "PARAM_SECOND", "Second");

        string Part(uint number, string key, string word) => number.ToString(CultureInfo.InvariantCulture) + Resolve(texts, key, word);
    }
}
