/*
 * Shows a framed message box with up to two buttons, sized to fit its text. Show builds the box
 * anew from the layout, sets the text, and only then measures it, takes the matching plan from
 * TimeDrivenCountdown and centres the result. SetText changes the words of the open box but not
 * its size, which stays that of the text given to Show. Close destroys the box and forgets it.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A box in the middle of the screen whose text counts down. It is as large as its text.</summary>
public sealed class TimeDrivenWindow(WorldServices world) : IDisposable
{
    // Numbers of the layout's controls.
    const int MessageId = 11, TileId = 12, OkId = 13, CancelId = 14, TitleId = 15, DragId = 16;

    const string File = "iftimedrivenwnd.txt", Frame = @"interface\frame\mframe_wnd_";

    PcWindow? window;
    PcText? message;

    /// <summary>
    /// Also false when the box's object was destroyed from elsewhere while the field still holds
    /// it.
    /// </summary>
    public bool Open => window is { Root.Owner.Gone: false };

    /// <param name="flags">Which buttons it has: see <see cref="TimeDrivenCountdown.ShowsOkFlag"/>.</param>
    public void Show(string? text, int flags)
    {
        // Comes before the check, so an earlier box goes even when there is no HUD to put a new
        // one on.
        Close();
        if (world.HudRoot is not { } hud || world.Ui is not { } layouts)
            return;
        window = PcLayoutBuilder.Build(hud, layouts, File, "Create", key => world.Text(key), world.HudScale);
        window.Root.Owner.Name = "Countdown";
        var frame = ZyrUi.Fill(ZyrUi.Rect(window.Root, "Frame"));
        frame.Owner.Index = 0;
        PcLayoutBuilder.Frame8(frame, Frame, world.HudScale);
        // Each call gives 1 or 0, so the sum is the number of buttons wanted, 0 to 2, which the
        // plan needs.
        var buttons = ShowButton(OkId, flags & TimeDrivenCountdown.ShowsOkFlag) + ShowButton(CancelId, flags & TimeDrivenCountdown.ShowsCancelFlag);
        message = window.ById.GetValueOrDefault(MessageId)?.Owner.GetBelow<PcText>(inactiveToo: true);
        // Must be off before Resize measures, or the text's preferred width could depend on the
        // box that is yet to be sized.
        message?.Wrap = false;
        SetText(text);
        Resize(buttons);
        if (window.ById.GetValueOrDefault(DragId) is { } drag)
        {
            ZyrUi.Touchable(drag);
            drag.Owner.Add<PcDragArea>().Window = window.Root;
        }
        PcWindowPlace.Centre(window.Root);
        window.Root.Owner.Index = int.MaxValue;
    }

    /// <summary>
    /// Without an open box this does nothing, and null empties the message.
    /// </summary>
    public void SetText(string? text) => message?.Text = text ?? "";

    public void Close()
    {
        window?.Root.Owner.Destroy();
        (window, message) = (null, null);
    }

    public void Dispose() => Close();

    int ShowButton(int id, int wanted)
    {
        window!.ById.GetValueOrDefault(id)?.Owner.ActiveSelf = wanted != 0;
        return wanted != 0 ? 1 : 0;
    }

    void Resize(int buttons)
    {
        var scale = window!.Scale;
        // The plan works in whole desktop pixels, so sizes are divided by the scale here and
        // multiplied again below. Rounding up keeps the text from being cut: at scale 1.5, a width
        // of 301 becomes 200.67, then 201.
        var text = message == null ? default : message.PreferredSize / scale;
        var button = (window.ById.GetValueOrDefault(OkId)?.Size ?? default) / scale;
        var plan = TimeDrivenCountdown.Layout((int)MathF.Ceiling(text.X), (int)MathF.Ceiling(text.Y), buttons, (int)MathF.Round(button.X), (int)MathF.Round(button.Y));
        window.Root.SizeDelta = PcLayoutBuilder.Snap(new Vector2(plan.WindowWidth, plan.WindowHeight) * scale);
        PcLayoutBuilder.Move(window.ById.GetValueOrDefault(MessageId), plan.MessageX, plan.MessageY, plan.MessageWidth, plan.MessageHeight, scale);
        Stretch(TileId, 0, 0, plan.TileWidth, plan.TileHeight);
        Stretch(TitleId, plan.TitleOffsetX, plan.TitleOffsetY, plan.TitleWidth, plan.TitleHeight);
        Stretch(DragId, plan.DragOffsetX, plan.DragOffsetY, plan.DragWidth, plan.DragHeight);

        // From where the layout has them.
        void Stretch(int id, int right, int down, int width, int height)
        {
            // Anchored positions count upwards and Move counts downwards, hence the minus: at
            // scale 1.5, -60 is 40 down. The offset is added to the current position, so this may
            // run only once for each box built.
            if (window.ById.GetValueOrDefault(id) is { } control)
                PcLayoutBuilder.Move(control, MathF.Round(control.AnchoredPosition.X / scale) + right, MathF.Round(-control.AnchoredPosition.Y / scale) + down, width, height, scale);
        }
    }
}
