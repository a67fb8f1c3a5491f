using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What becomes of the icon that leads to the chest.</summary>
public enum ChestIconChange { None, Show, Hide }

/// <summary>What the server has told of the chest, and how far taking everything has come.</summary>
public sealed class ChestBook
{
    /// <summary>The next step while everything is taken.</summary>
    public enum Step { Nothing, Take, InventoryFull, Done }

    /// <summary>The newest come first.</summary>
    public List<ChestRow> Items { get; } = [];
    public List<ChestLog> Logs { get; } = [];

    public int ItemPage { get; private set; }
    public int ItemPages { get; private set; } = 1;
    public int LogPage { get; private set; }
    public int LogPages { get; private set; } = 1;

    /// <summary>An empty chest has no icon.</summary>
    public bool IconOnlyWithItems { get; set; }
    public bool TakingAll { get; private set; }

    /// <summary>A list is another; the window takes that back when it has drawn it.</summary>
    public bool ItemsChanged { get; set; }
    public bool LogsChanged { get; set; }

    /// <param name="known">Whether the game has an item.</param>
    public bool OnItems(Packet? packet, Func<uint, bool>? known, out ChestIconChange icon)
    {
        icon = ChestIconChange.None;
        var isRead = ChestProtocol.ReadPage(packet, ChestProtocol.ReadRow, known, Items, out var page, out var pages);
        (ItemPage, ItemPages) = (page, pages);
        if (!isRead)
            return false;
        ItemsChanged = true;
        if (IconOnlyWithItems && Items.Count > 0)
            icon = ChestIconChange.Show;
        return true;
    }

    /// <returns>What came; null for nothing that the game knows.</returns>
    public ChestRow? OnItemAdded(Packet? packet, Func<uint, bool>? known, out ChestIconChange icon)
    {
        icon = ChestIconChange.None;
        if (ChestProtocol.ReadRow(packet) is not { } row || !ChestProtocol.Known(known, row.RefItemId))
            return null;
        PutFirst(Items, row);
        ItemsChanged = true;
        if (IconOnlyWithItems)
            icon = ChestIconChange.Show;
        return row;
    }

    public bool OnItemRemoved(Packet? packet, out ChestIconChange icon)
    {
        icon = ChestIconChange.None;
        if (packet == null || packet.RemainingRead() < sizeof(uint))
            return false;
        var id = packet.ReadUInt32();
        if (Items.FindIndex(row => row.Id == id) is >= 0 and var at)
            Items.RemoveAt(at);
        ItemsChanged = true;
        if (IconOnlyWithItems && Items.Count == 0)
            icon = ChestIconChange.Hide;
        return true;
    }

    public bool OnLogs(Packet? packet, Func<uint, bool>? known)
    {
        var isRead = ChestProtocol.ReadPage(packet, ChestProtocol.ReadLogRow, known, Logs, out var page, out var pages);
        (LogPage, LogPages) = (page, pages);
        LogsChanged |= isRead;
        return isRead;
    }

    public bool OnLogAdded(Packet? packet, Func<uint, bool>? known)
    {
        if (ChestProtocol.ReadLogRow(packet) is not { } row || !ChestProtocol.Known(known, row.RefItemId))
            return false;
        PutFirst(Logs, row);
        return LogsChanged = true;
    }

    /// <param name="freeSlots">Of the bag.</param>
    /// <param name="rowId">What to take.</param>
    public Step StartTakeAll(int freeSlots, out uint rowId)
    {
        TakingAll = true;
        return NextTake(freeSlots, out rowId);
    }

    /// <inheritdoc cref="StartTakeAll"/>
    public Step NextTake(int freeSlots, out uint rowId)
    {
        rowId = 0;
        if (!TakingAll)
            return Step.Nothing;
        if (freeSlots > 0 && Items is [var first, ..])
        {
            rowId = first.Id;
            return Step.Take;
        }
        TakingAll = false;
        return freeSlots > 0 ? Step.Done : Step.InventoryFull;
    }

    /// <summary>The server refused something: an item that still lies there would be refused for ever.</summary>
    /// <param name="asked">What was to be taken.</param>
    /// <returns>Whether that ends it.</returns>
    public bool StopAfterRefusal(uint asked)
    {
        if (!TakingAll || Items is not [var first, ..] || first.Id != asked)
            return false;
        TakingAll = false;
        return true;
    }

    static void PutFirst<T>(List<T> rows, T row)
    {
        if (rows.Count >= ChestProtocol.MaxRows)
            rows.RemoveAt(rows.Count - 1);
        rows.Insert(0, row);
    }
}
