using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Something that a shop sells: a package of one or several items.</summary>
public sealed class ShopGood
{
    public byte Slot { get; init; }
    public string PackageCode { get; init; } = "";
    public PackagePayment Payment { get; init; } = new();

    /// <summary>The package's first piece.</summary>
    public RefObject? Item { get; init; }
    public ushort Count { get; init; } = 1;
    /// <summary>Durability of equipment.</summary>
    public int Data { get; init; }
    public byte OptLevel { get; init; }
    public IReadOnlyList<MagParam> MagParams { get; init; } = [];
    /// <summary>All pieces, with the first.</summary>
    public IReadOnlyList<PackagePiece> Pieces { get; init; } = [];

    public int PaymentMask { get => Payment.Devices; set => Payment.Devices = value; }
    public bool PaysGold => Payment.Has(PackagePayment.GoldBit);
    public ulong Gold => Payment.CostAt(PackagePayment.GoldBit);
    /// <summary>The first accepted kind of payment as a bit, and the cost in it.</summary>
    public int Currency => Payment.FirstDevice;
    public ulong Price => Payment.CostAt(Payment.FirstBit);
    public bool HoldsSeveral => Pieces.Count > 1;

    /// <summary>One entry for each item that the good turns into.</summary>
    public List<(uint RefItemId, bool IsEtc, int Data)> PieceKinds =>
        Pieces.Count > 0 ? [.. Pieces.Select(static piece => Kind(piece.Item, piece.Data))] : Item is null ? [] : [Kind(Item, Data)];

    /// <summary>An item as shops show it: other-items in their full stack.</summary>
    public static ZyrItem? MakeItem(RefObject? refItem, ushort count, int data, byte optLevel, IEnumerable<MagParam>? options)
    {
        if (refItem is null)
            return null;
        var etc = refItem.Type.IsEtc;
        var item = new ZyrItem
        {
            Ref = refItem,
            RefItemId = refItem.Id,
            Plus = optLevel,
            StoreBlock = true,
            Stack = etc ? ShopStack(refItem, count) : (ushort)1,
            Durability = etc ? 0 : (uint)data,
            // With 0 it would read as emptied, and nobody could open it.
            Amount = MagicCubeRules.IsCube(refItem.Type) ? MagicCubeRules.Asking : 0,
        };
        item.MagParams.AddRange(options ?? []);
        return item;
    }

    public static ushort ShopStack(RefObject? refItem, ushort count) =>
        refItem?.Item is { MaxStack: >= 0 } info ? (ushort)Math.Min(info.MaxStack, ushort.MaxValue) : count;

    /// <summary>The durability of a piece of equipment fresh from the shop: the largest number where nothing wears it out, since 0 is broken.</summary>
    public static uint BoughtDurability(ZyrItem? item)
    {
        var durability = item?.Ref is { } row ? ItemStats.Compute(row.Type, row.Item, 0, item.Plus, 0, 0, 0)?.Durability ?? 0 : 0;
        return durability > 0 ? (uint)Math.Min((double)durability, int.MaxValue) : 0;
    }

    public ZyrItem? AsItem() => MakeItem(Item, Count, Data, OptLevel, MagParams);

    public ZyrItem? PieceItem(int index) =>
        Pieces.Count == 0 ? index == 0 ? AsItem() : null : (uint)index < (uint)Pieces.Count ? Pieces[index].AsItem() : null;

    static (uint RefItemId, bool IsEtc, int Data) Kind(RefObject? item, int data) => (item?.Id ?? 0, item?.Type.IsEtc ?? false, data);
}
