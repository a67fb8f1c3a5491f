using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Where a list stands and how much of it shows. Desktop pixels.</summary>
/// <param name="X">Of the first item.</param>
/// <param name="ItemWidth">Of one column.</param>
/// <param name="Pitch">From one row to the next.</param>
/// <param name="Shown">Rows that show at once.</param>
sealed record MacroListPlace(float X, float Y, float ItemWidth, float Pitch, int Shown, float BarX, float BarY, float BarLength)
{
    public int Columns { get; init; } = 1;
    public float ColumnWidth { get; init; }
}

/// <summary>
/// A list of whole rows, which are scrolled by the bar beside it, by the wheel and by dragging. Whoever has it makes the items,
/// in its <see cref="Area"/>; those out of sight are switched off.
/// </summary>
sealed class MacroScrollList
{
    readonly List<UiRect> items = [];
    readonly MacroListPlace place;
    readonly float scale;

    public MacroScrollList(UiRect parent, InterfaceRegistry? layouts, string name, MacroListPlace place, float scale)
    {
        (this.place, this.scale) = (place, scale);
        Area = PcLayoutBuilder.Place(parent, name, place.X, place.Y, (place.Columns - 1) * place.ColumnWidth + place.ItemWidth, place.Pitch * place.Shown, scale);
        Area.Owner.Add<Picture>(static clear => clear.Color = default);
        Bar = PcLayoutBuilder.AddScrollBar(parent, layouts, name + " bar", place.BarX, place.BarY, place.BarLength, scale);
        Bar.SetRange(0, 0, 1, keepValue: false);
        Bar.ValueChanged += _ =>
        {
            Arrange();
            Scrolled?.Invoke();
        };
        Bar.TakeWheel(Area);
        Area.Owner.Add<PageDragScroll>(drag => (drag.Bar, drag.Rows, drag.LineUnits) = (Bar, Area, place.Pitch * scale));
    }

    public event Action? Scrolled;

    /// <summary>Holds the items.</summary>
    public UiRect Area { get; }
    public PcScrollBar Bar { get; }

    /// <summary>The first row that shows.</summary>
    public int First => Bar.Value;
    public int Count => items.Count;

    public bool Visible
    {
        get => Area.Owner.ActiveSelf;
        set => Area.Owner.ActiveSelf = Bar.Owner.ActiveSelf = value;
    }

    /// <summary>Shows these items, in their order, and no others.</summary>
    public void Set(IEnumerable<UiRect> shown)
    {
        foreach (var item in items.Except(shown))
            item.Owner.ActiveSelf = false;
        items.Clear();
        items.AddRange(shown);
        Bar.SetRange(0, MacroAutoScroll.ScrollRange(items.Count, place.Shown * place.Columns, place.Columns), 1, keepValue: true);
        Arrange();
    }

    public void ScrollTo(int row) => Bar.Value = row;

    void Arrange()
    {
        for (var i = 0; i < items.Count; i++)
        {
            var (row, column) = (i / place.Columns - First, i % place.Columns);
            items[i].AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(column * place.ColumnWidth, -row * place.Pitch) * scale);
            items[i].Owner.ActiveSelf = row >= 0 && row < place.Shown;
        }
    }
}
