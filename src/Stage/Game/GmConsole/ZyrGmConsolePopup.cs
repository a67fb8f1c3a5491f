/*
 * Shows the offered rows in a list and reports the tapped one. Open builds everything and keeps
 * the two callbacks; Update finds the row under the mouse and repaints when something has changed.
 * A choice, a click outside, Escape and Enter all end in Close, which tells the owner through
 * closed.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A list below the console's line, of which one row can be chosen. Nobody types while it is open.</summary>
public sealed class ZyrGmConsolePopup : OpenWindow
{
    // Desktop pixels.
    public const int Margin = 4;
    /// <summary>
    /// Height comes to 25 × 13 + 2 × 4 = 333; the wider ScrollWidth leaves 20 for the bar.
    /// </summary>
    const int Width = 560, ScrollWidth = 580, BarY = 20, BarLength = 293, RowHeight = 13, Rows = 25, Height = Rows * RowHeight + 2 * Margin;

    const int MaxRows = 2000;
    const float OutsideReach = 20_000;
    const string Frame = @"interface\ifcommon\com_blacksquare_";

    static readonly Vector4 normal = Vector4.One, hover = ZyrUi.Argb(0xFFFFFF80), pressedColor = ZyrUi.Argb(0xFF8080FF), back = ZyrUi.Argb(0x80000000);

    PcTextList list = null!;
    UiRect bar = null!;
    Action? closed;
    float scale;
    /// <summary>
    /// The row on which the left button went down; −1 while it is up or went down elsewhere.
    /// </summary>
    int pressed = -1;
    (int Row, int Pressed, int Top) painted = (-1, -1, -1);

    protected internal override bool WantsEnter => true;

    /// <param name="x">From the parent's corner, as far as the screen has room there.</param>
    public static ZyrGmConsolePopup Open(UiRect parent, InterfaceRegistry? layouts, int order, float x, float y, List<GmPopupRow> rows, float scale,
        Action<GmPopupRow> picked, Action closed)
    {
        // Rows beyond the limit are left out without notice.
        var count = Math.Min(rows.Count, MaxRows);
        var scrolls = count > Rows;
        var width = scrolls ? ScrollWidth : Width;
        // Shifts the popup left until it fits: on a screen 1280 wide at scale 1, a scrolling one
        // starts at 700 at most. If the screen is too narrow, it starts at 0.
        if (parent.ParentRect is { } screen)
            x = Math.Max(0, Math.Min(x, screen.Size.X / scale - width));
        var root = PcLayoutBuilder.Place(parent, "CIFPopupListCtrl", x, y, width, Height, scale);
        root.Owner.Add<Canvas>(own => (own.OwnSorting, own.SortingOrder) = (true, order));
        return root.Owner.Add<ZyrGmConsolePopup>(popup =>
        {
            (popup.scale, popup.closed) = (scale, closed);
            popup.MakeGround(root);
            // MaxLines must cover all added lines, since LineTapped's index is used directly on
            // rows; it stays at least 1 for an empty list.
            popup.list = PcLayoutBuilder.AddTextList(root, "List", Margin, Margin, Width - 2 * Margin, Height - 2 * Margin, scale, Alignment.UpperLeft, RowHeight);
            (popup.list.MaxLines, popup.list.NoWrap) = (Math.Max(count, 1), true);
            for (var i = 0; i < count; i++)
                popup.list.AddLine(rows[i].Text, normal);
            popup.list.LineTapped += row =>
            {
                // Comes before Close, because closed gives typing back and the new text must be in
                // place by then.
                picked(rows[row]);
                popup.Close();
            };
            if (scrolls)
                PcLayoutBuilder.AddScrollBar(root, layouts, "Scroll", Width, BarY, BarLength, scale).Bind(popup.list);
        });
    }

    public void Close()
    {
        // Keeps closed from being called again for a popup that is already gone.
        if (Owner.Gone)
            return;
        Owner.Destroy();
        closed?.Invoke();
    }

    protected internal override bool TakeEscape()
    {
        Close();
        return true;
    }

    /// <summary>
    /// Enter closes without choosing, even when a row is lit.
    /// </summary>
    protected internal override bool TakeEnter() => TakeEscape();

    protected override void Update()
    {
        var row = RowUnderMouse();
        if (Input.ButtonPressed(Input.LeftButton))
            pressed = row;
        else if (!Input.ButtonHeld(Input.LeftButton))
            pressed = -1;
        // Top belongs to the comparison because scrolling changes which row the bar lies on while
        // the mouse rests.
        if (painted != (row, pressed, list.Top))
            Paint(row);
    }

    void MakeGround(UiRect root)
    {
        var outside = ZyrUi.Rect(root, "Outside");
        // Reaches far beyond the popup on all sides, so that a click anywhere around it lands on
        // this unseen button and closes it.
        outside.Fill(new(-OutsideReach * scale));
        var clear = outside.Owner.Add<Picture>(static clear => clear.Color = default);
        outside.Owner.Add<Button>(button => (button.Target, button.Transition) = (clear, Transition.None)).Clicked += Close;
        var body = ZyrUi.Fill(ZyrUi.Rect(root, "Body"));
        body.Owner.Add<Picture>(static ground => ground.Color = back);
        PcLayoutBuilder.Frame8(body, Frame, scale);
        bar = PcLayoutBuilder.Place(root, "HoverBar", Margin, Margin, Width - 2 * Margin, RowHeight, scale);
        bar.Owner.Add<Picture>(static light => (light.Color, light.TakesTouches) = (pressedColor, false));
        bar.Owner.ActiveSelf = false;
    }

    /// <returns>−1 for none.</returns>
    int RowUnderMouse()
    {
        var area = (UiRect)list.Transform;
        if (!area.Contains(Input.Mouse))
            return -1;
        // Y grows upwards, so the distance is measured down from the top. At scale 1, 30 below the
        // top is the third visible row; with Top 5 that gives row 7.
        var row = list.Top + (int)((area.Area.Top - area.ToLocal(Input.Mouse).Y) / (scale * RowHeight));
        return row < list.LineCount ? row : -1;
    }

    void Paint(int row)
    {
        // The old row is reset first: when only the button changed, both calls concern the same
        // row and the second must win.
        list.SetLineColor(painted.Row, normal);
        list.SetLineColor(row, row == pressed ? pressedColor : hover);
        painted = (row, pressed, list.Top);
        bar.Owner.ActiveSelf = row >= 0;
        // Counts from the first visible row: row 7 with Top 5 puts the bar at 4 + 2 × 13 = 30.
        if (row >= 0)
            PcLayoutBuilder.Move(bar, Margin, Margin + (row - list.Top) * RowHeight, Width - 2 * Margin, RowHeight, scale);
    }
}
