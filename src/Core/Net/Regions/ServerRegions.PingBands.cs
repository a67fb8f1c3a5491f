using System.Globalization;

namespace ZyrMobile.Net;

public enum PingBand
{
    Good,
    Fair,
    Bad,
}

// Which answer times, in milliseconds, count as good or fair, and how they are written.
public static partial class ServerRegions
{
    public const int GoodBelow = 100, FairUpTo = 200;

    public static PingBand Band(int ms) => ms switch
    {
        < GoodBelow => PingBand.Good,
        <= FairUpTo => PingBand.Fair,
        _ => PingBand.Bad,
    };

    public static string PingText(int? ms) =>
        ms is { } value ? value.ToString(CultureInfo.InvariantCulture) + " ms" : ClosedText;
}
