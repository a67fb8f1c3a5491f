namespace ZyrMobile.Engine;

/// <summary>Keys by what is printed on them.</summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Escape, Enter, KeypadEnter, Tab, Space, Backspace, Delete, Insert,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Shift, Control, Alt, CapsLock,
    Semicolon, Equals, Comma, Minus, Period, Slash, Grave, LeftBracket, Backslash, RightBracket, Quote, PrintScreen,
}

[Flags]
public enum KeyModifiers
{
    None = 0, Shift = 1,
    /// <summary>The key of shortcuts: Control, or Command on a Mac.</summary>
    Shortcut = 2,
    Alt = 4,
}

/// <summary>One press, or a repeat of a held key, in the order in which it came.</summary>
public readonly record struct KeyPress(Key Key, KeyModifiers Modifiers, bool IsRepeat);
