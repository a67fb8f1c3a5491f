using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a click on something in a storage or in the bag beside it does, a second one, and where it can be dragged.
public sealed partial class ZyrStorageWindow
{
    /// <summary>A second tap on an item takes it out.</summary>
    public const float DoubleTapSeconds = ZyrMainPopup.DoubleTapSeconds;

    public string? BagActionLabel(byte slot, ZyrItem item) => IsOpen ? Title : null;

    public bool BagAction(byte slot, ZyrItem item)
    {
        if (!IsOpen)
            return false;
        view.Unpick();
        PutIn(slot);
        return true;
    }

    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Root!, screen))
            return false;
        view.Unpick();
        if (view.PlaceAt(screen) is { } place)
            AskPut(slot, place);
        return true;
    }

    public bool BagSlotTapped(byte slot)
    {
        if (!IsOpen || view.Picked is not { } picked)
            return false;
        view.Unpick();
        Take(picked, slot);
        return true;
    }

    public bool HoldsBagSlot(byte slot) => false;

    public bool MoneyButton()
    {
        view.Unpick();
        AskGold(storage.Guild ? MoneyBoxKind.GuildDeposit : MoneyBoxKind.Deposit, inventory.Gold);
        return true;
    }

    sealed partial class View
    {
        void Tapped(int at)
        {
            if (slots[at].Blocked)
                return;
            var place = NumberOf(at);
            if (Picked is { } picked)
            {
                var isSecond = Input.Now - pickedAt <= DoubleTapSeconds;
                Unpick();
                if (picked != place)
                    owner.Move(picked, place);
                else if (isSecond)
                    owner.TakeOut(place);
            }
            else if (owner.BagWindow is { SelectedBagSlot: >= InventoryProtocol.FirstBagSlot and <= byte.MaxValue and var selected } bag &&
                owner.inventory.Get(selected) != null)
            {
                bag.ClearSelection();
                owner.AskPut((byte)selected, place);
            }
            else if (owner.storage.Get(place) is { } item)
            {
                (Picked, pickedItem, pickedAt) = (place, item, Input.Now);
                Changed();
                tooltip.Show(slots[at].Rect, owner.ui.TooltipText(item), (owner.ui.Text("UIIT_STT_INVENTORY", "Inventory"), () =>
                {
                    Unpick();
                    owner.TakeOut(place);
                }));
            }
        }

        void MakeDraggable(PcSlot slot, int at)
        {
            (byte Place, ZyrItem? Item) carried = default;
            IconDragHandle.OnSlot(slot, () => IsOpen, () =>
            {
                carried = (NumberOf(at), slot.Item);
                Unpick();
            }, screen =>
            {
                // The answer to an earlier move may have put another thing there.
                if (owner.storage.Get(carried.Place)?.IsStill(carried.Item) != true)
                    return;
                if (IconDrag.IsOver(Root!, screen))
                {
                    if (PlaceAt(screen) is { } place)
                        owner.Move(carried.Place, place);
                }
                else if (owner.BagWindow?.BagSlotAt(screen) is >= InventoryProtocol.FirstBagSlot and <= byte.MaxValue and var bagSlot)
                    owner.Take(carried.Place, (byte)bagSlot);
            });
        }
    }
}
