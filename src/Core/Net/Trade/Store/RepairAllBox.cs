/*
 * Lays out the question shown before everything is repaired, with a fallback beside each text key,
 * and turns its cost into a decision and a text. Asks and Price take a sum such as
 * StoreRules.RepairAllCost returns: at 0 there is no question, otherwise Price gives the number to
 * show. It keeps no state and sends nothing.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Asks before everything is repaired for its price. Places are desktop pixels.</summary>
public static class RepairAllBox
{
    /// <summary>
    /// FromCentreX is minus half of Width, which centres the box sideways; FromCentreY goes two
    /// pixels beyond half of Height, 107 against 105.
    /// </summary>
    public const int Box = 12, Width = 400, Height = 210, FromCentreX = -200, FromCentreY = -107;
    public const string TitleKey = "UIIT_STT_AGREEMENT_BOX", TitleFallback = "Agreement window";

    public const int HeaderX = 94, HeaderY = 46, HeaderWidth = 212, HeaderHeight = 26;
    public const string HeaderDdj = @"interface\messagebox\msgbox_skillname.ddj", HeaderKey = "UIIT_CTL_REPAIR_ALL", HeaderFallback = "Repair all";

    public const int TextX = 0, TextY = 100, TextWidth = 400, TextHeight = 12;
    public const string TextKey = "UIIT_MSG_MSGBOX_REPAIR_ITEM", TextFallback = "Repair all equipment in the inventory and weaponry slots.";

    public const int PriceX = 149, PriceY = 124, PriceWidth = 124, PriceHeight = 24;
    public const int PricePadLeft = 0, PricePadTop = 2, PricePadRight = 9, PricePadBottom = 0;
    public const string PriceDdj = @"interface\messagebox\msgbox_blackbox_04.ddj";

    public const int GoldX = 278, GoldY = 131, GoldWidth = 30, GoldHeight = 12;
    public const string GoldKey = "UIIT_STT_GOLD", GoldFallback = "Gold";

    public static readonly BoxButton[] Buttons =
        [new(200, 123, 168, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1), new(201, 203, 168, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0)];

    /// <summary>What costs nothing needs no question.</summary>
    public static bool Asks(long cost) => cost != 0;
    /// <summary>
    /// Digits without separators, the same under each language setting: 12500 gives "12500".
    /// </summary>
    public static string Price(long cost) => cost.ToString(CultureInfo.InvariantCulture);
}
