using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Asks before everything is repaired.</summary>
public static class RepairAllBox
{
    public static readonly BoxButton[] Buttons =
        [new(200, 123, 168, 76, 24, "UIIT_CTL_YES", "Yes", null, 1), new(201, 203, 168, 76, 24, "UIIT_CTL_NO", "No", null, 0)];

    /// <summary>What costs nothing needs no question.</summary>
    public static bool Asks(int cost) => cost != 0;
    public static string Price(int cost) => cost.ToString(CultureInfo.InvariantCulture);
}
