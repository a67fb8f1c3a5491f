/*
 * Paints the textures of the effects by formula. Each row of All joins a path to a function that
 * calls Paint, which asks a shader-like method for the colour and alpha of every pixel. These
 * methods take u and v from 0 to 1, with v = 0 at the top, and depend on nothing but that spot, so
 * no picture needs another to be drawn first. Signs such as Exclamation build a distance that is
 * negative inside the shape, while lights and clouds multiply falloffs and noise.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Light, smoke and small things that effects are made of. Their colours are soft, so that elements can tint them.</summary>
public static class EffectPictures
{
    public const string Folder = "textures\\";
    public const string Glow = Folder + "glow.ddj", Star = Folder + "star.ddj", Streak = Folder + "streak.ddj", Ring = Folder + "ring.ddj";
    public const string Flame = Folder + "flame.ddj", Smoke = Folder + "smoke.ddj", Leaf = Folder + "leaf.ddj", Circle = Folder + "circle.ddj";
    public const string Beam = Folder + "beam.ddj", Swirl = Folder + "swirl.ddj", Trail = Folder + "trail.ddj", Depth = Folder + "depth.ddj", Slash = Folder + "slash.ddj";
    /// <summary>An exclamation mark, twice as high as wide.</summary>
    public const string Call = Folder + "call.ddj";
    /// <summary>A question mark, as high as that.</summary>
    public const string Ask = Folder + "ask.ddj";
    /// <summary>A pennant with two tips, as high as that.</summary>
    public const string Pennant = Folder + "pennant.ddj", Swords = Folder + "swords.ddj";
    /// <summary>A ring with cross hairs, in the lower half of a picture as high as that.</summary>
    public const string Aim = Folder + "aim.ddj";
    /// <summary>What a blade leaves behind: u runs from the newest to the oldest, the point is at v = 0.</summary>
    public const string BladeTrail = Folder + "blade_trail.ddj";

    /// <summary>Pictures of a flame in each direction of its texture.</summary>
    public const int FlameSide = 4;

    /// <summary>
    /// A path has a picture only through its row here. The drawing runs when the function is
    /// called, not when the table is made, and runs anew with each call.
    /// </summary>
    public static readonly (string Path, Func<RgbaImage> Draw)[] All =
    [
        (Glow, () => Paint(64, (u, v) => (Vector3.One, Soft(Far(u, v))))),
        (Star, () => Paint(64, Twinkle)),
        (Streak, () => Paint(64, (u, v) => (Vector3.One, Soft(MathF.Abs(u * 2 - 1)) * Soft(MathF.Abs(v * 2 - 1))))),
        (Ring, () => Paint(128, (u, v) => (Vector3.One, Shock(Far(u, v))))),
        (Flame, () => Paint(256, Flames)),
        (Smoke, () => Paint(128, Puff)),
        (Leaf, () => Paint(64, Blade)),
        (Circle, () => Paint(256, RuneCircle)),
        (Beam, () => Paint(64, Column)),
        (Swirl, () => Paint(256, Spiral)),
        (Trail, () => Paint(32, (u, v) => (Vector3.One, Soft(MathF.Abs(v * 2 - 1)) * (0.75f + 0.25f * Brush.Tiling(u, 0, 6, 1))))),
        (Depth, () => Paint(64, (u, v) => (new(0.6f + 0.4f * Far(u, v)), Brush.Smooth(1, 0.72f, Far(u, v))))),
        (Call, () => Paint(128, Exclamation)),
        (Ask, () => Paint(128, Question)),
        (Pennant, () => Paint(128, Banner)),
        (Swords, () => Paint(128, CrossedSwords)),
        (Aim, () => Paint(128, CrossHairs)),
        (Slash, () => Paint(128, Cut)),
        (BladeTrail, () => Paint(128, Wake)),
    ];

    // A stroke that grows narrower downwards, and a dot, both with a dark edge. The picture is drawn twice as high as wide.
    static (Vector3, float) Exclamation(float u, float v)
    {
        // With x from -1 to 1 and y from 0 to 4, one unit is equally long both ways once the
        // square picture is stretched to twice its width, so the dot comes out round.
        float x = (u - 0.5f) * 2, y = v * 4;
        // The greater of two distances keeps only what lies inside both. The stroke runs from y =
        // 0.25 to 2.55, and its half width shrinks from about 0.59 to 0.29 on the way.
        var stroke = MathF.Max(MathF.Abs(x) - (0.62f - 0.13f * y), MathF.Abs(y - 1.4f) - 1.15f);
        var dot = new Vector2(x, y - 3.35f).Length() - 0.42f;
        var far = MathF.Min(stroke, dot);
        // Alpha is still full at 0.04 outside the shape and gone at 0.12, while the colour turns
        // from dark to white between 0 and 0.1 inside. That offset leaves the dark edge.
        return (Brush.Mix(new Vector3(0.12f, 0.08f, 0.05f), Vector3.One, Brush.Smooth(0, -0.1f, far)), Brush.Smooth(0.12f, 0.04f, far));
    }

    // Three quarters of a ring, a stem below its middle, and a dot.
    static (Vector3, float) Question(float u, float v)
    {
        float x = (u - 0.5f) * 2, y = v * 4;
        var (aside, down) = (x, y - 1.05f);
        // The second part is above 0 only where aside is negative and down is positive, which cuts
        // the lower left quarter out of the ring. The rest has a radius of 0.56 and a half
        // thickness of 0.25.
        var ring = MathF.Max(MathF.Abs(new Vector2(aside, down).Length() - 0.56f) - 0.25f, MathF.Min(-aside, down));
        // The stem starts at y = 1.35, above the ring's lowest part at about 1.61, so that the two
        // join without a gap.
        var stem = MathF.Max(MathF.Abs(x) - 0.25f, MathF.Abs(y - 1.95f) - 0.6f);
        var dot = new Vector2(x, y - 3.35f).Length() - 0.42f;
        var far = MathF.Min(MathF.Min(ring, stem), dot);
        return (Brush.Mix(new Vector3(0.12f, 0.08f, 0.05f), Vector3.One, Brush.Smooth(0, -0.1f, far)), Brush.Smooth(0.12f, 0.04f, far));
    }

    // The cloth, lighter in its folds, hangs from a bar.
    static (Vector3, float) Banner(float u, float v)
    {
        float x = MathF.Abs(u - 0.5f) * 2, y = v * 4;
        // The lower border is at 2.6 + 0.9 * x, with x mirrored about the middle: 2.6 in the
        // middle and about 3.16 at the sides, which makes the two tips.
        var cloth = MathF.Max(MathF.Max(x - 0.62f, 0.5f - y), y - 2.6f - 0.9f * x);
        var bar = MathF.Max(x - 0.8f, MathF.Abs(y - 0.45f) - 0.13f);
        // Uses u and not the mirrored x, so the folds run on across the cloth, about three waves
        // with a brightness from 0.64 to 1.
        var fold = 0.82f + 0.18f * MathF.Sin(u * 19);
        var far = MathF.Min(cloth, bar);
        return (Brush.Mix(new Vector3(0.12f, 0.08f, 0.05f), new Vector3(fold), Brush.Smooth(0, -0.1f, far)), Brush.Smooth(0.12f, 0.04f, far));
    }

    // Two blades with their points up, and their guards below.
    static (Vector3, float) CrossedSwords(float u, float v)
    {
        // Only one sword is described. Its blade crosses the middle, so the folded spot finds the
        // part above the crossing and the mirrored one the part below; with one of them alone,
        // half of each sword would be missing.
        Vector2 spot = new(MathF.Abs(u - 0.5f), v), mirrored = new(-spot.X, v), point = new(0.36f, 0.1f), hilt = new(-0.3f, 0.88f), guard = new(-0.2f, 0.75f), across = new(0.11f, 0.095f);
        var blade = MathF.Min(Segment(spot, point, hilt), Segment(mirrored, point, hilt)) - 0.045f;
        var guards = MathF.Min(Segment(spot, guard - across, guard + across), Segment(mirrored, guard - across, guard + across)) - 0.035f;
        var far = MathF.Min(blade, guards);
        return (Brush.Mix(new Vector3(0.12f, 0.08f, 0.05f), Vector3.One, Brush.Smooth(0, -0.02f, far)), Brush.Smooth(0.035f, 0.015f, far));
    }

    // A ring, four strokes across it, and a dot.
    static (Vector3, float) CrossHairs(float u, float v)
    {
        // Both axes are folded about the centre at v = 0.75, so one quarter describes the whole
        // sign. In the upper half of the picture y is at least 1, beyond the strokes' end at 0.9,
        // and alpha is 0 there.
        float x = MathF.Abs(u - 0.5f) * 2, y = MathF.Abs(v * 4 - 3), away = new Vector2(x, y).Length();
        var ring = MathF.Abs(away - 0.6f) - 0.12f;
        // The smaller coordinate is the distance from the nearest axis and the greater one the way
        // along it, so one formula gives all four strokes, each from 0.38 to 0.9.
        var strokes = MathF.Max(MathF.Min(x, y) - 0.1f, MathF.Abs(MathF.Max(x, y) - 0.64f) - 0.26f);
        var far = MathF.Min(MathF.Min(ring, strokes), away - 0.14f);
        return (Brush.Mix(new Vector3(0.12f, 0.08f, 0.05f), Vector3.One, Brush.Smooth(0, -0.06f, far)), Brush.Smooth(0.08f, 0.03f, far));
    }

    /// <summary>0 in the middle, 1 at the sides.</summary>
    static float Far(float u, float v) => 2 * Vector2.Distance(new(u, v), new(0.5f, 0.5f));

    /// <summary>Light that is bright in the middle and gone at 1.</summary>
    static float Soft(float far)
    {
        // Far reaches about 1.41 in the corners. Without the floor at 0, the square would turn the
        // negative rest into a faint light there. Halfway, at 0.5, the result is about 0.17.
        var left = MathF.Max(0, 1 - far);
        return left * left * (0.35f + 0.65f * left);
    }

    static (Vector3, float) Twinkle(float u, float v)
    {
        float x = MathF.Abs(u * 2 - 1), y = MathF.Abs(v * 2 - 1), far = Far(u, v);
        // Each ray is thin across one axis and fades along the other. In the middle rays, slants
        // and core add up to far more than 1, hence the clamp below.
        var rays = MathF.Exp(-x * 26) * Soft(y) + MathF.Exp(-y * 26) * Soft(x);
        var slanted = MathF.Exp(-MathF.Abs(x - y) * 22) * Soft(far * 1.7f) * 0.6f;
        return (Vector3.One, Math.Clamp(rays * 1.2f + slanted + 0.9f * Soft(far * 2.6f), 0, 1));
    }

    /// <summary>
    /// Rises from 0.5 to 0.86 and falls off again up to the side. The power holds the inner slope
    /// down, so the ring has a sharp outside and a faint inside.
    /// </summary>
    static float Shock(float far) => MathF.Pow(Brush.Smooth(0.5f, 0.86f, far), 2.5f) * Brush.Smooth(1, 0.84f, far);

    static (Vector3, float) Flames(float u, float v)
    {
        int column = (int)(u * FlameSide), row = (int)(v * FlameSide);
        // The pictures run row by row from age 0 to 1: row 1, column 2 is number 6 of 0 to 15 and
        // has an age of 0.4.
        var age = (row * FlameSide + column) / (FlameSide * FlameSide - 1f);
        // Place within one picture: x from -1 to 1, y from 0 at the foot to 1 at the top. Taking
        // age off y in the noise below makes the pattern climb from picture to picture.
        float x = (u * FlameSide - column) * 2 - 1, y = 1 - (v * FlameSide - row);
        // A broad foot that draws into tongues, which tear off while it burns down.
        var sway = (Brush.Noise(new(3, y * 2.2f - age * 3.2f, 9)) - 0.5f) * 0.9f * y;
        var width = 0.78f * MathF.Pow(Math.Max(0, 1 - y), 0.62f) * Brush.Smooth(-0.12f, 0.22f, y);
        // 1 on the flame's axis, 0 at its side and negative outside. The floor of 0.02 keeps the
        // division sound where the width shrinks to nothing.
        var inside = 1 - MathF.Abs(x - sway) / Math.Max(0.02f, width);
        var lick = Brush.Clouds(new(x * 2.6f + 5, y * 2.4f - age * 3.8f, age * 1.6f), 4);
        // The cap at 0.85 leaves the noise a say even in the core, and age takes heat away, so
        // later pictures break up.
        var heat = MathF.Min(inside, 0.85f) + (lick - 0.5f) * 2.3f - age * 0.6f - y * 0.15f;
        // Alpha falls to 0 at all four sides of each small picture, or the flames would show cut
        // edges and run into their neighbours in the sheet.
        var alpha = Brush.Smooth(0, 0.5f, heat) * Brush.Smooth(0, 0.25f, y) * Brush.Smooth(1, 0.85f, MathF.Abs(x)) * Brush.Smooth(1, 0.9f, y);
        return (Brush.Mix(new Vector3(1, 0.52f, 0.2f), new Vector3(1, 0.97f, 0.78f), heat * 0.95f - 0.1f), alpha);
    }

    static (Vector3, float) Puff(float u, float v)
    {
        var bent = new Vector3(u * 3.1f, v * 3.1f, 4);
        // The place where the cloud is read is itself shifted by another cloud, which curls the
        // otherwise even noise.
        var cloud = Brush.Clouds(bent + new Vector3(Brush.Clouds(bent + new Vector3(9)) * 1.4f), 5);
        var body = 1 - Far(u, v) + (cloud - 0.5f) * 0.9f;
        // Lit from above.
        var light = 0.72f + 0.28f * Brush.Smooth(0.75f, 0.15f, v + (cloud - 0.5f) * 0.7f);
        // The last factor clears the rim whatever the noise adds to the body, so no puff is cut
        // off by the side of the picture.
        return (new(light), Brush.Smooth(0.05f, 0.75f, body) * Brush.Smooth(1, 0.82f, Far(u, v)));
    }

    static (Vector3, float) Blade(float u, float v)
    {
        float along = 1 - v, x = u * 2 - 1 - 0.16f * MathF.Sin(along * 3.1f);
        // The leaf spans 0.14 to 0.98 of the height, and the power of 0.8 puts its widest part
        // near 0.49. Max is needed because the sine of the rounded pi falls just below 0, and a
        // fractional power of a negative number is NaN.
        var width = 0.55f * MathF.Pow(Math.Max(0, MathF.Sin(MathF.Pow(Math.Clamp((along - 0.14f) / 0.84f, 0, 1), 0.8f) * MathF.PI)), 0.75f);
        var blade = Brush.Smooth(0.04f, -0.04f, MathF.Abs(x) - width);
        var stalk = Brush.Smooth(0.07f, 0.035f, MathF.Abs(x)) * Brush.Smooth(0.02f, 0.05f, along) * Brush.Smooth(0.3f, 0.2f, along);
        var veins = Math.Max(Brush.Smooth(0.06f, 0.02f, MathF.Abs(x)), 0.6f * Brush.Smooth(0.85f, 1, MathF.Sin((along - MathF.Abs(x) * 0.6f) * 52)));
        var color = Brush.Mix(new Vector3(0.86f, 0.84f, 0.7f), new(1, 1, 0.92f), veins) * (0.84f + 0.16f * Brush.Noise(u * 9, v * 9));
        return (color, Math.Max(blade, stalk));
    }

    static (Vector3, float) RuneCircle(float u, float v)
    {
        float x = u * 2 - 1, y = v * 2 - 1, far = MathF.Sqrt(x * x + y * y), angle = MathF.Atan2(y, x) / MathF.Tau + 0.5f;
        float Line(float at, float half) => Brush.Band(far, at, half, 0.012f);
        // Twelve signs between two rings, each from a few strokes, and a star of two squares inside.
        var place = angle * 12;
        // An angle of exactly 1 gives place 12, which the remainder brings back to sign 0.
        var sign = (int)place % 12;
        Vector2 within = new((place - MathF.Floor(place) - 0.5f) * 2.4f, (far - 0.8f) / 0.085f);
        var mark = 0f;
        for (var stroke = 0; stroke < 3; stroke++)
        {
            // The ends hang only on sign and stroke, never on the pixel; every pixel of a sign has
            // to see the same strokes.
            Vector2 a = new(Brush.Random(sign, stroke, 1) * 1.6f - 0.8f, stroke - 1), b = new(Brush.Random(sign, stroke, 2) * 1.6f - 0.8f, stroke == 2 ? -0.9f : 0.9f);
            mark = Math.Max(mark, Brush.Smooth(0.26f, 0.1f, Segment(within, a, b)));
        }
        mark *= Brush.Smooth(1.15f, 1, MathF.Abs(within.Y)) * Brush.Smooth(1.1f, 0.95f, MathF.Abs(within.X));
        float Square(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn);
            // The greater of the two turned coordinates is constant along a square's sides. At
            // 0.44 its corners lie about 0.62 from the middle, just inside the ring at 0.66.
            return Brush.Band(Math.Max(MathF.Abs(x * cos - y * sin), MathF.Abs(x * sin + y * cos)), 0.44f, 0.012f, 0.012f);
        }
        var lines = Line(0.95f, 0.016f) + Line(0.66f, 0.012f) + Line(0.3f, 0.01f) + mark + (far < 0.65f ? Square(0) + Square(MathF.PI / 4) : 0);
        var halo = 0.22f * Brush.Smooth(1, 0.6f, far) * Brush.Smooth(0.1f, 0.9f, far);
        return (Vector3.One, Math.Clamp(lines + halo, 0, 1) * Brush.Smooth(1, 0.98f, far));
    }

    /// <summary>
    /// Distance from p to the nearest point between a and b. Part is clamped, so beyond an end the
    /// distance is to that end: for a = (-1, 0) and b = (1, 0), the point (3, 0) is 2 away. If a
    /// equals b, the floor avoids 0 / 0 and the distance to a comes out.
    /// </summary>
    static float Segment(Vector2 p, Vector2 a, Vector2 b)
    {
        var way = b - a;
        var part = Math.Clamp(Vector2.Dot(p - a, way) / Math.Max(1e-6f, way.LengthSquared()), 0, 1);
        return Vector2.Distance(p, a + way * part);
    }

    static (Vector3, float) Column(float u, float v)
    {
        var across = Brush.Smooth(1, 0.25f, MathF.Abs(u * 2 - 1));
        // The noise changes with u alone, so the rays run straight from bottom to top. The light
        // is strongest near the bottom and fades upwards.
        var rays = 0.7f + 0.6f * (Brush.Noise(u * 13, 1) - 0.35f);
        return (Vector3.One, Math.Clamp(across * rays, 0, 1) * MathF.Pow(v, 0.8f) * Brush.Smooth(1, 0.93f, v));
    }

    static (Vector3, float) Spiral(float u, float v)
    {
        float x = u * 2 - 1, y = v * 2 - 1, far = MathF.Sqrt(x * x + y * y), angle = MathF.Atan2(y, x);
        // Noise is read on a cylinder: the arms close on themselves.
        var twist = angle + MathF.Log(far + 0.06f) * 2.1f;
        var mist = Brush.Clouds(new Vector3(MathF.Cos(twist) * 1.5f, MathF.Sin(twist) * 1.5f, far * 2.2f) + new Vector3(11), 5);
        var arms = 0.5f + 0.5f * MathF.Cos(twist * 3 + mist * 2.5f);
        var light = Math.Clamp(0.25f * mist + arms * mist * 1.3f, 0, 1);
        var rim = Brush.Smooth(0.62f, 0.86f, far) * 0.5f;
        return (Brush.Mix(new(0.55f, 0.62f, 0.9f), Vector3.One, light * 1.2f - 0.2f),
            Math.Clamp(light + rim, 0, 1) * Brush.Smooth(0.99f, 0.8f, far + (mist - 0.5f) * 0.16f));
    }

    /// <summary>The blade passed from left to right; its edge is at the top.</summary>
    static (Vector3, float) Cut(float u, float v)
    {
        var edge = Brush.Smooth(0, 0.05f, v) * MathF.Pow(1 - v, 2.4f);
        // Noise that changes slowly along u and quickly along v is drawn out into threads that
        // follow the cut.
        var threads = 0.7f + 0.6f * (Brush.Noise(u * 2.5f, v * 17) - 0.4f);
        return (Vector3.One, Math.Clamp(edge * threads * 1.15f, 0, 1) * MathF.Pow(u, 1.5f) * Brush.Smooth(1, 0.94f, u));
    }

    static (Vector3, float) Wake(float u, float v)
    {
        var edge = Brush.Smooth(0, 0.06f, v) * MathF.Pow(1 - v, 1.6f);
        var threads = 0.75f + 0.5f * (Brush.Noise(u * 2, v * 19) - 0.4f);
        // Unlike Cut, this has no fade at its bright end: u = 0 lies at the blade itself and must
        // join it.
        return (Vector3.One, Math.Clamp(edge * threads, 0, 1) * MathF.Pow(1 - u, 1.4f));
    }

    static RgbaImage Paint(int size, Func<float, float, (Vector3 Color, float Alpha)> at)
    {
        var image = new RgbaImage { Width = size, Height = size, Rgba = new byte[size * size * 4] };
        for (var i = 0; i < size * size; i++)
        {
            // Read at pixel centres, so u and v stay strictly between 0 and 1; in a picture of 64
            // the first is at about 0.008. Flames needs this to keep its column and row below
            // FlameSide.
            var (color, alpha) = at((i % size + 0.5f) / size, (i / size + 0.5f) / size);
            // Clamped before the cast to bytes, as the methods may return values outside 0 to 1.
            // Adding 0.5 makes the cast round instead of cut off.
            var pixel = Vector4.Clamp(new Vector4(color, alpha), Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
            (image.Rgba[i * 4], image.Rgba[i * 4 + 1], image.Rgba[i * 4 + 2], image.Rgba[i * 4 + 3]) =
                ((byte)pixel.X, (byte)pixel.Y, (byte)pixel.Z, (byte)pixel.W);
        }
        return image;
    }
}
