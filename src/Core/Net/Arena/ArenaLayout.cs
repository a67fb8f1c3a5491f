namespace ZyrMobile.Net;

/// <summary>Where the scores of the arena stand: left of the minimap, below the clock. They shrink with small screens.</summary>
public static class ArenaLayout
{
    /// <summary>Height of a screen that shows desktop pixels as they are.</summary>
    public const float PcScreenHeight = 720;
    public const float Shrink = 0.8f;

    // Desktop pixels; the gap is that to the clock and to the minimap.
    public const float Width = 252, RankBelowScore = 30, Gap = 7, ScoreHeight = 23;

    const float LeastShare = 0.5f, MostShare = 3, LeastScale = 0.4f;

    public static float PcShare(float hudHeight) => Sane(hudHeight) == 0 ? 1 : Math.Clamp(hudHeight / PcScreenHeight, LeastShare, MostShare);
    public static float Scale(float hudHeight) => Math.Max(LeastScale, PcShare(hudHeight) * Shrink);

    /// <summary>How far the score stands below the screen's top.</summary>
    public static float ScoreTop(float timerBottom, float scale) => Sane(timerBottom) + Gap * scale;
    public static float RankTop(float scoreTop, float scale) => scoreTop + RankBelowScore * scale;

    /// <summary>How far the windows stand from the screen's right edge.</summary>
    /// <param name="minimapLeft">The minimap's left edge, from there.</param>
    public static float RightInset(float minimapLeft, float scale) => Sane(minimapLeft) + Gap * scale;

    /// <summary>Degrees by which the chevron of a pill is turned that folds such a window.</summary>
    public static float FoldAngle(bool hidden) => hidden ? 270 : 90;

    /// <summary>How far the pill stands from the screen's right edge while the windows slide.</summary>
    /// <param name="shown">From 0 hidden to 1 shown.</param>
    public static float FoldRight(float scale, float rightInset, float shown) => rightInset + Width * scale * (float.IsNaN(shown) ? 1 : Math.Clamp(shown, 0, 1));

    static float Sane(float length) => float.IsFinite(length) && length > 0 ? length : 0;
}
