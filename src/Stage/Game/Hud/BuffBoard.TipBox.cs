/*
 * Shows one tip for the whole board, written for the icon in explained. Tapping, resting and
 * leaving an icon go through ToggleTip, RestOn and LeaveIcon, which open or close it depending on
 * isKept. OpenTip calls RefillTip, which sets up the button and has WriteTime write the lines, fit
 * the box and place it. While it is open, Tick calls WriteTime again to keep the time current.
 * BuildTip has to run before any of this.
 */
using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The tip beside an icon, with a button where the player can do something about it. Sizes are HUD units.
public sealed partial class BuffBoard
{
    const int TipWidth = 216, CancelMinWidth = 90, CancelHeight = 24, CancelGap = 6;
    const uint White = uint.MaxValue;

    /// <summary>
    /// These three are filled anew for each text, to spare allocations while the time counts down.
    /// </summary>
    readonly List<TooltipLine> lines = [];
    readonly List<string> stateLines = [];
    readonly StringBuilder rich = new(512);

    UiRect tip = null!;
    PcText tipText = null!;
    Button action = null!;
    BubbleTouch touch = null!;

    /// <summary>
    /// The icon the tip belongs to; null while the tip is closed.
    /// </summary>
    BoardIcon? explained;
    // A tip that opened under a resting mouse closes when the mouse leaves; a tap keeps it.
    bool isKept;
    /// <summary>
    /// The whole second last written, −1 for no end. WriteTime skips its work while it stays the
    /// same.
    /// </summary>
    long secondsShown;

    void BuildTip()
    {
        // It moves about later: the frame's parts must not be rounded for one place.
        tip = PcLayoutBuilder.Place(Root, "Tooltip", 0, 0, TipWidth, 72, scale);
        HelpBubble.Inside(tip, scale, takesTouches: true);
        // Taps on the tip must not reach what lies below it.
        tip.Owner.Find("Blocker")!.Add<ControlTap>();
        PcLayoutBuilder.Frame8(tip, @"interface\frame\frame_tooltip_", scale);
        tipText = PcLayoutBuilder.AddText(tip, "", HelpBubble.Pad, HelpBubble.Pad, HelpBubble.WrapPx, 16, Alignment.UpperLeft, Vector4.One, scale);
        (tipText.Wrap, tipText.RichText) = (true, true);
        // Bound once for all icons: Act looks at explained when the button is pressed.
        action = PcLayoutBuilder.TextButton(tip, "Cancel", HelpBubble.Pad, 30, HelpBubble.WrapPx, CancelHeight, scale, Act);
        tip.Owner.ActiveSelf = false;
        touch = BubbleTouch.On(tip)!;
        (touch.Away, touch.Gone) = (CloseTip, CloseTip);
    }

    void ToggleTip(BoardIcon icon)
    {
        // A tap on an icon whose tip the mouse opened keeps that tip; only a tap on a kept one
        // closes it.
        if (explained == icon && isKept)
            CloseTip();
        else
            OpenTip(icon, keep: true);
    }

    void RestOn(BoardIcon icon)
    {
        // A tip kept by a tap is not replaced when the mouse rests on another icon.
        if (!isKept)
            OpenTip(icon, keep: false);
    }

    void LeaveIcon(BoardIcon icon)
    {
        if (explained == icon && !isKept)
            CloseTip();
    }

    void OpenTip(BoardIcon icon, bool keep)
    {
        (explained, isKept) = (icon, keep);
        tip.Owner.ActiveSelf = true;
        // Brought to the front, so that no icon covers it.
        tip.Owner.Index = int.MaxValue;
        touch.Track(icon.View.Rect);
        RefillTip(icon);
    }

    void CloseTip()
    {
        (explained, isKept) = (null, false);
        touch.Track(null);
        tip.Owner.ActiveSelf = false;
    }

    /// <summary>Writes the tip anew if it explains this icon.</summary>
    void RefillTip(BoardIcon icon)
    {
        // Callers pass whichever icon changed, so most calls may concern no open tip.
        if (icon != explained)
            return;
        var label = ActionLabel(icon);
        // Must be settled before WriteTime, because SizeTip makes room for the button only if it
        // is active.
        action.Owner.ActiveSelf = label != null;
        if (label != null)
            ZyrUi.SetLabel(action, label);
        WriteTime(Clock.Real, force: true);
    }

    string? ActionLabel(BoardIcon icon)
    {
        // An item gets a button only if somebody handles the click and a label that isn't empty
        // comes back.
        if (icon.Item != null)
            return ItemClicked != null && Handlers.Ask(ItemAction, icon.Item, null, "to name an item's button") is { Length: > 0 } label ? label : null;
        // The fallback is true only if CancelAvailable isn't set: without that check the button is
        // offered, while a check that fails hides it.
        return OffersCancel(icon) && CancelRequested != null && Handlers.Ask(CancelAvailable, icon.Buff.Cancel, CancelAvailable == null, "to offer the end of a buff")
            ? BuffProtocol.CancelText(text)
            : null;
    }

    /// <param name="force">Also within the same second.</param>
    void WriteTime(double now, bool force)
    {
        if (explained is not { } icon)
            return;
        // Time that has run out counts as 0, because −1 is kept for icons without an end.
        var left = icon.LeftMs(now) is { } ms ? (long)Math.Max(0, ms) : -1;
        // Whole seconds, rounded down: 4,999 ms give 4, so the text is written again when 3,999 is
        // reached.
        var seconds = left < 0 ? -1 : left / 1000;
        if (!force && seconds == secondsShown)
            return;
        secondsShown = seconds;
        lines.Clear();
        WriteLines(icon, left);
        var written = HelpBubble.RichText(rich, lines);
        // Many texts stay the same from one second to the next, and then the box needs no new
        // fitting.
        if (!force && written == tipText.Text)
            return;
        tipText.Text = written;
        SizeTip();
    }

    /// <param name="left">Milliseconds; −1 without an end.</param>
    void WriteLines(BoardIcon icon, long left)
    {
        if (icon.Item != null)
            Handlers.Run(() => ItemLines?.Invoke(icon.Item, Math.Max(0, left), lines), "to explain a timed item");
        else if (icon.IsTimer)
            lines.Add(new(Handlers.Ask(icon.TimerText, Math.Max(0, left), null, "to explain a countdown") ?? "", White));
        else if (icon.IsState)
        {
            AbnormalStates.TooltipLines(icon.State, endless: left < 0, Math.Max(0, left), text, stateLines);
            foreach (var line in stateLines)
                lines.Add(new(line, White));
        }
        else
        {
            var buff = icon.Buff;
            var time = BuffProtocol.RemainingText(left, endless: left < 0, text);
            if (BuffTooltip.IsPseudoState(buff.SkillId))
                BuffTooltip.PseudoStateLines(buff.Name, buff.Details, buff.Target, time, buff.Premium, text, lines);
            else
                BuffTooltip.Lines(buff.Name, icon.Stopped, buff.Details, buff.Target, time, buff.Premium, text, lines);
        }
        // The box is fitted to its lines, so there is at least an empty one.
        if (lines.Count == 0)
            lines.Add(new("", White));
    }

    void SizeTip()
    {
        var hasAction = action.Owner.ActiveSelf;
        var width = HelpBubble.Fit(tipText, lines, scale, hasAction ? CancelMinWidth : 0, TooltipWidth.BuffWrapPx);
        // The text's size is in scaled pixels and the layout counts in HUD units: at a scale of 2,
        // 80 pixels are 40 units.
        var height = HelpBubble.Pad + tipText.Rect.ParentRect!.Size.Y / scale;
        if (hasAction)
        {
            PcLayoutBuilder.Move((UiRect)action.Transform, HelpBubble.Pad, height + CancelGap, width, CancelHeight, scale);
            PcLayoutBuilder.Move(action.Owner.GetBelow<PcText>()?.Rect.ParentRect, 0, 0, width, CancelHeight, scale);
            // The button stands below the text, so the box grows by the gap and the button's
            // height.
            height += CancelGap + CancelHeight;
        }
        tip.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width + 2 * HelpBubble.Pad, height + HelpBubble.Pad) * scale);
        PlaceTip();
    }

    void PlaceTip()
    {
        // LayOut calls this too, also while no tip is open.
        if (explained == null)
            return;
        Span<Vector2> corners = stackalloc Vector2[4];
        explained.View.Rect.Corners(corners);
        HelpBubble.PlaceAtSlot(tip, scale, corners);
    }

    void Act()
    {
        if (explained is { Item: { } item })
        {
            // CloseTip empties explained, but item was taken out before. The handler gets a copy,
            // so it can't change the board's entry.
            CloseTip();
            Handlers.Run(ItemClicked, item with { }, "to answer a timed item's button");
        }
        else if (explained != null)
            Cancel(explained);
    }
}
