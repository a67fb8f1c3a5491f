using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lines below each other, the newest at the bottom. What the player reads stays where it is while new ones come.</summary>
sealed class ScrolledLines<T>
{
    const float Spacing = 6;

    readonly UiRect content;
    readonly int capacity;
    readonly Func<UiRect, T> make;
    readonly Func<T, UiRect> rootOf;
    readonly List<T> bubbles = [];

    /// <summary>How far the last new lines have moved the others up, and when.</summary>
    readonly List<(float By, double At)> rises = [];

    int shown;

    /// <param name="margins">Distances from the panel's edges.</param>
    /// <param name="make">Makes an empty line.</param>
    /// <param name="rootOf">The rectangle of a line.</param>
    public ScrolledLines(UiRect panel, Margins margins, int capacity, Func<UiRect, T> make, Func<T, UiRect> rootOf)
    {
        (this.capacity, this.make, this.rootOf) = (capacity, make, rootOf);
        Viewport = ZyrUi.Rect(panel, "Messages");
        Viewport.Fill(margins);
        Viewport.Owner.Add<Picture>(static clear => clear.Color = default);
        Viewport.Owner.Add<ClipMask>();
        content = ZyrUi.Rect(Viewport, "Content");
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        (content.AnchoredPosition, content.SizeDelta) = (default, default);
        content.Owner.Add<VerticalGroup>(static group => (group.Padding, group.Spacing, group.StretchWidth) = (new(0, 4, 0, 4), Spacing, true));
        content.Owner.Add<FitContent>().Height = true;
        Scroll = Viewport.Owner.Add<ScrollView>(made => made.Content = content);
    }

    public UiRect Viewport { get; }
    public ScrollView Scroll { get; }
    public bool IsAtBottom => SystemPanelRules.AtBottom(content.Size.Y, Viewport.Size.Y, Scroll.VerticalPosition);

    /// <summary>Shows other lines, from the newest on.</summary>
    /// <param name="fill">Writes a line, 0 for the oldest.</param>
    public void Refill(int count, Action<T, int> fill)
    {
        for (shown = 0; shown < count; shown++)
            Show(shown, shown, fill);
        for (var i = shown; i < bubbles.Count; i++)
            rootOf(bubbles[i]).Owner.ActiveSelf = false;
        ScrollToNewest();
        rises.Clear();
    }

    /// <summary>Adds lines below the others; the oldest make room for them.</summary>
    /// <param name="fill">Writes a line, 0 for the first new one.</param>
    public void Add(int count, Action<T, int> fill)
    {
        var wasAtBottom = IsAtBottom;
        var tooMany = Math.Max(0, shown + count - capacity);
        for (var i = 0; i < tooMany; i++)
        {
            var oldest = bubbles[0];
            bubbles.RemoveAt(0);
            bubbles.Insert(shown - 1, oldest);
            rootOf(oldest).Owner.Index = shown - 1;
        }
        var first = shown - tooMany;
        shown = first + count;
        for (var i = 0; i < count; i++)
            Show(first + i, i, fill);
        var gained = 0f;
        for (var i = first; i < shown; i++)
            gained += rootOf(bubbles[i]).Size.Y + Spacing;
        if (wasAtBottom)
        {
            ScrollToNewest();
            // However long a press lasts, all that came since it began counts.
            if (rises.Count == capacity)
                rises.RemoveAt(0);
            rises.Add((gained, Clock.UnscaledTime));
        }
        else
            content.AnchoredPosition -= new Vector2(0, gained);
    }

    /// <summary>The line that stood where the player pressed when his finger set out for it.</summary>
    public T MeantBy(T pressed, Vector2 point, double pressedAt)
    {
        var unseen = rises.Sum(rise => pressedAt - rise.At < ClickGuard.Seconds ? rise.By : 0);
        if (unseen == 0)
            return pressed;
        var y = point.Y + unseen * Viewport.ScreenArea.Height / Viewport.Size.Y;
        return bubbles.FindLastIndex(shown - 1, bubble => rootOf(bubble).ScreenArea.Top > y) is >= 0 and var at ? bubbles[at] : pressed;
    }

    public void ScrollToNewest()
    {
        Scroll.Stop();
        Scroll.VerticalPosition = 0;
    }

    void Show(int index, int line, Action<T, int> fill)
    {
        if (index == bubbles.Count)
            bubbles.Add(make(content));
        fill(bubbles[index], line);
        rootOf(bubbles[index]).Owner.ActiveSelf = true;
    }
}
