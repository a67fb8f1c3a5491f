using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Finds the moves that tidy up a bag or storage, one at a time: the caller sends it, waits for the answer and asks again.
/// The first entry of a list lies in the place given as first.
/// </summary>
public static class BagSort
{
    public readonly record struct Move(byte From, byte To, ushort Count);

    /// <summary>Joins stacks that are not full.</summary>
    public static bool NextStack(IReadOnlyList<ZyrItem?> list, out Move move, int firstSlot)
    {
        var count = CountOf(list, firstSlot);
        for (var to = 0; to < count; to++)
        {
            var max = ItemSlots.MaxStackOf(list[to]);
            // What time is left of two can't be joined.
            if (!Occupied(list[to]) || max <= 1 || list[to]!.Stack >= max || InventoryProtocol.IsPetTimeItem(list[to]))
                continue;
            for (var from = to + 1; from < count; from++)
                if (ItemSlots.Stackable(list[from], list[to]))
                {
                    move = new(Slot(from, firstSlot), Slot(to, firstSlot), (ushort)Math.Min(list[from]!.Stack, max - list[to]!.Stack));
                    return true;
                }
        }
        move = default;
        return false;
    }

    /// <summary>Closes gaps, then puts like beside like.</summary>
    public static bool NextOrder(IReadOnlyList<ZyrItem?> list, out Move move, int firstSlot)
    {
        var count = CountOf(list, firstSlot);
        for (int to = 0, from = 1; from < count; from++)
            if (Occupied(list[to]))
                to++;
            else if (Occupied(list[from]))
                return Found(from, to, out move);
        // From the end, where the least thing behind each place is known: the last place found is the first of the bag.
        var (least, thing, place) = (-1, -1, -1);
        for (var i = count - 1; i >= 0; i--)
        {
            // Things of which nothing is known stay where they are.
            if (!Held(list[i]))
                continue;
            if (least >= 0 && Less(list[least]!, list[i]!))
                (thing, place) = (least, i);
            else
                least = i;
        }
        if (place >= 0)
            return Found(thing, place, out move);
        move = default;
        return false;

        bool Found(int from, int to, out Move move)
        {
            move = new(Slot(from, firstSlot), Slot(to, firstSlot), list[from]!.Stack);
            return true;
        }
    }

    public static bool Occupied(ZyrItem? item) => item is { IsEmpty: false };
    public static bool Held(ZyrItem? item) => item is { IsEmpty: false, Ref.Item: not null };
    public static byte Slot(int index, int firstSlot) => (byte)(index + firstSlot);

    /// <summary>What lies beside what: things of one kind, smaller numbers first.</summary>
    public static (int, int, int) Key(ZyrItem item) => item.Ref?.Type is { } type ? (type.T2, type.T3, type.T4) : default;
    public static bool Less(ZyrItem a, ZyrItem b) => Key(a).CompareTo(Key(b)) < 0;

    static int CountOf(IReadOnlyList<ZyrItem?> list, int firstSlot) => Math.Min(list.Count, byte.MaxValue - firstSlot);
}
