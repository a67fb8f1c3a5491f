namespace ZyrMobile.Stage.Game;

// What is asked before an item or gold is thrown on the ground. MoneyBoxRules.Limits knows how much gold at once.
public sealed partial class ZyrMainPopup
{
    void AskDrop(Carry carry, ZyrItem item)
    {
        if (carry.Kind == PickSlotKind.Equipment)
            notice(context.Say("UIIT_MSG_STRGERR_CANT_DROP_EQUIPED_ITEM_DIRECTLY", "Cannot drop the equipped item."));
        if (carry.Kind != PickSlotKind.Bag)
            return;
        ClearSelection();
        var warning = context.Say("UIIT_MSG_DROP_WARNING_1", "If you drop this item anyone will be able to grab it.");
        var question = context.Say("UIIT_MSG_DROP_WARNING_2", "Are you sure you want to drop this item?");
        Tell(warning, AvatarDropLines.LineType);
        Tell(question, AvatarDropLines.LineType);
        ask($"{warning}\n{question}", yes =>
        {
            if (yes && inventory.Get(carry.Slot)?.IsStill(item) == true)
                context.Send(InventoryProtocol.Drop(carry.Slot));
        });
    }

    /// <summary>The button beside the gold.</summary>
    void PressMoney()
    {
        ClearSelection();
        if (PartnerTakesMoney() || Is(MoneyButtonRefused))
            return;
        ui.Money.OpenMoney(MoneyBoxKind.Drop, inventory.Gold, amount =>
        {
            if (MoneyBoxRules.Request(MoneyBoxKind.Drop, amount) is { } request)
                context.Send(request);
        });
    }
}
