namespace ZyrMobile.Data;

/// <summary>Scrolls whose effects are kept up; 0 for an empty place.</summary>
public sealed class MacroScrollSettings
{
    public uint[] Slots { get; } = new uint[MacroAutoScroll.SlotCount];

    public void Clear() => Array.Clear(Slots);

    public string ToJson() => "";

    /// <param name="put">Puts an item into a place; false when it can't stay there.</param>
    /// <returns>How many places are filled.</returns>
    public int Load(string? json, bool switchOn, Func<int, uint, bool>? put) => 0;
}
