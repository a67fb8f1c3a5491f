using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>Plays sheets of pictures over a window.</summary>
sealed class AlchemyEffect : IDisposable
{
    readonly EffectSheets sheets;
    readonly UiRect host;
    readonly Picture picture;
    readonly float scale;
    readonly int size, columns, rows;
    string? sheet;

    /// <param name="size">The side of a picture in desktop pixels.</param>
    /// <param name="sheets">Their paths, and which are light on black.</param>
    public AlchemyEffect(UiRect host, float scale, int size, int columns, int rows, params ReadOnlySpan<(string Path, bool IsOnBlack)> sheets)
    {
        (this.host, this.scale, this.size, this.columns, this.rows) = (host, scale, size, columns, rows);
        picture = PcLayoutBuilder.Place(host, "Effect", 0, 0, size, size, scale).Owner.Add<Picture>(static made => (made.TakesTouches, made.IsEnabled) = (false, false));
        this.sheets = new(sheets);
    }

    /// <summary>Shows one picture of a sheet over the middle of a control, or none.</summary>
    public void Show(string? sheet, int frame, UiRect? over)
    {
        if (sheet == null || over == null || sheets.Get(sheet) is not { } texture)
        {
            (this.sheet, picture.IsEnabled) = (null, false);
            return;
        }
        if (sheet != this.sheet)
        {
            (this.sheet, picture.Texture, picture.IsEnabled) = (sheet, texture, true);
            picture.Owner.Index = int.MaxValue;
            var middle = host.ToLocal(over.ToScreen(over.Area.Center));
            picture.Rect.LocalPosition = new(middle + new Vector2(-size / 2f, size / 2f) * scale, 0);
        }
        picture.Part = PcSlotAnimation.Cell(Math.Clamp(frame, 0, columns * rows - 1), columns, rows);
    }

    public void Dispose() => sheets.Dispose();
}
