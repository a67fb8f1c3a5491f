using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Interface;

/// <summary>Connects the field that is being typed in with keyboard, input method and clipboard.</summary>
static class TextInput
{
    static string ownClipboard = "";

    public static InputField? Field { get; private set; }

    /// <summary>The system's; without a window, one of the program's own.</summary>
    public static string Clipboard
    {
        get => Window?.Clipboard ?? ownClipboard;
        set
        {
            ownClipboard = value;
            if (Window is { } window)
                window.Clipboard = value;
        }
    }

    /// <summary>What a field has kept when it was left. Some input methods hand it over once more, to the next field.</summary>
    public static string Kept { get; set; } = "";

    static Window? Window => EngineHost.Current?.Window;

    public static void Start(InputField field)
    {
        Field = field;
        Follow(field, ((UiRect)field.Transform).ScreenArea.Left);
    }

    /// <summary>Tells the input method where to show its list.</summary>
    /// <param name="caret">Screen pixels from the left.</param>
    public static void Follow(InputField field, float caret)
    {
        // What is only read needs no keyboard on the screen.
        if (Field == field && !field.IsReadOnly && field.Transform is UiRect { ScreenArea: var area })
            Window?.StartTyping(area.Min, area.Max, caret - area.Left, field.IsPassword);
    }

    public static void Stop(InputField field)
    {
        if (Field != field)
            return;
        Field = null;
        Window?.StopTyping();
    }

    /// <returns>Whether a field took it. Enter and Escape mean something to the field's window, too.</returns>
    public static bool Take(in InputEvent happened)
    {
        var kept = Kept;
        if (happened.Kind != InputKind.Composing || happened.Text.Length > 0)
            Kept = "";
        if (happened.Kind == InputKind.Text && kept != "" && happened.Text == kept)
            return true;
        // Quick hands choose a field and type within one frame.
        if (Field == null)
            UiInput.Selected?.Get<InputField>()?.BeginWhenAsked();
        if (Field == null)
            return false;
        if (happened.Kind == InputKind.Text)
            Field.Type(happened.Text);
        else if (happened.Kind == InputKind.Composing)
            Field.Compose(happened.Text);
        else if (happened.Key.Key == Key.Tab)
            FieldOrder.Next(Field, back: happened.Key.Modifiers.HasFlag(KeyModifiers.Shift))?.StartTyping();
        else if (!Field.IsComposing && KeyOf(happened.Key) is { } key)
            Field.Press(key, happened.Key.Modifiers.HasFlag(KeyModifiers.Shift), happened.Key.Modifiers.HasFlag(KeyModifiers.Shortcut));
        return happened.Kind != InputKind.Key || happened.Key.Key is not (Key.Enter or Key.KeypadEnter or Key.Escape);
    }

    static EditKey? KeyOf(KeyPress press) => press.Key switch
    {
        Key.Left => EditKey.Left,
        Key.Right => EditKey.Right,
        Key.Up => EditKey.Up,
        Key.Down => EditKey.Down,
        Key.Home => EditKey.Home,
        Key.End => EditKey.End,
        Key.Backspace => EditKey.Backspace,
        Key.Delete => EditKey.Delete,
        // A held key sends one message, not a row of them.
        Key.Enter or Key.KeypadEnter when !press.IsRepeat => EditKey.Enter,
        Key.Escape => EditKey.Escape,
        Key.A when IsShortcut(press) => EditKey.SelectAll,
        Key.C when IsShortcut(press) => EditKey.Copy,
        Key.X when IsShortcut(press) => EditKey.Cut,
        Key.V when IsShortcut(press) => EditKey.Paste,
        _ => null,
    };

    // Control and Alt together type characters on many keyboards.
    static bool IsShortcut(KeyPress press) =>
        press.Modifiers.HasFlag(KeyModifiers.Shortcut) && !press.Modifiers.HasFlag(KeyModifiers.Alt);
}
