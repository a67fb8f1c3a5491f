/*
 * Keeps timed items, bundles and tickets on the player's board. Put looks up the item's data and
 * makes the entry, while Linked counts the uses that bundles hold. The tooltip reads those counts
 * through ItemLines, so it is refreshed when a use, a refill or a new linked item changes them.
 */
namespace ZyrMobile.Stage.Game;

/// <summary>Items that show on the player's board while they work.</summary>
public sealed partial class ZyrBuffs
{
    /// <summary>Uses of other items that his bundles hold.</summary>
    public BoardLinkedItems Linked { get; } = new();

    public void OnBoardItem(BoardItemInfo info)
    {
        // PutMode removes when Adds is false and puts otherwise, so the removal has to be tested
        // first. Other modes do nothing.
        if (info.Mode == BoardItems.UnlockMode)
            Board?.SetItemLocked(info.Category, info.ItemId, false);
        else if (info is { Mode: BoardItems.PutMode, Adds: false })
            Board?.RemoveItem(BoardTimers.TimedItem, info.ItemId);
        else if (info.Mode == BoardItems.PutMode)
            Put(BoardTimers.TimedItem, info.ItemId, info.SecondsLeft, info.PlaySeconds, info.Off, info.Category);
    }

    public void OnLinkedItem(uint item, uint secondsLeft, uint linked, uint count)
    {
        // Counts are kept as a byte: 300 becomes 255, where a bare cast would give 44.
        Linked.Add(item, linked, (byte)Math.Min(count, byte.MaxValue));
        Put(BoardTimers.Bundle, item, secondsLeft);
        Board?.RefreshItemTooltip();
    }

    public void OnLinkedItemRemoved(uint item, uint linked)
    {
        Linked.Remove(linked);
        Board?.RemoveItem(BoardTimers.Bundle, item);
    }

    public void OnLinkedItemRefilled(uint item, uint linked)
    {
        // Nothing is refreshed when no count is found for the linked item or Refill returns false.
        if (UsedObjectLimits.TryCount(data?.GetObject(item), data?.GetObject(linked)?.CodeName, out var count)
            && Linked.Refill(linked, (byte)Math.Clamp(count, 0, byte.MaxValue)))
            Board?.RefreshItemTooltip();
    }

    public void OnLinkedItemUsed(uint linked)
    {
        if (Linked.Use(linked))
            Board?.RefreshItemTooltip();
    }

    public void OnTicket(uint item, uint secondsLeft, bool remove)
    {
        if (remove)
            Board?.RemoveItem(BoardTimers.Ticket, item);
        else
            Put(BoardTimers.Ticket, item, secondsLeft);
    }

    void Put(byte kind, uint itemId, uint secondsLeft, uint playSeconds = 0, byte off = 0, byte category = 0)
    {
        // An unknown object, one without item data or one that Make gives no entry for leaves the
        // board unchanged.
        if (data?.GetObject(itemId) is { Item: { } item } row
            && BoardItems.Make(kind, itemId, item.Params, secondsLeft, playSeconds, off, category) is { } entry)
            Board?.SetItem(entry, IconFile.Of(BoardItems.IconPath(row.IconPath, off)));
    }

    /// <summary>
    /// Null for an unknown item, but empty for a known one whose name has no text.
    /// </summary>
    string? ItemName(uint itemId) => data?.GetObject(itemId) is { } row ? GameText(row.NameStrId ?? "") ?? "" : null;

    void ItemLines(BoardItemEntry entry, long msLeft, List<TooltipLine> lines) =>
        BoardItems.Lines(entry, msLeft, ItemName(entry.ItemId), Linked, ItemName, GameText, lines);
}
