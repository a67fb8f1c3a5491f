using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Finds the moves that tidy up a bag or storage, one at a time: the caller sends it, waits for the answer and asks again.
/// The first entry of a list lies in the place given as first.
/// </summary>
public static class BagSort
{
    public readonly record struct Move(byte From, byte To, ushort Count);

    const int Empty = int.MaxValue, Unknown = int.MaxValue - 1;

    /// <summary>Joins stacks that are not full.</summary>
    public static bool NextStack(IReadOnlyList<ZyrItem?> list, out Move move, int firstSlot)
    {
        var count = CountOf(list, firstSlot);
        for (var to = 0; to < count; to++)
        {
            var max = ItemSlots.MaxStackOf(list[to]);
            if (!Occupied(list[to]) || max <= 1 || list[to]!.Stack >= max)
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

    /// <summary>The first move of <see cref="PlanOrder"/>; false when all is in order.</summary>
    public static bool NextOrder(IReadOnlyList<ZyrItem?> list, out Move move, int firstSlot)
    {
        var moves = new List<Move>(1);
        PlanOrder(list, firstSlot, moves, most: 1);
        move = moves.Count > 0 ? moves[0] : default;
        return moves.Count > 0;
    }

    /// <summary>Closes gaps, then puts like beside like: adds the moves that do it, as long as nothing else changes the list.</summary>
    public static void PlanOrder(IReadOnlyList<ZyrItem?> list, int firstSlot, List<Move> moves, int most)
    {
        var count = CountOf(list, firstSlot);
        if (count <= 0)
            return;
        Span<int> ranks = stackalloc int[count];
        Span<ushort> stacks = stackalloc ushort[count];
        for (var i = 0; i < count; i++)
            (ranks[i], stacks[i]) = (Rank(list[i]), list[i]?.Stack ?? 0);
        most += moves.Count;

        var (gap, next) = (0, 0);
        for (; next < count && moves.Count < most; next++)
            if (ranks[next] != Empty && next > gap++)
                Swap(ranks, stacks, next, gap - 1);
        for (var to = 0; to < gap && moves.Count < most; to++)
        {
            var left = ranks[to..gap];
            if (left[0] != Unknown && Least(left) is var least && least < left[0])
                Swap(ranks, stacks, to + left.IndexOf(least), to);
        }

        void Swap(Span<int> ranks, Span<ushort> stacks, int from, int to)
        {
            moves.Add(new(Slot(from, firstSlot), Slot(to, firstSlot), stacks[from]));
            (ranks[from], ranks[to]) = (ranks[to], ranks[from]);
            (stacks[from], stacks[to]) = (stacks[to], stacks[from]);
        }
    }

    public static bool Occupied(ZyrItem? item) => item is { IsEmpty: false };
    public static bool Held(ZyrItem? item) => item is { IsEmpty: false, Ref.Item: not null };
    public static byte Slot(int index, int firstSlot) => (byte)(index + firstSlot);

    /// <summary>What lies beside what: things of one kind, smaller numbers first.</summary>
    public static (int, int, int) Key(ZyrItem item) => item.Ref?.Type is { } type ? (type.T2, type.T3, type.T4) : default;
    public static bool Less(ZyrItem a, ZyrItem b) => Key(a).CompareTo(Key(b)) < 0;

    // The key in one number. Things of which nothing is known stay where they are.
    static int Rank(ZyrItem? item) => !Occupied(item) ? Empty : !Held(item) ? Unknown : item!.Ref!.Type is var type ? type.T2 << 16 | type.T3 << 8 | type.T4 : 0;

    static int Least(ReadOnlySpan<int> ranks)
    {
        var least = new Vector<int>(int.MaxValue);
        while (ranks.Length >= Vector<int>.Count)
        {
            least = Vector.Min(least, new(ranks));
            ranks = ranks[Vector<int>.Count..];
        }
        var one = int.MaxValue;
        for (var i = 0; i < Vector<int>.Count; i++)
            one = Math.Min(one, least[i]);
        foreach (var rank in ranks)
            one = Math.Min(one, rank);
        return one;
    }

    static int CountOf(IReadOnlyList<ZyrItem?> list, int firstSlot) => Math.Min(list.Count, byte.MaxValue - firstSlot);
}
