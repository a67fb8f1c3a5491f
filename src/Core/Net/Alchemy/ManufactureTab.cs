using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Makes an item of a tablet and of the elements that it names.</summary>
public sealed class ManufactureTab(AlchemyTabContext context) : AlchemyTab(context, SlotCount)
{
    public const int SlotCount = 5, ElementCount = 4;

    const string ElementTip = "UIIT_STT_ALCHEMYBOX_TIP_MANUFACTURING_ELEMENT_SLOT";

    readonly (string Code, string NameKey, int Count)[] needed = new (string, string, int)[ElementCount];

    public override string ButtonTipKey => "UIIT_STT_ALCHEMYBOX_TIP_MANUFACTURING_BUTTON";
    public override int EffectSlot => 0;

    public override bool CanStart
    {
        get
        {
            if (Slots[0].Item == null)
                return false;
            ReadTablet();
            return Array.Exists(needed, static element => element.Count > 0) && Array.TrueForAll(needed, element => element.Count <= 0 || Loaded(element.Code) >= element.Count);
        }
    }

    public override AlchemyHelp Help
    {
        get
        {
            if (Slots[0].IsEmpty)
                return new("UIIT_STT_ALCHEMYBOX_HELP_MANUFACTURING_1");
            ReadTablet();
            return new("UIIT_STT_ALCHEMYBOX_HELP_MANUFACTURING_2", [.. needed.SelectMany(static element => new object?[] { element.NameKey, element.Count })]);
        }
    }

    protected override string StartKey => "UIIT_CTL_ALCHEMYBOX_BUTTON_MANUFACTURING";

    public override void TakeOut(int slot)
    {
        if (slot == 0)
            Clear();
        else
            Slots[slot].Open(ElementTip);
    }

    public override Packet? Request()
    {
        ButtonEnabled = false;
        return AlchemyProtocol.Manufacture(BagSlotsFrom(0));
    }

    protected override void Put(int slot, ZyrItem item, byte bagSlot)
    {
        base.Put(slot, item, bagSlot);
        if (slot == 0)
            for (var i = 1; i < Slots.Length; i++)
                TakeOut(i);
    }

    protected override void Clear()
    {
        foreach (var slot in Slots)
            slot.Close();
        Slots[0].Open("UIIT_STT_ALCHEMYBOX_TIP_MANUFACTURING_MAIN_SLOT");
    }

    /// <summary>Another stack of an element takes the place of the first.</summary>
    protected override int Route(RefObject item, byte bagSlot) =>
        IsTablet(item.Type) ? 0
        : IsElement(item.Type) && Array.FindIndex(Slots, slot => slot.Item?.Ref?.CodeName == item.CodeName) is > 0 and var same ? same
        : FirstEmpty() is >= 0 and var empty ? empty
        : SlotCount - 1;

    protected override int Validate(int slot, RefObject item, byte bagSlot) =>
        slot == 0 ? IsTablet(item.Type) ? 0 : ReinforceRules.TabletFirst
        : IsElement(item.Type) && Names(item.CodeName) ? 0 : ReinforceRules.NotElement;

    bool Names(string codeName)
    {
        for (var i = 1; i <= ElementCount; i++)
            if (Tablet?.Desc(i) == codeName)
                return true;
        return false;
    }

    ItemParams? Tablet => Slots[0].Item is { } tablet ? Context.Params?.Invoke(tablet.RefItemId) : null;

    void ReadTablet()
    {
        for (var i = 0; i < ElementCount; i++)
            needed[i] = Tablet?.Desc(i + 1) is { } code && Context.ByCodeName?.Invoke(code) is { } element && IsElement(element.Type)
                ? (code, element.NameStrId, Tablet.Param(i + 1)) : ("", "", 0);
    }

    int Loaded(string codeName)
    {
        var count = 0;
        for (var i = 1; i < Slots.Length; i++)
            if (Slots[i].Item?.Ref?.CodeName == codeName)
                count += LiveCount(i);
        return count;
    }
}
