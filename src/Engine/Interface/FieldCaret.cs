namespace ZyrMobile.Engine.Interface;

/// <summary>Draws an input field's caret, selection and the line under a text that is being composed.</summary>
sealed class FieldCaret : Graphic
{
    /// <summary>How often a second the caret comes and goes, where a field has no rate of its own.</summary>
    public const float BlinksPerSecond = 0.85f;

    InputField? field;
    bool isCaretShown;

    public void Follow(Label label, InputField field)
    {
        this.field = field;
        var (from, to) = (label.Rect, Rect);
        (to.AnchorMin, to.AnchorMax, to.Pivot) = (from.AnchorMin, from.AnchorMax, from.Pivot);
        (to.SizeDelta, to.AnchoredPosition) = (from.SizeDelta, from.AnchoredPosition);
        isCaretShown = true;
        MarkMesh();
    }

    public void Blink(float rate, double seconds)
    {
        var shown = rate <= 0 || seconds * rate % 1 < 0.5;
        if (shown == isCaretShown)
            return;
        isCaretShown = shown;
        MarkMesh();
    }

    protected override void Build(UiMesh mesh)
    {
        if (field is not { IsTyping: true, Label: { } label })
            return;
        var laid = label.Laid;
        var (start, end, caret, composedEnd) = field.MarkedPlaces;
        var isComposing = composedEnd >= 0;
        caret = label.ToDrawn(caret);
        // In mixed scripts, neighbours of the text may stand apart.
        for (var i = start; i < end;)
        {
            int from = label.DrawnAt(i++), to = from + 1;
            for (; i < end && label.DrawnAt(i) is var next && next >= from - 1 && next <= to; i++)
                (from, to) = (Math.Min(from, next), Math.Max(to, next + 1));
            Mark(from, to);
        }
        if (!isCaretShown || !field.ShowsCaret || field.CaretColor.W <= 0 || start < end && !isComposing)
            return;
        var row = laid.Line(laid.RowOf(caret));
        mesh.Add(Canvas.Snap(Rect, new(laid.CaretX(caret), row.Top - row.Height, field.CaretWidth, row.Height)), Area.One,
            Colors.Pack(field.CaretColor));

        void Mark(int from, int to)
        {
            for (var i = laid.RowOf(from); i < laid.LineCount && laid.Line(i).Start < to; i++)
            {
                var line = laid.Line(i);
                var (left, right) = (laid.CaretX(Math.Max(from, line.Start)), laid.CaretX(Math.Min(to, laid.EndOf(i))));
                var height = isComposing ? 1 : line.Height;
                mesh.Add(Canvas.Snap(Rect, new(left, line.Top - line.Height, right - left, height)), Area.One,
                    Colors.Pack(isComposing ? field.CaretColor : field.SelectionColor));
            }
        }
    }
}
