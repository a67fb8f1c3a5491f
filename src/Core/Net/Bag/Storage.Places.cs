using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Where things go, and how many of them.
public sealed partial class Storage
{
    public const int SlotsPerPage = 30;

    public byte? FirstFreeSlot => FirstFree(0, Capacity);

    /// <summary>Where an item goes that was let go over a place: there, else beside it on the page. On a full page the two change places.</summary>
    public byte PutTarget(byte dropped) => Items.ContainsKey(dropped) ? FreeOnPage(dropped / SlotsPerPage) ?? dropped : dropped;

    /// <summary>Where an item goes that was not aimed: on the shown page if it has room; null when the storage is full.</summary>
    public byte? QuickPutTarget(int page) => FreeOnPage(Math.Max(page, 0)) ?? FirstFreeSlot;

    /// <summary>How many the box offers to put in.</summary>
    /// <param name="held">What lies in the place already.</param>
    public static void PutBoxCount(ZyrItem? item, ZyrItem? held, out int initial, out int most)
    {
        var isPetTime = InventoryProtocol.IsPetTimeItem(item);
        initial = most = isPetTime ? 1 : TakeBoxCount(item);
        if (item is not { Ref.Type.IsEtc: true } || held?.RefItemId != item.RefItemId)
            return;
        var max = ItemSlots.MaxStackOf(item);
        if (held.Stack < max && item.Stack + held.Stack > max)
            most = isPetTime ? 1 : max - held.Stack;
    }

    public static int TakeBoxCount(ZyrItem? item) => item is { Ref.Type.IsEtc: true } ? item.Stack : 1;

    byte? FreeOnPage(int page) => FirstFree(page * SlotsPerPage, Math.Min(Capacity, (page + 1) * SlotsPerPage));

    byte? FirstFree(int from, int end)
    {
        for (var slot = from; slot < end; slot++)
            if (!Items.ContainsKey((byte)slot))
                return (byte)slot;
        return null;
    }
}
