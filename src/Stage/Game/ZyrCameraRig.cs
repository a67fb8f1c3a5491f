using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The camera in the world: it circles the player's character, zooms, and tells taps. Points are pixels of the screen
/// from the bottom left. A scene takes the camera by switching this off.
/// </summary>
[UpdateOrder(late: LateOrder.Camera)]
public sealed class ZyrCameraRig : Component
{
    /// <summary>Takes a tap before the world gets it.</summary>
    public static Func<bool>? TapTaken { get; set; }
    /// <summary>Zooms out to 5500 units in place of 150.</summary>
    public static bool InfiniteZoom { get; set; }

    public event Action<Vector2>? Tapped;
    public event Action<Vector2>? DoubleTapped;
    public event Action<Vector2>? LongPressed;
    public event Action<Vector2>? Pressed;

    readonly DoubleClickTracker doubleClick = new();
    Vector2 pressedAt;
    double pressedSince;

    /// <summary>The press was a drag, a long press or a double tap, so its end is no tap.</summary>
    bool pressDone;

    /// <summary>Whom it follows; without anybody it stands still.</summary>
    public SceneObject? Target { get; set; }
    /// <summary>A finger or button is down on the world.</summary>
    public bool Holding { get; private set; }

    /// <summary>The point that it looks at.</summary>
    public Vector3 LastFocus { get; private set; }
    /// <summary>Degrees, as <see cref="Pitch"/>.</summary>
    public float Yaw { get; private set; }
    public float Pitch { get; private set; }
    public float DistanceInUse { get; private set; }

    /// <summary>Looks as at the beginning.</summary>
    public void EnterWorld() { }

    /// <param name="stepMs">Time between two shakes.</param>
    public void Shake(float amplitude, int lengthMs, int stepMs) { }

    /// <summary>Turns smoothly to look there.</summary>
    public void TurnToward(Vector3 point) { }

    protected override void Update()
    {
        const float dragPixels = 12, longPress = 0.5f;
        var touch = Input.Touches.Length > 0 ? Input.Touches[0] : (Touch?)null;
        var point = touch?.Position ?? Input.Mouse;
        if (Input.Touches.Length > 1 || Input.ButtonPressed(Input.RightButton))
        {
            (Holding, pressDone) = (false, true);
            doubleClick.Forget();
            return;
        }
        if (touch is { Phase: TouchPhase.Began } || touch == null && Input.ButtonPressed(Input.LeftButton))
            Press(point, touch?.Id ?? Input.MousePointer);
        if (!Holding)
            return;
        if (!pressDone && Vector2.DistanceSquared(point, pressedAt) > dragPixels * dragPixels)
        {
            pressDone = true;
            doubleClick.Forget();
        }
        var released = touch is { Phase: TouchPhase.Ended } || touch == null && !Input.ButtonHeld(Input.LeftButton);
        if (!released && !pressDone && Clock.Real - pressedSince >= longPress)
        {
            pressDone = true;
            doubleClick.Forget();
            RaiseLongPressed(point);
        }
        if (!released)
            return;
        Holding = false;
        if (!pressDone)
            RaiseTapped(point);
    }

    void Press(Vector2 point, int pointer)
    {
        const float pcWidth = 1280, pcHeight = 720, worldScale = 1.25f;
        if (UiInput.IsOver(pointer))
            return;
        var window = EngineHost.Current.Window;
        (Holding, pressedAt, pressedSince) = (true, point, Clock.Real);
        RaisePressed(point);
        var box = DoubleClickRules.BoxScreenPixels(MathF.Sqrt(window.Width / pcWidth * (window.Height / pcHeight)) * worldScale);
        pressDone = doubleClick.Press(point.X, window.Height - point.Y, (long)Math.Round(Clock.Real * 1000), box, DoubleClickRules.TimeMs);
        if (pressDone)
            RaiseDoubleTapped(point);
    }

    // Looks down on the followed one from behind.
    protected override void LateUpdate()
    {
        const float distance = 120, down = 18;
        if (!Target.Lives())
            return;
        LastFocus = Target.Transform.Position + new Vector3(0, 15, 0);
        (Pitch, DistanceInUse) = (down, distance);
        var turn = Space.Turn(Pitch, Yaw, 0);
        Transform.SetLocal(LastFocus - Vector3.Transform(Vector3.UnitZ, turn) * distance, turn, Vector3.One);
    }

    void RaiseTapped(Vector2 screen)
    {
        if (TapTaken?.Invoke() != true)
            Tapped?.Invoke(screen);
    }

    void RaiseDoubleTapped(Vector2 screen) => DoubleTapped?.Invoke(screen);
    void RaiseLongPressed(Vector2 screen) => LongPressed?.Invoke(screen);
    void RaisePressed(Vector2 screen) => Pressed?.Invoke(screen);
}
