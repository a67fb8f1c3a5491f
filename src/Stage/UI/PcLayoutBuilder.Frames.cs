using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

// Frames, bars, cells and backgrounds from sets of small pictures, whose common path ends with "_".
public static partial class PcLayoutBuilder
{
    /// <summary>The ground that shows between and through cells.</summary>
    public const string GroundTile = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj";

    const int MaxCells = 64;

    /// <summary>A frame of eight pictures inside a rectangle; its inside stays empty.</summary>
    /// <param name="substitutes">Some sets have upright edges only, which then serve for the level ones, too.</param>
    public static void Frame8(UiRect rect, string prefix, float scale, bool substitutes = true)
    {
        Texture? leftUp = Part("left_up"), rightUp = Part("right_up"), leftDown = Part("left_down"), rightDown = Part("right_down");
        Texture? leftSide = Part("left_side"), rightSide = Part("right_side");
        var up = Part("mid_up") ?? (leftSide == null || !substitutes ? null : ZyrUiTextures.Transposed(prefix + "left_side" + PictureEnding));
        var down = Part("mid_down") ?? (rightSide == null || !substitutes ? null : ZyrUiTextures.Transposed(prefix + "right_side" + PictureEnding));

        float left = W(leftUp, leftDown) * scale, right = W(rightUp, rightDown) * scale;
        float top = H(leftUp, rightUp) * scale, bottom = H(leftDown, rightDown) * scale;
        Corner(rect, leftUp, new(0, 1), new(left, top));
        Corner(rect, rightUp, new(1, 1), new(right, top));
        Corner(rect, leftDown, new(0, 0), new(left, bottom));
        Corner(rect, rightDown, new(1, 0), new(right, bottom));
        Edge(rect, up, new(0, 1), new(1, 1), new(left, -(up?.Height * scale ?? top)), new(-right, 0), horizontal: true);
        Edge(rect, down, new(0, 0), new(1, 0), new(left, 0), new(-right, down?.Height * scale ?? bottom), horizontal: true);
        Edge(rect, leftSide, new(0, 0), new(0, 1), new(0, bottom), new(leftSide?.Width * scale ?? left, -top), horizontal: false);
        Edge(rect, rightSide, new(1, 0), new(1, 1), new(-(rightSide?.Width * scale ?? right), bottom), new(0, -top), horizontal: false);

        Texture? Part(string part) => ZyrUiTextures.Get(prefix + part + PictureEnding);
    }

    /// <summary>Slot cells over a control of that many desktop pixels; the last column and row have pictures of their own.</summary>
    public static void Lattice(UiRect rect, string prefix, float pcWidth, float pcHeight, float scale)
    {
        if (Part("left_up") is not { } cell)
            return;
        var columns = Math.Clamp((int)MathF.Round(pcWidth) / cell.Width, 1, MaxCells);
        var rows = Math.Clamp((int)MathF.Round(pcHeight) / cell.Height, 1, MaxCells);
        var size = new Vector2(cell.Width, cell.Height) * scale;
        Tile(ZyrUi.Fill(ZyrUi.Rect(rect, "Ground")), GroundTile, scale);
        Cells(cell, 0, 0, columns - 1, rows - 1);
        Cells(Part("right_up") ?? cell, columns - 1, 0, columns, rows - 1);
        Cells(Part("left_down") ?? cell, 0, rows - 1, columns - 1, rows);
        Cells(Part("right_down") ?? cell, columns - 1, rows - 1, columns, rows);

        Texture? Part(string part) => ZyrUiTextures.Get(prefix + part + PictureEnding);

        void Cells(Texture texture, int left, int top, int right, int bottom)
        {
            if (left < right && top < bottom)
                ZyrUi.Fill(ZyrUi.Rect(rect, "cell")).Owner.Add<PcCells>(cells => cells.Set(texture, size, left, top, right, bottom));
        }
    }

    /// <summary>A bar of three pictures behind everything in a rectangle; called again, it changes the pictures.</summary>
    public static (Picture? Left, Picture? Middle, Picture? Right) Bar3(UiRect? rect, string prefix, float scale)
    {
        if (rect == null)
            return default;
        if (rect.Owner.Get<Picture>() is { } plain)
            plain.IsEnabled = false;
        var left = BarPiece(rect, "Bar left", new(0, 0), new(0, 1));
        var middle = BarPiece(rect, "Bar mid", new(0, 0), new(1, 1));
        var right = BarPiece(rect, "Bar right", new(1, 0), new(1, 1));
        (middle.Owner.Index, left.Owner.Index, right.Owner.Index) = (0, 1, 2);

        Texture? leftTexture = Part("left"), rightTexture = Part("right");
        var leftWidth = MathF.Round((leftTexture?.Width ?? 0) * scale);
        var rightWidth = MathF.Round((rightTexture?.Width ?? 0) * scale);
        PlaceBarPiece(left, leftTexture, new(0, 0), new(leftWidth, 0));
        PlaceBarPiece(middle, Part("mid"), new(leftWidth, 0), new(-rightWidth, 0));
        PlaceBarPiece(right, rightTexture, new(-rightWidth, 0), new(0, 0));
        return (left, middle, right);

        Texture? Part(string part) => ZyrUiTextures.Get(prefix + part + PictureEnding);
    }

    /// <summary>Repeats a picture over a rectangle.</summary>
    public static void Tile(UiRect rect, string? ddj, float scale)
    {
        if (ZyrUiTextures.Get(ddj) is not { } texture)
            return;
        var picture = rect.Owner.Get<Picture>() ?? rect.Owner.Add<Picture>();
        (picture.Texture, picture.TakesTouches) = (texture, false);
        (rect.Owner.Get<PcTiled>() ?? rect.Owner.Add<PcTiled>()).Scale = scale;
    }

    public static void Corner(UiRect parent, Texture? tex, Vector2 anchor, Vector2 size)
    {
        if (tex == null)
            return;
        var corner = ZyrUi.Rect(parent, tex.Name);
        corner.Hang(anchor, default, Snap(size));
        corner.Owner.Add<Picture>(picture => (picture.Texture, picture.TakesTouches) = (tex, false));
    }

    public static void Edge(UiRect parent, Texture? tex, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, bool horizontal)
    {
        if (tex == null)
            return;
        var edge = ZyrUi.Anchor(ZyrUi.Rect(parent, tex.Name), anchorMin, anchorMax, Snap(offsetMin), Snap(offsetMax));
        edge.Owner.Add<PcRepeat>().Set(tex, horizontal);
    }

    /// <summary>The larger width of two pictures, of which any may be missing.</summary>
    public static int W(Texture? a, Texture? b) => Math.Max(a?.Width ?? 0, b?.Width ?? 0);
    public static int H(Texture? a, Texture? b) => Math.Max(a?.Height ?? 0, b?.Height ?? 0);

    public static Picture BarPiece(UiRect parent, string name, Vector2 min, Vector2 max)
    {
        foreach (var child in parent.Owner.Children)
            if (child.Name == name && child.Get<Picture>() is { } known)
                return known;
        var piece = ZyrUi.Anchor(ZyrUi.Rect(parent, name), min, max, default, default);
        return piece.Owner.Add<Picture>(static picture => picture.TakesTouches = false);
    }

    public static void PlaceBarPiece(Picture image, Texture? tex, Vector2 offsetMin, Vector2 offsetMax)
    {
        (image.Rect.OffsetMin, image.Rect.OffsetMax) = (offsetMin, offsetMax);
        (image.Texture, image.IsEnabled) = (tex, tex != null);
    }
}
