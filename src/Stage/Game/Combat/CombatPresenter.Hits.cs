/*
 * Shows the outcome of a hit on its victim and brings his state up to date. ShowResult leads: it
 * finds the victim, has ShowImpact play light and blood and queue their sound, then shows the
 * number, lowers his health, and ends in a death or a flinch. ImpactOf chooses whose effect shows,
 * and DamagePoint where it appears. ShowDamageNumber and ShowArenaScore make up a hit just to get
 * a number drawn and change no health.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What a hit shows: light and blood, sound, number, how its victim takes it.
public sealed partial class CombatPresenter
{
    /// <summary>
    /// Stands in for a body height that isn't positive; the score is then lifted by half of it, 10.
    /// </summary>
    const float ArenaDefaultBody = 20;
    const byte DamageNumberFlags = 1;

    /// <summary>A body that takes part in fights; what else hits is a thing.</summary>
    public static bool IsCharactor(ZyrEntity? entity) => entity is { Kind: <= SpawnKind.Structure };

    public static string? BloodOf(CharacterEffectInfo? info) => info?.BloodEffect;

    /// <param name="castStartedAt">Game time.</param>
    /// <param name="mover">A projectile brought it.</param>
    /// <param name="fallbackVictim">Who is hit by a hit without a target.</param>
    /// <param name="source">Stands in for a missing attacker.</param>
    public void ShowResult(SkillInfo? skill, ZyrEntity? attacker, in Hit hit, double castStartedAt, bool blood, Vector3? landedAt = null,
        bool mover = false, MoverDeco launched = default, ZyrEntity? fallbackVictim = null, SceneObject? source = null)
    {
        // The fallback serves hits that name no target. One that names a target who can't be found
        // shows nothing.
        var victim = hit.TargetUid != 0 ? Find(hit.TargetUid) : fallbackVictim;
        if (!victim.Lives())
            return;
        // A dead attacker counts as none from here on: the impact then needs the source for its
        // direction, and the number takes the colour of a hit by a thing.
        if (!attacker.Lives())
            attacker = null;
        ShowImpact(skill, attacker, victim, hit, blood, landedAt, mover, launched, source);

        var mine = attacker is { IsMe: true };
        if (victim.UniqueId != 0 && NumberShown(victim, world.Player, mine))
            SpawnNumber(victim, hit, typeOne: !IsCharactor(attacker));
        // Damage counts when there is an amount and the hit says it carries one. This decides both
        // the loss of health and the flinch further down.
        var hurts = hit.Damage != 0 && hit.HasDamage;
        // What the server has told since knows of this hit.
        if (hurts && !victim.Dead && castStartedAt > victim.ServerHpAt)
            victim.Hp -= Math.Min(victim.Hp, hit.Damage);
        // Raised after the health was lowered, so listeners read the new value.
        ZyrEntity.RaiseHitShown(victim);

        if (hit.Kind == Hit.ThrownBack)
            PlaySystem(SystemEffects.Knockback, victim, null, 1);
        // A throw needs somewhere to land, so without a position in the hit the victim stays where
        // he is.
        if (hit.HasPosition && hit.Kind is Hit.Thrown or Hit.ThrownBack)
            ZyrKnockdown.Hit(victim, hit.Kind, world.ScenePosition(hit.Region, hit.X, hit.Y, hit.Z), KoRecoverOf(victim));
        if (mine && BerserkRules.HitShake(hit.IsCritical, ZyrBerserkFeature.InBerserk(attacker), out var amplitude, out var lengthMs, out var stepMs))
            ShakeCamera?.Invoke(amplitude, lengthMs, stepMs);
        // A cast begun before the victim last revived can't kill him again: begun at 10 with a
        // revival at 12, its late hit goes on to the lines below. A real kill returns at once, so
        // no flinch covers the death.
        if (hit.Killed && castStartedAt > victim.RevivedAt)
        {
            kill(victim);
            return;
        }
        if (victim.Dead || hit.Kind is Hit.Blocked or Hit.DamageOnly)
            return;
        if (victim.Kind == SpawnKind.Player)
            victim.EnterBattleStance(repick: false);
        // The flinch may restart itself but doesn't break off another action, such as a cast in
        // progress.
        if (hurts && (!victim.IsActing || victim.ActionType == ZyrAnimationType.Hit))
            victim.PlayAction(ZyrAnimationType.Hit);
    }

    /// <summary>A number that no hit brought.</summary>
    public void ShowDamageNumber(ZyrEntity? entity, uint damage)
    {
        // Nobody dealt this damage, so it is drawn as type one, as from a thing, and isn't taken
        // from the health.
        if (damage != 0 && entity.Lives())
            SpawnNumber(entity, new() { TargetUid = entity.UniqueId, Damage = damage, DamageFlags = DamageNumberFlags }, typeOne: true);
    }

    /// <summary>A score over the player's own head.</summary>
    public static void ShowArenaScore(WorldServices world, uint score)
    {
        if (score == 0 || world.Player is not { Gone: false } player)
            return;
        var body = player.Height552 > 0 ? player.Height552 : ArenaDefaultBody;
        ZyrFloatingText.SpawnHit(player.Position, new() { TargetUid = player.UniqueId, Damage = score, DamageFlags = DamageNumberFlags },
            HitNumber.ArenaColor, ignore: false, world.ServerConfig?.EnableDamageStyle == true, down: true, body / 2);
    }

    /// <summary>Where a blow from somewhere meets somebody.</summary>
    public Vector3 DamagePoint(ZyrEntity victim, Vector3 from)
    {
        // The vector's second part lifts the point and the third moves it along the line to the
        // attacker. It is subtracted, so the default -2 brings the point 2 toward him, and 12 up.
        var (_, up, away) = InfoOf(victim)?.DamagePos ?? new(0, 12, -2);
        return victim.Position + new Vector3(0, up, 0) - Space.Direction(from - victim.Position) * away;
    }

    void ShowImpact(SkillInfo? skill, ZyrEntity? attacker, ZyrEntity victim, in Hit hit, bool blood, Vector3? landedAt, bool mover, MoverDeco launched,
        SceneObject? source)
    {
        var (file, decoSkill, isVictims) = ImpactOf(attacker, victim, mover, launched);
        // RunningSkillFallback is a marker and not an id. It is replaced by the skill of this
        // cast, or by 0 without one.
        if (decoSkill == RunningSkillFallback)
            decoSkill = skill?.Id ?? 0;
        // Something has to give the direction of the blow. Without attacker or living source there
        // is no light, blood or sound, though ShowResult still shows number and damage.
        var from = attacker?.Owner ?? (source.Lives() ? source : null);
        if (file == null || from == null || ZyrOptions.EffectQuality < OptionSet.EffectsHitsOnly)
            return;
        var at = landedAt ?? DamagePoint(victim, from.Transform.Position);
        var turn = (attacker?.Model is { Gone: false } model ? model.Owner : from).Transform.Rotation;
        var light = PlayFree(file, at, 1, turn);
        var wound = blood && hit.Kind != Hit.DamageOnly && BloodOf(InfoOf(victim)) is { } drops ? PlayFree(drops, at, 1, turn) : null;
        // The sound waits for these effects, so it is queued only if at least one of them began.
        if (light != null || wound != null)
            QueueHitSound(attacker, victim, HitSounds.OnVictim(isVictims, attacker != null, mover), hit.IsCritical, decoSkill, light, wound);
    }

    /// <summary>The victim's own shell shows first, else what the attacker's blows look like.</summary>
    (string? File, uint Skill, bool IsVictims) ImpactOf(ZyrEntity? attacker, ZyrEntity victim, bool mover, MoverDeco launched)
    {
        // What a projectile took along at launch goes first, so a later change of the attacker's
        // looks doesn't alter it. One that took nothing passes over the victim's shell and uses
        // the attacker's effect.
        if (mover && launched.Taken)
            return (launched.Effect, launched.Skill, false);
        if (!mover)
        {
            // Has to run before PickDeco, whose index points into the decos and decoIds of this
            // victim.
            DecosOf(victim);
            if (PickDeco(SkillEffects.HasDefenseEffect, firstOfEquals: true) is >= 0 and var shell)
                return (decos[shell].DefenseEffect, decoIds[shell], true);
        }
        if (attacker == null)
            return default;
        var dealt = DamageDecoAtLaunch(attacker);
        return (dealt.Effect, dealt.Skill, false);
    }

    void SpawnNumber(ZyrEntity victim, in Hit hit, bool typeOne)
    {
        // The server's settings can change the usual colour and also decide through ignore how the
        // number is drawn.
        var color = DllHitColors.Recolor(world.ServerConfig, hit, DllHitColors.IsPlayerModel(victim.RefObjId),
            HitNumber.Color(victim.Kind == SpawnKind.Player, typeOne), out var ignore);
        ZyrFloatingText.SpawnHit(victim.Position, hit, color, ignore, world.ServerConfig?.EnableDamageStyle == true, down: false, HitNumber.Height);
    }

    static bool NumberShown(ZyrEntity victim, ZyrEntity? player, bool mine)
    {
        // The dead and those outside the main camera's view get no number, whoever struck.
        if (victim.Dead || !victim.InView(Cameras.Main))
            return false;
        if (mine || player == null || victim == player)
            return true;
        // Hits between others must be near the player and leave KeptForOwn places free, so a
        // crowded fight can't use up the room for his own numbers.
        return ZyrFloatingText.ShownCount < ZyrFloatingText.MaxLiveHits - HitNumber.KeptForOwn
            && Vector3.DistanceSquared(victim.Position, player.Position) < HitNumber.SeenFrom * HitNumber.SeenFrom;
    }

    /// <summary>
    /// An unknown object recovers in 0 milliseconds.
    /// </summary>
    uint KoRecoverOf(ZyrEntity entity) => Data?.GetObject(entity.RefObjId)?.KoRecoverMs ?? 0;
}
