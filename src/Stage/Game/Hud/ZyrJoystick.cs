using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The stick that a finger walks with. Pushed far enough up it locks, and the character runs on.</summary>
public sealed class ZyrJoystick : Component, IHitFilter, IPointerDown, IPointerUp, IDragReady, IDrag
{
    /// <summary>How far from its middle a finger takes the stick, in units of the big controls.</summary>
    public const float TouchRadius = 166.4f;

    /// <summary>No finger holds the stick.</summary>
    public const int NoPointer = int.MinValue;

    const float LeastPush = 1e-5f;

    UiRect root = null!;
    ZyrJoystickLockView lockView = null!;
    int pointer = NoPointer;
    Vector2 center, pressedAt;
    double pressedSince;
    bool steers, onKnob, unlocked;
    AutoRunLock.Stage stage;

    /// <summary>The ring around the stick.</summary>
    public UiRect Base { get; private set; } = null!;
    public UiRect Knob { get; private set; } = null!;

    /// <summary>Where the stick points, one unit long; zero at rest.</summary>
    public Vector2 Value { get; private set; }
    public bool Locked { get; private set; }

    /// <summary>A short tap on the stick.</summary>
    public Action? MountTapped { get; set; }

    /// <summary>Canvas units of one unit of the big controls.</summary>
    public float Unit { get; private set; } = 1;

    // A mouse aims well: on a desktop the ground around the ring stays free for it.
    static float Reach => EngineHost.Options.Phone ? TouchRadius : OriginHud.StickBase / 2;

    public static ZyrJoystick Create(UiRect hud)
    {
        var zone = CornerRect(hud, "JoystickZone", 0);
        zone.Owner.Add<Picture>(static touched => touched.Color = default);
        var stick = zone.Owner.Add<ZyrJoystick>();
        stick.root = hud;
        stick.Base = CornerRect(hud, "Joystick", 1);
        var ring = Show(stick.Base, "joystick_base", new(0, 0, 0, 0.35f));
        stick.lockView = new(stick, ring);
        stick.Knob = ZyrUi.Centered(ZyrUi.Rect(stick.Base, "Knob"), 0, 0);
        Show(stick.Knob, "joystick_knob", ZyrUi.Gold with { W = 0.75f });
        stick.Resize(1);
        return stick;
    }

    public void Unlock()
    {
        if (Locked)
            Lock(false);
    }

    /// <summary>Shows whether the player rides.</summary>
    public void SetMounted(bool mounted)
    {
        if (!Knob.Owner.Gone && HudSprites.Get(mounted ? "ride_on" : "joystick_knob") is { } sprite && Knob.Owner.Get<SpritePicture>() is { } picture)
            (picture.Sprite, picture.Color) = (sprite, Vector4.One);
    }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit)
    {
        Unit = float.IsFinite(unit) && unit > 0 ? unit : 1;
        Base.SizeDelta = new(OriginHud.StickBase * Unit);
        Knob.SizeDelta = new(OriginHud.StickKnob * Unit);
        lockView.Resize(Unit);
        if (pointer == NoPointer)
            PlaceAtDefault();
    }

    public bool IsHit(Vector2 screenPoint) => ((UiRect)Transform).ToLocal(screenPoint).Length() <= Reach * Unit;

    public void PointerDown(PointerEvent e)
    {
        if (pointer != NoPointer)
            return;
        (pointer, pressedAt, pressedSince) = (e.Id, e.Position, Clock.UnscaledTime);
        (steers, unlocked) = (false, Locked);
        Unlock();
        onKnob = Vector2.Distance(PointOf(e), center) <= OriginHud.StickRideTapRadius * Unit;
        Knob.AnchoredPosition = Value = default;
    }

    // It has a threshold of its own.
    public void DragReady(PointerEvent e) => e.UsesDragThreshold = false;

    public void Drag(PointerEvent e)
    {
        if (e.Id != pointer)
            return;
        steers |= Vector2.Distance(e.Position, pressedAt) > OriginHud.JoystickDeadZonePixels;
        if (steers)
            Feed((PointOf(e) - center) / Unit);
    }

    public void PointerUp(PointerEvent e)
    {
        if (e.Id != pointer)
            return;
        var taps = onKnob && !steers && !unlocked && Clock.UnscaledTime - pressedSince <= OriginHud.RideTapSeconds;
        var locks = steers && stage == AutoRunLock.Stage.Armed;
        LetGo();
        if (e.IsTaken)
            return;
        if (locks)
            Lock(true);
        if (taps)
            Handlers.Run(MountTapped, "to answer a tap on the stick");
    }

    protected override void FocusChanged(bool focused)
    {
        if (!focused)
            LetGo();
    }

    protected override void PauseChanged(bool paused)
    {
        if (paused)
            LetGo();
    }

    protected override void Disabled() => LetGo();

    /// <param name="push">From the middle, in units of the big controls.</param>
    void Feed(Vector2 push)
    {
        Change(AutoRunLock.DragStage(push.X, push.Y));
        var (x, y) = stage == AutoRunLock.Stage.Armed ? (0, AutoRunLock.SpotDistance) : OriginHud.Knob(push.X, push.Y, OriginHud.StickTravel);
        Knob.AnchoredPosition = new Vector2(x, y) * Unit;
        Value = push.Length() is > LeastPush and var length ? push / length : default;
    }

    void LetGo()
    {
        pointer = NoPointer;
        (steers, onKnob, unlocked, Value) = (false, false, false, default);
        if (Base.Owner.Gone)
            return;
        Change(AutoRunLock.Stage.None);
        PlaceAtDefault();
    }

    void PlaceAtDefault()
    {
        // On a narrow screen it stays in its corner: the chat begins beside it.
        var (x, y) = OriginHud.JoystickDefault(Math.Min(root.Size.Y / Unit, OriginHud.DesignHeight));
        center = new Vector2(x, y) * Unit;
        Base.AnchoredPosition = center;
        Knob.AnchoredPosition = default;
        var zone = (UiRect)Transform;
        (zone.AnchoredPosition, zone.SizeDelta) = (center, new(2 * TouchRadius * Unit));
    }

    void Change(AutoRunLock.Stage now)
    {
        if (now == stage)
            return;
        stage = now;
        lockView.Show(stage, Locked);
    }

    void Lock(bool on)
    {
        Locked = on;
        Knob.Owner.ActiveSelf = !on;
        lockView.Show(stage, on);
    }

    Vector2 PointOf(PointerEvent e) => root.ToLocal(e.Position) - root.Area.Min;

    static UiRect CornerRect(UiRect hud, string name, int index)
    {
        var rect = ZyrUi.Rect(hud, name);
        (rect.AnchorMin, rect.AnchorMax) = (default, default);
        rect.Owner.Index = index;
        return rect;
    }

    static SpritePicture Show(UiRect rect, string name, Vector4 plain) => rect.Owner.Add<SpritePicture>(picture =>
    {
        picture.TakesTouches = false;
        picture.Sprite = HudSprites.Get(name);
        if (picture.Sprite == null)
            (picture.Sprite, picture.Color) = (ZyrUi.Circle, plain);
    });
}
