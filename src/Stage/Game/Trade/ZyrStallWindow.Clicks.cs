namespace ZyrMobile.Stage.Game;

// What a click on something in a stall or in the bag beside it does, and a second one.
public sealed partial class ZyrStallWindow
{
    /// <summary>A second tap on something buys it, or changes its price.</summary>
    public const float DoubleTapSeconds = ZyrMainPopup.DoubleTapSeconds;

    public string? BagActionLabel(byte slot, ZyrItem item) =>
        Owns && item.Ref != null && !IsGood(slot) ? ui.Text("UIIT_CTL_STALL_REGISTER", "Register") : null;

    public bool BagAction(byte slot, ZyrItem item)
    {
        if (!Owns)
            return false;
        AskToAdd(slot);
        return true;
    }

    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Root!, screen))
            return false;
        if (mine)
            AskToAdd(slot);
        return true;
    }

    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;

    /// <summary>Nobody drops gold while he has a stall.</summary>
    public bool MoneyButton() => true;

    void Tapped(byte slot)
    {
        var isSecond = picked == slot && Input.Now - pickedAt <= DoubleTapSeconds;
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
        (picked, pickedAt) = (slot, Input.Now);
        places[slot].Slot.Selected = true;
        var text = ui.TooltipText(good.OnOffer, ui.PriceLine(good.Price));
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
