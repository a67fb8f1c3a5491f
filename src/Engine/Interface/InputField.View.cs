using System.Numerics;

namespace ZyrMobile.Engine.Interface;

// Which part of a text that is longer than its room the label shows, and the marks on it.
public partial class InputField
{
    const char Mask = '*';

    readonly TextGenerator whole = new(64);

    // The part by characters, and its first row.
    int first, last, firstRow;

    /// <summary>The player looks at other rows than the caret's.</summary>
    bool isScrolled;
    bool stale = true;
    double lastMove;
    (float Width, Vector2 Screen) shownIn;
    FieldCaret? marks;

    /// <summary>The place in the text where the part that the label shows begins.</summary>
    public int ShownStart => first;

    /// <summary>False while the player scrolled a long text away from the caret.</summary>
    internal bool ShowsCaret => !isScrolled || edit.Caret >= first && edit.Caret <= last;

    /// <summary>Shows other rows of a long text, until the caret moves.</summary>
    /// <param name="down">Negative for up.</param>
    public void ScrollRows(int down)
    {
        if (!IsMultiLine)
            return;
        firstRow += down;
        Show(scrolled: true);
    }

    /// <summary>Chooses the part of the text that has room around the caret, and hands it to the label.</summary>
    void Show(bool scrolled = false)
    {
        isScrolled = scrolled;
        if (label is not { Gone: false })
            return;
        stale = false;
        lastMove = Clock.UnscaledTime;
        if (placeholder != null)
            placeholder.IsEnabled = edit.Text.Length == 0 && composition.Length == 0;
        var shown = isPassword ? new string(Mask, edit.Text.Length) : edit.Text;
        if (composition.Length > 0)
            shown = shown.Insert(edit.Caret, isPassword ? new string(Mask, composition.Length) : composition);
        var area = label.Rect.Area;
        shownIn = (area.Width, Canvas.ScreenSize);
        whole.Layout(shown, label.Style with
        {
            Wrap = IsMultiLine, CutsHeight = false, Alignment = Alignment.UpperLeft, SmallestSize = 0, RichText = false,
        }, area);
        if (IsMultiLine)
            ChooseRows(area);
        else
            ChoosePart(area);
        // Half a pair is no character.
        if (first < last && char.IsLowSurrogate(shown[first]))
            first++;
        if (last > first && char.IsHighSurrogate(shown[last - 1]))
            last--;
        label.Text = shown[first..last];
        Marks()?.Follow(label, this);
        if (!IsTyping)
            return;
        var caret = label.Laid.CaretX(label.ToDrawn(MarkedPlaces.Caret));
        TextInput.Follow(this, label.Rect.ToScreen(new(caret, 0)).X);
    }

    void ChoosePart(Area area)
    {
        var (count, caret) = (whole.CharacterCount, Math.Min(edit.Caret + composition.Length, whole.CharacterCount));
        if (!IsTyping)
            first = 0;
        first = Math.Min(first, caret);
        // Deleting at the end of a long text brings its start back.
        while (first > 0 && whole.CaretX(count) - whole.CaretX(first - 1) <= area.Width)
            first--;
        while (first < caret && whole.CaretX(caret) - whole.CaretX(first) > area.Width)
            first++;
        last = count;
        while (last > Math.Max(first, IsTyping ? caret : 0) && whole.CaretX(last) - whole.CaretX(first) > area.Width)
            last--;
    }

    void ChooseRows(Area area)
    {
        var height = whole.Line(0).Height;
        var fitting = Math.Max(1, (int)((area.Height + 0.5f) / Math.Max(height, 1)));
        var row = whole.RowOf(Math.Min(edit.Caret + composition.Length, whole.CharacterCount));
        if (!isScrolled)
            firstRow = Math.Clamp(firstRow, row - fitting + 1, row);
        firstRow = Math.Clamp(firstRow, 0, Math.Max(0, whole.LineCount - fitting));
        var end = firstRow + fitting;
        first = whole.Line(firstRow).Start;
        last = end < whole.LineCount ? whole.EndOf(end - 1) : whole.CharacterCount;
    }

    int PlaceAt(Vector2 screenPoint)
    {
        if (label is not { Gone: false })
            return edit.Text.Length;
        return first + label.FromDrawn(label.Laid.IndexAt(label.Rect.ToLocal(screenPoint)));
    }

    /// <summary>Selection and caret lie behind the letters, so they are an object of their own before the label.</summary>
    FieldCaret? Marks()
    {
        if (marks.Lives() || !IsTyping || label is not { Gone: false } || label.Rect.ParentRect is not { } parent)
            return marks;
        var rect = UiRect.New("Caret", parent);
        marks = rect.Owner.Add<FieldCaret>(static made => made.TakesTouches = false);
        rect.Owner.Add<LayoutElement>().Ignore = true;
        rect.Owner.Index = label.Owner.Index;
        return marks;
    }

    /// <summary>The shown part's places of selection, caret and composition.</summary>
    internal (int Start, int End, int Caret, int ComposedEnd) MarkedPlaces
    {
        get
        {
            var caret = edit.Caret + composition.Length - first;
            return composition.Length > 0 ? (edit.Caret - first, caret, caret, caret)
                : (Math.Max(0, edit.Start - first), Math.Min(edit.End, last) - first, caret, -1);
        }
    }
}
