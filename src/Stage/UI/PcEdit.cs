using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// A field to type in, by the game's rules: one line, or a long text with line breaks. Texts go in and out as the game writes them: Vietnamese letters
/// as single codes, while the field itself holds Unicode.
/// </summary>
public sealed class PcEdit : Component
{
    public const int DefaultLimit = 256, ChatLimit = ChatProtocol.MaxTextChars;

    const int MostCaretWidth = 5;

    static readonly Vector4 selectionColor = new(59 / 255f, 69 / 255f, 122 / 255f, 1);

    int limit = DefaultLimit;
    bool numeric, password, lines;
    int unsendableTold = -1;
    Graphic background = null!;
    Vector4 backgroundColor;
    Action<PcEdit>? tapInstead;
    UiRect? tapCatcher;

    /// <summary>Told the text after each change by the player; a handler may set another one.</summary>
    public event Action<string>? Changed;

    /// <summary>Told the text when the player presses Enter.</summary>
    public event Action<string>? Submitted;

    public InputField Field { get; private set; } = null!;
    public PcText Label { get; private set; } = null!;

    public string Text
    {
        get => Out(Field.Text);
        set => Field.SetSilently(Cleaned(ZyrUi.Vietnamese ? Tcvn3.ToUnicode(value) : value));
    }

    /// <summary>Most characters, 1 to 512; 4096 with <see cref="Lines"/>.</summary>
    public int Limit
    {
        get => limit;
        set
        {
            limit = Math.Clamp(value, 1, lines ? UiText.MaxMessageLength : UiText.MaxInputLength);
            Field.Limit = limit;
            Clean();
        }
    }

    /// <summary>Takes digits only.</summary>
    public bool Numeric
    {
        get => numeric;
        set
        {
            numeric = value;
            Clean();
        }
    }

    /// <summary>For long texts: Enter begins a new line, and the text starts at the top and wraps.</summary>
    public bool Lines
    {
        get => lines;
        set
        {
            Field.IsMultiLine = Label.Wrap = lines = value;
            Label.Alignment = value ? Alignment.UpperLeft : Alignment.MiddleLeft;
            if (value && Owner.Get<PcEditWheel>() == null)
                Owner.Add<PcEditWheel>(wheel => wheel.Edit = this);
        }
    }

    /// <summary>
    /// For texts that travel in the code page: letters that it lacks aren't taken. Told once for all that came together,
    /// so that nobody finds question marks later.
    /// </summary>
    public Action? Unsendable { get; set; }

    public bool Password { get => password; set => Field.IsPassword = password = value; }
    public bool Interactable { get => Field.Interactable; set => Field.Interactable = value; }

    /// <summary>Done when the box is tapped, in place of typing in it.</summary>
    public Action<PcEdit>? TapInstead
    {
        get => tapInstead;
        set
        {
            tapInstead = value;
            if (value != null)
            {
                tapCatcher ??= MakeTapCatcher();
                Blur();
            }
            if (tapCatcher != null)
                tapCatcher.Owner.ActiveSelf = value != null;
        }
    }

    /// <param name="margins">The text's distances from the left, top, right and bottom edge in desktop pixels.</param>
    /// <param name="uv">The part of the picture to show.</param>
    /// <returns>The rectangle's edit box, made when it has none.</returns>
    public static PcEdit? Create(UiRect? rect, string? picture, int[]? margins, int fontIndex, Alignment align, Vector4 color, float scale, Area? uv = null)
    {
        if (rect == null)
            return null;
        if (rect.Owner.Get<PcEdit>() is { } known)
            return known;
        PcScrollBar.AddStretched(rect, picture, uv);
        var background = ZyrUi.Touchable(rect);

        var room = ZyrUi.Rect(rect, "Text");
        room.Fill(margins is [var left, var top, var right, var bottom, ..] ? new(left * scale, bottom * scale, right * scale, top * scale) : default);
        // What is typed is Unicode in every language.
        var label = room.Owner.Add<PcText>(label =>
        {
            (label.Font, label.Size, label.Alignment) = (ZyrUi.PlainFont, ZyrUi.FontSize(UiText.FontPixels(fontIndex), scale), align);
            (label.Color, label.Wrap, label.TakesTouches, label.KeepTrailingSpaces) = (color, false, false, true);
        });
        var field = rect.Owner.Get<InputField>() ?? rect.Owner.Add<InputField>();
        (field.Transition, field.Target, field.Label) = (Transition.None, background, label);
        (field.CaretColor, field.SelectionColor) = (Vector4.One, selectionColor);
        field.CaretWidth = Math.Clamp(MathF.Round(2 * scale), 1, MostCaretWidth);
        return rect.Owner.Add<PcEdit>(edit =>
        {
            (edit.background, edit.backgroundColor) = (background, background.Color);
            (edit.Field, edit.Label) = (field, label);
            (field.Limit, field.Check) = (edit.limit, edit.Validate);
            field.Changed += edit.OnChanged;
            field.Submitted += edit.OnSubmitted;
        });
    }

    /// <summary>Starts typing, with all of the text selected.</summary>
    public void Focus()
    {
        if (tapInstead == null)
            Field.StartTyping();
    }

    /// <summary>Starts typing behind the text.</summary>
    public void FocusAtEnd()
    {
        if (tapInstead != null)
            return;
        if (Field.IsTyping)
            Field.Caret = Field.Text.Length;
        else
            Field.StartTyping(atEnd: true);
    }

    /// <summary>
    /// What the player types after an Enter goes here: what no field takes would be commands to the game, and then be said
    /// aloud. A phone's keyboard has closed with the Enter.
    /// </summary>
    public void TypeOn()
    {
        if (!EngineHost.Options.Phone)
            FocusAtEnd();
    }

    public void Blur() => Field.StopTyping();

    /// <summary>Sets the text as if the player had typed it.</summary>
    public void TypeText(string? text) => Field.Text = Cleaned(text);

    /// <summary>Makes it a plain text, which nobody takes for a field to type in.</summary>
    public void ShowsOnly()
    {
        (Numeric, Limit, Interactable) = (false, DefaultLimit, false);
        ShowPicture(false);
        // The parts of its frame.
        foreach (var part in Owner.Children)
            if (part != Label.Owner && part.Get<Picture>() != null)
                part.ActiveSelf = false;
    }

    public void ShowPicture(bool show) => background.Color = show ? backgroundColor : backgroundColor with { W = 0 };

    protected override void Destroyed()
    {
        (Changed, Submitted, tapInstead, Unsendable) = (null, null, null, null);
        Field.Changed -= OnChanged;
        Field.Submitted -= OnSubmitted;
        Field.Check = null;
    }

    string Out(string text)
    {
        var clean = Cleaned(text);
        return ZyrUi.Vietnamese ? Tcvn3.FromUnicode(clean) : clean;
    }

    string Cleaned(string? text) => UiText.CleanInput(text, limit, numeric, lines);

    char Validate(string text, int at, char added)
    {
        if (!UiText.Accepts(added, numeric) && !(lines && added == '\n'))
            return '\0';
        if (Unsendable == null || ZyrText.FitsCodePage(ZyrUi.Vietnamese ? Tcvn3.FromUnicode(added.ToString()) : added.ToString()))
            return added;
        if (unsendableTold != Clock.Frame)
            Handlers.Run(Unsendable, "to tell of letters that cannot be sent");
        unsendableTold = Clock.Frame;
        return '\0';
    }

    void Clean()
    {
        var clean = Cleaned(Field.Text);
        if (clean != Field.Text)
            Field.SetSilently(clean);
    }

    void OnChanged(string text)
    {
        if (Changed != null)
            Handlers.Run(Changed, Out(text), "when a text changed");
    }

    void OnSubmitted(string text)
    {
        ZyrNumPad.EditSubmitted();
        if (Submitted != null)
            Handlers.Run(Submitted, Out(text), "to take a submitted text");
    }

    UiRect MakeTapCatcher()
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect((UiRect)Transform, "Tap"));
        rect.Owner.Add<Picture>(static clear => clear.Color = default);
        rect.Owner.Add<PcEditTap>(tap => tap.Edit = this);
        return rect;
    }

    /// <summary>Scrolls a long text.</summary>
    sealed class PcEditWheel : Component, IWheel
    {
        const int Rows = 3;

        public PcEdit Edit { get; set; } = null!;

        public void Wheel(PointerEvent e) => Edit.Field.ScrollRows(-Math.Sign(e.Wheel.Y) * Rows);
    }

    /// <summary>Keeps presses from the field below it.</summary>
    sealed class PcEditTap : Component, IPointerDown, ITap
    {
        public PcEdit Edit = null!;

        public void PointerDown(PointerEvent e) { }

        public void Tap(PointerEvent e)
        {
            if (Edit.Interactable)
                Handlers.Run(Edit.tapInstead, Edit, "to answer a tapped field");
        }
    }
}
