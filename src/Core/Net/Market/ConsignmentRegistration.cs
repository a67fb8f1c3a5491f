using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>One row of the page where the player puts things up.</summary>
public sealed class ConsignmentRow
{
    /// <summary>An item from the bag that the server doesn't know of yet.</summary>
    public bool Pending { get; set; }
    public bool Registered { get; set; }
    public bool Picked { get; set; }
    public ConsignmentRecord? Record { get; set; }
    public ZyrItem? Item { get; set; }

    /// <summary>Where the pending item lies in the inventory.</summary>
    public byte Slot { get; set; }
    public uint Count { get; set; }
    public ulong Price { get; set; }

    public bool HasItem => Item != null || Registered && Record != null;
    public bool Waits => Pending && !Registered;

    public void Clear()
    {
        (Pending, Registered, Picked, Record, Item) = (false, false, false, null, null);
        (Slot, Count, Price) = (0, 0, 0);
    }
}

/// <summary>What the player has put up: page by page what the server knows, and behind it in the shown page what he is about to register.</summary>
public sealed class ConsignmentRegistration
{
    public enum Cancelling { ClearPending = 1, CancelAll = 2, CancelPicked = 3, ClearPicked = 4 }

    int lastSort;

    public ConsignmentPages Pages { get; } = new();
    public IReadOnlyList<ConsignmentRow> Rows { get; } = [.. Enumerable.Range(0, ConsignmentRules.RowsPerPage).Select(static _ => new ConsignmentRow())];
    public int Page { get; set; }

    /// <summary>Pages in use.</summary>
    public int PageCount { get; set; } = 1;
    public int LastSort { get => lastSort; set => lastSort = value; }

    /// <summary>−1 for none.</summary>
    public int Picked { get; private set; } = -1;

    /// <summary>What the server knows of the picked one.</summary>
    public ConsignmentRecord? PickedRecord => Picked >= 0 ? Rows[Picked].Record : null;
    public bool Ticket { get; set; }

    /// <summary>Records on the pages in use.</summary>
    public int Registered => Pages.CountIn(PageCount);

    /// <summary>Rows that wait to be registered.</summary>
    public IEnumerable<ConsignmentRow> PendingRows => Rows.Where(static row => row.Waits);

    /// <returns>Slots of the inventory whose items are free again.</returns>
    public List<byte> ClearRows()
    {
        List<byte> free = [.. Rows.Where(static row => row.Waits).Select(static row => row.Slot)];
        foreach (var row in Rows)
            row.Clear();
        Picked = -1;
        return free;
    }

    /// <summary>Fills the rows with the shown page.</summary>
    /// <param name="sortKey">See <see cref="ConsignmentSort"/>; 0 keeps the order.</param>
    /// <returns>As <see cref="ClearRows"/>.</returns>
    public List<byte> Draw(int sortKey)
    {
        var free = ClearRows();
        var records = Pages[Page];
        if (sortKey != 0 && Pages.Count > 0)
            records = ConsignmentSort.Sort(records, sortKey, ref lastSort, ConsignmentSort.ListKey);
        for (var i = 0; i < Math.Min(records.Count, Rows.Count); i++)
            (Rows[i].Registered, Rows[i].Record) = (true, records[i]);
        return free;
    }

    /// <summary>10 or more on a full page.</summary>
    public int FirstFreeRow()
    {
        var row = Pages[Page].Count;
        while (row < Rows.Count && Rows[row].Waits)
            row++;
        return row;
    }

    /// <summary>All of a stack is sold at once.</summary>
    public static uint CountOf(ZyrItem item) => Math.Max(item.Stack, (ushort)1);

    /// <returns>The row that it got, −1 for none.</returns>
    public int AddPending(byte slot, ZyrItem? item, uint count, ulong price)
    {
        var at = FirstFreeRow();
        if (item == null || at >= Rows.Count)
            return -1;
        var row = Rows[at];
        row.Clear();
        (row.Pending, row.Slot, row.Item, row.Count, row.Price) = (true, slot, item, count, price);
        return at;
    }

    /// <summary>The server sells what lies in a place. What has left its own since, or isn't whole any more, no longer waits.</summary>
    /// <returns>Whether there was such a thing.</returns>
    public bool DropMoved(Inventory bag)
    {
        var moved = PendingRows.Where(row => bag.Get(row.Slot) != row.Item || CountOf(row.Item!) != row.Count).ToList();
        moved.ForEach(Drop);
        return moved.Count > 0;
    }

    /// <summary>Empties this row. What is picked in another one stays picked.</summary>
    public void Drop(ConsignmentRow row)
    {
        if (row.Picked)
            Picked = -1;
        row.Clear();
    }

    public ulong PendingDeposit()
    {
        var sum = 0UL;
        foreach (var row in PendingRows)
            sum += ConsignmentRules.DepositOf(row.Price);
        return sum;
    }

    public ulong Deposit()
    {
        var sum = 0UL;
        foreach (var record in Pages.In(PageCount))
            sum += record.Deposit;
        return sum;
    }

    /// <summary>The server took what was put up. It names neither counts nor prices: the row has them whose item came from the same slot.</summary>
    /// <returns>Slots of the inventory that are empty now.</returns>
    public List<byte> Acknowledged(IReadOnlyList<ConsignmentRecord> records)
    {
        var slots = new List<byte>(records.Count);
        var number = Registered + 1;
        foreach (var record in records)
        {
            var slot = (byte)(record.BagIndex + InventoryProtocol.FirstBagSlot);
            if (Rows.FirstOrDefault(row => row.Waits && row.Slot == slot) is { } row)
                (record.Price, record.Count, record.Item, row.Registered) = (row.Price, row.Count, row.Item, true);
            Pages.Insert(record, number++);
            slots.Add(slot);
        }
        return slots;
    }

    /// <summary>An item came back.</summary>
    /// <returns>False when no page had it.</returns>
    public bool Cancelled(uint id)
    {
        // He may have picked another one since.
        if (Rows.FirstOrDefault(row => row.Registered && row.Record?.Id == id) is { } row)
            Drop(row);
        return Take(id) != null;
    }

    /// <summary>Something is no longer for sale.</summary>
    public ConsignmentRecord? Leave(ConsignmentNotice notice)
    {
        var record = Take(notice.Id);
        if (record != null)
            (record.State, record.RefItemId, record.Time) = (notice.Kind, notice.RefItemId, notice.Time);
        return record;
    }

    /// <summary>Nobody bought it in time; it waits here for its owner.</summary>
    public void Expired(ConsignmentNotice notice)
    {
        foreach (var record in Pages.In(Pages.Count))
            if (record.Id == notice.Id)
                (record.State, record.RefItemId, record.Time, record.Commission) = (ConsignmentRecord.TimeOver, notice.RefItemId, notice.Time, 0);
    }

    /// <summary>Up to the page of the next free place.</summary>
    public bool MayOpen(int page) => page <= Page || page <= Registered / ConsignmentRules.RowsPerPage;

    /// <summary>The same row again picks nothing.</summary>
    public void Pick(int row)
    {
        if (row < 0 || row >= Rows.Count)
            return;
        var before = Picked;
        if (before >= 0)
            Rows[before].Picked = false;
        Picked = row != before && Rows[row].HasItem ? row : -1;
        if (Picked >= 0)
            Rows[row].Picked = true;
    }

    /// <summary>Picks it wherever it stands now.</summary>
    public void PickAgain(ConsignmentRecord? record)
    {
        for (var i = 0; record != null && i < Rows.Count; i++)
            if (Rows[i].Record == record && Picked != i)
                Pick(i);
    }

    /// <summary>What the cancel button means now.</summary>
    public Cancelling CancelKind() =>
        Picked >= 0 ? Rows[Picked].Registered ? Cancelling.CancelPicked : Cancelling.ClearPicked
        : Rows.Any(static row => row.Waits) ? Cancelling.ClearPending
        : Cancelling.CancelAll;

    ConsignmentRecord? Take(uint id)
    {
        if (!Pages.Find(id, Pages.Count, out var page, out var index))
            return null;
        var record = Pages[page][index];
        Pages.RemoveAt(page, index);
        // Also from pages that only a ticket shows.
        Pages.CloseUp();
        return record;
    }
}
