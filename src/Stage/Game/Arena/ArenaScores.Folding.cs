namespace ZyrMobile.Stage.Game;

// The pill beside the scores slides them away and back.
sealed partial class ArenaScores
{
    /// <summary>HUD units that they slide.</summary>
    const float FoldSlide = 46;

    static readonly Vector4 chevronColor = HudKit.Argb(0xFFFFD800);

    SlideFade? slide;
    FoldPill? pill;
    bool isFolded;

    /// <summary>The next fight begins unfolded.</summary>
    void ForgetFold() => isFolded = false;

    void BuildFold(UiRect root, UiRect layer, float hudScale)
    {
        // It stays while the windows slide away.
        pill = new(root, "Arena fold", hudScale, () => Fold(!isFolded, instant: false), upright: true, ZyrArenaFeature.FoldPillColor, chevronColor);
        (pill.Root.AnchorMin, pill.Root.AnchorMax, pill.Root.Pivot) = (Vector2.One, Vector2.One, new(1, 0.5f));
        slide = SlideFade.On(layer, FoldSlide * hudScale);
        slide.Painted = PlacePill;
        Fold(isFolded, instant: true);
    }

    void Fold(bool folded, bool instant)
    {
        isFolded = folded;
        pill!.Turn(ArenaLayout.FoldAngle(folded));
        slide!.Play(!folded, instant);
    }

    /// <summary>Beside the middle of the scores.</summary>
    void PlacePill(float shown) => pill!.Root.AnchoredPosition =
        HudKit.Snap(new(-ArenaLayout.FoldRight(place.Scale, 0, shown), -(place.Scale * ArenaLayout.ScoreHeight / 2)));
}
