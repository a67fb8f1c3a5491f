namespace ZyrMobile.Stage.UI;

/// <summary>
/// Raises the window whose field is typed in above the on-screen keyboard, and lowers it again afterwards. A window
/// that the player drags meanwhile keeps its new place.
/// </summary>
[UpdateOrder(late: FrameOrder.KeyboardLift)]
public sealed class SoftKeyboardLift : Component
{
    const int MaxLifted = 8;

    /// <summary>How fast windows move: what is left of the way after a second is e to the minus this.</summary>
    const float LiftRate = 14;

    /// <summary>Ancestors as high as this share of the canvas are layers of the screen, no windows.</summary>
    const float LayerShare = 0.95f;

    // The last half unit is done at once.
    const float Settled = 0.5f, Moved = 1e-6f;

    static SoftKeyboardLift? instance;

    readonly List<Lifted> lifted = [];

    /// <summary>Whether the player is typing into a field: keys then mean letters, nothing else.</summary>
    public static bool AnyBoxTyping => UiInput.Selected?.Get<InputField>() is { IsTyping: true };

    /// <summary>Has windows lifted from now on.</summary>
    public static void Install()
    {
        if (!instance.Lives())
            instance = new SceneObject("Soft keyboard lift").Add<SoftKeyboardLift>();
    }

    protected override void LateUpdate()
    {
        if (lifted.Count == 0 && !SoftKeyboard.Supported)
            return;
        try
        {
            Step(Clock.UnscaledDelta);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a window could not be lifted above the keyboard", failure);
            RestoreAll();
        }
    }

    protected override void Disabled() => RestoreAll();

    void Step(float seconds)
    {
        var field = Focused();
        var canvas = field?.Owner.GetAbove<Canvas>()?.Topmost.Transform as UiRect;
        var keyboard = canvas == null ? 0 : SoftKeyboard.HeightIn(canvas.Owner.Get<Canvas>());
        var active = keyboard > 0 ? Take(field!, canvas!, keyboard) : null;
        var share = 1 - MathF.Exp(-LiftRate * seconds);
        for (var i = lifted.Count - 1; i >= 0; i--)
        {
            var at = lifted[i];
            if (at.Window.Owner.Gone)
            {
                lifted.RemoveAt(i);
                continue;
            }
            var dragged = at.Window.AnchoredPosition - at.LastSet;
            if (dragged.LengthSquared() > Moved)
                (at.Base, at.WasDragged) = (at.Base + dragged, true);
            var target = at == active ? Want(field!, at.Window, at.Canvas, keyboard, at.Lift) : 0;
            at.Lift = Math.Abs(target - at.Lift) <= Settled ? target : at.Lift + (target - at.Lift) * share;
            if (!at.Window.Owner.IsActive || at.Canvas.Owner.Gone || at.Lift <= 0 && target <= 0)
            {
                Restore(at);
                lifted.RemoveAt(i);
                continue;
            }
            at.LastSet = at.Window.AnchoredPosition = at.Base + new Vector2(0, at.Lift * UnitsOf(at.Canvas, at.Window.ParentRect!));
        }
    }

    static InputField? Focused() =>
        UiInput.Selected?.Get<InputField>() is { IsTyping: true, IsReadOnly: false, IsUsable: true } field && field.Owner.GetAbove<SoftKeyboardOwnLift>() == null
            ? field
            : null;

    /// <summary>The record of the window that a field belongs to, if that has to rise.</summary>
    Lifted? Take(InputField field, UiRect canvas, float keyboard)
    {
        var window = WindowOf((UiRect)field.Transform, canvas);
        if (window == null)
            return null;
        foreach (var known in lifted)
            if (known.Window == window)
                return known;
        if (lifted.Count >= MaxLifted || Want(field, window, canvas, keyboard, 0) <= 0)
            return null;
        var position = window.AnchoredPosition;
        var made = new Lifted { Window = window, Canvas = canvas, Base = position, LastSet = position };
        lifted.Add(made);
        return made;
    }

    /// <summary>The outermost ancestor that is no layer of the screen.</summary>
    static UiRect? WindowOf(UiRect field, UiRect canvas)
    {
        var window = field.ParentRect;
        for (var rect = field.ParentRect; rect != null && rect != canvas; rect = rect.ParentRect)
            if (rect.AreaIn(canvas).Height is var height && height > 1 && height < LayerShare * canvas.Size.Y)
                window = rect;
        return window == canvas ? null : window;
    }

    /// <summary>How far a window has to stand above its own place. Heights count from the canvas's bottom.</summary>
    static float Want(InputField field, UiRect window, UiRect canvas, float keyboard, float lift)
    {
        var floor = canvas.Area.Bottom + lift;
        var wanted = keyboard + SoftKeyboard.GapUnits;
        var box = ((UiRect)field.Transform).AreaIn(canvas);
        var need = wanted - (box.Bottom - floor);
        if (need <= 0)
            return 0;
        var height = canvas.Size.Y;
        var rise = Math.Min(need, Math.Max(0, height - (window.AreaIn(canvas).Top - floor)));
        // The line that is typed in matters more than the window's upper edge.
        var (bottom, top) = TypingLine(field, box, canvas);
        var lineNeed = wanted - (bottom - floor);
        if (rise < lineNeed)
            rise = Math.Min(lineNeed, Math.Max(rise, height - (top - floor)));
        return Math.Max(rise, 0);
    }

    static (float Bottom, float Top) TypingLine(InputField field, Area box, UiRect canvas)
    {
        if (!field.IsMultiLine || field.Label is not { } label || label.Laid is not { LineCount: > 0 } laid)
            return (box.Bottom, box.Top);
        var line = laid.Line(laid.RowOf(Math.Clamp(field.Caret - field.ShownStart, 0, label.Text.Length)));
        var toCanvas = canvas.ToLocal(label.Rect.ToScreen(new(0, line.Top)));
        var below = canvas.ToLocal(label.Rect.ToScreen(new(0, line.Top - Math.Max(line.Height, 1))));
        var top = Math.Clamp(toCanvas.Y, box.Bottom, box.Top);
        return (Math.Clamp(below.Y, box.Bottom, top), top);
    }

    /// <summary>Units of a rectangle that make one of the canvas, upwards.</summary>
    static float UnitsOf(UiRect canvas, UiRect rect) => rect.World.M22 == 0 ? 1 : canvas.World.M22 / rect.World.M22;

    void RestoreAll()
    {
        foreach (var at in lifted)
            if (!at.Window.Owner.Gone)
                Restore(at);
        lifted.Clear();
    }

    static void Restore(Lifted at)
    {
        at.Window.AnchoredPosition = at.Base;
        if (at.WasDragged)
            PcDragArea.KeepInside(at.Window);
    }

    sealed class Lifted
    {
        public required UiRect Window, Canvas;

        /// <summary>Where the window stands without any lift, and where it was put last.</summary>
        public Vector2 Base, LastSet;
        public float Lift;
        public bool WasDragged;
    }
}
