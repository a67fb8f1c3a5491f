using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Items that are handled differently, and how many of a stack go.
public static partial class InventoryProtocol
{
    const int SpiritWord = 0x396, SpiritWordMask = 0x3FF;
    const int TimeItem = 2, TimeItemParam = 6;

    /// <summary>Item parameter 1 to 20; 0 when the item has none.</summary>
    public static int ItemParam(RefObject? row, int number) =>
        row?.Item is { } item && number >= 1 && number <= item.Params.Length ? item.Params[number - 1] : 0;

    public static bool TryParam(RefObject? row, int number, out int value)
    {
        value = ItemParam(row, number);
        return row != null;
    }

    /// <summary>A box of the bag that holds many of one kind.</summary>
    public static bool IsMagicCube(ZyrItem? item) => item?.Ref is { } row && MagicCubeRules.IsCube(row.Type);

    public static bool IsPetTimeItem(ZyrItem? item) => IsPetTimeItem(item?.Ref);

    public static bool IsPetTimeItem(RefObject? row) =>
        row is { Type: { IsEtc: true, T3: 13, T4: 15 } } && (ItemParam(row, TimeItemParam) & TimeItem) != 0;

    /// <summary>A type word that is a devil's spirit.</summary>
    public static bool IsSpiritWord(ushort type) => (type >> 1 & SpiritWordMask) == SpiritWord;

    /// <summary>The count of a move of everything; 0 to and from worn places.</summary>
    public static ushort WholeCount(byte from, byte to, ZyrItem? item) =>
        from < FirstBagSlot || to < FirstBagSlot ? (ushort)0 : item?.Ref is { Type.IsEtc: true } ? Math.Max(item.Stack, (ushort)1) : (ushort)1;

    /// <summary>The most that can be taken out of a stack or a magic cube.</summary>
    public static int SplitMost(ZyrItem? item)
    {
        if (item?.Ref == null || IsPetTimeItem(item))
            return 0;
        if (IsMagicCube(item))
            return item.Amount is 0 or uint.MaxValue ? 0 : 1;
        return CanSplit(item) ? item.Stack - 1 : 0;
    }

    public static bool CanSplit(ZyrItem? item) => item is { Ref.Type.IsEtc: true, Stack: > 1 };
}
