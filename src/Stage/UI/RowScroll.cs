namespace ZyrMobile.Stage.UI;

/// <summary>Which part of a longer list a few fixed rows show, with the scroll bar beside them.</summary>
public sealed class RowScroll
{
    readonly PcScrollBar? bar;
    readonly int rows;

    /// <param name="moved">The rows have to be filled anew.</param>
    public RowScroll(PcScrollBar? bar, int rows, Action moved)
    {
        (this.bar, this.rows) = (bar, rows);
        bar?.ValueChanged += top =>
        {
            Top = top;
            moved();
        };
    }

    /// <summary>Scrolls rows by a bar of their own, whatever kind of list the layout has there.</summary>
    /// <param name="list">The layout's control; it shows no more.</param>
    /// <param name="x">Of the rows, in desktop pixels as all sizes. The bar stands at their right edge, over those that are made by now.</param>
    public static RowScroll InPlaceOf(string list, PcWindow window, WindowContext context, float x, float y, float width, float height, int rows, Action moved)
    {
        const int barWidth = 16, arrows = 32;
        window.Find(list)?.Owner.ActiveSelf = false;
        var bar = PcLayoutBuilder.AddScrollBar(window.Root, context.Layouts, "Row scroll", x + width - barWidth, y + barWidth, height - arrows - barWidth, context.Scale);
        return new(bar, rows, moved);
    }

    /// <summary>Place in the list of what the first row shows.</summary>
    public int Top { get; private set; }

    /// <summary>Follows a list that got longer or shorter.</summary>
    public void Fit(int count)
    {
        var most = Math.Max(0, count - rows);
        var top = Math.Min(Top, most);
        bar?.SetRange(0, most, 1, keepValue: true);
        bar?.SetValueWithoutNotify(top);
        Top = top;
    }

    /// <summary>Moves no further than it takes to show a line of the list.</summary>
    public void Reveal(int at) => Top = Math.Clamp(Top, Math.Max(0, at - rows + 1), at);

    public void ToStart()
    {
        Top = 0;
        bar?.SetValueWithoutNotify(0);
    }
}
