using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

public sealed partial class BuffBoard
{
    /// <summary>Shows a countdown or renews it.</summary>
    /// <param name="kind">One of <see cref="BoardTimers"/>.</param>
    /// <param name="ends">0 keeps it full.</param>
    /// <param name="total">Seconds.</param>
    /// <param name="text">Its tooltip with so many milliseconds left.</param>
    public void SetTimer(byte kind, string? picture, double ends, double total, Func<long, string?> text, uint key = 0) { }
    public void RemoveTimer(byte kind, uint key = 0) { }
    public bool HasTimer(byte kind, uint key = 0) => false;

    /// <summary>Shows the server's level limit as the first icon.</summary>
    public void SetMaxLevelIcon(bool shown, string? tooltip) => MaxLevelShown = shown;

    public void SetItem(BoardItemEntry? entry, string? picture) { }
    public void RemoveItem(byte kind, uint itemId) { }
    public bool HasItem(byte kind, uint itemId) => false;

    /// <summary>Notes that a request to pause an item or let it run is on its way, or was answered.</summary>
    public void SetItemLocked(byte category, uint itemId, bool locked) { }

    /// <summary>Writes an open tooltip of a timed item anew.</summary>
    public void RefreshItemTooltip() { }
}
