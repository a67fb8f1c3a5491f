namespace ZyrMobile.Stage.Game;

// Having things mended.
public sealed partial class ZyrStoreWindow
{
    void PickRepairs()
    {
        if (Trade?.ToggleRepairCursor(Npc) == true)
            Say(PickRepairsNow);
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
            Say(NothingToRepair);
        else
            trade.AskRepairAll(npc, cost, () => IsStillOpenFor(npc));
    }
}
