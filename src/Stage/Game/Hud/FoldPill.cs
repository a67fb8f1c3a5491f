using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small pill with a chevron that folds a panel and unfolds it.</summary>
public sealed class FoldPill
{
    /// <param name="scale">Canvas units of a HUD unit.</param>
    public FoldPill(UiRect parent, string name, float scale, Action tapped, bool upright = false, Vector4? pill = null, Vector4? chevron = null)
    {
        Root = ZyrUi.Rect(parent, name);
        Pill = ZyrUi.Rect(Root, "Pill");
        Chevron = ZyrUi.Rect(Pill, "Chevron");
    }

    /// <summary>Where it takes touches.</summary>
    public UiRect Root { get; }
    public UiRect Pill { get; }
    public UiRect Chevron { get; }

    /// <summary>Turns the chevron to show which way the panel goes.</summary>
    public void Turn(float degrees) { }

    /// <summary>Both sizes are HUD units.</summary>
    public void Resize(Vector2 touch, Vector2 pill, float scale) { }

    /// <summary>Whether the player left a panel folded.</summary>
    public static bool Kept(string key) => Preferences.Current.Get(key, 0) == 1;

    public static void Keep(string key, bool on)
    {
        Preferences.Current.Set(key, on ? 1 : 0);
        Preferences.Current.Save();
    }
}
