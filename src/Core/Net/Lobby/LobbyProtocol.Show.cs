/*
 * Turns raw lobby values into what the screen shows: text keys, colours, gauges and times. The
 * methods keep no state; each computes its result from its arguments and the constants here.
 * Server status comes from the share of capacity in use, gauges are cut off at their ends, and
 * refusals go from code to key to finished text. Callers look up the keys themselves, except in
 * ErrorText, which does it through the function it is given.
 */
using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the lobby shows of servers, characters and refusals. Colours are 0xAARRGGBB.
public static partial class LobbyProtocol
{
    const uint TestArgb = 0xFFC0BDFF, ExcellentArgb = 0xFF6DFFEF, CrowdedArgb = 0xFFFFDA49;
    const uint FullArgb = 0xFFFF5858, NearlyFullArgb = 0xFFFFB541;
    const uint TaggedNameArgb = 0xFFFFDC50, NameArgb = 0xFFFFFFFF;
    const int OrdinaryService = 5, MinutesPerHour = 60, HoursPerDay = 24, VitalPerStat = 10;
    const double TopExpPercent = 99.99;
    const ushort SilentError = 1025, TooManyError = 1029;

    /// <summary>
    /// The mode passed on is not 0, so from crowdedLimit upwards this overload answers "full" in
    /// FullArgb and does not reach the last two cases.
    /// </summary>
    public static string ShardStatusKey(Shard? shard, double easyLimit, double crowdedLimit, out uint argb) =>
        ShardStatusKey(shard, easyLimit, crowdedLimit, OrdinaryService, out argb);

    /// <param name="easyLimit">This and the next are fractions of the server's capacity.</param>
    public static string ShardStatusKey(Shard? shard, double easyLimit, double crowdedLimit, int serviceMode, out uint argb)
    {
        // No shard or no capacity counts as full, which also avoids dividing by zero. The cases
        // below are tried in order, so a server that isn't operating is sorted out before its load
        // matters. With limits of 0.35 and 0.97, 300 of 1000 players give 0.3 and the first load
        // case.
        var load = shard is { Capacity: > 0 } ? (double)shard.Online / shard.Capacity : 1;
        (var key, argb) = shard switch
        {
            not { IsOperating: true } => ("UIO_STT_SERVER_TEST", TestArgb),
            _ when load < easyLimit => ("UIO_STT_EXCELLENT", ExcellentArgb),
            _ when load < crowdedLimit => ("UIO_STT_CROWDEDNESS", CrowdedArgb),
            _ when serviceMode != 0 => ("UIO_STT_SERVER_FULL", FullArgb),
            _ when load < 1 => ("UIO_STT_SERVER_FULL", NearlyFullArgb),
            _ => ("UIO_STT_SERVER_MAX_FULL", FullArgb),
        };
        return key;
    }

    public static uint ShardNameArgb(Shard? shard) => shard is { Tagged: true } ? TaggedNameArgb : NameArgb;

    /// <summary>Never less than a minute.</summary>
    public static void DeleteTimeLeft(uint deleteMinutes, uint elapsedMinutes, out int days, out int hours, out int minutes)
    {
        // Comparing first keeps the unsigned subtraction from wrapping round to a huge number. For
        // 10080 and 1450 minutes, 8630 are left: 5 days, 23 hours and 50 minutes.
        var left = deleteMinutes > elapsedMinutes ? deleteMinutes - elapsedMinutes : 1;
        days = (int)(left / (MinutesPerHour * HoursPerDay));
        hours = (int)(left / MinutesPerHour % HoursPerDay);
        minutes = (int)(left % MinutesPerHour);
    }

    /// <summary>How much of the reservation has passed, from 0 to 1.</summary>
    public static float DeleteGauge(uint deleteMinutes) => Math.Clamp(1 - deleteMinutes / (float)DeleteReservationMinutes, 0, 1);

    /// <summary>How far a level is done; it never shows as finished.</summary>
    public static double ExpPercent(LevelTable? levels, int level, ulong exp) =>
        levels?.ExpToNext(level) is > 0 and var needed ? Math.Min(exp * 100.0 / needed, TopExpPercent) : 0;

    /// <summary>
    /// A full bar is ten times the stat: 150 with a stat of 20 fills 150 / 200 = 0.75, and more
    /// than 200 stays at 1. A stat of 0 can't be divided by, so any value then fills the bar.
    /// </summary>
    public static float VitalGauge(uint value, ushort stat) =>
        stat == 0 ? (value != 0 ? 1 : 0) : (float)Math.Min(value / ((double)stat * VitalPerStat), 1);

    public static bool CheckNameLength(string? name, [NotNullWhen(false)] out string? errorKey)
    {
        // Null fails the pattern as well and gets the same key as a wrong length.
        var fits = name is { Length: >= NameMinLength and <= NameMaxLength };
        errorKey = fits ? null : "UIO_MSG_ERROR_CHARACTER_NAME_STRING";
        return fits;
    }

    /// <summary>The text key of a refusal: null for one that is not shown, empty for an unknown one.</summary>
    public static string? ErrorKey(ushort code, out bool withCode)
    {
        var key = code switch
        {
            SilentError => null,
            1028 => "UIO_MSG_ERROR_CHARACTER_SELECTWEAPON",
            TooManyError => "UIO_MSG_ERROR_CHARACTER_OVER_3",
            1036 => "UIO_MSG_ERROR_CHARACTER_NAME_STRING",
            1037 => "UIO_SMERR_NOT_ALLOWED_CHARNAME",
            1040 => "UIO_MSG_ERROR_ID",
            1041 => "UIO_MSG_ERROR_OVERLAP",
            1044 => "UIO_SMERR_MAX_USER_EXCEEDED",
            _ => "",
        };
        // Codes without a key so far, but not the silent one with its null, go on to the second
        // table.
        withCode = key == "";
        // The single codes must stand before the range that covers them. 1026 gets the general
        // connection text, 1049 is outside and stays empty.
        return !withCode ? key : code switch
        {
            1027 => "UIO_SMERR_INVALID_CHARGEN_INFO",
            1030 => "UIO_SMERR_FAILED_TO_CREATE_CHARACTER",
            1033 => "UIO_SMERR_CANT_FIND_GAMESERVER",
            1039 => "UIO_SMERR_CANT_ACCESS_PARENT_SERVER",
            1042 => "UIO_SMERR_FAILED_TO_CREATE_NEW_USER",
            1045 => "UIO_SMERR_FAILED_TO_ENTERLOBBY",
            > SilentError and <= 1048 => "UIO_MSG_ERROR_SEVER_CONNECT",
            _ => "",
        };
    }

    public static string? ErrorText(ushort code, Func<string, string?>? text)
    {
        if (ErrorKey(code, out var withCode) is not { } key)
            return null;
        var shown = key.Length == 0 ? "" : LobbyText.Clean(text?.Invoke(key));
        // Filled after cleaning; an empty text stays empty and ends as "Error" below.
        if (code == TooManyError)
            shown = LobbyText.Format(shown, CharactersPerPage);
        if (withCode)
            return $"{shown}(S{code})";
        return shown.Length > 0 ? shown : "Error";
    }
}
