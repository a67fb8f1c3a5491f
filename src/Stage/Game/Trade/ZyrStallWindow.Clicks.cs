namespace ZyrMobile.Stage.Game;

// What a click on something in a stall does, and a second one.
public sealed partial class ZyrStallWindow
{
    /// <summary>A second tap on something buys it, or changes its price.</summary>
    public const float DoubleTapSeconds = ZyrMainPopup.DoubleTapSeconds;

    void Tapped(byte slot)
    {
        var isSecond = picked == slot && Clock.UnscaledTime - pickedAt <= DoubleTapSeconds;
        Unpick();
        if (stall.Get(slot) is not { } good)
            return;
        if (isSecond)
        {
            if (mine)
                AskPrice(slot);
            else
                AskBuy(slot);
            return;
        }
        (picked, pickedAt) = (slot, Clock.UnscaledTime);
        places[slot].Slot.Selected = true;
        var text = ui.TooltipText(good.Item, ui.PriceLine(good.Price));
        if (!mine)
            tooltip.Show(places[slot].Slot.Rect, text, (ui.Text("UIIT_STT_BUY", "Buy"), () => AskBuy(slot)));
        else if (stall.Selling)
            tooltip.Show(places[slot].Slot.Rect, text);
        else
            tooltip.Show(places[slot].Slot.Rect, text, (ui.Text("UIIT_STT_PRICE", "Price"), () => AskPrice(slot)), ("Take back", () => TakeBack(slot)));
    }

    void Unpick()
    {
        if (Window == null)
            return;
        if (picked >= 0)
            places[picked].Slot.Selected = false;
        picked = -1;
        tooltip.Hide();
    }
}
