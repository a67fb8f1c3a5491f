/*
 * Connects the world's packets and events to the tables and presenters that show fights. Attached
 * builds the presenter and the dead window, registers the handlers and fills static hooks of other
 * classes; Detached empties those hooks again. In between, Tick advances sounds, decorations,
 * casts and deaths. The static questions reach the running casts through current, which is set
 * only while the feature is attached. Despawning, knockdown and teleports end casts early, and
 * ClearFights wipes what is left on the screen and in the death lists.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Shows the fights that the server tells: casts and their hits, deaths and the way back. While it is not attached its
/// answers are neutral.
/// </summary>
public sealed partial class ZyrCombatFeature : WorldFeature
{
    /// <summary>The first blow must not wait for them.</summary>
    internal static readonly string[] CommonEffects =
    [
        @"hiteffect\hit_3_normal.efp", @"hiteffect\hit_3_critical.efp", @"hiteffect\hit_3_hand.efp", @"hiteffect\hit_3_bow.efp",
        @"hiteffect\hit_2_redblood.efp", @"hiteffect\hit_2_greenblood.efp",
    ];

    /// <summary>
    /// The instance behind the static members; their null checks on it give false or null while
    /// nothing is attached.
    /// </summary>
    static ZyrCombatFeature? current;

    readonly CastTable casts = new();
    readonly OwedDeaths owed = new();
    CombatPresenter fx = null!;
    ZyrDeadWindow? deadWindow;

    /// <summary>A cast of his plays a motion.</summary>
    public static bool InAttackState(uint uid) => current?.casts.RunningOf(uid) is { HasMotion: true, Stalled: false };

    /// <summary>
    /// True for a cast that is dashing at the moment as well as for one whose skill is a teleport.
    /// </summary>
    public static bool CastsTeleport(uint uid) => current?.casts.RunningOf(uid) is { } cast && (cast.Dashing || SkillUseRules.IsTeleport(cast.Skill));

    /// <summary>His cast turns him.</summary>
    public static bool CastTurns(uint uid) => current?.casts.RunningOf(uid)?.TurnsCasterNow == true;

    /// <summary>What he holds for his cast.</summary>
    public static Transform? DebugHeldModel(uint uid) => current?.casts.RunningOf(uid)?.HeldModel;

    /// <summary>A scene's cast; null when it can't be shown.</summary>
    public static SkillCast? PlayScriptSkill(ZyrEntity? caster, ZyrEntity? target, string code) => current?.PlayScript(caster, target, code);

    protected override void Attached()
    {
        // The presenter asks for running casts through these delegates, so it sees the state of
        // the table at the time of the question.
        fx = new(World, Kill)
        {
            RunningSetOf = uid => casts.RunningOf(uid)?.Set, RunningCastOf = casts.RunningOf, ShakeCamera = World.ShakeCamera,
        };
        deadWindow = new(World, OnRebirthAnswer);
        On(CombatProtocol.SkillBegin, OnSkillBegin);
        On(CombatProtocol.SkillEnd, OnSkillEnd);
        On(PkRules.State, OnState);
        On(CombatProtocol.RebirthMode, OnRebirthMode);
        On(CombatProtocol.LevelUp, OnLevelUp);
        On(CombatProtocol.DamageNumber, OnDamageNumber);
        On(CombatProtocol.Returned, OnReturned);
        On(CombatProtocol.ItemUseEffect, OnItemUse);
        On(SkillSpeed.Opcode, OnSkillSpeed);
        On(HawkProtocol.Attack, OnHawkAttack);
        Observe(CombatProtocol.Vitals, OnVitals);
        Observe(BuffProtocol.Removed, OnInstancesEnded);
        // Adding and removing a handler are passed as a pair; a new event needs both halves, or
        // its handler would outlive the feature.
        Listen(() => World.Despawned += OnDespawned, () => World.Despawned -= OnDespawned);
        Listen(() => World.TeleportStarted += OnTeleportStarted, () => World.TeleportStarted -= OnTeleportStarted);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Listen(() => ZyrKnockdown.KnockedDown += OnKnockedDown, () => ZyrKnockdown.KnockedDown -= OnKnockedDown);
        ZyrProjectile.ShakeCamera = World.ShakeCamera;
        // These hooks are static and hold on to this instance and its world, so whatever is set
        // here must be set to null in Detached.
        ZyrBossForm.ReplayCast = Replay;
        (ZyrHawk.Find, ZyrHawk.ShowHit) = (World.Find, ShowHawkHit);
        current = this;
        // Whoever enters the world dead is asked, too.
        rebirthBoxAt = Clock.Real + RebirthBoxSeconds;

        // The first blow must not wait for files.
        _ = fx.Effects;
        foreach (var effect in CommonEffects)
            ZyrEffectAsset.Get(effect);
        // Reading Ready is what loads the pictures of the digits; the result doesn't matter here.
        _ = ZyrFloatingText.HitAtlas.Ready;
    }

    protected override void Detached()
    {
        // Comes first, so that the static questions already give their neutral answers while the
        // rest is taken down.
        current = null;
        fx.Attached = false;
        (ZyrHawk.Find, ZyrHawk.ShowHit, ZyrBossForm.ReplayCast, ZyrProjectile.ShakeCamera) = (null, null, null, null);
        ClearFights();
        ZyrSystemDeco.EndWorld();
        casts.Clear();
        deadWindow?.Dispose();
        deadWindow = null;
    }

    public override void Tick(float deltaTime)
    {
        CombatPresenter.TickSounds(deltaTime);
        ZyrSystemDeco.Tick();
        // There is no context before BindPk or after UnbindPk, and then the engagement does not
        // advance.
        if (pk != null)
            PkEngagement.Tick(pk, deltaTime);
        SkillCast.TickPendingWeapons();
        casts.Tick(deltaTime);
        TickDeaths();
    }

    /// <summary>
    /// Without the test for 0, an id of 0 would match a player whose own id is still 0.
    /// </summary>
    bool IsMine(uint uid) => uid != 0 && uid == World.Me?.UniqueId;

    void OnDespawned(uint uid)
    {
        // The entity's death record goes together with its casts, so neither refers to somebody
        // who has left.
        ForgetDeath(uid);
        casts.EndOf(uid);
    }

    /// <summary>Who falls drops what he was doing.</summary>
    void OnKnockedDown(ZyrEntity entity) => casts.EndOf(entity.UniqueId, static cast => cast is { HasMotion: true, Stalled: false });

    void OnTeleportStarted()
    {
        // The casts go before the effects, projectiles and sounds they may have started are
        // cleared.
        casts.DropAll();
        ClearFights();
    }

    void ClearFights()
    {
        // Shared by teleport and detaching. Owed and running deaths are dropped, not carried out,
        // so none of them strikes after the change of place.
        owed.Clear();
        deaths.Clear();
        deathEffects.Clear();
        EndItemLoops();
        ZyrProjectile.DestroyAll();
        ZyrAfterimage.Clear();
        ZyrFloatingText.ClearAll();
        SkillCast.DropPendingWeapons();
        CombatPresenter.ClearSounds();
    }

    void OnTeleported()
    {
        deadWindow?.Hide();
        // A player who arrives dead is asked after the usual delay; for a living one the time is
        // infinity, which the clock never reaches, so an earlier appointment is cancelled too.
        rebirthBoxAt = World.Player is { Dead: true } ? Clock.Real + RebirthBoxSeconds : double.PositiveInfinity;
        if (World.Me is { } me)
            casts.EndOf(me.UniqueId, dropHits: true);
    }
}
