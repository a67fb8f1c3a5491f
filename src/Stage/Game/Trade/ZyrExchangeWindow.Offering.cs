using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Offering things and gold, taking them back, and agreeing to the exchange. What a press counts for stands in ExchangeProtocol.Button.
public sealed partial class ZyrExchangeWindow
{
    /// <summary>An item was let go; true when the window took it, even if nothing came of it.</summary>
    public bool DropFromBag(ZyrItem? item, byte slot, Vector2 screen)
    {
        if (item == null || !IsOpen || !IconDrag.IsOver(Root!, screen))
            return false;
        Unpick();
        if (mine.Confirmed || button.Pending || mine.FromBag.ContainsValue(slot))
            return true;
        if (ExchangeProtocol.OfferRefusal(item, ItemSlotRules.UseTimeLeft(item, Clock.Real)) is not 0 and var code)
            Refuse(code);
        else
            Context.Send(ExchangeProtocol.Offer(slot));
        return true;
    }

    /// <summary>What is dragged back over the bag is no longer offered.</summary>
    void MakeDraggable(PcSlot slot) => IconDragHandle.OnSlot(slot, () => IsOpen && !mine.Confirmed && !button.Pending, Unpick, screen =>
    {
        if (IsOpen && !mine.Confirmed && Handlers.Ask(OverInventory, screen, false, "to find the bag"))
            Context.Send(ExchangeProtocol.TakeBack(slot.Slot));
    });

    void AskGold()
    {
        Unpick();
        if (mine.Confirmed || button.Pending)
            return;
        ui.Money.OpenMoney(MoneyBoxKind.Exchange, inventory.Gold, amount =>
        {
            if (IsOpen && !mine.Confirmed && MoneyBoxRules.Request(MoneyBoxKind.Exchange, amount) is { } request)
                Context.Send(request);
        });
    }

    void PressExchange()
    {
        Unpick();
        switch (button.Press(ExchangeProtocol.HasSomethingToTrade(mine, partner)))
        {
            case ExchangeProtocol.ButtonPress.Accept:
                TellToWait();
                Context.Send(ExchangeProtocol.Accept());
                break;
            case ExchangeProtocol.ButtonPress.Confirm:
                TellToCheck();
                Context.Send(ExchangeProtocol.Confirm());
                break;
            case ExchangeProtocol.ButtonPress.NothingToTrade:
                Refuse(ExchangeProtocol.ErrorNothingToTrade);
                break;
        }
        Changed();
    }
}
