using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>A window whose items can be sorted by buttons.</summary>
public interface IContainerSortHost
{
    /// <summary>Sorting may go on.</summary>
    bool SortLive { get; }
    ZyrMainPopup? SortBag { get; }

    /// <summary>Adds the items in the order of their places, null for empty ones.</summary>
    void FillSortSlots(List<ZyrItem?> slots);

    /// <summary>The window's own request for a move.</summary>
    Packet? SortMove(BagSort.Move move);

    /// <summary>The next item on its way into the bag.</summary>
    MoveAllStep NextMoveAll(out Packet? packet);
}
