using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>
/// A tooltip above all windows, with buttons for what can be done. Each window has its own, which goes with its slot
/// and its window. Sizes are desktop pixels.
/// </summary>
public sealed class TradeTooltip
{
    public const float Width = HelpBubble.WrapPx;
    public const int MaxActions = 4;

    const int Pad = HelpBubble.Pad, ItemFrame = 18, ButtonHeight = 24, ButtonPitch = 28, ButtonsGap = 14;
    const float UsualLineSpacing = 1.1f;

    readonly UiRect window, panel;
    readonly float scale;
    readonly PcText text;
    readonly Picture sign;
    readonly Button[] buttons = new Button[MaxActions];
    readonly Action?[] actions = new Action?[MaxActions];
    readonly BubbleTouch touch;
    readonly StringBuilder builder = new(512);
    HelpBubble? side;

    // What the text was made of, or else the room that it has.
    IReadOnlyList<TooltipLine>? lines;
    float width;

    public TradeTooltip(UiRect window, float scale)
    {
        (this.window, this.scale) = (window, scale);
        panel = PcLayoutBuilder.Place(window, "Item tooltip", 0, 0, Width, 40, scale);
        HelpBubble.Inside(panel, scale, takesTouches: true);
        PcLayoutBuilder.Frame8(panel, HelpBubble.FramePictures, scale);
        text = PcLayoutBuilder.AddText(panel, "", Pad, Pad, Width - 2 * Pad, 28, Alignment.UpperLeft, Vector4.One, scale);
        (text.Wrap, text.RichText) = (true, true);
        sign = HelpBubble.AddItemSign(panel, scale);
        for (var i = 0; i < MaxActions; i++)
        {
            var row = i;
            buttons[i] = PcLayoutBuilder.TextButton(panel, "", Pad, 0, Width - 2 * Pad, ButtonHeight, scale, () => Act(row));
        }
        touch = BubbleTouch.On(panel)!;
        (touch.Gone, touch.Replaced, touch.Moved) = (Hide, Close, PlaceAtSlot);
        BubbleTouch.OverWindows(panel, window);
        PcResizeWatch.On(panel).Resized += Arrange;
        Hide();
    }

    public bool IsOpen => panel.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>The slot that it explains.</summary>
    public UiRect? ShownFor { get; private set; }

    /// <summary>What it must not cover, where that is more than the slot.</summary>
    public UiRect? Beside { get; init; }

    /// <summary>
    /// Given by a window whose things are tapped: it lets go of the tapped one and hides the tooltip. That happens, too, when
    /// something in another window is tapped.
    /// </summary>
    public Action? Unpick { get; init; }

    /// <summary>Closes when the player presses elsewhere.</summary>
    public bool ClosesOnTouchAway { get => touch.Away != null; set => touch.Away = value ? Hide : null; }

    /// <summary>Explains what is beside a slot.</summary>
    /// <param name="actions">Up to four buttons; one without a label or an action takes no room.</param>
    public void Show(UiRect? slot, string? richText, params ReadOnlySpan<(string? Label, Action? Run)> actions) =>
        Show(slot, richText, TooltipWidth.ItemWrapPx, isTapped: Unpick != null, actions);

    /// <param name="side">Stands beside the first, for the item's set.</param>
    public void ShowItem(UiRect? slot, IReadOnlyList<TooltipLine>? main, IReadOnlyList<TooltipLine>? side)
    {
        if (panel.Owner.Gone || slot == null || main is null or { Count: 0 })
        {
            Hide();
            return;
        }
        for (var i = 0; i < MaxActions; i++)
            SetAction(i, default);
        (text.Text, lines) = (HelpBubble.RichText(builder, main), main);
        HelpBubble.ShowItemSign(sign, HelpBubble.SignOf(main));
        Arrange();
        if (side is { Count: > 0 })
            this.side ??= MakeSide();
        this.side?.Show(side, Width);
        Appear(slot, isTapped: Unpick != null);
    }

    public void ShowHelp(UiRect? at, string? richText) => Show(at, richText, Width, isTapped: false, []);

    public void Hide()
    {
        (ShownFor, actions[0], actions[1], actions[2], actions[3]) = (null, null, null, null, null);
        side?.Hide();
        if (panel.Owner.Gone)
            return;
        touch.Track(null);
        panel.Owner.ActiveSelf = false;
    }

    /// <summary>Presses on this control don't close it; it goes and moves with the control.</summary>
    public void KeepOpenOn(UiRect? keep)
    {
        if (IsOpen)
            touch.Track(keep);
    }

    /// <summary>Whoever points at something else wants to read about that: mere words go then, what offers something stays.</summary>
    /// <returns>Whether the other one may be explained now.</returns>
    public bool GivesWayTo(UiRect other)
    {
        if (IsOpen && (touch.Keep == other || Array.Exists(actions, static action => action != null)))
            return false;
        Hide();
        return true;
    }

    void Show(UiRect? slot, string? richText, float width, bool isTapped, ReadOnlySpan<(string? Label, Action? Run)> actions)
    {
        if (panel.Owner.Gone || slot == null)
            return;
        side?.Hide();
        (text.Text, text.LineSpacing, lines) = (richText ?? "", UsualLineSpacing, null);
        this.width = width is >= TooltipWidth.BrenxMinPx and <= TooltipWidth.BrenxMaxPx ? width : Width;
        HelpBubble.ShowItemSign(sign, HelpBubble.SignOf(richText));
        for (var i = 0; i < MaxActions; i++)
            SetAction(i, i < actions.Length ? actions[i] : default);
        Arrange();
        Appear(slot, isTapped);
    }

    /// <summary>Gives everything its place; again when the screen's size changes, since letters take other room then.</summary>
    void Arrange()
    {
        if (lines != null)
        {
            HelpBubble.Fit(text, lines, scale, 0, TooltipWidth.ItemWrapPx);
            panel.SizeDelta = PcLayoutBuilder.Snap(text.Rect.ParentRect!.Size + new Vector2(2 * Pad, ItemFrame) * scale);
            return;
        }
        var room = width - 2 * Pad;
        PcLayoutBuilder.Move(text.Rect.ParentRect, Pad, Pad, room, 0, scale);
        var height = MathF.Ceiling(text.PreferredHeight / scale) + 2;
        PcLayoutBuilder.Move(text.Rect.ParentRect, Pad, Pad, room, height, scale);

        var y = height + ButtonsGap;
        for (var i = 0; i < MaxActions; i++)
            if (actions[i] != null)
            {
                PcLayoutBuilder.Move((UiRect)buttons[i].Transform, Pad, y, room, ButtonHeight, scale);
                PcLayoutBuilder.Move(buttons[i].Owner.GetBelow<PcText>()?.Rect.ParentRect, 0, 0, room, ButtonHeight, scale);
                y += ButtonPitch;
            }
        panel.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width, y + 4) * scale);
    }

    void SetAction(int row, (string? Label, Action? Run) action)
    {
        var isShown = !string.IsNullOrEmpty(action.Label) && action.Run != null;
        actions[row] = isShown ? action.Run : null;
        buttons[row].Owner.ActiveSelf = isShown;
        if (isShown)
            ZyrUi.SetLabel(buttons[row], action.Label);
    }

    void Appear(UiRect slot, bool isTapped)
    {
        ShownFor = slot;
        panel.Owner.ActiveSelf = true;
        panel.Owner.Index = int.MaxValue;
        if (isTapped)
            touch.TrackTapped(slot);
        else
            touch.Track(slot);
        PlaceAtSlot();
    }

    void PlaceAtSlot()
    {
        if (!IsOpen || ShownFor is not { Owner.Gone: false } slot)
            return;
        Span<Vector2> corners = stackalloc Vector2[4];
        slot.Corners(corners);
        if (Beside != null)
        {
            Span<Vector2> sides = stackalloc Vector2[4];
            Beside.Corners(sides);
            for (var i = 0; i < corners.Length; i++)
                corners[i].X = sides[i].X;
        }
        HelpBubble.PlaceAtSlot(panel, scale, corners);
        side?.PlaceAfter(panel, corners);
    }

    void Close()
    {
        if (Unpick != null)
            Handlers.Run(Unpick, "to let go of what a tooltip explained");
        else
            Hide();
    }

    void Act(int row)
    {
        var action = actions[row];
        Hide();
        Handlers.Run(action, "to do what a tooltip offers");
    }

    HelpBubble MakeSide()
    {
        var made = new HelpBubble(window, "Item side bubble", scale);
        BubbleTouch.OverWindows(made.Root, window);
        return made;
    }
}
