using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a double click on an item of the bag does, and the right mouse button at once.
public sealed partial class ZyrMainPopup
{
    /// <summary>The longest time between its two taps.</summary>
    public const float DoubleTapSeconds = DoubleClickRules.SlotSeconds;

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
