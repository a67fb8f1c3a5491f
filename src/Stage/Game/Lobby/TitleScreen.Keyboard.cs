using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// Room for the on-screen keyboard of a phone.
public sealed partial class TitleScreen
{
    /// <summary>Screen pixels between the on-screen keyboard and the login window.</summary>
    public const int KeyboardGapPx = 12;

    /// <summary>How quickly the screen makes room for the keyboard, a second.</summary>
    public const float LiftRate = 14;

    /// <summary>What stays where it is while the rest makes room, with its place.</summary>
    readonly List<(UiRect Control, Vector2 Home)> keptDown = [];
    float lift;

    /// <summary>All has its place for this screen.</summary>
    void FindKeptDown()
    {
        keptDown.Clear();
        foreach (var kept in (ReadOnlySpan<UiRect?>)[ControlOf(BottomBar), ControlOf(FlightBottom), ControlOf(Messages), version])
            if (kept != null)
                keptDown.Add((kept, kept.AnchoredPosition));
        KeepDown();
    }

    /// <summary>Lifts the screen so far that the window that is typed in stands above the keyboard, but never beyond the top.</summary>
    void MakeRoomForKeyboard(float seconds)
    {
        if (loginWindow == null || context.Canvas.Owner.GetAbove<Canvas>() is not { } canvas)
            return;
        var keyboard = SoftKeyboard.HeightIn(canvas);
        if (keyboard <= 0 && lift == 0)
            return;
        var unit = 1 / canvas.Topmost.Scale;
        var target = 0f;
        if (keyboard > 0 && loginWindow.Owner.IsActive && (user is { IsTyping: true } || password is { IsTyping: true }))
        {
            var area = loginWindow.ScreenArea;
            target = Math.Clamp(unit * KeyboardGapPx + keyboard - (area.Bottom * unit - lift), 0, Math.Max(0, layout.H - (area.Top * unit - lift)));
        }
        lift = Math.Abs(target - lift) >= unit / 2 ? lift + (1 - MathF.Exp(-LiftRate * seconds)) * (target - lift) : target;
        root.AnchoredPosition = new(0, lift);
        KeepDown();
    }

    void KeepDown()
    {
        foreach (var (control, home) in keptDown)
            control.AnchoredPosition = home with { Y = home.Y - lift };
    }
}
