using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

// How lines are wrapped into rows.
public sealed partial class PcTextList
{
    const int LargestFont = 4096;

    readonly List<Row> rows = [];
    readonly List<TextSpan> spans = [];
    readonly Func<char, float> advance, advanceBold;

    // Lines count on from the first one that ever was, so that dropping some changes no row.
    int dropped, wrapped;
    float wrappedWidth = -1, seenWidth = -1;
    bool rewrap = true;

    // Characters are measured as they are drawn: at a size in screen pixels.
    int drawPixels = 12;
    float unitPixels = 1;
    Vector2 screen;

    public PcTextList()
    {
        advance = c => Advance(c, bold: false);
        advanceBold = c => Advance(c, bold: true);
    }

    public int RowCount
    {
        get
        {
            EnsureWrapped();
            return rows.Count;
        }
    }

    float ContinuedIndent => indentAfterBreak ? scale * indent : 0;

    /// <summary>The widest row in desktop pixels, and how many rows there are.</summary>
    public void Measure(out int widestRow, out int rows)
    {
        EnsureWrapped();
        var widest = 0f;
        foreach (var row in this.rows)
        {
            var width = row.Continued ? ContinuedIndent : 0;
            var bold = lines[row.Line - dropped].Bold;
            foreach (var c in row.Text)
                width += Advance(c, bold);
            widest = Math.Max(widest, width);
        }
        (widestRow, rows) = ((int)MathF.Ceiling(widest / scale), this.rows.Count);
    }

    /// <summary>Wraps all lines at a width in desktop pixels, which holds until the list's own size changes.</summary>
    public void WrapAt(float widthPx)
    {
        rewrap = false;
        WrapFrom(0, Math.Max(widthPx * scale, 1));
    }

    void SetWrap<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        rewrap = relayout = true;
    }

    void SizeChanged()
    {
        relayout = true;
        var width = viewport.Size.X;
        // A list that was only hidden keeps the width that it was wrapped at.
        rewrap |= !Space.Near(width, seenWidth) && !Space.Near(width, wrappedWidth);
        seenWidth = width;
    }

    void EnsureWrapped()
    {
        if (rewrap)
        {
            rewrap = false;
            WrapFrom(0, viewport.Size.X);
        }
        else if (screen != Canvas.ScreenSize && !Space.Near(viewport.CanvasScale(), unitPixels))
            WrapFrom(0, wrappedWidth);
        else if (wrapped < dropped + lines.Count)
            WrapFrom(wrapped - dropped, wrappedWidth > 0 ? wrappedWidth : viewport.Size.X);
        screen = Canvas.ScreenSize;
    }

    void WrapFrom(int first, float width)
    {
        wrappedWidth = width;
        if (first == 0)
        {
            rows.Clear();
            unitPixels = Math.Max(viewport.CanvasScale(), LeastScale);
            drawPixels = Math.Clamp((int)(unitPixels * fontSize), 1, LargestFont);
        }
        for (var i = first; i < lines.Count; i++)
        {
            var line = lines[i];
            spans.Clear();
            UiText.Wrap(line.Text, noWrap ? float.MaxValue : Math.Max(width, 1), ContinuedIndent, line.Bold ? advanceBold : advance, spans, MaxRowsPerLine);
            for (var s = 0; s < spans.Count; s++)
                rows.Add(new(dropped + i, line.Text.Substring(spans[s].Start, spans[s].Length), s > 0));
        }
        wrapped = dropped + lines.Count;
        relayout = true;
        TellChanged();
    }

    /// <summary>In units.</summary>
    float Advance(char c, bool bold)
    {
        if (char.IsSurrogate(c))
            return char.IsHighSurrogate(c) ? drawPixels / unitPixels : 0;
        return ZyrUi.Font.Advance(c, drawPixels, bold) / unitPixels;
    }

    /// <param name="Continued">Not the first row of its line.</param>
    readonly record struct Row(int Line, string Text, bool Continued);
}
