using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Dragging turns the camera, wheel and two fingers zoom it. A press that does neither is a tap, or a long one.
/// </summary>
partial class ZyrCameraRig
{
    const float ReferenceDpi = 96;
    const int NoFinger = int.MinValue;

    readonly DoubleClickTracker clicks = new();

    // The press on the world that is going on.
    bool isPressed, isDragging;
    double pressedSince;
    Vector2 pressedAt, lastAt;

    /// <summary>The press was a drag, a long press or a double tap, so its end is no tap.</summary>
    bool isPressSpent;

    Vector2 rightLast;
    int fingerA = NoFinger, fingerB = NoFinger;
    // Pixels between the fingers; 0 before they were measured.
    float pinch;
    bool isHeldByTest;

    /// <summary>Takes a tap before the world gets it.</summary>
    public static Func<bool>? TapTaken { get; set; }

    public event Action<Vector2>? Tapped;
    /// <summary>Comes with the second press.</summary>
    public event Action<Vector2>? DoubleTapped;
    public event Action<Vector2>? LongPressed;
    public event Action<Vector2>? Pressed;

    /// <summary>A finger or button is down on the world.</summary>
    public bool Holding => isPressed || fingerA != NoFinger || isHeldByTest;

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
        if (Input.Touches.Length > 0)
        {
            HandleTouches(Input.Touches);
            return;
        }
        if (fingerA != NoFinger)
            ForgetFingers();
        var mouse = Input.Mouse;
        var isOverUi = UiInput.IsOver(Input.MousePointer);
        if (MathF.Abs(Input.Wheel) > 0.001f && !isOverUi)
            Wheel(Input.Wheel * CameraDistance.WheelNotch);

        if (Input.ButtonPressed(Input.RightButton))
        {
            rightLast = mouse;
            clicks.Forget();
        }
        if (Input.ButtonHeld(Input.RightButton))
        {
            Turn(mouse - rightLast);
            rightLast = mouse;
        }

        if (Input.ButtonPressed(Input.LeftButton) && !isOverUi)
            BeginPress(mouse);
        if (!isPressed || isHeldByTest)
            return;
        if (Input.ButtonHeld(Input.LeftButton))
        {
            Drag(mouse);
            CheckLongPress(mouse);
        }
        else
            EndPress(mouse);
    }

    void HandleTouches(ReadOnlySpan<Touch> touches)
    {
        Touch? first = null, second = null;
        foreach (var touch in touches)
        {
            if (touch.Phase == TouchPhase.Began && touch.Id != fingerA && touch.Id != fingerB && !UiInput.IsOver(touch.Id))
                if (fingerA == NoFinger)
                {
                    fingerA = touch.Id;
                    BeginPress(touch.Position);
                }
                else if (fingerB == NoFinger)
                {
                    (fingerB, pinch, isPressed) = (touch.Id, 0, false);
                    clicks.Forget();
                }
            if (touch.Id == fingerA)
                first = touch;
            else if (touch.Id == fingerB)
                second = touch;
        }
        if (first is not { } one)
            ForgetFingers();
        else if (second is { } other)
            Pinch(one, other);
        else
        {
            (fingerB, pinch) = (NoFinger, 0);
            Drag(one.Position);
            if (one.Phase != TouchPhase.Ended)
            {
                CheckLongPress(one.Position);
                return;
            }
            fingerA = NoFinger;
            if (one.IsTaken)
            {
                isPressed = false;
                clicks.Forget();
            }
            EndPress(one.Position);
        }
    }

    void Pinch(in Touch one, in Touch other)
    {
        var apart = Vector2.Distance(one.Position, other.Position);
        if (pinch > 0)
            SetZoom(CameraDistance.Clamp(pinch * DistanceInUse / Math.Max(apart, 1), restore: true, InfiniteZoom));
        pinch = apart;
        if (one.Phase != TouchPhase.Ended && other.Phase != TouchPhase.Ended)
            return;
        // The finger that stays goes on turning the camera, and never taps.
        var stays = one.Phase != TouchPhase.Ended ? one : other;
        ForgetFingers();
        if (stays.Phase == TouchPhase.Ended)
            return;
        fingerA = stays.Id;
        isPressed = isDragging = isPressSpent = true;
        pressedAt = lastAt = stays.Position;
    }

    void ForgetFingers() => (fingerA, fingerB, pinch, isPressed) = (NoFinger, NoFinger, 0, false);

    void BeginPress(Vector2 at)
    {
        var window = EngineHost.Current.Window;
        var box = DoubleClickRules.BoxScreenPixels(OptionSet.LensFlare.PcPixelScale(window.Width, window.Height, ZyrWorld.HudScale));
        (isPressed, isDragging, pressedSince) = (true, false, Clock.UnscaledTime);
        pressedAt = lastAt = at;
        var isDouble = isPressSpent = clicks.Press(at.X, window.Height - at.Y, (long)Math.Round(Clock.UnscaledTime * 1000), box, DoubleClickRules.TimeMs);
        Pressed?.Invoke(at);
        if (isDouble)
            DoubleTapped?.Invoke(at);
    }

    void Drag(Vector2 to)
    {
        if (!isPressed)
            return;
        if (!isDragging && Vector2.Distance(to, pressedAt) > WorldInput.TapSlop)
        {
            isDragging = isPressSpent = true;
            clicks.Forget();
        }
        if (isDragging)
            Turn(to - lastAt);
        lastAt = to;
    }

    void CheckLongPress(Vector2 at)
    {
        if (!isPressed || isPressSpent || Clock.UnscaledTime - pressedSince < WorldInput.LongPressSeconds)
            return;
        isPressSpent = true;
        clicks.Forget();
        LongPressed?.Invoke(at);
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
