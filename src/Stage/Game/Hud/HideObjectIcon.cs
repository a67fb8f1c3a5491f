using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Two people, and the same struck out: the signs of the button that hides everybody.</summary>
public static class HideObjectIcon
{
    // The figures are drawn a little smaller than the sign and beside its middle.
    const float Scale = 0.9f, ShiftX = 1.45f, ShiftY = -2.1f;

    /// <summary>Free space around the person in front.</summary>
    const float Gap = 1.6f;

    // Half widths of the stroke and of its edge.
    const float Stroke = 1.8f, StrokeEdge = 3;

    static readonly uint white = DrawnSprite.Rgba(236, 234, 230), red = DrawnSprite.Rgba(226, 58, 48), edge = DrawnSprite.Rgba(28, 22, 18);
    static readonly Person front = new(-11.45f, -4.4f, 5.2f, 2.2f, 11.45f, 7.5f), back = new(7.15f, -6.6f, 6.8f, 1.5f, 12.85f, 9);
    static readonly DrawnSprite
        shown = DrawnSprite.Sign("hide_object_off", PeopleAt),
        hidden = DrawnSprite.Sign("hide_object_on", static at => SegmentDistance(at.X, at.Y, -20, -20, 20, 20) switch
        {
            <= Stroke => red,
            <= StrokeEdge => edge,
            _ => PeopleAt(at),
        });

    /// <param name="hidden">Whether people are hidden now.</param>
    public static Sprite Get(bool hidden) => (hidden ? HideObjectIcon.hidden : shown).Sprite;

    /// <summary>From a point to the nearest one between two others.</summary>
    public static float SegmentDistance(float x, float y, float ax, float ay, float bx, float by)
    {
        var (from, way) = (new Vector2(x - ax, y - ay), new Vector2(bx - ax, by - ay));
        return (from - way * Math.Clamp(Vector2.Dot(from, way) / way.LengthSquared(), 0, 1)).Length();
    }

    static uint PeopleAt(Vector2 at)
    {
        at = at / Scale - new Vector2(ShiftX, ShiftY);
        return front.Covers(at, 0) || !front.Covers(at, Gap) && back.Covers(at, 0) ? white : 0;
    }

    /// <summary>A head above a body with round shoulders; y grows downwards.</summary>
    readonly record struct Person(float Middle, float HeadY, float HeadRadius, float Top, float HalfWidth, float Shoulder)
    {
        const float Bottom = 16.8f;

        public bool Covers(Vector2 at, float grown)
        {
            var (x, wide) = (at.X - Middle, HalfWidth + grown);
            if (x * x + (at.Y - HeadY) * (at.Y - HeadY) <= (HeadRadius + grown) * (HeadRadius + grown))
                return true;
            if (at.Y < Top - grown || at.Y > Bottom + grown)
                return false;
            var round = at.Y < Top + Shoulder ? (at.Y - Top - Shoulder) / (Shoulder + grown) : 0;
            return x / wide * (x / wide) + round * round <= 1;
        }
    }
}
