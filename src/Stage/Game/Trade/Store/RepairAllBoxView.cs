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
