using ZyrMobile.Stage.Game.Alchemy;

namespace ZyrMobile.Stage.Game;

// The window takes items out of the bag.
sealed partial class ZyrAlchemyWindow : IBagPartner, IWornPartner
{
    /// <summary>What is being taken off to be put in, and the place of the bag where it comes to lie.</summary>
    (byte Place, ZyrItem Item)? takenOff;

    /// <summary>The server may refuse to take it off: what comes there much later stays in the bag.</summary>
    readonly AwaitedAnswer takingOff = new();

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
        if (!AlchemyUi.Contains(Window?.Root, screen))
            return false;
        Take(slot, item, sockets?.SocketAt(screen) ?? -1);
        return true;
    }

    /// <summary>What is worn comes into the bag first: only from there can it be worked on.</summary>
    public bool DropWorn(byte slot, ZyrItem item, Vector2 screen)
    {
        if (!AlchemyUi.Contains(Window?.Root, screen))
            return false;
        if (BagActionLabel(slot, item) == null || socketsShown && !feature.Sockets.Takes(item))
            Take(slot, item, socket: -1); // which tells why not
        else if (feature.TakeOff(slot) is { } place)
        {
            takenOff = (place, item);
            takingOff.Answered(); // about the one before
            takingOff.Asked();
        }
        else
        {
            var why = "Your bag is full. Make room in it to take this off.";
            Context.Tell(why);
            ShowOutcome([why]);
        }
        return true;
    }

    public bool BagSlotTapped(byte slot) => false;

    public bool HoldsBagSlot(byte slot) => !socketsShown && (tab == Strengthen ? feature.Reinforce.Holds(slot) : feature.Tabs.Tab.Holds(slot));

    void PutInTakenOff()
    {
        if (takenOff is not var (place, item) || !takingOff.IsPending || !feature.IsInBag(item, place))
            return;
        takenOff = null;
        Take(place, item, socket: -1);
    }

    void Take(byte slot, ZyrItem item, int socket)
    {
        if (confirm.IsOpen)
            return;
        outcome = "";
        if (socketsShown)
            feature.Sockets.Drop(item, slot, socket);
        else if (tab == Strengthen)
            feature.Reinforce.Put(slot);
        else
            feature.Tabs.Drop(item, slot);
    }
}
