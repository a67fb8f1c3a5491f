/*
 * Shows a fraction by narrowing the bar and cutting its picture to the same share, so that the
 * picture isn't squeezed.
 */
namespace ZyrMobile.Stage.Game;

public static partial class PageKit
{
    /// <summary>A bar that is cut where its value ends.</summary>
    public sealed class Gauge
    {
        readonly UiRect? bar;
        readonly Picture? picture;
        readonly float width;
        /// <summary>
        /// Outside the range 0 to 1, so that the first Set takes effect even for 0.
        /// </summary>
        float shown = -1;

        public Gauge(UiRect? bar)
        {
            this.bar = bar;
            picture = bar?.Owner.Get<Picture>();
            width = bar?.Size.X ?? 0;
        }

        public void Set(float fraction)
        {
            // Not a number, as from 0 / 0, counts as empty.
            fraction = float.IsNaN(fraction) ? 0 : Math.Clamp(fraction, 0, 1);
            if (bar is not { Owner.Gone: false } || Space.Near(fraction, shown))
                return;
            shown = fraction;
            bar.SizeDelta = bar.SizeDelta with { X = MathF.Round(fraction * width) };
            if (!picture.Lives())
                return;
            picture.Part = new(0, 0, fraction, 1);
            picture.IsEnabled = fraction > 0;
        }
    }
}
