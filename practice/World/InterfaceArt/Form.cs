using System.Numerics;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>How far a place lies outside a form; negative within it.</summary>
delegate float Form(Vector2 at);

/// <summary>Forms to draw with. Places and sizes are in the units of the sketch, from its top left.</summary>
static class Forms
{
    public static readonly Form Everywhere = static _ => -1000;

    public static Form Box(float x, float y, float width, float height, float round = 0)
    {
        var half = new Vector2(width, height) / 2;
        var middle = new Vector2(x, y) + half;
        return at =>
        {
            var away = Vector2.Abs(at - middle) - half + new Vector2(round);
            return Vector2.Max(away, Vector2.Zero).Length() + Math.Min(Math.Max(away.X, away.Y), 0) - round;
        };
    }

    public static Form Disc(float x, float y, float radius)
    {
        var middle = new Vector2(x, y);
        return at => (at - middle).Length() - radius;
    }

    /// <summary>A stroke through places, each with its own half width: x, y, half width, and so on.</summary>
    public static Form Brushed(params float[] stroke)
    {
        // Far from the stroke its frame is near enough: nothing reaches that far.
        const float Far = 16;
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        for (var i = 0; i + 2 < stroke.Length; i += 3)
        {
            least = Vector2.Min(least, new Vector2(stroke[i], stroke[i + 1]) - new Vector2(stroke[i + 2]));
            most = Vector2.Max(most, new Vector2(stroke[i], stroke[i + 1]) + new Vector2(stroke[i + 2]));
        }
        return at =>
        {
            var away = Vector2.Max(Vector2.Max(least - at, at - most), Vector2.Zero).Length();
            return away > Far ? away : Distance(stroke, at);
        };
    }

    /// <summary>A stroke as <see cref="Brushed"/> takes it, drawn as a curve through its places.</summary>
    public static Form Curved(params float[] stroke)
    {
        const int Steps = 6;
        var (places, curve) = (stroke.Length / 3, new List<float>());
        var closed = stroke[0] == stroke[^3] && stroke[1] == stroke[^2];
        for (var i = 0; i < places - 1; i++)
            for (var step = i == 0 ? 0 : 1; step <= Steps; step++)
            {
                var share = step / (float)Steps;
                curve.AddRange([Between(0, i, share), Between(1, i, share), Between(2, i, share)]);
            }
        return Brushed([.. curve]);

        float Between(int part, int i, float t)
        {
            float At(int place) => stroke[(closed ? (place + places - 1) % (places - 1) : Math.Clamp(place, 0, places - 1)) * 3 + part];
            float a = At(i - 1), b = At(i), c = At(i + 1), d = At(i + 2);
            return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
        }
    }

    static float Distance(float[] stroke, Vector2 at)
    {
        var least = float.MaxValue;
        for (var i = 0; i + 5 < stroke.Length; i += 3)
        {
            Vector2 from = new(stroke[i], stroke[i + 1]), along = new Vector2(stroke[i + 3], stroke[i + 4]) - from, to = at - from;
            var share = Math.Clamp(Vector2.Dot(to, along) / Math.Max(along.LengthSquared(), 1e-6f), 0, 1);
            least = Math.Min(least, (to - along * share).Length() - (stroke[i + 2] + (stroke[i + 5] - stroke[i + 2]) * share));
        }
        return least;
    }

    /// <summary>A stroke of one width with round ends.</summary>
    public static Form Line(float width, params float[] places)
    {
        var stroke = new float[places.Length / 2 * 3];
        for (var i = 0; i < places.Length / 2; i++)
            (stroke[i * 3], stroke[i * 3 + 1], stroke[i * 3 + 2]) = (places[i * 2], places[i * 2 + 1], width / 2);
        return Brushed(stroke);
    }

    public static Form Polygon(params float[] corners) => at =>
    {
        var nearest = float.MaxValue;
        var inside = false;
        for (int i = 0, j = corners.Length - 2; i < corners.Length; j = i, i += 2)
        {
            Vector2 a = new(corners[i], corners[i + 1]), b = new(corners[j], corners[j + 1]), along = b - a, to = at - a;
            var share = Math.Clamp(Vector2.Dot(to, along) / Math.Max(along.LengthSquared(), 1e-6f), 0, 1);
            nearest = Math.Min(nearest, (to - along * share).LengthSquared());
            if (a.Y > at.Y != b.Y > at.Y && at.X < (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside ? -MathF.Sqrt(nearest) : MathF.Sqrt(nearest);
    };

    public static Form Grow(this Form form, float by) => at => form(at) - by;
    public static Form And(this Form form, Form other) => at => Math.Max(form(at), other(at));
    public static Form Or(this Form form, Form other) => at => Math.Min(form(at), other(at));
    public static Form Without(this Form form, Form other) => at => Math.Max(form(at), -other(at));

    /// <summary>A line of that width along the form's inner edge.</summary>
    public static Form Rim(this Form form, float width) => form.Without(form.Grow(-width));

    public static Form Moved(this Form form, float x, float y) => at => form(at - new Vector2(x, y));

    /// <summary>The form and its mirror image about a vertical line.</summary>
    public static Form Mirrored(this Form form, float middle) => form.Or(at => form(new(2 * middle - at.X, at.Y)));
}
