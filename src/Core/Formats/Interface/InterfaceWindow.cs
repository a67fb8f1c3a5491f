namespace ZyrMobile.Formats;

/// <summary>One window of the game's window list.</summary>
public sealed class InterfaceWindow
{
    const int HiddenStyle = 0x40;

    public string Name { get; init; } = "";
    public string Class { get; init; } = "";

    /// <summary>x, y, width and height in desktop pixels.</summary>
    public int[] Rect { get; init; } = [0, 0, 0, 0];

    public int Id { get; init; }
    public int Style { get; init; }

    /// <summary>The part of the window list in which the window stands.</summary>
    public string Section { get; init; } = "";

    /// <summary>The file with the layout of the window's class, if there is a readable one.</summary>
    public string? LayoutFile { get; init; }

    public bool StartsHidden => (Style & HiddenStyle) != 0;

    public override string ToString() =>
        $"{Name}:{Class} {string.Join(',', Rect)}{(LayoutFile == null ? "" : $" → {LayoutFile}")}";
}
