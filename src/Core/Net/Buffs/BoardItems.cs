namespace ZyrMobile.Net;

/// <summary>Timed items, tickets and bundles, which show on the buff board instead of in the bag.</summary>
public static partial class BoardItems
{
    /// <summary>What a tap on the button of an item's tip does.</summary>
    public enum Tap : byte { None, PauseOrResume, OpenBundle }

    const byte Paused = 1;
    const int Second = 1000;
    const string PictureEnding = ".ddj";

    /// <summary>The board's entry of an item; null for a kind that doesn't stand there.</summary>
    /// <param name="kind">One of <see cref="BoardTimers"/>.</param>
    /// <param name="parameters">Of the item in the game files.</param>
    /// <param name="playSeconds">Fighting time left: today's in the low half, yesterday's in the high one.</param>
    public static BoardItemEntry? Make(
        byte kind, uint itemId, IReadOnlyList<int>? parameters, uint secondsLeft, uint playSeconds, byte off, byte category)
    {
        var leftMs = (long)secondsLeft * Second;
        switch (kind)
        {
            case BoardTimers.TimedItem:
                var period = Param(1) * Second;
                return new()
                {
                    Kind = kind, ItemId = itemId, TotalMs = period, ElapsedMs = period - leftMs, DailyLimitMs = Param(3),
                    TodayMs = (playSeconds & 0xFFFF) * Second, PreviousDayMs = (playSeconds >> 16) * Second, Off = off, Category = category,
                };
            case BoardTimers.Ticket or BoardTimers.Bundle:
                var total = secondsLeft == 0 ? 0 : Param(kind == BoardTimers.Ticket ? 2 : 1) * Second;
                return new() { Kind = kind, ItemId = itemId, TotalMs = total, ElapsedMs = secondsLeft == 0 ? 0 : total - leftMs };
            default:
                return null;
        }

        long Param(int number) => number <= parameters?.Count ? parameters[number - 1] : 0;
    }

    /// <summary>Copies what changes while an item runs.</summary>
    public static void Update(BoardItemEntry? on, BoardItemEntry? from)
    {
        if (on != null && from != null)
            (on.ElapsedMs, on.TodayMs, on.PreviousDayMs, on.Off, on.Locked) = (from.ElapsedMs, from.TodayMs, from.PreviousDayMs, from.Off, from.Locked);
    }

    public static bool LockMatches(BoardItemEntry? entry, byte category, uint itemId) =>
        entry != null && entry.Category == category && entry.ItemId == itemId;

    /// <param name="linkedRecords">How many uses of other items a bundle holds.</param>
    /// <param name="windowOpen">A bundle's window is open already.</param>
    public static Tap LeftClick(BoardItemEntry? entry, int linkedRecords, bool windowOpen) => entry switch
    {
        { Kind: BoardTimers.TimedItem, Locked: false, Off: <= Paused } => Tap.PauseOrResume,
        { Kind: BoardTimers.Bundle } when linkedRecords > 0 && !windowOpen => Tap.OpenBundle,
        _ => Tap.None,
    };

    public static string? ButtonLabel(Tap tap, byte off) => tap switch
    {
        Tap.OpenBundle => "Open",
        Tap.PauseOrResume => off != 0 ? "Resume" : "Pause",
        _ => null,
    };

    public static string PauseQuestionKey(byte off) => off != 0 ? "UIIT_STT_GOLDTIME_PAUSE_STOP" : "UIIT_STT_GOLDTIME_PAUSE_START";

    /// <summary>What the server is asked for: 1 pauses, 0 lets run.</summary>
    public static byte ActiveState(byte off) => (byte)(off == 0 ? 1 : 0);

    /// <summary>The picture of an item; a paused one has its own.</summary>
    public static string? IconPath(string? itemIcon, byte off)
    {
        if (string.IsNullOrEmpty(itemIcon))
            return null;
        if (off != Paused)
            return itemIcon;
        var end = itemIcon.IndexOf(PictureEnding, StringComparison.Ordinal);
        return (end < 0 ? itemIcon : itemIcon[..end]) + "_off" + PictureEnding;
    }

    /// <summary>Runs down the fighting time of an item, the previous day's first.</summary>
    /// <param name="fraction">How full its gauge is until now.</param>
    /// <returns>How full it is now.</returns>
    public static float RunPlayTime(BoardItemEntry entry, uint frameMs, bool fighting, float fraction)
    {
        if (entry.Kind != BoardTimers.TimedItem)
            return fraction;
        if (entry.DailyLimitMs == -1)
            return 1;
        if (fighting && entry.Off == 0)
        {
            var fromBefore = Math.Min(entry.PreviousDayMs, frameMs);
            entry.PreviousDayMs -= fromBefore;
            entry.TodayMs -= Math.Min(entry.TodayMs, frameMs - fromBefore);
        }
        var left = (long)entry.TodayMs + entry.PreviousDayMs;
        return left < entry.DailyLimitMs ? left / (float)entry.DailyLimitMs : 1;
    }
}
