using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Emptying a pet's bag into the player's.
public static partial class ContainerSort
{
    /// <summary>Finds the next thing that goes into the bag.</summary>
    /// <param name="free">A free place there, null for none.</param>
    public static MoveAllStep NextMoveAll(IReadOnlyList<ZyrItem?> items, byte? free, out byte from)
    {
        from = 0;
        if (free == null)
            return MoveAllStep.Full;
        for (var i = 0; i < Math.Min(items.Count, byte.MaxValue + 1); i++)
            if (BagSort.Occupied(items[i]))
            {
                from = (byte)i;
                return MoveAllStep.Move;
            }
        return MoveAllStep.Done;
    }
}

/// <summary>How far moving everything into the bag has come: a move is ready, the bag is full, or nothing is left.</summary>
public enum MoveAllStep { Move, Full, Done }
