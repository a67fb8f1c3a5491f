using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What becomes of an item that is dragged into the market.</summary>
public enum ConsignmentDrop { Ok, PageFull, Ignored, CannotTrade, CashItem, RowTaken }

/// <summary>Limits and sums of the market. Prices and fees are whole gold, times are seconds of the server's clock.</summary>
public static partial class ConsignmentRules
{
    public const ulong MaxPrice = 9_999_999_999;

    /// <summary>Seconds for which a button stays off after its use.</summary>
    public const double SearchCooldown = ConsignmentSearch.WaitSeconds, SettleCooldown = 1;
    public const double BlinkStep = 0.5;

    /// <summary>Bytes of a seller's name.</summary>
    public const int MinSellerLength = 4, MaxSellerLength = 26;

    const int DaySeconds = 86_400, HourSeconds = 3600, MinuteSeconds = 60;

    public static int DaysLeft(uint time, long now) => Left(time, now) / DaySeconds;

    /// <summary>On these days before something is deleted, its owner hears of it.</summary>
    public static bool WarnsDeletion(int days) => days is 1 or 2 or 5 or 10;

    public static int MinutesLeft(uint time, long now) => Math.Max(0, Left(time, now) / MinuteSeconds);

    /// <summary>No name at all finds everybody.</summary>
    public static bool SellerTooShort(string? seller) =>
        ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetByteCount(seller ?? "") is > 0 and < MinSellerLength;

    /// <summary>Registers piece by piece, though it is a stack.</summary>
    public static bool IsSingle(RefObject? row) => InventoryProtocol.IsPetTimeItem(row);

    public static uint RegisterCount(ZyrItem? item) => item?.Ref == null ? 0 : IsSingle(item.Ref) ? 1u : Math.Max(item.Stack, (ushort)1);

    /// <summary>Bought with money from outside the game.</summary>
    public static bool IsCashItem(RefObject? row) => row is { Type: { IsItem: true } type } && (type.Value & 1) != 0;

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

    /// <summary>Cleans a typed number: digits only, within the limits.</summary>
    /// <param name="keepEmpty">Nothing stays nothing instead of becoming 0.</param>
    public static string EditNumber(string? text, ulong least, ulong most, bool clampLeast, bool clampMost, bool keepEmpty)
    {
        var digits = string.Concat((text ?? "").Where(char.IsAsciiDigit));
        if (digits.Length == 0)
            return keepEmpty ? "" : "0";
        var value = Number(digits);
        if (clampMost)
            value = Math.Min(value, most);
        if (clampLeast)
            value = Math.Max(value, least);
        return value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The number with which a text begins.</summary>
    public static ulong EditValue(string? text) => Math.Min(Number(text), long.MaxValue);

    // What is too large stays at the largest.
    static ulong Number(string? text)
    {
        var value = 0UL;
        foreach (var c in text ?? "")
        {
            if (!char.IsAsciiDigit(c))
                break;
            value = value >= ulong.MaxValue / 10 ? ulong.MaxValue : value * 10 + (ulong)(c - '0');
        }
        return value;
    }

    // The server's clock is a 32-bit number that may run over.
    static int Left(uint time, long now) => unchecked((int)(time - (uint)now));
}
