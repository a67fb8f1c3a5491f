using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// Lets the player type a text, which a label shows; of a long one, the part around the caret. Typing begins and
/// ends here; the label only gets what is to be drawn.
/// </summary>
public partial class InputField : Control, IDragBegin, IDrag, IDragEnd, ITap
{
    readonly TextEdit edit = new();

    Label? label;
    Graphic? placeholder;
    bool isPassword, wantsTyping, placesCaret;
    string composition = "";
    int rowAtDrag;

    /// <summary>Told after each change by typing or through <see cref="Text"/>.</summary>
    public event Action<string>? Changed;

    /// <summary>Told when the player presses Enter in a single line.</summary>
    public event Action<string>? Submitted;

    /// <summary>Setting it counts as typing; see <see cref="SetSilently"/>.</summary>
    public string Text
    {
        get => edit.Text;
        set
        {
            if (edit.Text == (value ?? ""))
                return;
            SetSilently(value);
            Tell(Changed);
        }
    }

    public void SetSilently(string? text)
    {
        edit.Text = text ?? "";
        composition = "";
        Show();
    }

    /// <summary>The label that shows the text; its rectangle is the room for it.</summary>
    public Label? Label
    {
        get => label;
        set
        {
            label = value;
            Show();
        }
    }

    /// <summary>Shown while the field is empty.</summary>
    public Graphic? Placeholder
    {
        get => placeholder;
        set
        {
            placeholder = value;
            Show();
        }
    }

    /// <summary>Most UTF-16 units that can be typed; 0 for no limit.</summary>
    public int Limit { get => edit.Limit; set => edit.Limit = Math.Max(0, value); }

    /// <summary>Gives the character to take for a typed one, from the text without the selection and the place; 0 refuses it.</summary>
    public Func<string, int, char, char>? Check { get => edit.Check; set => edit.Check = value; }

    /// <summary>Enter begins a new line, and the text wraps.</summary>
    public bool IsMultiLine
    {
        get => edit.IsMultiLine;
        set
        {
            edit.IsMultiLine = value;
            Show();
        }
    }

    /// <summary>Shows an asterisk for each character, and keeps the text from the clipboard.</summary>
    public bool IsPassword
    {
        get => isPassword;
        set
        {
            isPassword = value;
            Show();
        }
    }

    public bool IsReadOnly { get; set; }

    public Vector4 CaretColor { get; set; } = Vector4.One;

    /// <summary>In units.</summary>
    public float CaretWidth { get; set; } = 1;

    /// <summary>How often a second the caret comes and goes; 0 keeps it.</summary>
    public float BlinkRate { get; set; } = FieldCaret.BlinksPerSecond;
    public Vector4 SelectionColor { get; set; } = new(0.25f, 0.45f, 0.8f, 0.75f);

    /// <summary>The place between characters that typing goes to; setting it drops the selection.</summary>
    public int Caret
    {
        get => edit.Caret;
        set
        {
            edit.MoveTo(value);
            Show();
        }
    }

    public (int Start, int End) Selection => (edit.Start, edit.End);

    /// <summary>Whether the field takes typed text now.</summary>
    public bool IsTyping { get; private set; }

    /// <summary>Whether it takes typed text now, or will with the next key.</summary>
    internal bool ExpectsText => IsTyping || wantsTyping;

    /// <summary>Whether an input method is putting a text together.</summary>
    public bool IsComposing => composition.Length > 0;

    /// <summary>Selects the field; typing begins with the next key, or in its next late update.</summary>
    /// <param name="atEnd">Put the caret at the end, instead of selecting all of the text.</param>
    public void StartTyping(bool atEnd = false)
    {
        if (!IsUsable)
            return;
        if (atEnd)
            edit.MoveTo(edit.Text.Length);
        (wantsTyping, placesCaret) = (true, atEnd);
        UiInput.Select(Owner);
    }

    /// <summary>Types on with the same caret and selection.</summary>
    public void ResumeTyping()
    {
        if (!IsUsable || IsTyping)
            return;
        (wantsTyping, placesCaret) = (true, true);
        UiInput.Select(Owner);
    }

    public void StopTyping()
    {
        wantsTyping = false;
        if (!IsTyping)
            return;
        IsTyping = false;
        composition = "";
        TextInput.Stop(this);
        Show();
    }

    /// <summary>Puts in what was typed or pasted.</summary>
    public void Type(string typed)
    {
        if (!IsReadOnly)
            After(edit.Type(typed));
    }

    /// <summary>Shows what an input method is still composing at the caret.</summary>
    public void Compose(string text)
    {
        if (IsReadOnly || composition == text)
            return;
        composition = text;
        Show();
    }

    /// <summary>Does what a key does to the text; false when it means nothing here.</summary>
    public bool Press(EditKey key, bool select = false, bool byWord = false)
    {
        switch (key)
        {
            case EditKey.Left or EditKey.Right:
                edit.Step(key == EditKey.Right, byWord, select);
                break;
            case EditKey.Up or EditKey.Down:
                MoveRow(key == EditKey.Down ? 1 : -1, select);
                break;
            case EditKey.Home or EditKey.End:
                MoveToEdge(key == EditKey.End, byWord, select);
                break;
            case EditKey.Backspace or EditKey.Delete:
                if (!IsReadOnly)
                    After(edit.Erase(key == EditKey.Delete, byWord));
                return true;
            case EditKey.SelectAll:
                edit.SelectAll();
                break;
            case EditKey.Copy or EditKey.Cut:
                if (isPassword || edit.Start == edit.End)
                    return true;
                TextInput.Clipboard = edit.Selected;
                if (key == EditKey.Cut && !IsReadOnly)
                    After(edit.Type(""));
                return true;
            case EditKey.Paste:
                Type(TextInput.Clipboard);
                return true;
            case EditKey.Enter:
                if (edit.IsMultiLine)
                    Type("\n");
                else
                    Submit();
                return true;
            case EditKey.Escape:
                StopTyping();
                return true;
            default:
                return false;
        }
        Show();
        return true;
    }

    /// <summary>Ends typing and tells that the text is done.</summary>
    public void Submit()
    {
        StopTyping();
        Tell(Submitted);
    }

    public override void PointerDown(PointerEvent e)
    {
        base.PointerDown(e);
        // The input method would hand over what it is putting together wherever the caret has gone.
        if (!IsUsable || IsComposing || UiInput.LeavesTyping(e))
            return;
        if (!IsTyping)
            (wantsTyping, placesCaret) = (true, true);
        if (e.TapCount == 2)
            edit.SelectWord(PlaceAt(e.PressPosition));
        else if (e.TapCount > 2)
            edit.SelectAll();
        else
            edit.MoveTo(PlaceAt(e.PressPosition), Input.Held(Key.Shift));
        Show();
    }

    // The press did everything; the tap is taken so that it doesn't reach what lies around the field.
    public void Tap(PointerEvent e) { }

    public void DragBegin(PointerEvent e)
    {
        // Whoever drags means this text, also where the press alone meant nothing.
        if (!e.CanTap)
        {
            e.CanTap = true;
            PointerDown(e);
        }
        rowAtDrag = firstRow;
    }

    public void Drag(PointerEvent e)
    {
        if (!IsUsable || IsComposing || label is not { Gone: false })
            return;
        // A finger has no wheel: it moves a text that is longer than its room.
        if (e.Id >= 0 && IsMultiLine && (first > 0 || last < whole.CharacterCount))
        {
            var up = label.Rect.ToLocal(e.Position).Y - label.Rect.ToLocal(e.PressPosition).Y;
            ScrollRows(rowAtDrag + (int)MathF.Round(up / whole.Line(0).Height) - firstRow);
            return;
        }
        // Beyond the sides the text moves on below the pointer.
        var across = label.Rect.ToLocal(e.Position).X;
        var beyond = IsMultiLine ? 0 : across < label.Rect.Area.Left ? -1 : across > label.Rect.Area.Right ? 1 : 0;
        edit.MoveTo(PlaceAt(e.Position) + beyond, select: true);
        Show();
    }

    public void DragEnd(PointerEvent e) { }

    public override void Deselected()
    {
        // Nobody confirms his last syllable before he clicks "Send": what an input method has put together so far is typed.
        var composed = composition;
        composition = "";
        if (composed.Length > 0)
        {
            Type(composed);
            TextInput.Kept = composed;
        }
        StopTyping();
        base.Deselected();
    }

    protected internal override void LateUpdate()
    {
        BeginWhenAsked();
        if (stale || label != null && shownIn != (label.Rect.Size.X, Canvas.ScreenSize))
            Show();
        if (IsTyping)
            Marks()?.Blink(BlinkRate, Clock.UnscaledTime - lastMove);
    }

    protected override void Enabled()
    {
        base.Enabled();
        stale = true;
    }

    protected override void Disabled()
    {
        StopTyping();
        base.Disabled();
    }

    protected override void Destroyed() => (Changed, Submitted) = (null, null);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (InputField)source;
        (label, placeholder, isPassword) = (map.Of(from.label), map.Of(from.placeholder), from.isPassword);
        (Limit, IsMultiLine, IsReadOnly, edit.Text) = (from.Limit, from.IsMultiLine, from.IsReadOnly, from.Text);
        (CaretColor, CaretWidth, BlinkRate, SelectionColor) = (from.CaretColor, from.CaretWidth, from.BlinkRate, from.SelectionColor);
    }

    internal void BeginWhenAsked()
    {
        if (!wantsTyping || !IsUsable || UiInput.Selected != Owner)
            return;
        if (!placesCaret)
            edit.SelectAll();
        (wantsTyping, placesCaret, IsTyping) = (false, false, true);
        TextInput.Start(this);
        Show();
    }

    void After(bool changed)
    {
        Show();
        if (changed)
            Tell(Changed);
    }

    void Tell(Action<string>? handlers)
    {
        try
        {
            handlers?.Invoke(edit.Text);
        }
        catch (Exception failure)
        {
            Log.Error($"The input field \"{Owner.Name}\" failed", failure);
        }
    }

    void MoveRow(int rows, bool select)
    {
        var row = whole.RowOf(edit.Caret) + rows;
        if (row < 0 || row >= whole.LineCount)
        {
            edit.MoveTo(rows < 0 ? 0 : edit.Text.Length, select);
            return;
        }
        var line = whole.Line(row);
        edit.MoveTo(whole.IndexAt(new(whole.CaretX(edit.Caret), line.Top - line.Height / 2)), select);
    }

    void MoveToEdge(bool toEnd, bool ofText, bool select)
    {
        var row = whole.RowOf(edit.Caret);
        edit.MoveTo(ofText || !IsMultiLine ? toEnd ? edit.Text.Length : 0 : toEnd ? whole.EndOf(row) : whole.Line(row).Start, select);
    }
}
