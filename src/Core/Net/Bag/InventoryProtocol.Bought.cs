namespace ZyrMobile.Net;

// An answer to a purchase only names the places: what lies in each follows from the shop's goods.
public static partial class InventoryProtocol
{
    /// <summary>Where bought goods of several kinds went.</summary>
    /// <param name="pieces">What one of the goods consists of.</param>
    public static List<(byte Slot, int Piece, ushort Stack)> BoughtPlacement(
        IReadOnlyList<(uint RefItemId, bool IsEtc, int Data)> pieces, IReadOnlyList<byte> slots, int count, bool intoPet)
    {
        var placed = new List<(byte, int, ushort)>();
        if (pieces.Count == 0 || slots.Count == 0 || count <= 0)
            return placed;
        if (pieces is [{ IsEtc: true, Data: 0 }])
        {
            placed.Add((slots[0], 0, Stack(count)));
            return placed;
        }
        // All places of the first kind come first, then those of the next.
        var several = pieces.Count > 1;
        var kinds = several ? Math.Min(slots.Count / count, pieces.Count) : 1;
        for (var kind = 0; kind < kinds; kind++)
        {
            var stack = BoughtStack(pieces, kind, several, intoPet, count);
            for (var at = kind * count; at < Math.Min((kind + 1) * count, slots.Count); at++)
                placed.Add((slots[at], kind, stack));
        }
        return placed;
    }

    /// <summary>Where bought goods of one kind went.</summary>
    /// <param name="data">What the shop says of the good; −1 when that isn't known.</param>
    public static List<(byte Slot, ushort Stack)> BoughtStacks(bool isStackable, int data, IReadOnlyList<byte> slots, int count)
    {
        if (data >= 0)
            return [.. BoughtPlacement([(0, isStackable, data)], slots, count, intoPet: false).Select(static each => (each.Slot, each.Stack))];
        if (slots.Count == 0 || isStackable && slots.Count == 1 && count <= 0)
            return [];
        var stack = !isStackable ? (ushort)1 : Stack(Math.Max(1, count / slots.Count));
        return [.. slots.Select(slot => (slot, stack))];
    }

    /// <summary>How many of a piece go into one slot.</summary>
    public static ushort BoughtStack(IReadOnlyList<(uint RefItemId, bool IsEtc, int Data)> pieces, int index, bool several, bool intoPet, int count)
    {
        var (id, isEtc, _) = pieces[index];
        // Of pieces of one kind the first counts; in a pet's bag the last.
        var data = (intoPet ? pieces.Last(each => each.RefItemId == id) : pieces.First(each => each.RefItemId == id)).Data;
        if (!isEtc)
            return intoPet ? Stack(data) : (ushort)1;
        return Stack(several || data > 0 || intoPet && data != 0 ? data : count);
    }

    static ushort Stack(int count) => (ushort)Math.Clamp(count, 0, ushort.MaxValue);
}
