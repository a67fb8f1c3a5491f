using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What can be put up for sale in the market.
public static partial class ConsignmentRules
{
    /// <param name="firstFreeRow">10 or more on a full page.</param>
    /// <param name="locked">Something else has the item.</param>
    /// <param name="rowTaken">Another item waits in the row.</param>
    public static ConsignmentDrop CanRegister(int firstFreeRow, bool fromBag, bool boxOpen, ZyrItem? item, bool locked, bool rowTaken) =>
        firstFreeRow >= RowsPerPage ? ConsignmentDrop.PageFull
        : !fromBag || boxOpen || item?.Ref is not { } row ? ConsignmentDrop.Ignored
        : locked || row.Item is not { CanTrade: true } ? ConsignmentDrop.CannotTrade
        : IsCashItem(row) ? ConsignmentDrop.CashItem
        : rowTaken ? ConsignmentDrop.RowTaken
        : ConsignmentDrop.Ok;

    /// <summary>Bought with money from outside the game.</summary>
    public static bool IsCashItem(RefObject? row) => row is { Type: { IsItem: true } type } && (type.Value & 1) != 0;

    /// <summary>Registers piece by piece, though it is a stack.</summary>
    public static bool IsSingle(RefObject? row) => InventoryProtocol.IsPetTimeItem(row);

    public static uint RegisterCount(ZyrItem? item) => item?.Ref == null ? 0 : IsSingle(item.Ref) ? 1u : Math.Max(item.Stack, (ushort)1);
}

/// <summary>What becomes of an item that is dragged into the market.</summary>
public enum ConsignmentDrop { Ok, PageFull, Ignored, CannotTrade, CashItem, RowTaken }
