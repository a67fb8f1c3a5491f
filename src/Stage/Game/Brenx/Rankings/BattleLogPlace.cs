namespace ZyrMobile.Stage.Game;

/// <summary>Scores of events stand where those of an arena do.</summary>
static class BattleLogPlace
{
    /// <param name="builtScale">At which its parts were made.</param>
    public static void AtArena(UiRect root, float builtScale, UiRect hud)
    {
        var scale = ArenaLayout.Scale(hud.Size.Y);
        root.LocalScale = new(new Vector2(scale / Math.Max(builtScale, 0.01f)), 1);
        ArenaUi.PlaceFromRight(root, ArenaLayout.ScoreTop(TimerWindow.Bottom(TimerWindow.Scale), scale), ArenaLayout.RightInset(ZyrMinimap.LeftUnits, scale), scale);
    }
}
