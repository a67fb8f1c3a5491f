using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The items in four quick places, by their reference ids; 0 for none.</summary>
public sealed class QuickItems
{
    public const int Count = 4;

    const int LongestText = 64;

    readonly uint[] items = new uint[Count];

    public uint this[int slot]
    {
        get => slot is >= 0 and < Count ? items[slot] : 0;
        set
        {
            if (slot is >= 0 and < Count)
                items[slot] = value;
        }
    }

    public bool IsEmpty => !items.AsSpan().ContainsAnyExcept(0u);

    public string Format() => string.Join(',', items.Select(static item => item.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Reads what <see cref="Format"/> wrote; what can't be read stays empty.</summary>
    public static QuickItems Parse(string? text)
    {
        var read = new QuickItems();
        if (string.IsNullOrEmpty(text) || text.Length > LongestText)
            return read;
        var parts = text.Split(',');
        for (var i = 0; i < Math.Min(parts.Length, Count); i++)
            _ = uint.TryParse(parts[i].Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out read.items[i]);
        return read;
    }
}
