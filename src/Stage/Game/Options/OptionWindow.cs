using ZyrMobile.Engine;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The window in which the player changes the options.</summary>
public sealed class OptionWindow
{
    /// <summary>Keys and the codes under which options keep them.</summary>
    public static IReadOnlyList<(Key Key, uint Virtual)> KeyCodes { get; } =
    [
        .. Run(Key.A, Key.Z, 65), .. Run(Key.D0, Key.D9, 48), .. Run(Key.F1, Key.F12, 112),
        (Key.Enter, 13), (Key.Tab, 9), (Key.Space, 32), (Key.Backspace, 8), (Key.Delete, 46), (Key.Insert, 45),
        (Key.Left, 37), (Key.Right, 39), (Key.Up, 38), (Key.Down, 40), (Key.Home, 36), (Key.End, 35), (Key.PageUp, 33), (Key.PageDown, 34),
        (Key.Shift, 16), (Key.Control, 17), (Key.Alt, 18), (Key.CapsLock, 20),
        (Key.Semicolon, 186), (Key.Equals, 187), (Key.Comma, 188), (Key.Minus, 189), (Key.Period, 190), (Key.Slash, 191), (Key.Grave, 192),
        (Key.LeftBracket, 219), (Key.Backslash, 220), (Key.RightBracket, 221), (Key.Quote, 222),
    ];

    /// <summary>Waits for a key to bind: the game's own keys rest, and Escape ends only this.</summary>
    public bool TakingKey { get; private set; }

    public bool IsOpen { get; private set; }
    public void Open() => IsOpen = true;
    public void Cancel() => (IsOpen, TakingKey) = (false, false);

    static IEnumerable<(Key, uint)> Run(Key first, Key last, uint code)
    {
        for (var key = first; key <= last; key++)
            yield return (key, code++);
    }
}
