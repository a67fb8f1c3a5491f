using SDL;

namespace ZyrMobile.Engine.Platform;

static class Keys
{
    static readonly Dictionary<SDL_Keycode, Key> Known = new()
    {
        [SDL_Keycode.SDLK_ESCAPE] = Key.Escape, [SDL_Keycode.SDLK_RETURN] = Key.Enter, [SDL_Keycode.SDLK_KP_ENTER] = Key.KeypadEnter,
        [SDL_Keycode.SDLK_TAB] = Key.Tab, [SDL_Keycode.SDLK_SPACE] = Key.Space, [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace,
        [SDL_Keycode.SDLK_DELETE] = Key.Delete, [SDL_Keycode.SDLK_INSERT] = Key.Insert,
        [SDL_Keycode.SDLK_LEFT] = Key.Left, [SDL_Keycode.SDLK_RIGHT] = Key.Right, [SDL_Keycode.SDLK_UP] = Key.Up, [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_HOME] = Key.Home, [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_PAGEUP] = Key.PageUp, [SDL_Keycode.SDLK_PAGEDOWN] = Key.PageDown,
        [SDL_Keycode.SDLK_LSHIFT] = Key.Shift, [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_LCTRL] = Key.Control, [SDL_Keycode.SDLK_RCTRL] = Key.Control,
        [SDL_Keycode.SDLK_LALT] = Key.Alt, [SDL_Keycode.SDLK_RALT] = Key.Alt,
        [SDL_Keycode.SDLK_CAPSLOCK] = Key.CapsLock,
        [SDL_Keycode.SDLK_SEMICOLON] = Key.Semicolon, [SDL_Keycode.SDLK_EQUALS] = Key.Equals, [SDL_Keycode.SDLK_COMMA] = Key.Comma,
        [SDL_Keycode.SDLK_MINUS] = Key.Minus, [SDL_Keycode.SDLK_PERIOD] = Key.Period, [SDL_Keycode.SDLK_SLASH] = Key.Slash,
        [SDL_Keycode.SDLK_GRAVE] = Key.Grave, [SDL_Keycode.SDLK_LEFTBRACKET] = Key.LeftBracket,
        [SDL_Keycode.SDLK_BACKSLASH] = Key.Backslash, [SDL_Keycode.SDLK_RIGHTBRACKET] = Key.RightBracket,
        [SDL_Keycode.SDLK_APOSTROPHE] = Key.Quote, [SDL_Keycode.SDLK_PRINTSCREEN] = Key.PrintScreen,
    };

    static readonly Dictionary<Key, SDL_Keycode> Codes = [];

    /// <summary>What the numeric pad's keys do without NumLock: those of 1 to 9, 0 and the point.</summary>
    static readonly Key[] Pad =
        [Key.End, Key.Down, Key.PageDown, Key.Left, Key.None, Key.Right, Key.Home, Key.Up, Key.PageUp, Key.Insert, Key.Delete];

    static Keys()
    {
        for (var i = 0; i < 26; i++)
            Known[SDL_Keycode.SDLK_A + (uint)i] = Key.A + i;
        for (var i = 0; i < 10; i++)
            Known[SDL_Keycode.SDLK_0 + (uint)i] = Key.D0 + i;
        for (var i = 0; i < 12; i++)
            Known[SDL_Keycode.SDLK_F1 + (uint)i] = Key.F1 + i;
        foreach (var (code, key) in Known)
            Codes.TryAdd(key, code);
    }

    /// <summary>
    /// The key with that sign. Some keyboards write signs that no key is named after, as Turkish ı or Vietnamese ă: there it
    /// is the letter or digit that others have in that place.
    /// </summary>
    public static Key Of(in SDL_KeyboardEvent press) => Known.TryGetValue(press.key, out var key) ? key : press.scancode switch
    {
        >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_Z => Key.A + (press.scancode - SDL_Scancode.SDL_SCANCODE_A),
        >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9 => Key.D1 + (press.scancode - SDL_Scancode.SDL_SCANCODE_1),
        SDL_Scancode.SDL_SCANCODE_0 => Key.D0,
        >= SDL_Scancode.SDL_SCANCODE_KP_1 and <= SDL_Scancode.SDL_SCANCODE_KP_PERIOD => OfPad(press),
        _ => Key.None,
    };

    /// <summary>Many laptops have Home, End and their like only there. Macs know no NumLock: there the pad always writes digits.</summary>
    static Key OfPad(in SDL_KeyboardEvent press)
    {
        var key = Pad[press.scancode - SDL_Scancode.SDL_SCANCODE_KP_1];
        // Some Linux keyboards write digits with Shift, too: Home would select the text that they then replace.
        var writing = OperatingSystem.IsWindows() ? SDL_Keymod.SDL_KMOD_NUM : SDL_Keymod.SDL_KMOD_NUM | SDL_Keymod.SDL_KMOD_SHIFT;
        // Those may have changed since the key went down, which must not stay held.
        return !OperatingSystem.IsMacOS() && ((press.mod & writing) == 0 || !press.down && Input.Held(key)) ? key : Key.None;
    }

    public static SDL_Keycode CodeOf(Key key) => Codes.GetValueOrDefault(key);

    public static KeyModifiers Of(SDL_Keymod mod) =>
        ((mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : 0) |
        ((mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0 ? KeyModifiers.Shortcut : 0) |
        ((mod & SDL_Keymod.SDL_KMOD_ALT) != 0 ? KeyModifiers.Alt : 0);

    public static SDL_Keymod CodeOf(KeyModifiers modifiers) =>
        ((modifiers & KeyModifiers.Shift) != 0 ? SDL_Keymod.SDL_KMOD_LSHIFT : 0) |
        ((modifiers & KeyModifiers.Shortcut) != 0 ? SDL_Keymod.SDL_KMOD_LCTRL : 0) |
        ((modifiers & KeyModifiers.Alt) != 0 ? SDL_Keymod.SDL_KMOD_LALT : 0);
}
