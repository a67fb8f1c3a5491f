using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a double click on an item of the bag does.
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
}
