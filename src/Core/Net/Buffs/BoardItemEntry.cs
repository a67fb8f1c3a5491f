namespace ZyrMobile.Net;

/// <summary>An item that works for a time and shows on the buff board.</summary>
public sealed record BoardItemEntry
{
    /// <summary>One of <see cref="BoardTimers"/>: timed item, ticket or bundle.</summary>
    public byte Kind { get; set; }
    public uint ItemId { get; set; }
    public long TotalMs { get; set; }

    /// <summary>Fighting time that a day allows; −1 for no limit.</summary>
    public long DailyLimitMs { get; set; } = -1;
    public long ElapsedMs { get; set; }

    /// <summary>Fighting time left from today and from the day before.</summary>
    public uint TodayMs { get; set; }
    public uint PreviousDayMs { get; set; }

    /// <summary>0 runs, 1 is paused; others can't be changed from the board.</summary>
    public byte Off { get; set; }
    public byte Category { get; set; }

    /// <summary>A request to pause it or let it run is on its way.</summary>
    public bool Locked { get; set; }
}

/// <summary>Kinds of countdowns on the buff board.</summary>
public static class BoardTimers
{
    public const byte TimedItem = 3, Ticket = 4, Bundle = 5, Bargain = 6, SafeTrade = 11, Mission = 12, Consignment = 13, DimensionReentry = 14;
}
