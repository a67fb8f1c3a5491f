/*
 * Builds the tip of a board item as white text lines, appended to the caller's list without
 * clearing it. The title and a spacer come first, then the entry's kind picks the rest; another
 * kind gets nothing more. Times are in milliseconds and are cut down to whole units, and labels go
 * through Resolve with an English fallback.
 */
using ZyrMobile.Data;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

// Tips of the items.
public static partial class BoardItems
{
    const long Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

    // Longer tickets tell their hours, others their minutes.
    const long LongTicket = 60_001_000;
    const uint White = 0xFFFFFFFF;

    /// <summary>Adds the lines of an item's tip.</summary>
    /// <param name="linked">What bundles hold.</param>
    /// <param name="nameOf">An item's name.</param>
    public static void Lines(
        BoardItemEntry entry, long msLeft, string? title, BoardLinkedItems? linked, Func<uint, string?>? nameOf,
        Func<string, string?>? texts, List<TooltipLine> lines)
    {
        string day = Resolve(texts, "PARAM_DAY", "Day"), hour = Resolve(texts, "PARAM_HOUR", "Hour"),
            minute = Resolve(texts, "PARAM_MINUTE", "Minute"), second = Resolve(texts, "PARAM_SECOND", "Second");
        // An item past its end counts as 0, so no negative parts show. 90,061,000 ms gives 1 day,
        // 1 hour, 1 minute; the odd second shows only when less than a minute is left.
        var left = Math.Max(0, msLeft);
        var period = $"{left / Day}{day} {left % Day / Hour}{hour} {left % Hour / Minute}{minute}";
        var time = left < Minute ? $"{left / Second}{second}" : period;
        Add(title ?? "");
        Add(" ");
        switch (entry.Kind)
        {
            case BoardTimers.Bundle:
                Add($"{Resolve(texts, "UIIT_STT_REMAIN_TIME", "Remaining time")}: {time}");
                // Without linked items the loop is empty; records of other bundles, or whose item
                // has no name, are skipped.
                foreach (var record in linked?.All ?? [])
                    if (record.Item == entry.ItemId && nameOf?.Invoke(record.LinkedItem) is { Length: > 0 } name)
                        Add($"{name}: {record.Count}{Resolve(texts, "UIIT_STT_UNIT", "Unit")}");
                break;
            case BoardTimers.Ticket:
                // 60,000,000 ms shows as 1000 minutes, while 86,400,000 ms shows as 24 hours.
                var total = entry.TotalMs >= LongTicket ? $"{entry.TotalMs / Hour}{hour}" : $"{entry.TotalMs / Minute}{minute}";
                Add($"{Resolve(texts, "PARAM_DURA", "Continuous hours")}: {total}");
                Add(" ");
                Add($"{PeriodLeft()}: {time}");
                break;
            case BoardTimers.TimedItem:
                Add($"{PeriodLeft()}: {left / Day}{day}");
                Add($"({period})");
                // −1 means no daily limit, so there is no fighting time to tell.
                if (entry.DailyLimitMs != -1)
                    PlayTime();
                break;
        }

        void Add(string line) => lines.Add(new(line, White));

        string PeriodLeft() => Resolve(texts, "PARAM_REMAINED_PERIOD", "Left service period");

        void PlayTime()
        {
            // Widened to long so that the sum can't wrap round as uint.
            long today = entry.TodayMs, before = entry.PreviousDayMs;
            // The sum picks one unit for all three figures: 40 s and 50 s already count in
            // minutes.
            var (unit, word) = today + before >= Minute ? (Minute, minute) : (Second, second);
            Add($"{Resolve(texts, "PARAM_REMAINED_TIME", "Left experience time")}: {(today + before) / unit}{word}");
            Add($"({Resolve(texts, "PARAM_PREVIOUS_DAY", "Previous day")} {before / unit}{word} + {Resolve(texts, "PARAM_TODAY", "Today")} {today / unit}{word})");
        }
    }
}
