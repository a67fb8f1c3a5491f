using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>An item in one of the chest's lists.</summary>
/// <param name="Data">How many.</param>
/// <param name="OptLevel">Its plus.</param>
/// <param name="Type">Why it came: a text's key or a plain text.</param>
public abstract record ChestItem(uint RefItemId, uint Data, byte OptLevel, string Date, string Type);

/// <summary>An item that waits in the chest.</summary>
/// <param name="Id">Takes it.</param>
public sealed record ChestRow(uint Id, uint RefItemId, uint Data, byte OptLevel, string Date, string Type) : ChestItem(RefItemId, Data, OptLevel, Date, Type);

/// <summary>An item that one of the account's characters has taken.</summary>
public sealed record ChestLog(string Character, uint RefItemId, uint Data, byte OptLevel, string Date, string Type) : ChestItem(RefItemId, Data, OptLevel, Date, Type);

/// <summary>The chest in which the server keeps rewards and purchases until the player fetches them.</summary>
public static class ChestProtocol
{
    public const ushort Take = 0x74C4, PageRequest = 0x74C5;
    public const ushort Items = 0xAA1F, ItemAdded = 0xAA20, ItemRemoved = 0xAA21, Logs = 0xAA83, LogAdded = 0xAA84;

    /// <summary>The lists.</summary>
    public const byte KindItems = 1, KindLogs = 2;

    public const int MaxRows = 4096, MaxText = 128, MaxPage = 1000, CodePage = ZyrText.PlayerTextCodePage;

    /// <summary>Least time between two requests for pages of one list.</summary>
    public const double PageGapSeconds = 0.1;

    /// <summary>What the window has room for.</summary>
    public const int PageButtons = 10, RowsShown = 12;

    public const string IconSetting = "USER_INTERFACE_ENABLE_CHEST_ICON", IconOnlyWithItemsSetting = "USER_INTERFACE_HIDE_CHEST_ICON_WHEN_NO_ITEMS";
    public const string NoneKey = "BRENX_UI_ITEM_STORAGE_BOX_ITEM_TYPE_NONE";

    const int HeaderBytes = 9, Brackets = 2;
    const string Place = "%s";

    public static Packet TakeRequest(uint rowId)
    {
        var packet = new Packet(Take);
        packet.WriteUInt32(rowId);
        return packet;
    }

    /// <param name="page">The first is 0.</param>
    public static Packet Page(byte kind, uint page)
    {
        var packet = new Packet(PageRequest);
        packet.WriteUInt8(kind);
        packet.WriteUInt32(page);
        return packet;
    }

    public static bool ReadText(Packet packet, out string text) => packet.TryReadText(MaxText, out text);

    /// <summary>Null for a row that is cut short.</summary>
    public static ChestRow? ReadRow(Packet? packet)
    {
        if (packet == null || packet.RemainingRead() <= 3 * sizeof(uint))
            return null;
        var (id, item, data, plus) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
        return ReadText(packet, out var date) && ReadText(packet, out var type) ? new(id, item, data, plus, date, type) : null;
    }

    /// <summary>Null for a row that is cut short.</summary>
    public static ChestLog? ReadLogRow(Packet? packet)
    {
        if (packet == null || !ReadText(packet, out var character) || packet.RemainingRead() <= 2 * sizeof(uint))
            return null;
        var (item, data, plus) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
        return ReadText(packet, out var date) && ReadText(packet, out var type) ? new(character, item, data, plus, date, type) : null;
    }

    /// <summary>Reads a page of a list. Items that the game doesn't know are left out; a bad row refuses the page, and the list stays.</summary>
    public static bool ReadPage<T>(Packet? packet, Func<Packet, T?> readRow, Func<uint, bool>? known, List<T> rows, out int page, out int pages) where T : ChestItem
    {
        (page, pages) = (0, 1);
        if (packet == null || packet.RemainingRead() < HeaderBytes)
            return false;
        var (at, count, left) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
        var read = new List<T>(left);
        for (; left > 0; left--)
        {
            if (readRow(packet) is not { } row)
                return false;
            if (Known(known, row.RefItemId))
                read.Add(row);
        }
        rows.Clear();
        rows.AddRange(read);
        (page, pages) = (at < MaxPage ? (int)at : 0, count is >= 1 and < MaxPage ? (int)count : 1);
        return true;
    }

    /// <summary>Whether the game has such an item. Without a test it has all.</summary>
    public static bool Known(Func<uint, bool>? known, uint itemId)
    {
        try
        {
            return itemId != 0 && known?.Invoke(itemId) != false;
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            return false;
        }
    }

    /// <summary>The game's text of a key; null where it has none.</summary>
    public static string? Lookup(Func<string, string?>? texts, string key) => BrenxText.Row(texts, key, "") is { Length: > 0 } text ? text : null;

    /// <summary>How an item came into the chest, as the player reads it.</summary>
    public static string TypeText(string type, Func<string, string?>? texts) =>
        type == "" ? Lookup(texts, NoneKey) ?? "<None>" : type.Any(char.IsWhiteSpace) ? type : Lookup(texts, type) ?? type;

    /// <summary>Tells that an item has come; null where there is nothing to say.</summary>
    public static string? ReceivedLine(string? format, string? itemName)
    {
        if (string.IsNullOrEmpty(format) || string.IsNullOrEmpty(itemName))
            return null;
        var place = format.IndexOf(Place, StringComparison.Ordinal);
        return place < 0 ? format : string.Concat(format.AsSpan(0, place), itemName, format.AsSpan(place + Place.Length));
    }

    public static int PagerButtons(int pages) => Math.Clamp(pages, 1, PageButtons);

    /// <summary>Where the row of page buttons begins, which stand in the middle between two brackets.</summary>
    public static int PagerLeft(int x, int width, int pages, int cell) => x + (width - cell * (PagerButtons(pages) + Brackets)) / 2;
}
