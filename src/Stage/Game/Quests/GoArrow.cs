using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The arrow beside a quest that leads to whoever gives it.</summary>
static class GoArrow
{
    const string Name = "guide_go";
    const float Width = 14, Height = 22;

    /// <param name="x">Places are desktop pixels.</param>
    /// <returns>Null without its picture.</returns>
    public static Button? Add(UiRect parent, float x, float y, float scale, Action go)
    {
        if (HudSprites.Get(Name) is not { } arrow)
            return null;
        var picture = PcLayoutBuilder.Place(parent, "Go (app)", x, y, Width, Height, scale).Owner.Add<SpritePicture>(picture => picture.Sprite = arrow);
        var button = picture.Owner.Add<Button>(button => (button.Target, button.Transition, button.StateSprites) = (picture, Transition.SpriteSwap, new(arrow, HudSprites.Get(Name + "_press"), arrow, null)));
        button.Clicked += go;
        return button;
    }
}
