/*
 * Draws a contact sheet for looking over the effects: one row for each effect or cape, with time
 * running from left to right. Draw collects the rows as functions and runs them in parallel, each
 * with its own cells, which it then copies into its own band of the picture. DrawEffect steps an
 * EffectView through the Scene chosen for its path, and DrawCape does the same for a cloth on a
 * walking or standing figure. The model and effect files are made once and shared by all rows.
 */
using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>One picture with every effect, and a cape in the wind, each in eight moments.</summary>
public static class EffectSheet
{
    /// <summary>
    /// Sets the number of cells in a row and with it how far both effects and capes are run.
    /// </summary>
    const int Moments = 8;
    // Longer than any effect lasts after its own time.
    const int MostTicks = 200;

    static readonly (string Name, uint Motion, float Speed, Vector3 Wind)[] Capes =
    [
        ("cape in the wind", Names.Motions.Stand, 0, Vector3.UnitZ),
        ("running cape", Names.Motions.Run, 50, Vector3.UnitZ),
    ];

    /// <param name="wanted">Only effects whose path holds this text.</param>
    public static RgbaImage Draw(string wanted = "", int cell = 160)
    {
        // Made before the parallel part, since all rows read from the same two sets. An empty text
        // matches every path and cape name; one that matches nothing leaves a picture of height 0.
        var models = ArtWriter.Make();
        var files = EffectArt.Make();
        var rows = EffectArt.All.Select(effect => effect.Path)
            .Where(path => path.Contains(wanted, StringComparison.OrdinalIgnoreCase))
            .Select(path => (Action<Raster[], int>)((cells, size) => DrawEffect(models, files, path, cells, size)))
            .Concat(Capes.Where(cape => cape.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase))
                .Select(cape => (Action<Raster[], int>)((cells, size) => DrawCape(models, cape, cells, size))))
            .ToArray();
        var image = new RgbaImage { Width = cell * Moments, Height = cell * rows.Length, Rgba = new byte[cell * Moments * cell * rows.Length * 4] };
        // Rows may finish in any order. Each builds its own figures, simulations and rasters and
        // writes to no other row's part of the picture.
        Parallel.For(0, rows.Length, row =>
        {
            var cells = Enumerable.Range(0, Moments).Select(_ => new Raster(cell, cell, Brush.Rgb(0x2E3A48), Brush.Rgb(0x4A4C42))).ToArray();
            rows[row](cells, cell);
            for (var i = 0; i < Moments; i++)
                Sheet.Copy(cells[i].Picture(), image, i * cell, row * cell);
        });
        return image;
    }

    static void DrawEffect(IReadOnlyDictionary<string, byte[]> models, IReadOnlyDictionary<string, byte[]> files, string path, Raster[] cells, int size)
    {
        var scene = Scene.Of(path);
        var effect = new EffectView(files, path, scene.Loops);
        // Applied from left to right: the scene's middle goes to the origin, is turned and tilted,
        // scaled to pixels and put in the centre of the cell. Y is negated because pixel rows
        // count downwards. A cell of 160 and a width of 24 give about 6.7 pixels a unit.
        var view = Matrix4x4.CreateTranslation(-scene.Middle)
            * Matrix4x4.CreateRotationY(scene.Turn * MathF.PI / 180)
            * Matrix4x4.CreateRotationX(-14 * MathF.PI / 180)
            * Matrix4x4.CreateScale(size / scene.Width, -size / scene.Width, size / scene.Width)
            * Matrix4x4.CreateTranslation(size / 2f, size / 2f, 0);

        // Loops are shown in full swing, the others from their first step to their last.
        effect.Running.SetRootTransform(scene.At(0), null);
        // What fades at the very end is not worth a picture.
        var length = scene.Loops ? effect.Effect.DurationTicks : Length(files, path) * 3 / 4;
        // Runs a loop for at least MostTicks before the first picture, so that births and deaths
        // have settled. The steps are handed over in portions of MaxTicks.
        if (scene.Loops)
            for (var i = 0; i < MostTicks; i += EffectSimulation.MaxTicks)
                effect.Running.Advance(EffectSimulation.MaxTicks);
        var ticks = 0;
        for (var i = 0; i < Moments; i++)
        {
            // A loop of 40 steps is shown after 5, 10 and so on up to 40. One that plays once
            // starts at step 1: a length of 60 gives 1, 8, 16 up to 53. For very short ones i + 1
            // takes over, so that each picture is still at least a step later than the last.
            var until = scene.Loops ? (i + 1) * length / Moments : Math.Max(i + 1, 1 + i * length / Moments);
            // Ticks is carried over from cell to cell, so each one only runs the steps that are
            // still missing. The root is moved before each step, so that what is born in it starts
            // from the new place.
            for (; ticks < until; ticks++)
            {
                effect.Running.SetRootTransform(scene.At(ticks / (float)length), null);
                effect.Running.Advance(1);
            }
            if (scene.Figure is { } figure)
            {
                var man = new Figure(models, Names.Models.Man).Wear(Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots, Names.Models.Sword);
                // While the effect runs, the motion goes from 0.35 of its length to 0.84 in the
                // last cell; a standing man keeps his first pose.
                man.Play(scene.Motion, "sword", scene.Motion == Names.Motions.Stand ? 0 : Math.Min(0.95f, 0.35f + i * 0.07f));
                man.Draw(cells[i], Matrix4x4.CreateTranslation(figure) * view);
            }
            // Comes after the man, because the effect is blended with what the cell already holds.
            effect.Draw(cells[i], view);
        }
    }

    static void DrawCape(IReadOnlyDictionary<string, byte[]> models, (string Name, uint Motion, float Speed, Vector3 Wind) scene, Raster[] cells, int size)
    {
        const int stepsBetween = 5;
        var view = Matrix4x4.CreateTranslation(0, -8.5f, 0)
            * Matrix4x4.CreateRotationY(-140 * MathF.PI / 180)
            * Matrix4x4.CreateRotationX(-12 * MathF.PI / 180)
            * Matrix4x4.CreateScale(size / 24f, -size / 24f, size / 24f)
            * Matrix4x4.CreateTranslation(size / 2f, size / 2f, 0);
        var cape = new ClothView(models, Names.Models.Cape);
        var man = new Figure(models, Names.Models.Man).Wear(Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots);
        // The first 40 steps are not drawn and let the cloth fall from its starting shape into its
        // swing. After that every fifth step fills a cell, step 35 the last of eight.
        for (var step = -40; step < cells.Length * stepsBetween; step++)
        {
            // Adding 40 keeps the time from being negative, as the remainder would be negative
            // too. The motion repeats every 800 ms. The man is posed first, because the cape's
            // step takes him as he stands.
            man.Play(scene.Motion, "default", (step + 40) * ClothState.StepMs / 800f % 1);
            cape.Step(man, scene.Wind, scene.Speed);
            if (step >= 0 && step % stepsBetween == 0)
            {
                man.Draw(cells[step / stepsBetween], view);
                cape.Draw(cells[step / stepsBetween], view);
            }
        }
    }

    /// <summary>How many steps an effect takes that is played once.</summary>
    static int Length(IReadOnlyDictionary<string, byte[]> files, string path)
    {
        // Runs a second simulation without loop and with the same last argument that EffectView
        // uses, so the count fits the run that is drawn. An effect that doesn't end by itself is
        // given MostTicks.
        var running = new EffectSimulation(CompiledEffect.Compile(EffFile.Parse(files[path])), false, 7);
        var ticks = 0;
        while (ticks < MostTicks && running.Advance(1))
            ticks++;
        return ticks;
    }

    /// <summary>What stands around an effect and how it moves.</summary>
    sealed record Scene(Vector3 Middle, float Width, bool Loops, Vector3? Figure, float Turn = 25, uint Motion = Names.Motions.Stand)
    {
        /// <summary>
        /// Takes the share of the shown length that has passed and gives the place of the effect's
        /// root; by default it rests at the origin.
        /// </summary>
        public Func<float, Vector3> At { get; init; } = static _ => default;

        /// <summary>
        /// Paths without a line of their own get the last one: played once, 28 units wide, around a
        /// standing man. Where Figure is null, no man is drawn. The arrow starts at x = -26, 10
        /// high, and at t = 0.5 is at x = 19, 11.5 high.
        /// </summary>
        public static Scene Of(string path) => path switch
        {
            Names.Effects.Fire => new(new(3, 8, 0), 24, true, new(10, 0, 3)),
            Names.Effects.Smoke => new(new(16, 42, 0), 130, true, new(-30, -16, 0)),
            Names.Effects.Sparks => new(new(0, 2, 0), 26, false, null),
            Names.Effects.Leaves => new(new(0, 14, 0), 40, true, new(6, 0, 4)),
            Names.Effects.Lantern => new(new(0, 0, 0), 18, true, null),
            Names.Effects.Portal => new(new(0, 0, 0), 36, true, new(-11, -14, -6)),
            Names.Effects.Dust => new(new(0, 8, 0), 24, false, new(0, 0, 0)),
            Names.Effects.SwordFlash => new(new(0, 10, -3), 36, false, new(0, 0, 0), 25, Names.Motions.Attack1) { At = static _ => new(0, 11, 0) },
            Names.Effects.Hit => new(new(0, 10, 0), 34, false, new(0, 0, 0)) { At = static _ => new(0, 12, -2) },
            Names.Effects.Arrow => new(new(0, 10, 0), 60, false, null) { At = static t => new(-26 + t * 90, 10 + 10 * t - 14 * t * t, 0) },
            Names.Effects.Ember => new(new(0, 10, 0), 40, false, null) { At = static t => new(-18 + t * 40, 10, 0) },
            Names.Effects.LevelUp => new(new(0, 15, 0), 44, false, new(0, 0, 0)),
            _ => new(new(0, 9, 0), 28, false, new(0, 0, 0)),
        };
    }
}
