using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows where the stick locks, and that it is locked.</summary>
public sealed class ZyrJoystickLockView
{
    public static readonly Vector4 Gold = new Vector4(231, 184, 62, 255) / 255, LockOnGold = new Vector4(88, 58, 0, 255) / 255,
        ArmedGold = new Vector4(231, 184, 62, 215) / 255;

    // The padlock beside the spot it lies in.
    const float GlyphShare = 0.5f;

    readonly SpritePicture ring, disc, dashed, glyph;
    readonly Vector4 ringColor;
    readonly Picture line;
    readonly UiRect spot;

    /// <param name="ring">The stick's own ring, which is gold while the stick is locked.</param>
    public ZyrJoystickLockView(ZyrJoystick stick, SpritePicture ring)
    {
        (this.ring, ringColor) = (ring, ring.Color);
        line = ZyrUi.Centered(ZyrUi.Rect(ring.Rect, "AutoRunLine"), 0, 0).Owner.Add<Picture>(static line => (line.Color, line.TakesTouches) = (Gold, false));
        spot = ZyrUi.Centered(ZyrUi.Rect(ring.Rect, "AutoRunSpot"), 0, 0);
        (disc, dashed, glyph) = (Part("Disc", ZyrUi.Circle), Part("Dashed", ZyrJoystickLockSprites.DashedRing), Part("Lock", ZyrJoystickLockSprites.Padlock));
        disc.Owner.Add<ZyrJoystickLockTouch>(touch => touch.Stick = stick);
        Show(AutoRunLock.Stage.None, locked: false);
    }

    public void Resize(float unit)
    {
        const float edge = OriginHud.StickBase / 2, length = AutoRunLock.SpotDistance - AutoRunLock.SpotSize / 2 - edge;
        (spot.SizeDelta, spot.AnchoredPosition) = (new(AutoRunLock.SpotSize * unit), new(0, AutoRunLock.SpotDistance * unit));
        disc.Rect.SizeDelta = dashed.Rect.SizeDelta = spot.SizeDelta;
        glyph.Rect.SizeDelta = spot.SizeDelta * GlyphShare;
        (line.Rect.SizeDelta, line.Rect.AnchoredPosition) = (new Vector2(AutoRunLock.LineWidth, length) * unit, new(0, (edge + length / 2) * unit));
    }

    public void Show(AutoRunLock.Stage stage, bool locked)
    {
        // Only the pictures go: whoever presses the locked spot still steers by it after it is gone.
        var isArmed = stage == AutoRunLock.Stage.Armed;
        line.IsEnabled = locked;
        ring.Color = locked ? Gold with { W = ringColor.W } : ringColor;
        (disc.IsEnabled, disc.Color) = (locked || isArmed, locked ? Gold : ArmedGold);
        // It lies outside of the stick's own reach, and unlocks it.
        disc.TakesTouches = locked;
        dashed.IsEnabled = !locked && stage == AutoRunLock.Stage.Shown;
        (glyph.IsEnabled, glyph.Color) = (locked || dashed.IsEnabled, locked ? LockOnGold : Vector4.One);
    }

    SpritePicture Part(string name, Sprite sprite) => ZyrUi.Centered(ZyrUi.Rect(spot, name), 0, 0).Owner.Add<SpritePicture>(part =>
        (part.Sprite, part.TakesTouches) = (sprite, false));
}

/// <summary>Hands what happens to the locked spot on to the stick.</summary>
public sealed class ZyrJoystickLockTouch : Component, IPointerDown, IPointerUp, IDragReady, IDrag
{
    public ZyrJoystick? Stick { get; set; }

    public void PointerDown(PointerEvent e) => Stick?.PointerDown(e);
    public void PointerUp(PointerEvent e) => Stick?.PointerUp(e);
    public void DragReady(PointerEvent e) => Stick?.DragReady(e);
    public void Drag(PointerEvent e) => Stick?.Drag(e);
}

/// <summary>The signs of the lock, drawn once.</summary>
public static class ZyrJoystickLockSprites
{
    static readonly DrawnSprite
        ring = new("autorun_dashed", 128, static (x, y) => DrawnSprite.White(0.5f - DashesAway(new(x + 0.5f, y + 0.5f), 128))),
        padlock = new("autorun_lock", 64, static (x, y) => DrawnSprite.White(0.5f - 64 * PadlockAway((x + 0.5f) / 64 - 0.5f, (y + 0.5f) / 64)));

    public static Sprite DashedRing => ring.Sprite;
    public static Sprite Padlock => padlock.Sprite;

    /// <summary>Pixels to the nearest of twelve dashes; negative inside.</summary>
    static float DashesAway(Vector2 at, float side)
    {
        const int dashes = 12;
        const float halfDash = 0.275f; // of a dash with its gap
        var halfWidth = 0.03f * side;
        var radius = side / 2 - 1.5f - halfWidth;
        at -= new Vector2(side / 2);
        var period = 2 * MathF.PI * radius / dashes;
        var along = period / 2 + radius * MathF.Atan2(at.Y, at.X);
        along -= period * MathF.Floor(along / period);
        return Math.Max(Math.Abs(at.Length() - radius) - halfWidth, Math.Abs(along - period / 2) - halfDash * period);
    }

    /// <summary>The same for a padlock one unit large; x from its middle, y from its bottom.</summary>
    static float PadlockAway(float x, float y)
    {
        const float round = 0.08f, shackle = 0.175f, halfWidth = 0.045f, shoulder = 0.58f;
        x = Math.Abs(x);
        var corner = new Vector2(x - 0.22f, Math.Abs(y - 0.33f) - 0.15f);
        var body = Math.Min(Math.Max(corner.X, corner.Y), 0) + Vector2.Max(corner, Vector2.Zero).Length() - round;
        var bow = y >= shoulder
            ? Math.Abs(new Vector2(x, y - shoulder).Length() - shackle) - halfWidth
            : Math.Max(Math.Abs(x - shackle) - halfWidth, 0.45f - y);
        return Math.Min(body, bow);
    }
}
