/*
 * Keeps one time window for each package and answers whether, and for how much longer, it is sold.
 * Load passes the table's rows to Parse, which turns package codes into ids through the loaded
 * MallData, so that must be complete first. Time reads the dates digit by digit through ReadInt,
 * and the remaining methods only query the windows.
 */
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>From when to when packages are sold that are sold only for a while. Times are Unix seconds, −1 for none.</summary>
public sealed class MallPeriodTable
{
    public const string File = "refshopitemstockperiod.txt";
    public const int MaxRows = 100_000;

    const string UsualFormat = "[%d]day [%d]hour [%d]min";
    const int SecondsPerDay = 86_400, SecondsPerHour = 3_600, SecondsPerMinute = 60;
    const int FirstYear = 1970, LastYear = 2038;

    readonly Dictionary<uint, (long Begin, long End)> windows = [];

    public int Count => windows.Count;

    public static MallPeriodTable Load(GameFileSystem files, MallData mall) => Parse(ShopData.Rows(files, File), mall.PackageId);

    /// <param name="packageId">The number of a package's code.</param>
    /// <param name="mktime">Local time to Unix seconds.</param>
    public static MallPeriodTable Parse(IEnumerable<string[]>? cells, Func<string, uint?>? packageId, Func<DateTime, long>? mktime = null)
    {
        var table = new MallPeriodTable();
        if (cells == null || packageId == null)
            return table;
        foreach (var row in cells)
        {
            // Counts stored packages, not rows read, so repeated or unknown codes don't use up the
            // limit.
            if (table.Count == MaxRows)
                break;
            // The first row for a package wins. An unreadable time is stored as −1: as a begin it
            // holds nothing back, as an end it closes the window for good.
            if (row.Length > 5 && MallStockTable.Number(packageId, row[3]) is { } package)
                table.windows.TryAdd(package, (Time(row[4], mktime), Time(row[5], mktime)));
        }
        return table;
    }

    /// <summary>Reads year-month-day hour:minute:second. What is past the end of one counts in the next.</summary>
    public static long Time(string? text, Func<DateTime, long>? mktime = null)
    {
        // The separator after each of the first five numbers; text behind the sixth is ignored.
        const string Between = "-- ::";

        if (string.IsNullOrEmpty(text))
            return -1;
        Span<int> parts = stackalloc int[6];
        var at = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i] = ReadInt(text, ref at);
            if (i < Between.Length && (at == text.Length || text[at++] != Between[i]))
                return -1;
        }
        if (parts[0] is < 1 or > 9999)
            return -1;
        try
        {
            // Starting from 1 January and adding lets numbers carry: "2026-02-30" becomes 1
            // February plus 29 days, 2 March.
            var date = new DateTime(parts[0], 1, 1).AddMonths(parts[1] - 1).AddDays(parts[2] - 1.0).AddHours(parts[3]).AddMinutes(parts[4]).AddSeconds(parts[5]);
            // The year is checked after carrying, so "1969-12-32" counts as 1970.
            var seconds = date.Year is < FirstYear or > LastYear ? -1 : (mktime ?? ServerClock.Shared.UnixOf)(date);
            return seconds is >= 0 and <= int.MaxValue ? seconds : -1;
        }
        catch (ArgumentOutOfRangeException)
        {
            return -1;
        }
    }

    /// <summary>Reads a whole number, 0 for none, and goes on behind it. A larger one counts as the largest.</summary>
    public static int ReadInt(string text, ref int position)
    {
        var negative = position < text.Length && text[position] == '-';
        if (position < text.Length && text[position] is '-' or '+')
            position++;
        long value = 0;
        // Capping at each digit keeps the long from overflowing while all digits are still
        // consumed: "99999999999" gives 2147483647.
        for (; position < text.Length && char.IsAsciiDigit(text[position]); position++)
            value = Math.Min(value * 10 + text[position] - '0', int.MaxValue);
        return (int)(negative ? -value : value);
    }

    public void Window(uint package, out long begin, out long end) =>
        (begin, end) = windows.TryGetValue(package, out var window) ? window : (-1, -1);

    /// <summary>
    /// Both ends are excluded: a window from 100 to 200 holds 101 to 199.
    /// </summary>
    public bool InPeriod(uint package, long now) => windows.TryGetValue(package, out var window) && window.Begin < now && now < window.End;

    /// <summary>
    /// Untagged packages ignore their window; a tagged one without a row isn't on sale.
    /// </summary>
    public bool OnSale(ushort saleTag, uint package, long now) => (saleTag & MallRules.TagPeriod) == 0 || InPeriod(package, now);

    /// <summary>How long a package is still sold.</summary>
    public string CellText(uint package, long now, string? dateFormat, string soldOutText, out bool isSoldOut)
    {
        isSoldOut = !InPeriod(package, now);
        // The index can't miss, because InPeriod has just found the package.
        return isSoldOut ? soldOutText : DateText(dateFormat, windows[package].End, now);
    }

    public static string DateText(string? format, long end, long now)
    {
        // With 93,784 seconds left: 1 day, then 7,384 gives 2 hours, then 184 gives 3 minutes; the
        // last 4 seconds are dropped.
        var left = end - now;
        return GameTextFormat.Fill(format ?? UsualFormat,
            [left / SecondsPerDay, left % SecondsPerDay / SecondsPerHour, left % SecondsPerHour / SecondsPerMinute]);
    }
}
