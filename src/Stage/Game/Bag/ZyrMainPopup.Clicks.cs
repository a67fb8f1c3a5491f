using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What a click on an item of the bag does, and a second one. Other open windows, the partners, may take the item: a storage, a stall.
public sealed partial class ZyrMainPopup
{
    /// <summary>The longest time between its two taps.</summary>
    public const float DoubleTapSeconds = DoubleClickRules.SlotSeconds;

    readonly List<IBagPartner> partners = [];

    /// <summary>The first tap of what may become a double one, and what lay there.</summary>
    (PcSlot? Slot, ZyrItem? Item, double At) firstTap;

    void Tapped(PcSlot slot)
    {
        var item = ItemOf(slot);
        var isSecond = slot == firstTap.Slot && item?.IsStill(firstTap.Item) == true && Input.Now - firstTap.At <= DoubleTapSeconds;
        firstTap = (isSecond ? null : slot, item, Input.Now);
        if (targetPick.Tapped(KindOf(slot), slot.Slot) || slot.Blocked)
            return;
        if (ZyrCursor.Current is { ModeOn: true } cursor && item != null)
        {
            TapForCursor(cursor, slot);
            ClearSelection();
        }
        else if (KindOf(slot) == PickSlotKind.Bag && TapForPartner(slot.Slot) || item == null)
            ClearSelection();
        else if (isSecond)
            UseQuickly(slot, item);
        else if (slot != selected)
            Select(slot);
        else
            Select(null); // and a second tap may still follow
    }

    void TapForCursor(ZyrCursor cursor, PcSlot slot)
    {
        if (cursor.Mode is IO.ClientCursors.SocketPunchId or IO.ClientCursors.SocketRemoveId)
            cursor.SocketTargetTaken();
        else if (cursor.Mode == IO.ClientCursors.RepairId && KindOf(slot) != PickSlotKind.Avatar)
            ZyrTradeFeature.Current?.TryRepairPick(slot.Slot);
    }

    /// <summary>Takes worn things off. A window that wants the item gets it; otherwise it is used.</summary>
    void UseQuickly(PcSlot slot, ZyrItem item)
    {
        if (KindOf(slot) != PickSlotKind.Bag)
            TakeOff(KindOf(slot), slot.Slot);
        else if (!GiveToPartner(slot.Slot, item))
            Use(slot.Slot);
    }

    public void AddPartner(IBagPartner? partner)
    {
        if (partner != null && !partners.Contains(partner))
            partners.Add(partner);
    }

    public void RemovePartner(IBagPartner? partner)
    {
        if (partner != null)
            partners.Remove(partner);
    }

    bool HeldByPartner(byte slot)
    {
        foreach (var partner in partners)
            if (Try(partner, slot, static (partner, slot) => partner.HoldsBagSlot(slot), failed: false))
                return true;
        return false;
    }

    /// <summary>The last added window that wants the item, with what it calls that.</summary>
    (IBagPartner Partner, string Label)? PartnerFor(byte slot, ZyrItem item)
    {
        for (var i = partners.Count - 1; i >= 0; i--)
        {
            string? label = null;
            Try(partners[i], slot, (partner, slot) => (label = partner.BagActionLabel(slot, item)) != null, failed: false);
            if (!string.IsNullOrEmpty(label))
                return (partners[i], label);
        }
        return null;
    }

    bool GiveToPartner(byte slot, ZyrItem item)
    {
        if (PartnerFor(slot, item) is not var (partner, _))
            return false;
        ClearSelection();
        return Try(partner, slot, (partner, slot) => partner.BagAction(slot, item), failed: true);
    }

    bool DropOnPartner(byte slot, ZyrItem item, Vector2 screen) =>
        AnyPartner(slot, (partner, slot) => partner.DropFromBag(slot, item, screen));

    bool DropWornOnPartner(byte slot, ZyrItem item, Vector2 screen) =>
        AnyPartner(slot, (partner, slot) => partner is IWornPartner worn && worn.DropWorn(slot, item, screen));

    bool TapForPartner(byte slot) => AnyPartner(slot, static (partner, slot) => partner.BagSlotTapped(slot));

    bool PartnerTakesMoney() => AnyPartner(0, static (partner, _) => partner is IBagMoneyPartner money && money.MoneyButton());

    /// <summary>Asks the last added window first. One that fails has taken what it was given, so that it isn't given to the next.</summary>
    bool AnyPartner(byte slot, Func<IBagPartner, byte, bool> takes)
    {
        for (var i = partners.Count - 1; i >= 0; i--)
            if (Try(partners[i], slot, takes, failed: true))
                return true;
        return false;
    }

    static bool Try(IBagPartner partner, byte slot, Func<IBagPartner, byte, bool> question, bool failed)
    {
        try
        {
            return partner.IsOpen && question(partner, slot);
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] {partner.GetType().Name} failed to answer the bag", failure);
            return failed;
        }
    }
}
