using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Lines of text, wrapped into rows at the list's width, of which it shows as many as fit. The oldest lines go when
/// there are too many. Dragging and the wheel scroll by rows.
/// </summary>
[UpdateOrder(late: FrameOrder.TextLists)]
public sealed partial class PcTextList : Component, IDragBegin, IDrag, IDragEnd, IWheel, ITap, IPointerEnter, IPointerExit
{
    public const int HardMaxLines = 2000, MaxRowsPerLine = 64;

    const int MaxLineHeight = 1000, MaxIndent = 1000;
    const float LeastScale = 0.01f;

    readonly List<Line> lines = [];
    readonly List<PcText> pool = [];

    UiRect viewport = null!;
    ClipMask? mask;
    float scale = 1;
    int fontPixels = 12, fontSize = 12, lineHeight = 23, maxLines = 200, indent = 18;
    Alignment alignment = Alignment.MiddleLeft;
    bool outline, indentAfterBreak, noWrap, drawAllRows;

    int top;
    float dragRows;
    bool relayout = true, followOnLayout;

    /// <summary>The mouse, while it is over the list, and at which line it points; −1 for none.</summary>
    PointerEvent? mouse;
    int pointed = -1;

    /// <summary>Told the new first row.</summary>
    public event Action<int>? Scrolled;

    /// <summary>Told when the rows are others, or show otherwise, than before.</summary>
    public event Action? Changed;

    /// <summary>Told the index of the line that was tapped.</summary>
    public event Action<int>? LineTapped;

    /// <summary>Told how many of the oldest lines were dropped.</summary>
    public event Action<int>? Trimmed;

    public Vector4 DefaultColor { get; set; } = Vector4.One;

    /// <summary>A list that shows its last row goes on to do so when lines are added.</summary>
    public bool FollowBottom { get; set; }

    public int LineCount => lines.Count;

    /// <summary>The first row that shows.</summary>
    public int Top { get => top; set => ScrollTo(value); }
    public int MaxTop => Math.Max(0, RowCount - VisibleRows);

    /// <summary>Height of a row in desktop pixels.</summary>
    public int LineHeight
    {
        get => lineHeight;
        set
        {
            lineHeight = Math.Clamp(value, 1, MaxLineHeight);
            relayout = true;
            TellChanged();
        }
    }

    public int MaxLines
    {
        get => maxLines;
        set
        {
            maxLines = Math.Clamp(value, 1, HardMaxLines);
            Trim();
        }
    }

    /// <summary>Whether the rows of a wrapped line are indented but for its first.</summary>
    public bool IndentAfterBreak { get => indentAfterBreak; set => SetWrap(ref indentAfterBreak, value); }

    /// <summary>That indent in desktop pixels.</summary>
    public int Indent { get => indent; set => SetWrap(ref indent, Math.Clamp(value, 0, MaxIndent)); }

    /// <summary>Every line is one row, however long.</summary>
    public bool NoWrap { get => noWrap; set => SetWrap(ref noWrap, value); }

    public bool Outline
    {
        get => outline;
        set
        {
            outline = value;
            foreach (var text in pool)
                ShowOutline(text);
        }
    }

    public Alignment Alignment
    {
        get => alignment;
        set
        {
            alignment = value;
            foreach (var text in pool)
                text.Alignment = value;
        }
    }

    /// <summary>The colour of a line, by its index, while the mouse points at it; null for its usual one.</summary>
    public Func<int, Vector4?>? PointedColor { get; set; }

    /// <summary>Shows all rows, also those beyond the list's edges.</summary>
    public bool DrawAllRows
    {
        get => drawAllRows;
        set
        {
            if (drawAllRows == value)
                return;
            drawAllRows = value;
            if (mask != null)
                mask.IsEnabled = !value;
            relayout = true;
            TellChanged();
        }
    }

    /// <param name="lineHeight">In desktop pixels, as all sizes of the list.</param>
    /// <returns>The rectangle's list, made when it has none.</returns>
    public static PcTextList? Create(UiRect? rect, int fontIndex, Alignment align, float scale, int lineHeight)
    {
        if (rect == null)
            return null;
        if (rect.Owner.Get<PcTextList>() is { } known)
            return known;
        ZyrUi.Touchable(rect);
        return rect.Owner.Add<PcTextList>(list =>
        {
            list.viewport = rect;
            list.mask = rect.Owner.Get<ClipMask>() ?? rect.Owner.Add<ClipMask>();
            list.scale = Math.Max(scale, LeastScale);
            list.fontPixels = UiText.FontPixels(fontIndex);
            list.fontSize = list.drawPixels = ZyrUi.FontSize(list.fontPixels, list.scale);
            list.alignment = align;
            list.lineHeight = Math.Clamp(lineHeight, 1, MaxLineHeight);
        });
    }

    public void AddLine(string? text) => AddLine(text, DefaultColor);

    /// <summary>Adds a text, which may hold several lines.</summary>
    public void AddLine(string? text, Vector4 color, bool bold = false)
    {
        var wasAtBottom = top >= rows.Count - VisibleRows;
        var message = UiText.PlainMessage(UiText.TextListBreaks(text), UiText.MaxMessageLength);
        foreach (var line in message.AsSpan().Split('\n'))
            lines.Add(new(message[line], color, bold));
        Trim();
        relayout = true;
        followOnLayout |= wasAtBottom && FollowBottom;
    }

    /// <summary>Replaces all lines.</summary>
    public void SetText(string? text, Vector4 color)
    {
        Empty();
        AddLine(text, color);
    }

    public void Clear()
    {
        Empty();
        TellChanged();
    }

    public string? LineText(int index) => (uint)index < (uint)lines.Count ? lines[index].Text : null;

    public void SetLineColor(int index, Vector4 color)
    {
        if ((uint)index >= (uint)lines.Count)
            return;
        lines[index] = lines[index] with { Color = color };
        relayout = true;
    }

    public void ScrollTo(int top)
    {
        top = Math.Clamp(top, 0, MaxTop);
        if (top == this.top)
            return;
        this.top = top;
        relayout = true;
        Handlers.Run(Scrolled, top, "while a list scrolled");
    }

    public void ScrollToBottom() => ScrollTo(MaxTop);

    public void DragBegin(PointerEvent e) => dragRows = 0;

    public void Drag(PointerEvent e)
    {
        var height = RowHeight * viewport.CanvasScale();
        if (height <= 0)
            return;
        dragRows += e.Delta.Y / height;
        var whole = (int)dragRows;
        dragRows -= whole;
        if (whole != 0)
            ScrollTo(top + whole);
    }

    public void DragEnd(PointerEvent e) => dragRows = 0;

    public void Wheel(PointerEvent e) => ScrollTo(top - PcScrollBar.Notches(e) * PcScrollBar.WheelRows);

    public void Tap(PointerEvent e)
    {
        if (!e.IsDragging && LineTapped != null && LineAt(e.Position) is >= 0 and var line)
            Handlers.Run(LineTapped, line - dropped, "when a line was tapped");
    }

    public void PointerEnter(PointerEvent e) => mouse = e.Id == Input.MousePointer ? e : null;
    public void PointerExit(PointerEvent e) => mouse = null;

    protected override void Enabled()
    {
        viewport.Resized += SizeChanged;
        SizeChanged();
    }

    protected override void Disabled()
    {
        viewport.Resized -= SizeChanged;
        mouse = null;
    }

    protected override void Destroyed() => (Scrolled, Changed, LineTapped, Trimmed) = (null, null, null, null);

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.UiTextLists);
        if (screen != Canvas.ScreenSize)
            EnsureWrapped();
        var line = mouse != null && PointedColor != null ? LineAt(mouse.Position) : -1;
        if (line != pointed)
            (pointed, relayout) = (line, true);
        if (!relayout)
            return;
        EnsureWrapped();
        if (followOnLayout || top > MaxTop)
            ScrollToBottom();
        followOnLayout = relayout = false;
        ShowRows();
    }

    float RowHeight => scale * lineHeight;
    int VisibleRows => Math.Max(1, drawAllRows ? rows.Count : (int)(viewport.Size.Y / RowHeight + 0.1f));

    /// <summary>The line at a place on the screen, counted as in <see cref="rows"/>; −1 for none.</summary>
    int LineAt(Vector2 screen)
    {
        EnsureWrapped();
        var row = top + (int)MathF.Floor((viewport.Area.Top - viewport.ToLocal(screen).Y) / RowHeight);
        return (uint)row < (uint)rows.Count ? rows[row].Line : -1;
    }

    void TellChanged() => Handlers.Run(Changed, "when a list changed");

    void Empty()
    {
        lines.Clear();
        rows.Clear();
        (dropped, wrapped, top, relayout) = (0, 0, 0, true);
    }

    void Trim()
    {
        var excess = lines.Count - maxLines;
        if (excess < 1)
            return;
        lines.RemoveRange(0, excess);
        dropped += excess;
        wrapped = Math.Max(wrapped, dropped);
        var gone = 0;
        while (gone < rows.Count && rows[gone].Line < dropped)
            gone++;
        rows.RemoveRange(0, gone);
        top = Math.Max(0, top - gone);
        relayout = true;
        Handlers.Run(Trimmed, excess, "when a list dropped lines");
    }

    void ShowRows()
    {
        var shown = Math.Clamp(rows.Count - top, 0, VisibleRows);
        while (pool.Count < shown)
            pool.Add(NewRow());
        for (var i = 0; i < pool.Count; i++)
        {
            var text = pool[i];
            text.Owner.ActiveSelf = i < shown;
            if (i >= shown)
                continue;
            var row = rows[top + i];
            var line = lines[row.Line - dropped];
            var color = row.Line == pointed ? PointedColor?.Invoke(row.Line - dropped) : null;
            (text.Text, text.Color, text.Bold) = (row.Text, color ?? line.Color, line.Bold);
            var inset = row.Continued ? ContinuedIndent : 0;
            text.Rect.AnchoredPosition = new(inset / 2, -MathF.Round(i * RowHeight));
            text.Rect.SizeDelta = new(-inset, MathF.Round(RowHeight));
        }
    }

    PcText NewRow()
    {
        var rect = ZyrUi.Rect(viewport, "Row");
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
        var text = rect.Owner.Add<PcText>(text =>
        {
            (text.Font, text.Size, text.Alignment) = (ZyrUi.Font, fontSize, alignment);
            (text.Wrap, text.TakesTouches) = (false, false);
        });
        ShowOutline(text);
        return text;
    }

    void ShowOutline(PcText text)
    {
        if (text.Owner.Get<Outline>() is { } edge)
            edge.IsEnabled = outline;
        else if (outline)
            text.Owner.Add<Outline>(static edge => (edge.Color, edge.Distance) = (new(0, 0, 0, 0.85f), new(1, -1)));
    }

    readonly record struct Line(string Text, Vector4 Color, bool Bold);
}
