/*
 * Renders a sheet of model pictures, one row per model or motion. Draw gathers the rows from
 * Models, whose entries hold a function that builds a figure rather than the figure itself, and
 * then fills the cells in parallel. Each cell builds its own figure, poses it if the row is a
 * motion, frames it with View and is pasted into the shared image by Copy. No lock guards that
 * image, because no two cells cover the same pixels.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>One picture with all models from four sides and their motions in eight steps.</summary>
public static class Sheet
{
    /// <param name="wanted">Only rows whose name holds this text; a motion's row is called figure:group:number.</param>
    public static RgbaImage Draw(IReadOnlyDictionary<string, byte[]> files, string wanted, int cell)
    {
        var rows = new List<(Func<Figure> Make, uint? Motion, string Group)>();
        bool Wanted(string name) => name.Contains(wanted, StringComparison.OrdinalIgnoreCase);
        foreach (var (name, group, make) in Models(files))
        {
            // Every name contains the empty text, so an empty wanted selects all still rows and,
            // further down, all motions.
            if (Wanted(name))
                rows.Add((make, null, ""));
            // A text without a colon asks for still rows only. Leaving here also saves building a
            // figure just to list its motions.
            if (wanted.Length > 0 && !wanted.Contains(':'))
                continue;
            rows.AddRange(make().Model.AnimationGroups.Where(each => each.Name == group).SelectMany(each => each.Entries)
                .Where(entry => Wanted($"{name}:{group}:{entry.Type}"))
                .Select(entry => (make, (uint?)entry.Type, group)));
        }

        const int steps = 8;
        var image = new RgbaImage { Width = cell * steps, Height = cell * rows.Count, Rgba = new byte[cell * steps * cell * rows.Count * 4] };
        Parallel.For(0, rows.Count * steps, i =>
        {
            // Cells are counted along the rows: i = 19 is row 2, column 3.
            var (row, column) = (i / steps, i % steps);
            var (make, motion, group) = rows[row];
            var raster = new Raster(cell, cell, Brush.Rgb(0xB9CBD6), Brush.Rgb(0x8E9A84));
            // Still rows fill four columns, turned by 25, 115, 205 and 295 degrees; the other four
            // keep the bare background. Motions stay at one angle, so only the pose changes.
            if (motion != null || column < 4)
            {
                var figure = make();
                if (motion != null)
                    // Uneven steps, or quick waves would always be met at the same height.
                    figure.Play(motion.Value, group, column * 0.131f);
                figure.Draw(raster, View(figure, motion != null ? 35 : 25 + column * 90, cell));
            }
            Copy(raster.Picture(), image, column * cell, row * cell);
        });
        return image;
    }

    /// <summary>The figures with the group of motions that suits them.</summary>
    static IEnumerable<(string Name, string Group, Func<Figure> Make)> Models(IReadOnlyDictionary<string, byte[]> files)
    {
        string[] man = [Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots];
        string[] woman = [Names.Models.WomanJerkin, Names.Models.WomanTrousers, Names.Models.WomanBoots];
        Func<Figure> Dressed(string body, params string[] items) => () => new Figure(files, body).Wear(items);

        yield return ("man bare", "", Dressed(Names.Models.Man));
        yield return ("man", "default", Dressed(Names.Models.Man, man));
        yield return ("woman bare", "", Dressed(Names.Models.Woman));
        yield return ("woman", "default", Dressed(Names.Models.Woman, woman));
        yield return ("swordsman", "sword", Dressed(Names.Models.Man, [.. man, Names.Models.Sword, Names.Models.Shield, Names.Models.Cape]));
        yield return ("archer", "bow", Dressed(Names.Models.Woman, [.. woman, Names.Models.Bow]));
        yield return ("mage", "twohand_staff", Dressed(Names.Models.Man, [.. man, Names.Models.Staff, Names.Models.Cape]));
        yield return ("rider", "default", () =>
        {
            var rider = Dressed(Names.Models.Woman, woman)();
            // The rider is posed before the horse carries it; the Play in Draw goes to the figure
            // that Carry returns.
            rider.Play(Names.Motions.Stand, "cart", 0);
            return new Figure(files, Names.Models.Horse).Carry(rider, Names.Bones.Saddle);
        });
        // Sorted, since a dictionary promises no order. The row's name loses four characters at
        // either end: abc\tree.bsr becomes tree.
        foreach (var path in files.Keys.Where(path => path.EndsWith(".bsr") && !path.Contains("\\char\\")).Order())
            yield return (path[4..^4], "default", () => new(files, path));
    }

    /// <summary>Looks at the whole model, a little from above.</summary>
    static Matrix4x4 View(Figure figure, float turn, int cell)
    {
        var box = figure.Model.BoundingBox!;
        Vector3 low = new(box.AsSpan(0, 3)), high = new(box.AsSpan(3, 3));
        // The diagonal of the floor plan is the widest the box gets while turning, so all sides
        // share one scale. A box 3 wide, 4 deep and 2 high gives 5 * 1.04 = 5.2, and a cell of 104
        // pixels then a scale of 20.
        var size = Math.Max(high.Y - low.Y, new Vector2(high.X - low.X, high.Z - low.Z).Length()) * 1.04f;
        var scale = cell / size;
        // Points pass through these from first to last: centre to the origin, turn, tilt, scale,
        // move to the middle of the cell. Y is negated because picture rows count downwards.
        return Matrix4x4.CreateTranslation(-(low + high) / 2)
            * Matrix4x4.CreateRotationY(turn * MathF.PI / 180)
            * Matrix4x4.CreateRotationX(-8 * MathF.PI / 180)
            * Matrix4x4.CreateScale(scale, -scale, scale)
            * Matrix4x4.CreateTranslation(cell / 2f, cell / 2f, 0);
    }

    public static void Copy(RgbaImage from, RgbaImage to, int x, int y)
    {
        // Overwrites without blending or clipping, so the source has to fit at x, y; a row too
        // wide would run on into the target's next one.
        for (var row = 0; row < from.Height; row++)
            from.Rgba.AsSpan(row * from.Width * 4, from.Width * 4).CopyTo(to.Rgba.AsSpan(((y + row) * to.Width + x) * 4));
    }
}
