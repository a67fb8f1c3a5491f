using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A part of a panel's picture and where it is drawn: both from the top left, in layout units of the whole picture.</summary>
readonly record struct PictureCut(string Name, Area From, Area To)
{
    public PictureCut(string name, float x, float y, float w, float h, float toX, float toY, float toW, float toH)
        : this(name, new(x, y, w, h), new(toX, toY, toW, toH)) { }

    /// <param name="part">The part of the texture that holds the whole picture.</param>
    /// <param name="whole">The size that the whole picture would be drawn in.</param>
    public Picture Draw(UiRect parent, Texture texture, Area part, Vector2 whole, float scale)
    {
        var (from, to) = (From, To);
        return PcLayoutBuilder.Place(parent, Name, to.X, to.Y, to.Width, to.Height, scale).Owner.Add<Picture>(picture =>
        {
            (picture.Texture, picture.TakesTouches) = (texture, false);
            picture.Part = new(part.X + part.Width * from.X / whole.X, part.Top - part.Height * (from.Y + from.Height) / whole.Y,
                part.Width * from.Width / whole.X, part.Height * from.Height / whole.Y);
        });
    }
}
