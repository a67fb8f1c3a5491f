using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Takes a piece of equipment apart. That is paid for with destroyer rondos, which lie in the first place.</summary>
public sealed class DismantleTab(AlchemyTabContext context) : AlchemyTab(context, SlotCount)
{
    public const string DestroyerRondo = "ITEM_ETC_ARCHEMY_RONDO_02";
    public const int SlotCount = 9, EquipmentSlot = 1;

    const ulong PricePerRondo = 20_000;

    public ZyrItem? Equipment => Slots[EquipmentSlot].Item;

    public override string ButtonTipKey => "UIIT_STT_ALCHEMYBOX_TIP_DISMANTLING_BUTTON";
    public override int EffectSlot => EquipmentSlot;
    public override bool CanStart => Equipment != null && Have >= Required;

    public override AlchemyHelp Help =>
        Equipment != null ? new("UIIT_STT_ALCHEMYBOX_HELP_DISMANTLING_1", Have, Required)
        : !Slots[0].IsEmpty ? new("UIIT_STT_ALCHEMYBOX_HELP_DISMANTLING_2")
        : new("UIIT_STT_ALCHEMYBOX_HELP_DISMANTLING_3");

    public int Have => CountInBag(DestroyerRondo);
    public int Required => Equipment is { } item ? (int)Math.Min((Context.Price?.Invoke(item.RefItemId) ?? 0) / PricePerRondo + 1, int.MaxValue) : 0;

    protected override string StartKey => "UIIT_CTL_ALCHEMYBOX_BUTTON_DISMANTLING";

    public override void Show()
    {
        base.Show();
        LoadRondo(DestroyerRondo);
    }

    public override void TakeOut(int slot) => Slots[slot].Open(slot == EquipmentSlot ? "UIIT_STT_ALCHEMYBOX_TIP_DISMANTLING_EQUIPMENT_SLOT" : null);

    public override Packet? Request()
    {
        ButtonEnabled = false;
        return AlchemyProtocol.Dismantle(BagSlotsFrom(EquipmentSlot));
    }

    public override void Next()
    {
        base.Next();
        LoadRondo(DestroyerRondo);
    }

    protected override void Clear()
    {
        foreach (var slot in Slots)
            slot.Close();
        TakeOut(0);
        TakeOut(EquipmentSlot);
    }

    protected override int Route(RefObject item, byte bagSlot) => Slots[0].IsEmpty ? 0 : EquipmentSlot;

    protected override int Validate(int slot, RefObject item, byte bagSlot) =>
        slot == 0 ? item.CodeName == DestroyerRondo ? 0 : ReinforceRules.DestroyerRondoFirst
        : item.Type is not { IsEquipment: true, T3: not (7 or 13) } ? ReinforceRules.NotEquipment
        : Holds(bagSlot) ? AlreadyThere : 0;
}
