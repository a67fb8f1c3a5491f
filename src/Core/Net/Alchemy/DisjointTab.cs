using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Takes up to eight materials apart. That is paid for with void rondos, which lie in the first place.</summary>
public sealed class DisjointTab(AlchemyTabContext context) : AlchemyTab(context, SlotCount)
{
    public const string VoidRondo = "ITEM_ETC_ARCHEMY_RONDO_01";
    public const int SlotCount = 9;

    const ulong PricePerRondo = 1000;
    const string CancelKey = "UIO_COMMON_CTL_CANCEL";
    const string MaterialTip = "UIIT_STT_ALCHEMYBOX_TIP_DISJOINTING_BYPRODUCT_SLOT";

    long done, loaded;

    public override string ButtonTipKey => "UIIT_STT_ALCHEMYBOX_TIP_DISJOINTING_ALLSLOT_BUTTON";
    public override int EffectSlot => Array.FindIndex(Slots, static slot => !slot.IsEmpty);
    public override bool More => done != loaded && done != 0 && loaded != 0;
    public override bool CanStart => HasMaterial && Have >= Required;

    public override AlchemyHelp Help =>
        HasMaterial ? new("UIIT_STT_ALCHEMYBOX_HELP_DISJOINTING_1", Have, Required)
        : !Slots[0].IsEmpty ? new("UIIT_STT_ALCHEMYBOX_HELP_DISJOINTING_2")
        : new("UIIT_STT_ALCHEMYBOX_HELP_DISJOINTING_3");

    public int Have => CountInBag(VoidRondo);

    /// <summary>Rondos for all that lies here.</summary>
    public int Required
    {
        get
        {
            ulong sum = 0;
            for (var i = 1; i < Slots.Length; i++)
                if (Slots[i].Item is { } item)
                    sum += (ulong)LiveCount(i) * ((Context.Price?.Invoke(item.RefItemId) ?? 0) / PricePerRondo + 1);
            return (int)Math.Min(sum, int.MaxValue);
        }
    }

    protected override string StartKey => "UIIT_CTL_ALCHEMYBOX_BUTTON_DISJOINTING_ALLSLOT";

    bool HasMaterial => Array.FindIndex(Slots, 1, static slot => !slot.IsEmpty) > 0;

    public override void Show()
    {
        base.Show();
        LoadRondo(VoidRondo);
    }

    public override void TakeOut(int slot) => Slots[slot].Open(MaterialTip);

    public override Packet? Request()
    {
        var places = BagSlotsFrom(1);
        if (places.Count > 1)
            ButtonKey = CancelKey;
        else
            ButtonEnabled = false;
        return AlchemyProtocol.Disjoint(places);
    }

    public override Packet CancelPacket() => AlchemyProtocol.DecompCancel();

    public override void Succeeded(uint value)
    {
        (done, loaded) = (value, 0);
        var left = 0;
        for (var i = 1; i < Slots.Length; i++)
            if (Slots[i].Shown is { } shown)
            {
                shown.Stack = (ushort)LiveCount(i);
                loaded += shown.Stack;
                left++;
            }
        if (left == 1)
            (ButtonKey, ButtonEnabled) = (StartKey, false);
    }

    public override void Failed()
    {
        base.Failed();
        (done, loaded) = (0, 0);
    }

    public override void Next()
    {
        base.Next();
        LoadRondo(VoidRondo);
        // A press would stop the server now.
        if (More)
            ButtonKey = CancelKey;
    }

    protected override void Clear()
    {
        (done, loaded) = (0, 0);
        foreach (var slot in Slots)
            slot.Open(MaterialTip);
    }

    protected override int Route(RefObject item, byte bagSlot) => FirstEmpty();

    protected override int Validate(int slot, RefObject item, byte bagSlot) =>
        slot == 0 ? item.CodeName == VoidRondo ? 0 : ReinforceRules.VoidRondoFirst
        : !IsMaterial(item.Type) ? ReinforceRules.NotMaterial
        : Holds(bagSlot) ? AlreadyThere : 0;
}
