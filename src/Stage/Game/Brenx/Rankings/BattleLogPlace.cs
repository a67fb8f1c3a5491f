using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Where the scores of events stand: below the clock, left of the minimap, smaller on small screens.</summary>
static class BattleLogPlace
{
    // Desktop pixels, and the screen height at which they show as such.
    const float Width = 252, Gap = 7, FullHeight = 720;

    const float Share = 0.8f, LeastScale = 0.5f, MostScale = 3;

    /// <summary>Units of a desktop pixel.</summary>
    public static float Scale(UiRect hud) => hud.Size.Y is > 0 and < float.PositiveInfinity and var height ? Math.Clamp(height / FullHeight, LeastScale, MostScale) * Share : Share;

    /// <param name="builtScale">At which its parts were made.</param>
    public static void AtArena(UiRect root, float builtScale, UiRect hud)
    {
        var scale = Scale(hud);
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (Vector2.One, Vector2.One, new(0, 1));
        root.LocalScale = new(new Vector2(scale / Math.Max(builtScale, 0.01f)), 1);
        root.AnchoredPosition = PcLayoutBuilder.Snap(new(-(Width * scale + ZyrMinimap.LeftUnits + Gap * scale), -(TimerWindow.Bottom(TimerWindow.Scale) + Gap * scale)));
    }
}
