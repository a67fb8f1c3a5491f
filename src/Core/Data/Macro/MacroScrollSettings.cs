using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Scrolls whose effects are kept up; 0 for an empty place.</summary>
public sealed class MacroScrollSettings
{
    public uint[] Slots { get; } = new uint[MacroAutoScroll.SlotCount];
    public bool IsEmpty => !Slots.AsSpan().ContainsAnyExcept(0u);

    public void Clear() => Array.Clear(Slots);

    public void CopyFrom(MacroScrollSettings? other)
    {
        if (other == null)
            Clear();
        else
            other.Slots.CopyTo(Slots, 0);
    }

    public string ToJson()
    {
        var json = JsonValue.NewObject();
        for (var i = 0; i < Slots.Length; i++)
            json.Add(Key(i), (int)Math.Min(Slots[i], int.MaxValue));
        return json.ToString();
    }

    /// <param name="put">Puts an item into a place; false when it can't stay there.</param>
    /// <returns>How many places are filled.</returns>
    public int Load(string? json, bool switchOn, Func<int, uint, bool>? put)
    {
        Clear();
        if (!switchOn || JsonValue.Parse(json) is not { IsObject: true } saved)
            return 0;
        var filled = 0;
        for (var i = 0; i < Slots.Length; i++)
            if (saved[Key(i)] is { Type: JsonValue.Kind.Number } number && number.AsInt(0) is > 0 and var id && put?.Invoke(i, (uint)id) != false)
            {
                Slots[i] = (uint)id;
                filled++;
            }
        return filled;
    }

    static string Key(int place) => place.ToString(CultureInfo.InvariantCulture);
}
