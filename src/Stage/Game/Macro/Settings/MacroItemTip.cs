using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Explains the item in a slot; a second tap closes it.</summary>
/// <param name="text">The rich text of an item.</param>
sealed class MacroItemTip(UiRect window, float scale, Func<ZyrItem, string?> text)
{
    readonly TradeTooltip tip = new(window, scale) { ClosesOnTouchAway = true };

    public void Tap(PcSlot slot)
    {
        if (slot.Item is { } item && tip.ShownFor != slot.Rect && Handlers.Ask(text, item, null, "to explain an item") is { Length: > 0 } said)
            tip.Show(slot.Rect, said);
        else
            tip.Hide();
    }

    public void Hide() => tip.Hide();
}
