/*
 * Holds one item of a package and reads the magic parameters of a package's row. ReadMagParams
 * appends them to a list, and AsItem hands a piece's values to ShopGood.MakeItem.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One of the items that a bought package turns into.</summary>
public sealed class PackagePiece
{
    public RefObject? Item { get; init; }
    public ushort Count { get; init; } = 1;
    /// <summary>Durability of equipment.</summary>
    public int Data { get; init; }
    public byte OptLevel { get; init; }
    public List<MagParam> MagParams { get; init; } = [];

    public ZyrItem? AsItem() => ShopGood.MakeItem(Item, Count, Data, OptLevel, MagParams);
}

/// <summary>Reads the magic parameters of a package's row.</summary>
public static class PackageScrap
{
    public const int MagParamNumColumn = 7, FirstMagParamColumn = 8, MaxMagParams = 12;

    public static void ReadMagParams(IReadOnlyList<string>? cells, List<MagParam>? into)
    {
        if (into is null || cells is null || cells.Count <= MagParamNumColumn || !SpanNumber.TryParse(cells[MagParamNumColumn], out long count))
            return;
        // Only the low byte of the count is used: 259 gives 3.
        for (var i = 0; i < Math.Min((int)(count & 0xFF), MaxMagParams); i++)
        {
            var cell = FirstMagParamColumn + i;
            // A missing or unreadable cell still adds a parameter of 0, so the others keep their
            // places.
            var both = cell < cells.Count && SpanNumber.TryParse(cells[cell], out long value) ? value : 0;
            // The low half goes first: 4294967301 gives 5 and 1.
            into.Add(new((uint)both, (uint)(both >> 32)));
        }
    }
}
