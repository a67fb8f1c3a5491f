using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>
/// The goods in the middle of the mall, two in a row, in parts with or without a title. What the player has not yet
/// scrolled to isn't made. Sizes are desktop pixels.
/// </summary>
sealed class MallPage : IDisposable
{
    const int X = 142, Y = 75, Width = 400, ViewHeight = 507, HeaderHeight = 20, ScrollStep = 20;

    // One notch passes a row of goods.
    const int WheelSteps = 4;
    const int FewestIcons = 64;

    readonly ZyrMallFeature mall;
    readonly WindowContext context;
    readonly Action<MallCell> tapped;
    readonly UiRect content;
    readonly PcScrollBar bar;
    readonly List<Row> rows = [];
    readonly LatePictures icons = new(FewestIcons);
    float dragged;
    double refreshedAt;
    int made, shownIcons;

    /// <param name="moved">Told when the goods go somewhere else under the pointer.</param>
    public MallPage(ZyrMallFeature mall, WindowContext context, UiRect window, Action<MallCell> tapped, Action moved)
    {
        (this.mall, this.context, this.tapped) = (mall, context, tapped);
        var view = PcLayoutBuilder.Place(window, "Column 1", X, Y, Width, ViewHeight, context.Scale);
        view.Owner.Add<ClipMask>();
        view.Owner.Add<Picture>(static clear => clear.Color = default);
        view.Owner.Add<PageDrag>(drag => drag.Page = this);
        content = PcLayoutBuilder.Place(view, "Page", 0, 0, Width, 1, context.Scale);

        var track = PcLayoutBuilder.Place(window, "GDR_VSCROLL", 544, 95, 16, 443, context.Scale);
        bar = MallScroll.Make(track, context.Scale, nextY: 469, thumbX: 0, thumbWidth: 14, thumbHeight: 28, track: 443);
        bar.TakeWheel(view, WheelSteps);
        bar.ValueChanged += _ =>
        {
            moved();
            Place();
        };
    }

    /// <summary>Shows other goods from their beginning on.</summary>
    /// <param name="parts">A part without a title has none.</param>
    public void Show(IEnumerable<(string? Title, IReadOnlyList<MallGood> Goods)> parts)
    {
        Clear();
        var y = 0;
        foreach (var (title, goods) in parts)
        {
            if (title != null)
            {
                rows.Add(new(y, HeaderHeight, title, []));
                y += HeaderHeight;
            }
            for (var i = 0; i < goods.Count; i += 2, y += MallCell.Height)
                rows.Add(new(y, MallCell.Height, null, [.. goods.Skip(i).Take(2)]));
        }
        PcLayoutBuilder.Move(content, 0, 0, Width, Math.Max(y, 1), context.Scale);
        dragged = 0;
        bar.SetRange(0, Math.Max(0, (y - ViewHeight + ScrollStep - 1) / ScrollStep), 1, keepValue: false);
        bar.SetValueWithoutNotify(0);
        Place();
    }

    /// <summary>Sales end, and others buy, while the goods show. Icons come when they are read.</summary>
    public void Tick()
    {
        if (shownIcons != icons.Arrived)
        {
            shownIcons = icons.Arrived;
            foreach (var row in rows)
                foreach (var cell in row.Cells)
                    cell.ShowIcon(icons);
        }
        if (Clock.UnscaledTime - refreshedAt < 1)
            return;
        refreshedAt = Clock.UnscaledTime;
        foreach (var row in rows)
            foreach (var cell in row.Cells)
                if ((cell.Good.Package.SaleTag & (MallRules.TagPeriod | MallRules.TagLimited16)) != 0)
                    cell.RefreshStock();
    }

    public void Dispose() => icons.Dispose();

    void Clear()
    {
        made = 0;
        foreach (var row in rows)
        {
            row.Header?.Owner.Destroy();
            foreach (var cell in row.Cells)
                cell.Rect.Owner.Destroy();
        }
        rows.Clear();
    }

    void Place()
    {
        var top = bar.Value * ScrollStep;
        content.AnchoredPosition = new(0, MathF.Round(top * context.Scale));
        foreach (var row in rows)
            if (!row.IsMade && row.Y < top + ViewHeight && row.Y + row.Height > top)
                Make(row);
    }

    void Make(Row row)
    {
        row.IsMade = true;
        if (row.Title != null)
        {
            row.Header = PcLayoutBuilder.Place(content, "Header", 0, row.Y, Width, HeaderHeight, context.Scale);
            row.Header.Owner.Add<Picture>(static picture => (picture.Texture, picture.TakesTouches) = (ZyrUiTextures.Get(@"interface\mall\mall_menu_bar.ddj"), false));
            PcLayoutBuilder.AddText(row.Header, row.Title, 10, 0, Width - 10, HeaderHeight, Alignment.MiddleLeft, Vector4.One, context.Scale);
        }
        foreach (var (column, good) in row.Goods.Index())
        {
            var cell = new MallCell(mall, context, content, good, column * MallCell.Width, row.Y, tapped);
            row.Cells.Add(cell);
            icons.Keep = Math.Max(FewestIcons, ++made);
            cell.ShowIcon(icons);
        }
    }

    /// <param name="distance">In units, upwards.</param>
    void DragBy(float distance)
    {
        dragged += distance / context.Scale;
        var steps = (int)(dragged / ScrollStep);
        if (steps == 0)
            return;
        dragged -= steps * ScrollStep;
        bar.Value += steps;
    }

    sealed record Row(int Y, int Height, string? Title, IReadOnlyList<MallGood> Goods)
    {
        public bool IsMade { get; set; }
        public UiRect? Header { get; set; }
        public List<MallCell> Cells { get; } = [];
    }

    /// <summary>Moves the page with a finger. A drag that begins on a good comes here, too.</summary>
    sealed class PageDrag : Component, IDrag
    {
        public MallPage Page { get; set; } = null!;

        public void Drag(PointerEvent e) => Page.DragBy(e.Delta.Y / (((UiRect)Transform).Owner.Get<Picture>()?.Canvas?.Topmost.Scale ?? 1));
    }
}
