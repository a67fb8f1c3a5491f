using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a click on something in a store does, and a second one.
public sealed partial class ZyrStoreWindow
{
    /// <summary>A second tap on something buys it.</summary>
    public const float DoubleTapSeconds = ZyrMainPopup.DoubleTapSeconds;

    sealed partial class View
    {
        void GoodTapped(int place)
        {
            var slot = goods[place];
            var (wasSelected, isSecond) = (slot == selected, Input.Now - selectedAt <= DoubleTapSeconds);
            Unselect();
            if (GoodAt(place) is not { } good || Tab is not { } from || slot.Item is not { } item)
                return;
            if (!wasSelected)
                Select(slot, owner.ui.TooltipText(item, PriceOf(good)), "UIIT_STT_BUY", "Buy", () => owner.Buy(from, good));
            else if (isSecond)
                owner.Buy(from, good);
        }

        void SoldTapped(PcSlot slot)
        {
            var isSecond = slot == selected && Input.Now - selectedAt <= DoubleTapSeconds;
            Unselect();
            if (slot.Item is not { } item)
                return;
            if (isSecond)
            {
                owner.AskBuyBack(item);
                return;
            }
            Select(slot, owner.ui.TooltipText(item, PriceOf(item)), "UIIT_STT_RE_BUY_OBJECT", "Buy back", () => owner.AskBuyBack(item));
        }

        void Select(PcSlot slot, string text, string key, string fallback, Action run)
        {
            (selected, selectedAt, slot.Selected) = (slot, Input.Now, true);
            tooltip.Show(slot.Rect, text, (owner.ui.Text(key, fallback), run));
        }

        void MakeDraggable(PcSlot slot, Action<Vector2> dropped) => IconDragHandle.OnSlot(slot, () => IsOpen, Unselect, screen =>
        {
            if (IsOpen)
                dropped(screen);
        });
    }
}
