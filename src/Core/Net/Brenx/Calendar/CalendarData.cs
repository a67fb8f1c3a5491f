namespace ZyrMobile.Net;

/// <summary>What the server gives to those who come every day.</summary>
/// <param name="Type"><see cref="CalendarProtocol.Continuity"/> or <see cref="CalendarProtocol.Accumulation"/>.</param>
/// <param name="Days">On which the player has to have come.</param>
/// <param name="Data">How many of the item.</param>
/// <param name="OptLevel">Its plus.</param>
/// <param name="Receivable">It waits for the player.</param>
public sealed record CalendarReward(uint Id, byte Type, int Days, uint RefItemId, int Data, byte OptLevel, bool Premium, bool Receivable)
{
    public bool Receivable { get; set; } = Receivable;
}

/// <summary>On which days the player came, and what he gets for it.</summary>
public sealed class CalendarData
{
    /// <summary>The server has told.</summary>
    public bool Loaded { get; set; }

    /// <summary>First and last day of the event.</summary>
    public CalDate Start { get; set; }
    public CalDate End { get; set; }

    /// <summary>Only its year and month count.</summary>
    public CalDate ShownMonth { get; set; }
    public bool Premium { get; set; }
    public List<CalendarReward> Rewards { get; } = [];

    /// <summary>On which the player came.</summary>
    public List<CalDate> Dates { get; } = [];

    public bool IsAttended(CalDate date) => Dates.Contains(date);
    public bool InRange(CalDate date) => Start.Key <= date.Key && date.Key <= End.Key;
}
