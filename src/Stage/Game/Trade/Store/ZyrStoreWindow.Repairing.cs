namespace ZyrMobile.Stage.Game;

// Having things mended.
public sealed partial class ZyrStoreWindow
{
    void PickRepairs()
    {
        if (Trade?.ToggleRepairCursor(Npc) == true)
            Say("UIIT_CTL_REPAIR", "Repair");
    }

    void RepairAll()
    {
        if (Trade is not { } trade)
            return;
        trade.EndRepairCursor();
        if (!trade.PricesLoaded)
            return;
        var (npc, cost) = (Npc, trade.RepairAllCost);
        if (cost == 0)
            Say("UIIT_MSG_STRGERR_THERE_IS_NO_ITEM_TO_REPAIR", "No item needs repairing.");
        else
            trade.AskRepairAll(npc, cost, () => IsStillOpenFor(npc));
    }
}
