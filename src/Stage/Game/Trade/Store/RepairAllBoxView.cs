using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks whether everything shall be repaired for its price.</summary>
public sealed class RepairAllBoxView(WindowContext context) : IDisposable
{
    readonly PcItemBox box = new(context);

    public bool IsOpen => box.IsOpen;

    /// <returns>False when nothing was asked; the answer is no then.</returns>
    public bool Ask(long cost, Action<bool> answer)
    {
        if (!RepairAllBox.Asks(cost))
        {
            answer(false);
            return false;
        }
        return box.Show(RepairAllBox.Box, box.Text(RepairAllBox.TitleKey, RepairAllBox.TitleFallback), RepairAllBox.Width, RepairAllBox.Height,
            RepairAllBox.FromCentreX, RepairAllBox.FromCentreY,
            [
                new(box.Text(RepairAllBox.HeaderKey, RepairAllBox.HeaderFallback), RepairAllBox.HeaderX, RepairAllBox.HeaderY, RepairAllBox.HeaderWidth,
                    RepairAllBox.HeaderHeight, (int)Alignment.MiddleCenter, RepairAllBox.HeaderDdj, Vector4.One, 0, 0, 0, 0),
                new(box.Text(RepairAllBox.TextKey, RepairAllBox.TextFallback), RepairAllBox.TextX, RepairAllBox.TextY, RepairAllBox.TextWidth,
                    RepairAllBox.TextHeight, (int)Alignment.UpperCenter, Vector4.One),
                new(RepairAllBox.Price(cost), RepairAllBox.PriceX, RepairAllBox.PriceY, RepairAllBox.PriceWidth, RepairAllBox.PriceHeight,
                    (int)Alignment.MiddleRight, RepairAllBox.PriceDdj, Vector4.One, RepairAllBox.PricePadLeft, RepairAllBox.PricePadTop,
                    RepairAllBox.PricePadRight, RepairAllBox.PricePadBottom),
                new(box.Text(RepairAllBox.GoldKey, RepairAllBox.GoldFallback), RepairAllBox.GoldX, RepairAllBox.GoldY, RepairAllBox.GoldWidth,
                    RepairAllBox.GoldHeight, (int)Alignment.UpperCenter, Vector4.One),
            ], RepairAllBox.Buttons, null, pressed => answer(pressed == 1));
    }

    public void Close() => box.Close();
    public void Dispose() => box.Dispose();
}

/// <summary>When it asks, what it says and how it looks. Places are desktop pixels.</summary>
public static class RepairAllBox
{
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
    public static string Price(long cost) => cost.ToString(CultureInfo.InvariantCulture);
}
