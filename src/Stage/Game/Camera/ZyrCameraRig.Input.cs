using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Dragging turns the camera, wheel and two fingers zoom it. A press that does neither is a tap, or a long one.
/// </summary>
partial class ZyrCameraRig
{
    const float ReferenceDpi = 96;
    const int Nobody = int.MinValue;

    readonly DoubleClickTracker clicks = new();

    // The press on the world that is going on.
    bool isPressed, isDragging;
    double pressedSince;
    Vector2 pressedAt, lastAt;

    /// <summary>The press was a drag, a long press or a double tap, so its end is no tap.</summary>
    bool isPressSpent;

    /// <summary>The right button went down on the world.</summary>
    bool isTurning;

    /// <summary>The finger or mouse that is down on the world, and a finger that joined the first one.</summary>
    int first = Nobody, second = Nobody;
    Vector2 secondAt;
    bool isHeldByTest;

    /// <summary>Takes a tap before the world gets it.</summary>
    public static Func<bool>? TapTaken { get; set; }

    public event Action<Vector2>? Tapped;
    /// <summary>Comes with the second press.</summary>
    public event Action<Vector2>? DoubleTapped;
    public event Action<Vector2>? LongPressed;
    public event Action<Vector2>? Pressed;

    /// <summary>A finger or button is down on the world.</summary>
    public bool Holding => isPressed || first != Nobody || isHeldByTest;

    // For tests and tools, which have no finger.
    public void DebugTap(Vector2 screen)
    {
        BeginPress(screen);
        EndPress(screen);
    }

    public void DebugPress(Vector2 screen)
    {
        isHeldByTest = true;
        BeginPress(screen);
    }

    public void DebugRelease(Vector2 screen)
    {
        isHeldByTest = false;
        EndPress(screen);
    }

    void HandleInput()
    {
        foreach (ref readonly var done in Input.Events)
        {
            Input.ActOn(done);
            Handle(done);
        }
        Input.ActOn(null);
        CheckLongPress();
    }

    // What a window had is nobody else's, wherever the pointer goes until it is let go.
    void Handle(in InputEvent done)
    {
        switch (done.Kind)
        {
            // A sideways turn would keep the distance that looking up from below gives for a while.
            case InputKind.Wheel when !done.IsUsed && done.Point.Y != 0:
                Wheel(done.Point.Y * CameraDistance.WheelNotch);
                break;
            case InputKind.PointerDown when !done.IsUsed && done.Button == Input.RightButton:
                isTurning = true;
                clicks.Forget();
                break;
            case InputKind.PointerDown when !done.IsUsed && done.IsPress && !isHeldByTest:
                PutDown(done.Pointer, done.Point);
                break;
            case InputKind.PointerMove:
                Move(done);
                break;
            case InputKind.PointerUp:
                Move(done);
                isTurning &= done.Button != Input.RightButton;
                if (done.Button == Input.LeftButton)
                    Lift(done.Pointer, done.IsTaken);
                break;
        }
    }

    void PutDown(int pointer, Vector2 at)
    {
        if (first == Nobody)
        {
            first = pointer;
            BeginPress(at);
        }
        else if (second == Nobody && first != Input.MousePointer && pointer != Input.MousePointer)
        {
            (second, secondAt, isPressed) = (pointer, at, false);
            clicks.Forget();
        }
    }

    void Move(in InputEvent done)
    {
        if (done.Pointer == first)
            if (second == Nobody)
                Drag(done.Point, done.Delta);
            else
                Pinch(done.Point, secondAt);
        else if (done.Pointer == second)
            Pinch(lastAt, done.Point);
        if (isTurning && done.Pointer == Input.MousePointer)
            Turn(done.Delta);
    }

    void Pinch(Vector2 one, Vector2 other)
    {
        var (before, apart) = (Vector2.Distance(lastAt, secondAt), Vector2.Distance(one, other));
        SetZoom(CameraDistance.Clamp(Math.Max(before, 1) * DistanceInUse / Math.Max(apart, 1), restore: true, InfiniteZoom));
        (lastAt, secondAt) = (one, other);
    }

    void Lift(int pointer, bool isTaken)
    {
        if (pointer != first && pointer != second)
            return;
        if (second != Nobody)
        {
            // The finger that stays goes on turning the camera, and never taps.
            if (pointer == first)
                (first, lastAt) = (second, secondAt);
            second = Nobody;
            isPressed = isDragging = isPressSpent = true;
            return;
        }
        first = Nobody;
        if (isTaken)
        {
            isPressed = false;
            clicks.Forget();
        }
        CheckLongPress();
        EndPress(lastAt);
    }

    /// <summary>What is pressed now is no tap later, but may go on turning the view.</summary>
    public void SpendPress() => isPressSpent = true;

    void ForgetPointers() => (first, second, isPressed, isTurning) = (Nobody, Nobody, false, false);

    void BeginPress(Vector2 at)
    {
        var window = EngineHost.Current.Window;
        var box = DoubleClickRules.BoxScreenPixels(OptionSet.LensFlare.PcPixelScale(window.Width, window.Height, ZyrWorld.HudScale));
        (isPressed, isDragging, pressedSince) = (true, false, Input.Now);
        pressedAt = lastAt = at;
        var isDouble = isPressSpent = clicks.Press(at.X, window.Height - at.Y, (long)Math.Round(Input.Now * 1000), box, DoubleClickRules.TimeMs);
        Pressed?.Invoke(at);
        if (isDouble)
            DoubleTapped?.Invoke(at);
    }

    void Drag(Vector2 to, Vector2 moved)
    {
        lastAt = to;
        if (!isPressed)
            return;
        if (!isDragging && Vector2.Distance(to, pressedAt) > WorldInput.TapSlop)
        {
            isDragging = isPressSpent = true;
            clicks.Forget();
        }
        if (isDragging && !isTurning)
            Turn(moved);
    }

    void CheckLongPress()
    {
        if (!isPressed || isPressSpent || isHeldByTest || Input.Now - pressedSince < WorldInput.LongPressSeconds)
            return;
        isPressSpent = true;
        clicks.Forget();
        LongPressed?.Invoke(lastAt);
    }

    void EndPress(Vector2 at)
    {
        if (!isPressed)
            return;
        isPressed = false;
        if (!isPressSpent && !IsTapTaken())
            Tapped?.Invoke(at);
    }

    static bool IsTapTaken()
    {
        try
        {
            return TapTaken?.Invoke() == true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] who takes a tap", failure);
            return false;
        }
    }

    /// <param name="pixels">The way of the pointer on the screen.</param>
    void Turn(Vector2 pixels)
    {
        turn.Stop();
        var dpi = Math.Max(EngineHost.Current.Window.Dpi, ReferenceDpi);
        pixels *= ReferenceDpi / dpi * CameraTurn.RadiansPerPixel * CameraStart.RadToDeg * ZyrOptions.CameraSensitivity;
        Yaw += pixels.X;
        if (ZyrOptions.CameraView != OptionSet.CameraQuarterView)
            Pitch -= pixels.Y;
        Pitch = Math.Clamp(Pitch, -MaxPitch, MaxPitch);
        fade.Set(CameraFade.Hides(PitchRadians));
    }
}
