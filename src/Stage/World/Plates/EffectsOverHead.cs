using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Effects that float above somebody's head, however high that is.</summary>
/// <param name="all">Of a sign that is a model, everything shows that hangs from it, not only what always runs there.</param>
sealed class EffectsOverHead(ZyrEntity owner, string name, bool all = false)
{
    const float UsualHeight = 20;
    const int MostPieces = 16;

    // What each piece stands on, and how high above the head that begins.
    readonly List<(SceneObject Anchor, float Height)> anchors = [];
    float placedAt = float.NaN;

    /// <summary>Plays a set of effects until it is cleared; one that the game doesn't have shows nothing.</summary>
    public void Play(string? set, GameData? data)
    {
        if (set == null || data?.Effects.Rows.GetValueOrDefault(set) is not { } rows)
            return;
        foreach (var row in data.Effects.Script(rows).ActLoop)
            try
            {
                Play(row);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] {name} {set}: {failure.Message}");
            }
        placedAt = float.NaN;
        Place();
    }

    /// <summary>Follows the head.</summary>
    public void Place()
    {
        if (anchors.Count == 0)
            return;
        var head = owner.Height552 is > 0 and var height ? height : UsualHeight;
        if (head == placedAt)
            return;
        placedAt = head;
        var scale = owner.BaseScale * owner.HeightScale;
        foreach (var (anchor, above) in anchors)
            if (!anchor.Gone)
                anchor.Transform.LocalPosition = anchor.Transform.LocalPosition with { Y = above * scale + head };
    }

    public void Clear()
    {
        foreach (var (anchor, _) in anchors)
            if (!anchor.Gone)
                anchor.Destroy();
        anchors.Clear();
        placedAt = float.NaN;
    }

    void Play(SkillEffectRow row)
    {
        if (anchors.Count == MostPieces || string.IsNullOrEmpty(row.Model) && string.IsNullOrEmpty(row.Effect))
            return;
        var scale = owner.BaseScale;
        var anchor = new SceneObject(name, owner.Owner);
        anchor.Transform.LocalPosition = new(scale * row.StartOffset.X, 0, scale * row.StartOffset.Z);
        anchors.Add((anchor, row.StartOffset.Y));
        if (string.IsNullOrEmpty(row.Model))
        {
            ZyrEffect.Play(row.Effect!, anchor, default, scale * row.EffectScale, loop: true, loopFromRoot: true);
            return;
        }
        foreach (var set in ZyrResources.Bsr(row.Model).ParticleSets)
            if (all || set.Ambient)
                foreach (var particle in set.Mods.SelectMany(static mod => mod))
                    if (particle.Path != "" && (all || particle.Flag != 0))
                        ZyrEffect.Play(particle.Path, anchor, new Vector3(particle.Position.X, particle.Position.Y, particle.Position.Z) * scale, scale,
                            loop: true, loopFromRoot: !all);
    }
}
