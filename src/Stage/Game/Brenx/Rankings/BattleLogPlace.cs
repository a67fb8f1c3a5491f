using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Where the scores of events stand: below the clock, left of the minimap, smaller on small screens.</summary>
static class BattleLogPlace
{
    // Desktop pixels.
    const float Width = 252, Gap = 7;

    /// <summary>They are that much smaller than other boards.</summary>
    const float Share = 0.8f;

    /// <param name="builtScale">At which its parts were made.</param>
    public static void AtArena(UiRect root, float builtScale, UiRect hud)
    {
        var scale = BrenxUi.BoardScale(hud) * Share;
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (Vector2.One, Vector2.One, new(0, 1));
        root.LocalScale = new(new Vector2(scale / Math.Max(builtScale, 0.01f)), 1);
        root.AnchoredPosition = PcLayoutBuilder.Snap(new(-(Width * scale + ZyrMinimap.LeftUnits + Gap * scale), -(TimerWindow.Bottom(TimerWindow.Scale) + Gap * scale)));
    }
}
