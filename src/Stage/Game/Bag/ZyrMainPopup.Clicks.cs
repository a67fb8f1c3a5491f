using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a click on an item of the bag does, a second one, and the right mouse button at once.
public sealed partial class ZyrMainPopup
{
    /// <summary>The longest time between its two taps.</summary>
    public const float DoubleTapSeconds = DoubleClickRules.SlotSeconds;

    void Tapped(PcSlot slot)
    {
        var item = ItemOf(slot);
        if (targetPick.Tapped(KindOf(slot), slot.Slot) || slot.Blocked)
            return;
        if (ZyrCursor.Current is { ModeOn: true } cursor && item != null)
        {
            TapForCursor(cursor, slot);
            ClearSelection();
        }
        else if (KindOf(slot) == PickSlotKind.Bag && TapForPartner(slot.Slot) || item == null)
            ClearSelection();
        else if (slot != selected)
            Select(slot);
        else if (Clock.UnscaledTime - selectedAt <= DoubleTapSeconds)
            UseQuickly(slot, item);
        else
            ClearSelection();
    }

    void TapForCursor(ZyrCursor cursor, PcSlot slot)
    {
        if (cursor.Mode is IO.ClientCursors.SocketPunchId or IO.ClientCursors.SocketRemoveId)
            cursor.SocketTargetTaken();
        else if (cursor.Mode == IO.ClientCursors.RepairId && KindOf(slot) != PickSlotKind.Avatar)
            ZyrTradeFeature.Current?.TryRepairPick(slot.Slot);
    }

    /// <summary>Takes worn things off. An open window that wants the item gets it; otherwise it is used.</summary>
    void UseQuickly(PcSlot slot, ZyrItem item)
    {
        if (KindOf(slot) != PickSlotKind.Bag)
            TakeOff(KindOf(slot), slot.Slot);
        else if (!GiveToPartner(slot.Slot, item))
            Use(slot.Slot);
    }

    void RightClicked(PcSlot slot)
    {
        // A cursor that waits for a target is for the left button.
        if (slot.Blocked || targetPick.Active || ZyrCursor.Current is { ModeOn: true } || ItemOf(slot) is not { } item)
            return;
        ClearSelection();
        UseQuickly(slot, item);
    }
}
