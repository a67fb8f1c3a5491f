using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

public sealed unsafe partial class Window
{
    bool isSecret;

    /// <summary>Typed text goes to a field, through the input method of the player's language.</summary>
    public bool IsTyping => SDL_TextInputActive(handle);

    /// <summary>
    /// Starts typing into the rectangle of a field, or follows the field when it moved. The input method shows
    /// its list beside it, and a phone its keyboard.
    /// </summary>
    /// <param name="caret">Pixels from the rectangle's left side.</param>
    /// <param name="secret">A password is typed.</param>
    public void StartTyping(Vector2 lowerLeft, Vector2 upperRight, float caret = 0, bool secret = false)
    {
        var area = new SDL_Rect
        {
            x = (int)(lowerLeft.X / PixelDensity),
            y = (int)((Height - upperRight.Y) / PixelDensity),
            w = (int)((upperRight.X - lowerLeft.X) / PixelDensity),
            h = (int)((upperRight.Y - lowerLeft.Y) / PixelDensity),
        };
        SDL_SetTextInputArea(handle, &area, (int)(caret / PixelDensity));
        if (IsTyping && isSecret == secret)
            return;
        StopTyping();
        SDL_StartTextInput(handle);
        isSecret = secret;
        LeaveInputMethod();
    }

    public void StopTyping()
    {
        if (IsTyping)
            SDL_StopTextInput(handle);
    }

    /// <summary>
    /// An input method would show a password while it is typed, learn it, and write it in other letters. SDL gives it to the
    /// window with each start of typing, and with the focus.
    /// </summary>
    void LeaveInputMethod()
    {
        if (isSecret && IsTyping && OperatingSystem.IsWindows())
            _ = ImmAssociateContext(SDL_GetPointerProperty(SDL_GetWindowProperties(handle), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0), 0);
    }

    [LibraryImport("imm32.dll")]
    private static partial nint ImmAssociateContext(nint window, nint context);

    /// <summary>
    /// Pixels that the system's on-screen keyboard covers, from the bottom; 0 while it is hidden. Systems don't tell
    /// its size: half the window is what the usual ones take.
    /// </summary>
    public float KeyboardHeight => SDL_ScreenKeyboardShown(handle) ? Height / 2f : 0;

    /// <summary>Text that the player copied, here or elsewhere.</summary>
    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    /// <summary>
    /// The character that a key gives while nothing is typed in: games listen for some of them, quick hands type before the
    /// field is there, and an input method must not swallow the keys that move a character.
    /// </summary>
    internal static char? TextOf(in SDL_KeyboardEvent key)
    {
        const uint firstPrintable = ' ', lastOfPlane = 0xFFFF, delete = 0x7F;
        if ((key.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_GUI)) != 0)
            return null;
        var code = (uint)SDL_GetKeyFromScancode(key.scancode, key.mod, false);
        return code is >= firstPrintable and <= lastOfPlane and not delete ? (char)code : null;
    }
}
