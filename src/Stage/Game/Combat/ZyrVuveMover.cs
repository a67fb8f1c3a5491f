using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>A light that leaves a victim and finds its way to the caster.</summary>
[UpdateOrder(late: FrameOrder.Projectiles)]
public sealed class ZyrVuveMover : Component
{
    public const int MaxLive = 128;

    /// <summary>How a row of a skill asks for it.</summary>
    public const string Movement = "MOV_VUVE";

    const float LongestDelayMs = 10_000;

    static int live;

    VuveOrbMotion motion;
    SkillEffectRow row = null!;
    ZyrEffect? effect;
    Quaternion turn;
    float delay, scale;
    bool allowed, started;

    /// <returns>False when nothing flies.</returns>
    public static bool Launch(ZyrEntity? source, ZyrEntity? caster, SkillEffectRow? row, CharacterEffectInfo? sourceInfo, CharacterEffectInfo? casterInfo)
    {
        if (!source.Lives() || !caster.Lives() || row == null || live >= MaxLive)
            return false;
        EffectBones.ParseRow(row.StartBone, row.TargetBone, out var startBone, out _, out var endBone, out _);
        var start = ZyrProjectile.PointOn(source, startBone, row.StartOffset, ZyrProjectile.StartScale(source, sourceInfo), target: false);
        var end = ZyrProjectile.PointOn(caster, endBone, row.TargetOffset, ZyrProjectile.TargetScale(caster, casterInfo), target: true);
        if (!float.IsFinite((start + end).LengthSquared()))
            return false;
        var place = new SceneObject("vuve mover");
        place.Transform.Position = start;
        place.Add<ZyrVuveMover>(mover =>
        {
            (mover.row, mover.motion) = (row, VuveOrbMotion.Launch(start, end, ref ClientRand.Main));
            (mover.delay, mover.scale) = (Math.Clamp(row.DelayMs, 0, LongestDelayMs) / 1000, ZyrProjectile.ModelScale(source) * row.EffectScale);
            (mover.turn, mover.allowed) = (source.Transform.Rotation, ZyrOptions.EffectAllowed(source));
        });
        return true;
    }

    protected override void Made() => live++;

    protected override void Destroyed()
    {
        live--;
        if (effect.Lives())
            effect.Owner.Destroy();
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.VuveMover);
        if (!started && (delay -= Clock.Delta) > 0)
            return;
        if (!started)
            Begin();
        motion.Step((uint)Clock.DeltaMs);
        if (motion.State == VuveOrbMotion.Phase.Idle)
        {
            CombatPresenter.RowSound(row.SoundEnd, Transform.Position);
            Owner.Destroy();
            return;
        }
        Transform.Position = motion.Position;
    }

    void Begin()
    {
        started = true;
        CombatPresenter.RowSound(row.SoundBegin, motion.Position);
        if (!allowed || row.Effect == null)
            return;
        effect = ZyrEffect.Play(row.Effect, null, motion.Position, scale, loop: true, loopFromRoot: true);
        if (effect == null)
            return;
        (effect.Follow, effect.WorldTurn) = (Owner, turn);
        if (row.FadeInMs > 0)
            effect.FadeIn(row.FadeInMs / 1000f);
    }
}
