using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A crescent and two letters Z: the sign of the button that lets the screen sleep.</summary>
public static class SleepIcon
{
    const float MoonRadius = 13;

    static readonly uint white = DrawnSprite.Rgba(236, 234, 230);
    static readonly Vector2 moon = new(-3, 2.5f), cut = new(5, -2);
    static readonly DrawnSprite sign = DrawnSprite.Sign("sleep_mode", static at =>
        Vector2.Distance(at, moon) <= MoonRadius && Vector2.Distance(at, cut) > MoonRadius ||
        IsInZ(at, 2, -8.5f, 7, 1.6f) || IsInZ(at, 9, -14, 5, 1.3f) ? white : 0);

    public static Sprite Get() => sign.Sprite;

    static bool IsInZ(Vector2 at, float left, float top, float size, float stroke)
    {
        var (x, y, half) = (at.X - left, at.Y - top, stroke / 2);
        if (x < -half || x > size + half || y < -half || y > size + half)
            return false;
        if (Math.Abs(y) <= half || Math.Abs(y - size) <= half)
            return x >= 0 && x <= size;
        return Math.Abs(y - (size - x)) <= 0.75f * stroke;
    }
}
