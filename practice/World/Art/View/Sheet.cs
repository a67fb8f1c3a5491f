using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>One picture with all models from four sides and their motions in eight steps.</summary>
public static class Sheet
{
    const int Cell = 260;

    /// <param name="wanted">Only rows whose name holds this text.</param>
    public static RgbaImage Draw(IReadOnlyDictionary<string, byte[]> files, string wanted = "", int cell = Cell)
    {
        var rows = new List<(Func<Figure> Make, uint? Motion, string Group)>();
        foreach (var (name, make) in Models(files))
        {
            if (name.Contains(wanted, StringComparison.OrdinalIgnoreCase))
                rows.Add((make, null, ""));
            foreach (var group in make().Model.AnimationGroups)
                foreach (var entry in group.Entries)
                    if ($"{name}:{group.Name}:{entry.Type}".Contains(wanted, StringComparison.OrdinalIgnoreCase))
                        rows.Add((make, entry.Type, group.Name));
        }

        const int steps = 8;
        var image = new RgbaImage { Width = cell * steps, Height = cell * rows.Count, Rgba = new byte[cell * steps * cell * rows.Count * 4] };
        Parallel.For(0, rows.Count * steps, i =>
        {
            var (row, column) = (i / steps, i % steps);
            var (make, motion, group) = rows[row];
            var raster = new Raster(cell, cell, Brush.Rgb(0xB9CBD6), Brush.Rgb(0x8E9A84));
            if (motion != null || column < 4)
            {
                var figure = make();
                if (motion != null)
                    figure.Play(motion.Value, group, column / (float)steps);
                figure.Draw(raster, View(figure, motion != null ? 35 : column * 90, cell));
            }
            Copy(raster.Picture(), image, column * cell, row * cell);
        });
        return image;
    }

    static IEnumerable<(string, Func<Figure>)> Models(IReadOnlyDictionary<string, byte[]> files)
    {
        yield return ("man bare", () => new(files, Names.Models.Man));
        yield return ("man", () => new Figure(files, Names.Models.Man).Wear(Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots));
        yield return ("woman bare", () => new(files, Names.Models.Woman));
        yield return ("woman", () => new Figure(files, Names.Models.Woman).Wear(Names.Models.WomanJerkin, Names.Models.WomanTrousers, Names.Models.WomanBoots));
    }

    /// <summary>Looks at the whole model, a little from above.</summary>
    static Matrix4x4 View(Figure figure, float turn, int cell)
    {
        var box = figure.Model.BoundingBox!;
        Vector3 low = new(box.AsSpan(0, 3)), high = new(box.AsSpan(3, 3));
        var size = Math.Max(high.Y - low.Y, new Vector2(high.X - low.X, high.Z - low.Z).Length() * 0.8f) * 1.12f;
        var scale = cell / size;
        return Matrix4x4.CreateTranslation(-(low + high) / 2)
            * Matrix4x4.CreateRotationY(turn * MathF.PI / 180)
            * Matrix4x4.CreateRotationX(-8 * MathF.PI / 180)
            * Matrix4x4.CreateScale(scale, -scale, scale)
            * Matrix4x4.CreateTranslation(cell / 2f, cell / 2f, 0);
    }

    static void Copy(RgbaImage from, RgbaImage to, int x, int y)
    {
        for (var row = 0; row < from.Height; row++)
            from.Rgba.AsSpan(row * from.Width * 4, from.Width * 4).CopyTo(to.Rgba.AsSpan(((y + row) * to.Width + x) * 4));
    }
}
