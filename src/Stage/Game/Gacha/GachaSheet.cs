using ZyrMobile.Stage.Game.Alchemy;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows one picture of a sheet over the machine.</summary>
sealed class GachaSheet : IDisposable
{
    readonly EffectSheets sheets = new((GachaAnimation.Prepare, true), (GachaAnimation.Success, true));
    readonly Picture picture;
    string sheet = GachaAnimation.Prepare;
    int cellWidth = 1, cellHeight = 1, frame;
    bool isShown;

    public GachaSheet(UiRect rect) => picture = PageKit.Picture(rect, "Sheet");

    public void Show(bool visible)
    {
        isShown = visible;
        Draw();
    }

    /// <param name="cellWidth">Of one picture, in pixels of the sheet.</param>
    public void Set(string sheet, int cellWidth, int cellHeight, int frame)
    {
        (this.sheet, this.cellWidth, this.cellHeight) = (sheet, cellWidth, cellHeight);
        Frame(frame);
    }

    public void Frame(int frame)
    {
        this.frame = frame;
        Draw();
    }

    public void Dispose() => sheets.Dispose();

    void Draw()
    {
        picture.Texture = sheets.Get(sheet);
        picture.IsEnabled = isShown && picture.Texture != null;
        if (picture.Texture is not { } texture)
            return;
        // What is left over at the sheet's lower edge holds no pictures.
        Vector2 cell = new((float)cellWidth / texture.Width, (float)cellHeight / texture.Height);
        var columns = Math.Max(1, texture.Width / cellWidth);
        picture.Part = new(cell.X * (frame % columns), 1 - cell.Y * (frame / columns + 1), cell.X, cell.Y);
    }
}
