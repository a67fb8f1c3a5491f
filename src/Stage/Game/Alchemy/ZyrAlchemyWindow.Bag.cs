using ZyrMobile.Stage.Game.Alchemy;

namespace ZyrMobile.Stage.Game;

// The window takes items out of the bag.
sealed partial class ZyrAlchemyWindow : IBagPartner
{
    public string? BagActionLabel(byte slot, ZyrItem item)
    {
        var isTaken = !confirm.IsOpen && (
            socketsShown ? item.Ref is { Type.IsEquipment: true } && feature.Sockets is { State: AlchemySocketFlow.Mode.Idle, Working: false }
            : tab == Strengthen ? feature.Reinforce.Accepts(item, slot)
            : feature.Tabs is { Working: false, ConfirmOpen: false } && feature.Tabs.Tab.Accepts(item, slot));
        return isTaken ? Context.Say("UIIT_CTL_ALCHEMYBOX", "Alchemy") : null;
    }

    public bool BagAction(byte slot, ZyrItem item)
    {
        Take(slot, item, socket: -1);
        return true;
    }

    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Window!.Root, screen))
            return false;
        Take(slot, item, sockets?.SocketAt(screen) ?? -1);
        return true;
    }

    public bool BagSlotTapped(byte slot) => false;

    public bool HoldsBagSlot(byte slot) => !socketsShown && (tab == Strengthen ? feature.Reinforce.Holds(slot) : feature.Tabs.Tab.Holds(slot));

    void Take(byte slot, ZyrItem item, int socket)
    {
        if (confirm.IsOpen)
            return;
        if (socketsShown)
            feature.Sockets.Drop(item, slot, socket);
        else if (tab == Strengthen)
            feature.Reinforce.Put(slot);
        else
            feature.Tabs.Drop(item, slot);
    }
}
