using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>
/// Reads the server's table of things that some items can't do: a row has an item's number and a word, with a tab between
/// them. Rows that begin with "//" are comments.
/// </summary>
public static class ItemConfigRows
{
    public const string NoAdvancedName = "no_advanced";
    public const int MaxFileBytes = 4 << 20, MaxRows = 100_000;

    /// <summary>The items that take no advanced elixir.</summary>
    public static HashSet<uint> NoAdvanced(ReadOnlySpan<byte> file)
    {
        var items = new HashSet<uint>();
        if (file.Length >= MaxFileBytes)
            return items;
        var rows = 0;
        foreach (var range in file.Split((byte)'\n'))
        {
            if (++rows > MaxRows)
                break;
            var row = file[range];
            var tab = row.IndexOf((byte)'\t');
            if (tab < 0 || row.StartsWith("//"u8))
                continue;
            var name = row[(tab + 1)..];
            var end = name.IndexOf((byte)'\t');
            if (Is(end < 0 ? name : name[..end], NoAdvancedName) && ItemPointsChat.Atoi(ZyrText.Latin1.GetString(row[..tab])) is > 0 and var id)
                items.Add((uint)id);
        }
        return items;
    }

    static bool Is(ReadOnlySpan<byte> cell, string name) => System.Text.Ascii.EqualsIgnoreCase(cell.Trim(" \t\r\n"u8), name);
}
