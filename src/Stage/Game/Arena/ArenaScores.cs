/*
 * Keeps the score and rank windows on the HUD in step with ArenaState. Sync builds them when a
 * score exists, draws them, and disposes of them when it is gone; Tick rebuilds them when the
 * measured place changes. A null layer means that nothing is built, and Remove clears all
 * references together to keep that true. Whether the player folded the scores outlives a rebuild
 * but not Dispose.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The scores of an arena at the screen's upper right, and the pill that slides them away.</summary>
sealed partial class ArenaScores(WorldServices world, ArenaState state) : IDisposable
{
    // All of them with the pill, and what slides away.
    UiRect? root, layer;
    ArenaScoreWindow? score;
    ArenaRankWindow? ranks;
    Place place;

    /// <summary>What the windows' places depend on.</summary>
    readonly record struct Place(float Scale, float Top, float RightInset);

    /// <summary>Follows a screen that changes its size.</summary>
    public void Tick()
    {
        // Place is a record struct, so this compares the three numbers; a change in any of them
        // leads to a rebuild.
        if (layer == null || Measure() == place)
            return;
        // Remove and not Dispose: the latter would also forget the fold, and a resized screen
        // would slide the scores back in.
        Remove();
        Sync();
    }

    /// <summary>Shows what is true now.</summary>
    public void Sync()
    {
        if (!state.ScoreExists)
        {
            Dispose();
            return;
        }
        // Without a HUD nothing is built, and a later Sync tries again.
        if (layer == null && world.HudRoot is { } hud)
            Build(hud);
        if (layer == null)
            return;
        // Ranks may turn up after the scores, so their window is made on its own. While Create
        // returns null, each Sync tries again.
        if (state.RankExists && ranks == null && (ranks = ArenaRankWindow.Create(layer, Text, place.Scale)) != null)
            ArenaUi.PlaceFromRight(ranks.Root, ArenaLayout.RankTop(0, place.Scale), 0, place.Scale);
        score?.Draw(state);
        ranks?.Draw(state);
        // The pill hangs on the root beside the layer, so hiding the windows doesn't hide it.
        // Build makes both, so it exists whenever the layer does.
        pill!.Root.Owner.ActiveSelf = state.ScoreShown;
    }

    public void Dispose()
    {
        Remove();
        ForgetFold();
    }

    string? Text(string key) => world.Text(key, "");

    Place Measure()
    {
        var scale = ArenaUi.Scale(world);
        return new(scale, ArenaLayout.ScoreTop(TimerWindow.Bottom(TimerWindow.Scale), scale), ArenaLayout.RightInset(ZyrMinimap.LeftUnits, scale));
    }

    void Build(UiRect hud)
    {
        var hudScale = world.HudScale > 0 ? world.HudScale : 1;
        // Must be set before BuildFold, because PlacePill reads the scale from it.
        place = Measure();
        root = ZyrUi.Rect(hud, "Arena scores");
        root.Hang(Vector2.One, new(-place.RightInset, -place.Top), new Vector2(ArenaLayout.Width, ArenaLayout.ScoreHeight) * place.Scale);
        layer = ZyrUi.Fill(ZyrUi.Rect(root, "Arena windows"));
        score = ArenaScoreWindow.Create(layer, Text, place.Scale);
        if (score != null)
            ArenaUi.PlaceFromRight(score.Root, 0, 0, place.Scale);
        BuildFold(root, layer, hudScale);
        // Windows that the player opens cover them.
        root.Owner.Index = 0;
        ScreenSpace.Of(hud).Claim(ScreenPlace.Scores, root, Extent);
    }

    Vector2 Extent()
    {
        if (!state.ScoreShown)
            return default;
        var (side, height) = (pill!.Root.Size.X, root!.Size.Y);
        // Folded, only the pill's width is claimed. Unfolded, the windows' width is added, and the
        // height reaches down to the end of the ranks if they are visible and end lower than the
        // scores.
        return isFolded ? new(side, height) : new(root.Size.X + side, Math.Max(height, ranks is { Root.Owner.ActiveSelf: true } ? ArenaLayout.RankTop(0, place.Scale) + ranks.Height : 0));
    }

    void Remove()
    {
        root?.Owner.Destroy();
        (root, layer, slide, pill, score, ranks) = (null, null, null, null, null, null);
    }
}
