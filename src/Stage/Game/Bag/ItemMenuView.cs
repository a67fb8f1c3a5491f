using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Explains the selected item, with a row for each thing that can be done. Sizes are desktop pixels.</summary>
sealed class ItemMenuView
{
    const int Pad = HelpBubble.Pad, FirstWidth = 200, RowWidth = 90, RowHeight = 24, RowPitch = 30, Gap = 6, BottomPad = 4, MostRows = 5;
    const float LineSpacing = 1.1f;

    readonly float scale;
    readonly UiRect menu, beside;
    readonly PcText text;
    readonly Picture sign;
    readonly HelpBubble side;
    readonly BubbleTouch touch;
    readonly Button[] buttons = new Button[MostRows];
    readonly Action?[] actions = new Action?[MostRows];
    readonly StringBuilder builder = new(512);
    UiRect? slot;

    /// <param name="lost">The item's slot went out of sight.</param>
    public ItemMenuView(UiRect window, float scale, Action lost)
    {
        this.scale = scale;
        menu = Panel("Item menu", FirstWidth);
        beside = Panel("Item menu rows", RowWidth + 2 * Pad);
        text = PcLayoutBuilder.AddText(menu, "", Pad, Pad, FirstWidth - 2 * Pad, 28, Alignment.UpperLeft, Vector4.One, scale);
        (text.Wrap, text.RichText, text.LineSpacing) = (true, true, LineSpacing);
        sign = HelpBubble.AddItemSign(menu, scale);
        side = new(window, "Item side bubble", scale);
        BubbleTouch.OverWindows(side.Root, window);
        for (var i = 0; i < MostRows; i++)
        {
            var row = i;
            buttons[i] = PcLayoutBuilder.TextButton(menu, "", Pad, 0, RowWidth, RowHeight, scale, () => Handlers.Run(actions[row], "to do what a row of its menu says"));
        }
        touch = BubbleTouch.On(menu)!;
        (touch.Gone, touch.Replaced, touch.Moved) = (lost, lost, Place);

        UiRect Panel(string name, float width)
        {
            var panel = PcLayoutBuilder.Place(window, name, 0, 0, width, 40, scale);
            HelpBubble.Inside(panel, scale, takesTouches: true);
            PcLayoutBuilder.Frame8(panel, HelpBubble.FramePictures, scale);
            BubbleTouch.On(panel);
            BubbleTouch.OverWindows(panel, window);
            panel.Owner.ActiveSelf = false;
            return panel;
        }
    }

    public bool IsOpen => menu.Owner is { Gone: false, ActiveSelf: true };

    /// <param name="plain">Stands there when nothing is known of the item.</param>
    /// <param name="rows">Up to five; one without a label takes no room.</param>
    public void Show(UiRect slot, ItemTooltipBubbles? about, string plain, ReadOnlySpan<(string? Label, Action Run)> rows)
    {
        this.slot = slot;
        text.Text = about == null ? ZyrUi.Plain(plain) : HelpBubble.RichText(builder, about.Main);
        HelpBubble.ShowItemSign(sign, HelpBubble.SignOf(about?.Main));
        var count = 0;
        foreach (var (label, _) in rows)
            count += string.IsNullOrEmpty(label) ? 0 : 1;
        var width = HelpBubble.Fit(text, about?.Main, scale, count > 0 ? RowWidth : 0, TooltipWidth.ItemWrapPx);
        var height = text.Rect.ParentRect!.Size.Y / scale + Pad;

        var screen = HelpBubble.ScreenIn(menu.ParentRect!).Height / scale;
        var goBeside = SlotBubblePlace.RowsBeside(count * RowPitch + height + Gap + BottomPad, count, screen);
        var bottom = PlaceRows(rows, goBeside ? beside : menu, goBeside ? RowWidth : width, goBeside ? Pad : height + Gap) + BottomPad;
        menu.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width + 2 * Pad, goBeside ? height + Pad : bottom) * scale);
        beside.SizeDelta = PcLayoutBuilder.Snap(new Vector2(RowWidth + 2 * Pad, bottom) * scale);
        Raise(menu, true);
        Raise(beside, goBeside);
        side.Show(about?.Side);
        touch.TrackTapped(slot);
        Place();
    }

    public void Hide()
    {
        if (menu.Owner.Gone)
            return;
        touch.Track(null);
        (menu.Owner.ActiveSelf, beside.Owner.ActiveSelf) = (false, false);
        side.Hide();
    }

    static void Raise(UiRect panel, bool shown)
    {
        panel.Owner.ActiveSelf = shown;
        if (shown)
            panel.Owner.Index = int.MaxValue;
    }

    /// <returns>Where the next row would begin.</returns>
    float PlaceRows(ReadOnlySpan<(string? Label, Action Run)> rows, UiRect panel, float width, float y)
    {
        for (var i = 0; i < MostRows; i++)
        {
            var (label, run) = i < rows.Length ? rows[i] : default;
            var isShown = !string.IsNullOrEmpty(label);
            (actions[i], buttons[i].Owner.ActiveSelf) = (run, isShown);
            if (!isShown)
                continue;
            var rect = (UiRect)buttons[i].Transform;
            rect.Owner.Attach(panel.Owner);
            ZyrUi.SetLabel(buttons[i], label);
            PcLayoutBuilder.Move(rect, Pad, y, width, RowHeight, scale);
            PcLayoutBuilder.Move(rect.Owner.GetBelow<PcText>(inactiveToo: true)?.Rect.ParentRect, 0, 0, width, RowHeight, scale);
            y += RowPitch;
        }
        return y;
    }

    void Place()
    {
        if (!IsOpen || slot is not { Owner.Gone: false })
            return;
        Span<Vector2> corners = stackalloc Vector2[4];
        slot.Corners(corners);
        HelpBubble.PlaceAtSlot(menu, scale, corners);
        side.PlaceAfter(menu, corners);
        if (!beside.Owner.ActiveSelf || beside.ParentRect is not { } parent)
            return;
        var area = menu.AreaIn(parent);
        var right = side.IsOpen ? Math.Max(area.Right, side.Root.AreaIn(parent).Right) : area.Right;
        HelpBubble.PutTopLeft(beside, SlotBubblePlace.RowsPanelLeft(area.Left, right, beside.Size.X, HelpBubble.ScreenIn(parent).Left), area.Top);
    }
}
