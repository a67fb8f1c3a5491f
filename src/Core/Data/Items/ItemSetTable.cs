using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A set of items, with the bonuses that wearing several of them gives.</summary>
/// <param name="Bonuses">Eleven values, by the number of pieces worn.</param>
public sealed record ItemSetRow(int Id, string CodeName, string? NameStrId, int[] Bonuses)
{
    /// <summary>Bit by equipment slot: the places that the set has a piece for.</summary>
    public int SlotMask { get; internal set; }
    public int Parts => BitOperations.PopCount((uint)SlotMask);
}

/// <summary>The item sets by id.</summary>
public sealed class ItemSetTable
{
    public const string File = "refsetitemgroup.txt";
    public const int MaxRows = 100_000;

    const int FirstBonus = 7, BonusCount = 11;

    readonly Dictionary<int, ItemSetRow> rows = [];
    readonly Lock gate = new();
    bool linked;

    public static ItemSetTable Parse(IEnumerable<string> lines)
    {
        var table = new ItemSetTable();
        foreach (var row in TextTable.RowsOf(lines))
        {
            if (table.rows.Count == MaxRows)
                break;
            if (TextCell.Skipped(row) || row.Count < 5 || RefObjectTable.Int(row[0]) == 0 || !SpanNumber.TryParse(row[1], out int id))
                continue;
            var bonuses = new int[BonusCount];
            for (var i = 0; i < BonusCount && FirstBonus + i < row.Count; i++)
                bonuses[i] = RefObjectTable.Int(row[FirstBonus + i]);
            var name = row[4].Trim();
            table.rows[id] = new(id, row[2].Trim().ToString(), name is "" or "xxx" ? null : name.ToString(), bonuses);
        }
        return table;
    }

    public ItemSetRow? Get(int setId) => rows.GetValueOrDefault(setId);

    /// <summary>Notes which places each set has a piece for; the first call does it.</summary>
    public void Link(IEnumerable<RefObject>? items)
    {
        lock (gate)
        {
            if (linked || items is null)
                return;
            foreach (var item in items)
                if (item is { InService: true, Item.SetId: not 0 } && Get(item.Item.SetId) is { } set && EquipSlot(item.Type) is >= 0 and var slot)
                    set.SlotMask |= 1 << slot;
            linked = true;
        }
    }

    /// <summary>
    /// Where equipment goes: 0 head, 1 chest, 2 shoulders, 3 hands, 4 legs, 5 feet, 6 weapon, 7 shield,
    /// 8 job suit, 9 earring, 10 necklace, 11 ring; -1 for anything else.
    /// </summary>
    public static int EquipSlot(TypeId type) => !type.IsEquipment ? -1 : type.T3 switch
    {
        1 or 2 or 3 or 9 or 10 or 11 => type.T4 switch { 1 => 0, 3 => 1, 2 => 2, 5 => 3, 4 => 4, 6 => 5, _ => -1 },
        6 => 6,
        4 => 7,
        7 => 8,
        5 or 12 => type.T4 switch { 1 => 9, 2 => 10, 3 => 11, _ => -1 },
        _ => -1,
    };
}
