using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Moves items between places as the server does: joins stacks, splits them, or swaps.</summary>
public static class ItemSlots
{
    const uint PeriodRent = 1, MeterRent = 2;

    /// <param name="count">0 for all.</param>
    public static void Move(Dictionary<byte, ZyrItem> slots, byte from, byte to, ushort count)
    {
        if (from == to || !slots.TryGetValue(from, out var source))
            return;
        var target = slots.GetValueOrDefault(to);
        if (Stackable(source, target))
        {
            if (Join(source, target!, count))
                slots.Remove(from);
        }
        else if (target == null && count > 0 && count < source.Stack && source.Ref is { Type.IsEtc: true })
        {
            // The part keeps all that the whole has, its rent too, or the two would no longer join here but on the server.
            var part = source.Copy();
            part.Stack = count;
            source.Stack -= count;
            slots[to] = part;
        }
        else
            Swap(slots, from, slots, to);
    }

    public static void Transfer(Dictionary<byte, ZyrItem>? fromSlots, byte from, Dictionary<byte, ZyrItem>? toSlots, byte to)
    {
        if (fromSlots == null || toSlots == null || !fromSlots.TryGetValue(from, out var source))
            return;
        if (!toSlots.TryGetValue(to, out var target) || !Stackable(source, target))
            Swap(fromSlots, from, toSlots, to);
        else if (Join(source, target, 0))
            fromSlots.Remove(from);
    }

    /// <summary>Whether one stack may take up the other.</summary>
    public static bool Stackable(ZyrItem? source, ZyrItem? target)
    {
        if (source is not { Ref.Type.IsEtc: true } || target == null || source.RefItemId != target.RefItemId)
            return false;
        var rent = KeptRentType(source.RentType);
        return rent == KeptRentType(target.RentType) && (rent & MeterRent) == 0 &&
            (rent != PeriodRent || (source.RentPeriodBegin, source.RentPeriodEnd) == (target.RentPeriodBegin, target.RentPeriodEnd));
    }

    /// <summary>−1 for no limit.</summary>
    public static int MaxStackOf(ZyrItem? item) => item?.Ref?.Item is { MaxStack: >= 1 } info ? info.MaxStack : -1;

    /// <summary>0 for what is no rent that matters to stacks.</summary>
    public static uint KeptRentType(uint rentType) => (rentType & (PeriodRent | MeterRent)) != 0 ? rentType : 0;

    /// <summary>Fills the target up. A full one changes places with the source.</summary>
    /// <returns>Whether the source is used up.</returns>
    public static bool Merge(ZyrItem source, ZyrItem target, int max)
    {
        max = Math.Min(max, ushort.MaxValue);
        var sum = source.Stack + target.Stack;
        if (sum <= max)
        {
            target.Stack = (ushort)sum;
            return true;
        }
        (target.Stack, source.Stack) = target.Stack == max ? (source.Stack, target.Stack) : ((ushort)max, Capped(sum - max));
        return false;
    }

    static bool Join(ZyrItem source, ZyrItem target, ushort count)
    {
        if (MaxStackOf(source) is > 0 and var max)
            return Merge(source, target, max);
        var moved = count == 0 ? source.Stack : Math.Min(count, source.Stack);
        target.Stack = Capped(target.Stack + moved);
        source.Stack -= moved;
        return source.Stack == 0;
    }

    static void Swap(Dictionary<byte, ZyrItem> fromSlots, byte from, Dictionary<byte, ZyrItem> toSlots, byte to)
    {
        fromSlots.Remove(from, out var source);
        if (toSlots.Remove(to, out var target))
            fromSlots[from] = target;
        toSlots[to] = source!;
    }

    static ushort Capped(int stack) => (ushort)Math.Min(stack, ushort.MaxValue);
}
