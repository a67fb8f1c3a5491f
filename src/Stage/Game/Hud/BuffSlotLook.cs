using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>How party, target and pet windows show a buff.</summary>
public static class BuffSlotLook
{
    const string Marks = @"icon\stateodd\s_admittance_";

    /// <summary>The mark of a buff that hides its owner in vain, made for a slot.</summary>
    public static SceneObject? Overlay(UiRect? slot)
    {
        if (slot == null)
            return null;
        var overlay = ZyrUi.Fill(ZyrUi.Rect(slot, "Admittance"));
        foreach (var (name, ddj) in new[] { ("Back", Marks + "back.ddj"), ("Icon", Marks + "icon.ddj") })
            HudKit.SetPicture(ZyrUi.Fill(ZyrUi.Rect(overlay, name)), ddj);
        overlay.Owner.ActiveSelf = false;
        return overlay.Owner;
    }

    public static void Show(Picture? icon, SceneObject? overlay, in BuffViewerSlotInfo info)
    {
        if (icon != null)
        {
            icon.Texture = ZyrUiTextures.Get(info.IconPath);
            icon.Color = icon.Texture != null ? Vector4.One : default;
        }
        if (overlay != null)
            overlay.ActiveSelf = info.Admitted;
    }
}
