/*
 * Rasterises shapes on a grid finer than the picture and averages it down for smooth edges.
 * Polygon, Ellipse, Ring and Line each describe their shape as a test whether a place lies inside,
 * and Fill runs that test for every point of the grid. All of them change the shared points and
 * return the same object for chaining. Outline should follow the last shape, and Picture reads the
 * result without changing it.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Files;

/// <summary>
/// A small picture made of shapes laid over each other. Places are in pixels, from the top left; shapes
/// are lit from there, which gives flat forms some body.
/// </summary>
/// <param name="zoom">Pixels to a unit of what is drawn.</param>
public sealed class Drawing(int width, int height, int zoom = 1)
{
    const int Fine = 4;

    /// <summary>
    /// Row by row, with the colour in X, Y and Z. W is 1 where something was drawn and 0 elsewhere.
    /// </summary>
    readonly Vector4[] points = new Vector4[width * Fine * height * Fine];

    public Drawing Polygon(uint color, params float[] xy) => Fill(color, (x, y) =>
    {
        // Counts the edges to the right of the place; an odd number means inside. A level edge
        // never passes the first test, so the division is not by zero.
        var inside = false;
        for (int i = 0, j = xy.Length - 2; i < xy.Length; j = i, i += 2)
            if (xy[i + 1] > y != xy[j + 1] > y && x < (xy[j] - xy[i]) * (y - xy[i + 1]) / (xy[j + 1] - xy[i + 1]) + xy[i])
                inside = !inside;
        return inside;
    });

    public Drawing Ellipse(uint color, float x, float y, float radiusX, float radiusY) =>
        Fill(color, (px, py) => Square((px - x) / radiusX) + Square((py - y) / radiusY) < 1);

    /// <summary>
    /// The thickness is shared between both sides: radius 9 and thickness 2 cover 8 to 10.
    /// </summary>
    public Drawing Ring(uint color, float x, float y, float radius, float thickness) =>
        Fill(color, (px, py) => Math.Abs(MathF.Sqrt(Square(px - x) + Square(py - y)) - radius) < thickness / 2);

    /// <summary>A stroke with round ends through the given places.</summary>
    public Drawing Line(uint color, float thickness, params float[] xy) => Fill(color, (x, y) =>
    {
        for (var i = 0; i + 3 < xy.Length; i += 2)
        {
            Vector2 a = new(xy[i], xy[i + 1]), along = new Vector2(xy[i + 2], xy[i + 3]) - a, to = new Vector2(x, y) - a;
            // The nearest place on the segment, as a share of its length. Clamping to its ends is
            // what rounds them. Neighbouring places must differ, since a length of zero gives no
            // number and draws nothing.
            var share = Math.Clamp(Vector2.Dot(to, along) / along.LengthSquared(), 0, 1);
            if ((to - along * share).LengthSquared() < Square(thickness / 2))
                return true;
        }
        return false;
    });

    /// <summary>Puts a dark edge around everything drawn so far.</summary>
    public Drawing Outline(uint color, float thickness)
    {
        // A copy from before the edge is added; testing the live points would let the edge grow
        // from itself.
        var drawn = Array.ConvertAll(points, static point => point.W > 0);
        int wide = width * Fine, high = height * Fine, reach = (int)MathF.Ceiling(thickness * Fine);
        for (var y = 0; y < high; y++)
            for (var x = 0; x < wide; x++)
                if (!drawn[y * wide + x] && Near(x, y))
                    points[y * wide + x] = new(Brush.Rgb(color), 1);
        return this;

        bool Near(int x, int y)
        {
            for (var dy = -reach; dy <= reach; dy++)
                for (var dx = -reach; dx <= reach; dx++)
                    if (dx * dx + dy * dy <= Square(thickness * Fine) && (uint)(x + dx) < wide && (uint)(y + dy) < high && drawn[(y + dy) * wide + x + dx])
                        return true;
            return false;
        }
    }

    public RgbaImage Picture()
    {
        var rgba = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                Vector3 sum = default;
                var cover = 0f;
                for (var i = 0; i < Fine * Fine; i++)
                {
                    var point = points[(y * Fine + i / Fine) * width * Fine + x * Fine + i % Fine];
                    sum += new Vector3(point.X, point.Y, point.Z) * point.W;
                    cover += point.W;
                }
                if (cover == 0)
                    continue;
                var at = (y * width + x) * 4;
                // Divides by the covered points, not by all 16, so edges fade without darkening.
                // With 8 of 16 covered the colour stays full and alpha becomes 128.
                sum /= cover;
                (rgba[at], rgba[at + 1], rgba[at + 2], rgba[at + 3]) =
                    (Byte(sum.X), Byte(sum.Y), Byte(sum.Z), Byte(cover / (Fine * Fine)));
            }
        return new() { Width = width, Height = height, Rgba = rgba };
    }

    Drawing Fill(uint color, Func<float, float, bool> inside)
    {
        var wide = width * Fine;
        for (var i = 0; i < points.Length; i++)
        {
            float x = (i % wide + 0.5f) / Fine / zoom, y = (i / wide + 0.5f) / Fine / zoom;
            if (!inside(x, y))
                continue;
            // Brighter where the shape ends towards the light, darker where it ends away from it.
            var light = 1 + (inside(x - 1.5f, y - 1.5f) ? 0 : 0.22f) - (inside(x + 1.5f, y + 1.5f) ? 0 : 0.25f);
            // Replaces what was there. Light is 1.22 at the upper left rim and 0.75 at the lower
            // right; a stroke so thin that both apply gets 0.97.
            points[i] = new(Vector3.Clamp(Brush.Rgb(color) * light, Vector3.Zero, Vector3.One), 1);
        }
        return this;
    }

    static float Square(float value) => value * value;
    static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
