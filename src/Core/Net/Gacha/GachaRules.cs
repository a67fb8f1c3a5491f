using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which items are cards of the gacha machine, and which prizes it shows.</summary>
public static class GachaRules
{
    /// <summary>Places for prizes, and for things of the bag.</summary>
    public const int SlotsPerPage = 12, BagSlotsPerPage = 32, BagColumns = 4;

    /// <summary>How long the server may take for a roll; then the player can go on without its answer.</summary>
    public const double AnswerSeconds = 10;

    /// <summary>What becomes of the card in the machine after its place in the bag has changed.</summary>
    public enum CardSlotChange { Keep, Clear, ClearAndRefresh }

    /// <summary>One plays with it.</summary>
    public static bool IsPlayCard(TypeId type) => type is { IsEtc: true, T3: 14, T4: 1 };

    /// <summary>A played card that has won: it stands for its prize.</summary>
    public static bool IsResultCard(TypeId type) => type is { IsEtc: true, T3: 14, T4: 2 };

    public static byte DrawSlot(int bagIndex) => (byte)(bagIndex + InventoryProtocol.FirstBagSlot);

    /// <param name="bagCopy">Whether the slot shows a thing of the bag, not a prize.</param>
    public static bool SlotShowsCount(bool bagCopy, RefObject? item) => bagCopy && item is { SlotShowsCount: true };

    /// <param name="item">What is there now.</param>
    public static CardSlotChange OnCardSlotChanged(ZyrItem? item) =>
        item == null ? CardSlotChange.Clear
        : item.Ref is { } row && IsResultCard(row.Type) ? CardSlotChange.Keep
        : CardSlotChange.ClearAndRefresh;

    /// <summary>The lowest two bits only say how an item is paid and whether it lives.</summary>
    public static bool KindMatches(TypeId kind, TypeId type) => kind.Value >> 2 == type.Value >> 2;

    /// <summary>Three classes of equipment are one degree.</summary>
    public static byte Degree(RefObject? item)
    {
        var itemClass = item?.Item?.ItemClass ?? 0;
        return item == null ? (byte)0 : (byte)(item.Type.IsEquipment ? (itemClass - 1) / 3 + 1 : itemClass);
    }

    /// <param name="degree">0 for all.</param>
    /// <param name="itemOf">The row of an item's id; prizes without one are left out.</param>
    public static void Filter(IEnumerable<GachaPrize>? prizes, TypeId kind, byte degree, Func<uint, RefObject?>? itemOf, List<GachaPrize> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (prizes != null && itemOf != null)
            into.AddRange(prizes.Where(prize => itemOf(prize.ItemId) is { } item && KindMatches(kind, item.Type) && (degree == 0 || Degree(item) == degree)));
    }

    /// <summary>Counted from 0; null without any prize.</summary>
    public static int? LastPage(int count) => count < 1 ? null : (count - 1) / SlotsPerPage;

    /// <summary>What a card has won.</summary>
    public static bool CardPrize(ZyrItem? card, out uint itemId, out uint count)
    {
        (itemId, count) = (0, 0);
        if (card is not { Ref: { } row, MagParams: [var item, var number, ..] } || !IsResultCard(row.Type))
            return false;
        (itemId, count) = (item.Type, number.Type);
        return true;
    }

    public static string NameAndCount(string? format, string? name, uint count) => GameTextFormat.FillByKind(format, [name ?? ""], [count]);

    public static string DegreeLine(int number, string? word) => string.Create(CultureInfo.InvariantCulture, $"{number} {word}");
}
