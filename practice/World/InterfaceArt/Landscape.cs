/*
 * Paints the loading screens from the table of scenes, one for each name. DrawHills works from far
 * to near: sky, then five ridges, with pagoda, houses and lake put in between them, so that each
 * nearer ridge hides the feet of what stands behind it. Ground gives the line of a ridge and Top
 * adds trees to it. DrawCave paints the cellar instead. Noise and places come from the scene's
 * numbers alone, and y runs down, so a smaller height is a higher place.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>
/// Pictures that are shown while the game loads: hills in the haze, each with the light of its hour.
/// They are four units wide for three high; wide screens cut them above and below.
/// </summary>
static class Landscape
{
    const int Width = 960, Height = 720;

    /// <summary>
    /// The last number is the seed, which shifts clouds, ridges, woods and houses; another one
    /// gives another landscape in the same colours. A cave reads just the sun's colour and place,
    /// which are those of its lantern.
    /// </summary>
    static readonly (string Name, Scene Scene)[] Scenes =
    [
        ("loading_default", new(0x2B4A6B, 0xF2C58A, 0xFFE9B8, 250, 300, 26, 0xE9B98A, 0x1F2C2A, 1) { Houses = 3 }),
        ("loading_europe_1", new(0x35527A, 0xF6C98F, 0xFFF0C4, 690, 305, 30, 0xE7B78E, 0x1E2A2B, 4) { Houses = 4, Lake = true }),
        ("loading_europe_2", new(0x6FA3C4, 0xE9EBD2, 0xFFFFF0, 300, 210, 24, 0xC9D8CB, 0x25402F, 7) { Houses = 2, Lake = true }),
        ("loading_china_1", new(0x7C9AA8, 0xF4DCC2, 0xFFF4DC, 620, 230, 34, 0xE3CFC0, 0x27353A, 12) { Pagoda = true, Lake = true }),
        ("loading_zangan", new(0x3F6E96, 0xFBDFA4, 0xFFF6D0, 470, 270, 30, 0xF0C996, 0x24392A, 21) { Houses = 5 }),
        ("loading_rebirth", new(0x4B4F8A, 0xFFC7A6, 0xFFF3D6, 480, 330, 44, 0xF3B7A4, 0x2C2740, 29) { Lake = true }),
        ("loading_thief2", new(0x0E1830, 0x3E5E78, 0xEAF2F4, 700, 170, 24, 0x3A566B, 0x0A1215, 33) { Houses = 1 }),
        ("loading_dungeons_donwhang", new(0x0B0D12, 0x2A2C2E, 0xFFB765, 480, 360, 10, 0x4A3B2C, 0x0B0A09, 40) { Cave = true }),
    ];

    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var (name, scene) in Scenes)
            yield return (@"loading\" + name, Even(scene.Cave ? DrawCave(scene) : DrawHills(scene)));
    }

    // Nobody sees the lowest bit of a colour, but it takes a third of the file.
    static RgbaImage Even(RgbaImage picture)
    {
        // Every fourth byte is the alpha and stays as it is. The picture is changed in place, not
        // copied.
        for (var i = 0; i < picture.Rgba!.Length; i++)
            if (i % 4 != 3)
                picture.Rgba[i] &= 0xFE;
        return picture;
    }

    static RgbaImage DrawHills(Scene scene)
    {
        const float Shore = 452;
        Vector3 top = Brush.Rgb(scene.Top), low = Brush.Rgb(scene.Low), sun = Brush.Rgb(scene.Sun), haze = Brush.Rgb(scene.Haze), dark = Brush.Rgb(scene.Dark);
        var at0 = new Vector2(scene.SunX, scene.SunY);

        Vector3 Sky(Vector2 at)
        {
            var sky = Brush.Mix(top, low, MathF.Pow(Math.Clamp(at.Y / 430, 0, 1), 1.4f));
            var cloud = Brush.Clouds(new(at.X / 210 + scene.Seed, at.Y / 46, scene.Seed), 4);
            var lit = Brush.Mix(Brush.Mix(sky, haze, 0.5f), sun, MathF.Exp(-(at - at0).Length() / 260) * 0.9f);
            sky = Brush.Mix(sky, lit, Brush.Smooth(0.5f, 0.74f, cloud) * 0.75f);
            var away = (at - at0).Length();
            sky = Brush.Mix(sky, sun, MathF.Exp(-away / 120) * 0.65f);
            // The disc goes on last, over clouds and glow. Its edge is one pixel soft: full half a
            // pixel inside the radius, gone half a pixel outside.
            return Brush.Mix(sky, sun, Math.Clamp(scene.SunRadius - away + 0.5f, 0, 1));
        }

        // The hills hide what lies lower.
        const int Seen = 470;
        // The sky is worked out once and kept, for the lake reads it again as its reflection. Each
        // row is written by one thread, so no lock is needed.
        var sky = new Vector3[Width * Seen];
        Parallel.For(0, Seen, y =>
        {
            for (var x = 0; x < Width; x++)
                sky[y * Width + x] = Sky(new(x + 0.5f, y + 0.5f));
        });
        Vector3 SkyAt(Vector2 at) => sky[Math.Clamp((int)at.Y, 0, Seen - 1) * Width + Math.Clamp((int)at.X, 0, Width - 1)];

        var sketch = new Sketch(Width, Height).Fill(Everywhere, SkyAt);
        const int Ridges = 5;
        // Both lines are kept for each column, since the noise behind them would otherwise be
        // worked out again for every pixel.
        var grounds = Enumerable.Range(0, Ridges).Select(i => Line(x => Ground(scene, i, x))).ToArray();
        var crowns = Enumerable.Range(0, Ridges).Select(i => Line(x => Top(scene, i, x))).ToArray();
        for (var i = 0; i < Ridges; i++)
        {
            var near = i / (Ridges - 1f);
            if (scene.Lake && i == 3)
                Lake(sketch, SkyAt, haze, Shore);
            var tint = Brush.Mix(Brush.Mix(haze, low, 0.25f), dark, MathF.Pow(near, 0.85f) * 0.94f + 0.08f);
            var (ground, crown, next) = (grounds[i], crowns[i], crowns[Math.Min(i + 1, Ridges - 1)]);
            // What the next ridge will cover is skipped, except for one row left under its soft
            // edge. The last ridge has itself as next; without the second test it would be cut
            // away below its own line.
            sketch.Lay(at => at.Y > next[(int)at.X] + 1 && next != crown ? 0 : Math.Clamp(at.Y - crown[(int)at.X] + 0.5f, 0, 1), at =>
            {
                // Mist gathers in the valleys.
                var depth = at.Y - ground[(int)at.X];
                var mist = (1 - near) * 0.55f * Brush.Smooth(0, 90, depth);
                // Blades of grass, and meadows lighter or darker by the sun.
                var grass = near < 0.4f ? 0 : near * near * (0.09f * (Brush.Noise(at.X / 1.7f, at.Y / 8) - 0.5f) + 0.22f * (Brush.Noise(at.X / 120 + at.Y / 60, at.Y / 26) - 0.4f));
                var glow = 0.22f * near * MathF.Exp(-Math.Abs(at.X - scene.SunX) / 260) * MathF.Exp(-Math.Max(0, depth) / 40);
                return Vector3.Clamp(Brush.Mix(tint * (1 + grass * 2), haze, mist) + sun * glow, default, Vector3.One);
            });
            if (i == 2 && scene.Pagoda)
                Pagoda(sketch, 300, Ground(scene, 2, 300) + 6, Brush.Mix(tint, dark, 0.55f), sun);
            // By the lake, or on the highest ground nearby: the bar lies over what is lower.
            var ridge = scene.Lake ? 2 : 3;
            // Houses are drawn once, right after their ridge. By a lake that is ridge 2, and the
            // water of the next round then covers the part of the walls that goes below the shore.
            if (i != ridge)
                continue;
            for (var house = 0; house < scene.Houses; house++)
            {
                const int Search = 55, BarTop = 486;
                // With seed 1 the houses look around 231, 404 and 577. The search stays within 135
                // and 843, and takes the column where the ridge is highest.
                var around = 190 + (house * 173 + scene.Seed * 41) % 600;
                var x = Enumerable.Range(around - Search, 2 * Search).MinBy(x => Ground(scene, ridge, x));
                var y = scene.Lake ? Shore : Ground(scene, ridge, x) + 5;
                // So Houses is an upper limit. Without a lake a house stands just where the noise
                // in Ground is above 0.75; by a lake y is 452 and passes.
                if (y < BarTop)
                    House(sketch, x, y, (scene.Lake ? 0.6f : 1.1f) + 0.4f * Brush.Random(house, scene.Seed), Brush.Mix(tint, dark, 0.6f), Brush.Mix(tint, Brush.Rgb(0x5A2E20), 0.5f));
            }
        }
        return sketch.Picture();
    }

    /// <summary>A line's height in the middle of each column.</summary>
    static float[] Line(Func<float, float> height) => [.. Enumerable.Range(0, Width).AsParallel().AsOrdered().Select(x => height(x + 0.5f))];

    /// <summary>The line of a ridge; 0 is the furthest.</summary>
    static float Ground(Scene scene, int ridge, float x)
    {
        var (level, height, wide) = ridge switch { 0 => (372f, 150f, 190f), 1 => (412f, 110f, 150f), 2 => (448f, 70f, 170f), 3 => (505f, 60f, 260f), _ => (625f, 90f, 330f) };
        // Noise of 0.35 puts the ridge at its level, and more lifts it. The seed and the ridge's
        // number pick different stretches of noise.
        return level - height * (Brush.Clouds(new(x / wide + scene.Seed * 3.1f, ridge * 7.7f, 1), ridge < 2 ? 4 : 2) - 0.35f);
    }

    /// <summary>The ridge with the trees on it.</summary>
    static float Top(Scene scene, int ridge, float x)
    {
        var ground = Ground(scene, ridge, x);
        if (ridge < 2)
            return ground;
        var (step, height) = ridge switch { 2 => (7f, 13f), 3 => (15f, 34f), _ => (34f, 104f) };
        var top = ground;
        var cell = (int)MathF.Floor(x / step);
        // A cell holds one tree at most, and its boughs reach 0.62 of a step to either side, so a
        // tree next door can cover this column.
        for (var i = cell - 1; i <= cell + 1; i++)
        {
            // Woods stand in groups, and leave the middle of the foreground open.
            var middle = (i + 0.25f + 0.5f * Brush.Random(i, ridge, scene.Seed)) * step;
            // On the nearest ridge the added part runs from -0.22 in the middle of the picture to
            // 0.28 at its sides.
            var wood = Brush.Noise(middle / (step * 7) + scene.Seed, ridge) - 0.42f + (ridge == 4 ? 0.5f * Math.Abs(middle / Width - 0.5f) * 2 - 0.22f : 0);
            if (wood <= 0)
                continue;
            var tall = height * (0.55f + 0.45f * Brush.Random(i, ridge + 9, scene.Seed)) * Math.Min(1, wood * 6);
            var away = Math.Abs(x - middle) / (step * 0.62f);
            if (away >= 1)
                continue;
            // Boughs in steps.
            var bough = 1 - away;
            var steps = 5f;
            var saw = bough * steps - MathF.Floor(bough * steps);
            // The smallest value wins, so the tallest of overlapping trees shows. Halfway out,
            // bough and saw are both 0.5, which gives 0.45 of the full height.
            top = Math.Min(top, Ground(scene, ridge, middle) - tall * (bough - 0.1f * saw));
        }
        return top;
    }

    static void Lake(Sketch sketch, Func<Vector2, Vector3> sky, Vector3 haze, float shore) =>
        sketch.Lay(at => Math.Clamp(at.Y - shore, 0, 1), at =>
        {
            var ripple = (Brush.Noise(at.X / 46, at.Y / 2.6f) - 0.5f) * (at.Y - shore) * 0.5f;
            // Just the sky is mirrored, not the hills. At the shore, 452, the water shows the sky
            // near row 413, and at 600 that near 262, before the ripple, which grows with the
            // distance from the shore.
            var mirrored = sky(new(at.X + ripple, Math.Max(0, 2 * shore - at.Y * 1.02f - 30 + ripple)));
            return Brush.Mix(mirrored * 0.93f, haze, 0.16f + 0.3f * Brush.Smooth(12, 0, at.Y - shore));
        });

    static void House(Sketch sketch, float x, float y, float size, Vector3 wall, Vector3 roof)
    {
        float wide = 36 * size, high = 20 * size;
        var door = Box(x - 3 * size, y - 11 * size, 6 * size, 11 * size, 2);
        var windows = Box(x - 13 * size, y - 14 * size, 5 * size, 6 * size).Or(Box(x + 8 * size, y - 14 * size, 5 * size, 6 * size));
        sketch.Fill(Box(x + 9 * size, y - high - 19 * size, 5 * size, 16 * size), _ => wall * 0.8f)
            .Fill(Box(x - wide / 2, y - high, wide, high + 6), _ => wall)
            .Fill(Polygon(x - wide / 2 - 4 * size, y - high + 2, x - wide / 2 + 6 * size, y - high - 16 * size, x + wide / 2 - 6 * size, y - high - 16 * size, x + wide / 2 + 4 * size, y - high + 2), _ => roof)
            .Glow(windows, 0xFFB850, 11 * size, 0.35f).Fill(windows, 0xFFD98A).Fill(door, Ink.Shade);
    }

    static void Pagoda(Sketch sketch, float x, float y, Vector3 dark, Vector3 sun)
    {
        var tower = Box(x - 2, y - 128, 4, 24);
        // Storeys stand 27 apart and narrow from 44 to 20; the spire ends 14 above the top roof.
        for (var i = 0; i < 4; i++)
        {
            float foot = y - i * 27, wide = 44 - i * 8;
            tower = tower.Or(Box(x - wide * 0.6f, foot - 19, wide * 1.2f, 20))
                .Or(Polygon(x - wide - 7, foot - 21, x - wide * 0.55f, foot - 25, x - wide * 0.4f, foot - 33, x + wide * 0.4f, foot - 33, x + wide * 0.55f, foot - 25, x + wide + 7, foot - 21, x + wide, foot - 17, x - wide, foot - 17));
        }
        sketch.Fill(tower, _ => dark);
        for (var i = 0; i < 3; i++)
            sketch.Fill(Box(x - 4, y - i * 27 - 13, 8, 8, 1), _ => Brush.Mix(Brush.Rgb(0xFFC36A), sun, 0.3f), 0.9f);
    }

    /// <summary>A cellar by the light of one lantern.</summary>
    static RgbaImage DrawCave(Scene scene)
    {
        var lamp = new Vector2(scene.SunX, scene.SunY);
        Vector3 stone = Brush.Rgb(0x77685A), fire = Brush.Rgb(scene.Sun);
        var sketch = new Sketch(Width, Height).Fill(Everywhere, at =>
        {
            // Courses of stones that run toward the end of the vault.
            var way = at - new Vector2(480, 380);
            // The distance is measured in rectangles around (480, 380), which makes walls, floor
            // and ceiling. Adding 1 keeps the divisions below from meeting zero.
            var deep = MathF.Max(Math.Abs(way.X) / 1.25f, Math.Abs(way.Y)) + 1;
            var along = 60 / MathF.Pow(deep, 0.45f);
            var side = Math.Abs(way.X) / 1.25f > Math.Abs(way.Y) ? way.Y / deep * 5 : way.X / deep * 4;
            var course = MathF.Floor(along * 1.3f);
            // Odd courses are shifted by half a stone, as in masonry. The same shift is used for
            // the random shade, so a stone keeps one shade.
            var joint = Math.Min(Edge(along * 1.3f), Edge(side + (course % 2) * 0.5f) * 1.4f);
            var rough = 0.72f + 0.35f * Brush.Clouds(new(at.X / 34, at.Y / 34, 3), 4) + 0.2f * (Brush.Random((int)course, (int)MathF.Floor(side + (course % 2) * 0.5f)) - 0.5f);
            var light = 0.05f + 1.15f * MathF.Exp(-(at - lamp).Length() / 210);
            return Vector3.Clamp(stone * rough * Brush.Smooth(0, 0.09f, joint) * light * Brush.Mix(Vector3.One, fire * 1.2f, 0.7f), default, Vector3.One);
        });
        var arch = Box(420, 300, 120, 200, 58);
        // The lantern hangs in front of the dark arch and so comes after it. Forms.Line needs its
        // full name, for this class has a Line of its own that hides it.
        return sketch.Fill(arch, _ => Brush.Rgb(0x0C0907)).Glow(Disc(scene.SunX, scene.SunY, 9), scene.Sun, 120, 0.5f)
            .Fill(Box(scene.SunX - 9, scene.SunY - 14, 18, 26, 4), Ink.Shade).Fill(Box(scene.SunX - 6, scene.SunY - 10, 12, 18, 3), 0xFFE2A6)
            .Fill(Forms.Line(2, scene.SunX, scene.SunY - 14, scene.SunX, 0), Ink.Shade).Picture();

        static float Edge(float value) => Math.Min(value - MathF.Floor(value), MathF.Ceiling(value) - value);
    }

    /// <param name="Top">Colour of the sky above; <paramref name="Low"/> stands at the horizon.</param>
    /// <param name="Haze">Colour of what is far; <paramref name="Dark"/> is that of what is near.</param>
    sealed record Scene(uint Top, uint Low, uint Sun, float SunX, float SunY, float SunRadius, uint Haze, uint Dark, int Seed)
    {
        public int Houses { get; init; }
        public bool Lake { get; init; }
        public bool Pagoda { get; init; }
        public bool Cave { get; init; }
    }
}
