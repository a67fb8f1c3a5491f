using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>Draws one picture into a block of equal cells, counted from its rectangle's top left.</summary>
sealed class PcCells : Graphic
{
    Texture texture = null!;
    Vector2 cell;
    int left, top, right, bottom;

    /// <param name="cell">Size in units; the edges between cells are rounded as all others.</param>
    public void Set(Texture texture, Vector2 cell, int left, int top, int right, int bottom)
    {
        (this.texture, this.cell, TakesTouches) = (texture, cell, false);
        (this.left, this.top, this.right, this.bottom) = (left, top, right, bottom);
        MarkMesh();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (PcCells)source;
        Set(from.texture, from.cell, from.left, from.top, from.right, from.bottom);
    }

    protected override Texture DrawnTexture => texture;

    protected override void Build(UiMesh mesh)
    {
        var area = Rect.Area;
        var corner = new Vector2(area.Left, area.Top);
        for (var row = top; row < bottom; row++)
            for (var column = left; column < right; column++)
            {
                Vector2 from = Canvas.Round(new(cell.X * column, cell.Y * row)), to = Canvas.Round(new(cell.X * (column + 1), cell.Y * (row + 1)));
                var place = Area.Between(corner + new Vector2(from.X, -to.Y), corner + new Vector2(to.X, -from.Y));
                mesh.Add(Canvas.Snap(Rect, place), Area.One, PackedColor);
            }
    }
}
