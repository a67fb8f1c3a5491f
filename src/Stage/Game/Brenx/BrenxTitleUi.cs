using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Controls of windows that have no layout file. Places are desktop pixels from the parent's upper left corner, times a scale.</summary>
public static class BrenxTitleUi
{
    /// <summary>A picture that is repeated.</summary>
    public static UiRect Tile(UiRect parent, string name, string picture, float x, float y, float w, float h, float scale)
    {
        var rect = PcLayoutBuilder.Place(parent, name, x, y, w, h, scale);
        PcLayoutBuilder.Tile(rect, picture, scale);
        return rect;
    }

    /// <param name="prefix">What the paths of the frame's pictures begin with.</param>
    /// <param name="substitutes">Upright edges also serve for level ones that the set lacks.</param>
    public static UiRect Frame(UiRect parent, string name, string prefix, float x, float y, float w, float h, float scale, bool substitutes = true)
    {
        var rect = PcLayoutBuilder.Place(parent, name, x, y, w, h, scale);
        PcLayoutBuilder.Frame8(rect, prefix, scale, substitutes);
        return rect;
    }

    /// <summary>A picture that may change.</summary>
    public static Picture Picture(UiRect parent, string name, string? picture, float x, float y, float w, float h, float scale)
    {
        var made = PcLayoutBuilder.Place(parent, name, x, y, w, h, scale).Owner.Add<Picture>(static made => made.TakesTouches = false);
        SetPicture(made, picture);
        return made;
    }

    /// <summary>Without a picture of that path, nothing shows.</summary>
    public static void SetPicture(Picture picture, string? path)
    {
        var texture = ZyrUiTextures.Get(path);
        (picture.Texture, picture.IsEnabled) = (texture, texture != null);
    }

    /// <summary>A text that is shown as it stands.</summary>
    public static PcText Text(UiRect parent, string? text, Alignment alignment, float x, float y, float w, float h, Vector4 color, float scale)
    {
        var label = PcLayoutBuilder.AddText(parent, text, x, y, w, h, alignment, color, scale);
        label.RichText = false;
        return label;
    }

    /// <summary>A place that can be tapped and shows nothing.</summary>
    public static Button Touch(UiRect parent, string name, float x, float y, float w, float h, float scale, Action tapped)
    {
        var owner = PcLayoutBuilder.Place(parent, name, x, y, w, h, scale).Owner;
        var clear = owner.Add<Picture>(static clear => clear.Color = default);
        var button = owner.Add<Button>(button => (button.Target, button.Transition) = (clear, Transition.None));
        button.Clicked += tapped;
        return button;
    }

    public static Button TextButton(UiRect parent, string name, string picture, float x, float y, float w, float h, string label, float scale, Action tapped)
    {
        var button = PcLayoutBuilder.PictureButton(parent, name, picture, x, y, w, h, scale);
        Text((UiRect)button.Transform, label, Alignment.MiddleCenter, 0, 0, w, h, Vector4.One, scale);
        button.Clicked += tapped;
        return button;
    }
}
