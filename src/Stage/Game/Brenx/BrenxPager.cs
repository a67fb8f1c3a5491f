using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A button for each page of a list, in the middle between two brackets.</summary>
public sealed class BrenxPager
{
    // Desktop pixels.
    const int Cell = 16;

    static readonly Vector4 shownColor = new(1, 0.6f, 81 / 255f, 1);

    readonly (Button Button, PcText Label)[] buttons = new (Button, PcText)[ChestProtocol.PageButtons];
    readonly PcText open, close;
    readonly int x, y, width;
    readonly float scale;
    readonly bool bold;
    (int Page, int Pages) drawn;

    /// <param name="x">In desktop pixels, as are <paramref name="y"/> and <paramref name="width"/>.</param>
    /// <param name="bold">The page that shows has a bold number.</param>
    /// <param name="chosen">Told the page, the first one being 0.</param>
    public BrenxPager(UiRect list, int x, int y, int width, float scale, bool bold, Action<int> chosen)
    {
        (this.x, this.y, this.width, this.scale, this.bold) = (x, y, width, scale, bold);
        (open, close) = (Bracket("["), Bracket("]"));
        for (var i = 0; i < buttons.Length; i++)
        {
            var page = i;
            var button = BrenxTitleUi.Touch(list, $"Page {i + 1}", 0, y, Cell, Cell, scale, () => chosen(page));
            buttons[i] = (button, BrenxTitleUi.Text((UiRect)button.Transform, $"{i + 1}", Alignment.MiddleCenter, 0, 0, Cell, Cell, Vector4.One, scale));
        }

        PcText Bracket(string sign) => BrenxTitleUi.Text(list, sign, Alignment.MiddleCenter, 0, y, Cell, Cell, Vector4.One, scale);
    }

    public void Show(int page, int pages)
    {
        if (drawn == (page, pages))
            return;
        drawn = (page, pages);
        var shown = ChestProtocol.PagerButtons(pages);
        var left = ChestProtocol.PagerLeft(x, width, pages, Cell);
        Move(open.Rect.ParentRect, 0);
        Move(close.Rect.ParentRect, shown + 1);
        for (var i = 0; i < buttons.Length; i++)
        {
            var (button, label) = buttons[i];
            button.Owner.ActiveSelf = i < shown;
            Move((UiRect)button.Transform, i + 1);
            (label.Color, label.Bold) = i == page ? (shownColor, bold) : (Vector4.One, false);
        }

        void Move(UiRect? rect, int cell) => PcLayoutBuilder.Move(rect, left + Cell * cell, y, Cell, Cell, scale);
    }
}
