namespace ZyrMobile.Stage.Game;

// What the player is told in a shop. Why the server refuses something stands in TradeMessages.
public sealed partial class ZyrStoreWindow
{
    static readonly (string? Key, string English)
        NotEnoughGold = ("UIIT_MSG_STRGERR_NOT_ENOUGH_GOLD", "Not enough gold"),
        NothingToRepair = ("UIIT_MSG_STRGERR_THERE_IS_NO_ITEM_TO_REPAIR", "No item needs repairing."),
        PickRepairsNow = ("UIIT_CTL_REPAIR", "Repair");

    void Say((string? Key, string English) text) => Notice?.Invoke(ui.Text(text.Key, text.English));
}
