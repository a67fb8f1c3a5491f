using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who dies and when one sees it, and how the player comes back.
public sealed partial class ZyrCombatFeature
{
    public const double DeathFallbackSeconds = DeathRules.UnseenBlowSeconds;
    public const double RebirthBoxSeconds = ZyrDeadWindow.QuestionSeconds, RebirthBoxAgainSeconds = ZyrDeadWindow.NextQuestionSeconds;

    // Change types of health that can kill.
    const ushort Killing = 0x0402;
    const byte Life = 0, Motion = 1, DestroysItself = 1;

    readonly List<(uint Uid, double At)> deaths = [];
    readonly List<(uint Uid, double At, CharacterEffectInfo Info)> deathEffects = [];
    byte rebirthMode = CombatProtocol.NoRebirthMode;

    double rebirthBoxAt = double.PositiveInfinity;

    /// <summary>Shows the box that asks a dead player; false when there is none, or he is on his way back already.</summary>
    public static bool ShowRebirthBoxAgain()
    {
        if (current is not { World.Player.Dead: true } combat || ZyrTimerWindowsFeature.CountdownUp)
            return false;
        combat.ShowRebirthBox();
        return true;
    }

    /// <summary>Makes room for somebody who offers a new life.</summary>
    /// <param name="againAfter">Seconds until the box comes back to one who is still dead.</param>
    public static void CloseRebirthBox(double againAfter = RebirthBoxAgainSeconds)
    {
        if (current == null)
            return;
        current.deadWindow?.Hide();
        current.rebirthBoxAt = Clock.Real + againAfter;
    }

    void OnState(Packet packet)
    {
        var state = CombatProtocol.ReadState(packet);
        if (World.Find(state.UniqueId) is not { } entity)
            return;
        if (state.Type == Motion)
            ZyrMonsterRide.Mover(entity).SetMotionState(state.Value);
        if (state.Type == Life)
            entity.LifeState = state.Value;
        if (state.IsAlive)
            Revive(entity);
        else if (state.IsDeath && !entity.Dead)
        {
            deaths.RemoveAll(death => death.Uid == state.UniqueId);
            deaths.Add((state.UniqueId, Clock.Real + DeathFallbackSeconds));
        }
    }

    void OnVitals(Packet packet)
    {
        var vitals = CombatProtocol.ReadVitals(packet);
        if (vitals.Hp == 0 && (vitals.ChangeType & Killing) != 0 && !owed.PendingDeathOf(vitals.UniqueId) && World.Find(vitals.UniqueId) is { Dead: false } entity)
            Kill(entity);
    }

    bool Kill(ZyrEntity? entity)
    {
        const uint die = KnockdownRules.AniDownDie;

        if (!entity.Lives())
            return false;
        if (pk != null)
            PkEngagement.Died(pk, NameOf(entity), entity.Kind is SpawnKind.Npc or SpawnKind.Guard);
        if (entity.Dead || entity.ActionMark == DestroysItself)
            return false;
        var motion = entity.IsDown ? die : ZyrAnimationType.Die;
        entity.Die(fell: true);
        ForgetDeath(entity.UniqueId);
        if (fx.InfoOf(entity) is { } info && (info.DieEffect != null || info.DeadFlash))
            foreach (var key in SkillCast.MotionClip(entity.Model, ZyrModel.DefaultGroup, motion).HitTimesMs ?? [])
                deathEffects.Add((entity.UniqueId, Clock.Time + key / 1000.0, info));
        if (entity == World.Player)
            rebirthBoxAt = Clock.Real + RebirthBoxSeconds;
        return true;
    }

    void Revive(ZyrEntity entity)
    {
        ForgetDeath(entity.UniqueId);
        entity.RevivedAt = Clock.Time;
        if (entity.ActionMark == DestroysItself)
            entity.ActionMark = 0;
        if (entity.Dead)
            entity.Revive();
        if (entity != World.Player)
            return;
        rebirthBoxAt = double.PositiveInfinity;
        deadWindow?.Hide();
    }

    void ForgetDeath(uint uid)
    {
        deaths.RemoveAll(death => death.Uid == uid);
        deathEffects.RemoveAll(effect => effect.Uid == uid);
    }

    void TickDeaths()
    {
        for (var i = deaths.Count - 1; i >= 0; i--)
            if (Clock.Real >= deaths[i].At)
            {
                var uid = deaths[i].Uid;
                deaths.RemoveAt(i);
                Try(() => Kill(World.Find(uid)));
                i = Math.Min(i, deaths.Count);
            }
        for (var i = deathEffects.Count - 1; i >= 0; i--)
            if (Clock.Time >= deathEffects[i].At)
            {
                var (uid, _, info) = deathEffects[i];
                deathEffects.RemoveAt(i);
                Try(() => ShowDeathEffect(World.Find(uid), info));
            }
        // Behind the loading picture nobody would see it.
        if (Clock.Real < rebirthBoxAt || ZyrTimerWindowsFeature.CountdownUp || ZyrLoadingScreen.Current != null)
            return;
        rebirthBoxAt = double.PositiveInfinity;
        if (World.Player is { Dead: true })
            Try(ShowRebirthBox);
    }

    /// <summary>One death that fails must not end all fights.</summary>
    static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a death could not be shown", failure);
        }
    }

    void ShowDeathEffect(ZyrEntity? entity, CharacterEffectInfo info)
    {
        if (entity is not { Dead: true })
            return;
        fx.PlaySystem(info.DieEffect, entity);
        if (info.DeadFlash)
            ZyrScreenFlash.White(World.HudRoot);
    }

    void OnRebirthMode(Packet packet)
    {
        CombatProtocol.ReadRebirthMode(packet, out rebirthMode);
        if (deadWindow is { IsOpen: true })
            ShowRebirthBox();
    }

    void ShowRebirthBox() => deadWindow?.Show(rebirthMode, World.Me?.Level ?? 1);

    void OnRebirthAnswer(byte mode)
    {
        if (mode is CombatProtocol.RiseInTown or CombatProtocol.RiseHere)
        {
            World.ChatPanel?.LeaveInput();
            World.Send(CombatProtocol.ResurrectRequest(mode));
        }
        if (mode == CombatProtocol.RiseInTown)
        {
            ZyrGameGuideFeature.SetDiedMode(true);
            ZyrPagesFeature.RebirthBoxFirstButton();
            ZyrTimerWindowsFeature.RebirthBoxFirstButton();
        }
        if (World.Player is { Dead: true })
            rebirthBoxAt = Clock.Real + RebirthBoxAgainSeconds;
    }
}
