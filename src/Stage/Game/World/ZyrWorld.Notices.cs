/*
 * Applies what the server sends about movement, selection, actions, vitals, experience and buffs
 * to the entities in sight and to my own character. Handlers look entities up by unique id and
 * skip those not found. My HP and MP live in fields that OnVitals and OnStats write and
 * UpdateVitals paints on the interface. Packets about me are known by me.UniqueId, so a new id has
 * to pass through SetMyUid before later ones can match.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the server tells of those in sight, and of me.
public sealed partial class ZyrWorld
{
    const ushort JobItemInTheWay = 0x6007;
    const string JobItemInTheWayKey = "UIIT_MSG_STRGERR_CANT_SWAP_JOBITEM";
    const byte JobItemLine = 5;

    /// <summary>A state that tells whether somebody lives.</summary>
    const byte LifeKind = 0;

    /// <summary>
    /// OnMovement feeds it the answers to my walks, and KeyWalk takes its timeout for quick walks
    /// from what it measured.
    /// </summary>
    readonly MoveRttMeter moveRtt = new();

    /// <summary>Whom I asked to select, until the server answers; 0 for nobody.</summary>
    uint pendingSelect;
    uint myHp, myMp, myMaxHp, myMaxMp;
    CharacterStats? lastStats;
    readonly List<ExpMessages.Line> gainLines = [];

    /// <summary>Of my own action, as the server told it last; 0 when none runs.</summary>
    byte actionState;
    /// <summary>
    /// Negative infinity stands for no refusal yet: the time since then is endless, so no check for
    /// a recent one can match.
    /// </summary>
    double actionRefusedAt = double.NegativeInfinity, moveRefusedAt = double.NegativeInfinity;
    int actionRefusals;
    ushort actionRefusedError;

    /// <summary>Walks me by keys and stick.</summary>
    ZyrKeyWalk KeyWalk => field ??= new(() => ControlledObject, () => MoveGateOpen, TrySend, StickCancel, StickPushCancel,
        () => agent != null, QuickWalkAllowed, () => QuickWalk.Timeout(moveRtt.Measured, moveRtt.Rtt));

    void OnMovement(MovementUpdate update)
    {
        if (Find(update.UniqueId) is not { } entity)
            return;
        var way = update.Movement;
        // Noted before the mover is looked up, so that the round trip is measured even when the
        // entity has no mover.
        if (way.HasDestination && (entity == player || entity == ControlledObject))
            moveRtt.Answered(way.DestRegion, way.DestX, way.DestZ, Clock.Real);
        if (MoverOf(entity) is not { } mover)
            return;
        // Without a source from the server, the place where the mover stands now serves as one.
        var source = update.HasSource ? ServerPoint(update.SourceRegion, update.SourceX, update.SourceY, update.SourceZ) : mover.Position;
        var isMine = mover == ControlledObject;
        // An update that KeyWalk takes for the echo of its own quick walk ends here; the mover
        // gets neither the source nor a direction from it.
        if (isMine && KeyWalk.QuickEcho(mover, update.HasSource && !way.HasDestination, source))
        {
            WalkWithoutGoal();
            return;
        }
        if (update.HasSource)
            mover.ServerSource(source, fromWalk: true);
        // A destination wins over a direction. An update with neither destination nor source
        // leaves the mover as it is.
        if (way.HasDestination)
        {
            mover.MoveTo(DestinationToWorld(way));
            return;
        }
        if (update.HasSource)
            mover.MoveInDirection(way.Angle, source);
        if (isMine)
            WalkWithoutGoal();
    }

    /// <summary>The point that I tapped before is no goal any more.</summary>
    void WalkWithoutGoal()
    {
        KeyWalk.MyDirectionWalk();
        if (decal is { Frame: ZyrGroundDecal.FrameGround })
            decal.Hide();
    }

    void OnStopped(MovementStop stop)
    {
        // NaN or infinite coordinates are dropped here, before they can get into a position.
        if (!float.IsFinite(stop.X) || !float.IsFinite(stop.Y) || !float.IsFinite(stop.Z) || MoverOf(Find(stop.UniqueId)) is not { } mover)
            return;
        if (mover == ControlledObject)
            KeyWalk.QuickStopped();
        mover.ServerStop(ServerPoint(stop.Region, stop.X, stop.Y, stop.Z), stop.Angle);
    }

    void SetMyUid(uint uid)
    {
        // The old id comes from the living figure, or else from my character. It is read before
        // the change because the buffs are filed under it and have to move to the new id.
        var old = player.Lives() ? player.UniqueId : me.UniqueId;
        if (uid == 0)
            return;
        me.UniqueId = uid;
        if (uid == old)
            return;
        if (player.Lives())
            player.ChangeUniqueId(uid);
        services.Buffs?.Rename(old, uid);
    }

    void OnSelected(Packet packet)
    {
        // The request is over whatever the answer says, so it is cleared first. The id is kept in
        // a local because reading the packet depends on whether a player was asked for.
        var asked = pendingSelect;
        pendingSelect = 0;
        var answer = CombatProtocol.ReadSelect(packet, Find(asked) is { Kind: SpawnKind.Player });
        if (!answer.Success)
        {
            if (answer.ErrorCode == JobItemInTheWay)
                services.SystemLine(services.Text(JobItemInTheWayKey), JobItemLine);
            return;
        }
        if (Find(answer.UniqueId) is not { } selected)
            return;
        if (selected != services.Target)
            Log.Info($"[ZyrMobile] selected {selected.Kind} '{selected.DisplayName}' {answer.UniqueId} (by {selectSource})");
        if (answer.Hp is { } hp)
            selected.Hp = hp;
        // Selecting myself also brings the rebirth box back.
        SetTarget(selected);
        if (selected == player)
            ZyrCombatFeature.ShowRebirthBoxAgain();
    }

    void OnActionAnswer(Packet packet)
    {
        // Any answer ends the macro's wait, be it accepted or refused. Reading the packet also
        // sets actionState, even when the method returns right after.
        macroAttackAt = double.NegativeInfinity;
        if (CombatProtocol.ReadActionResponse(packet, out actionState, out var error) != CombatProtocol.ActionRefused)
            return;
        services.ServerMessage(ServerMessages.Action, error);
        (actionRefusedAt, actionRefusedError) = (Clock.Real, error);
        actionRefusals++;
    }

    void OnVitals(VitalUpdate update)
    {
        // A packet may carry only one of the two values; the other stays. With MP at 80, a packet
        // with HP 50 alone sets 50 and 80.
        if (update.UniqueId == me.UniqueId)
            SetMyVitals(update.Hp ?? myHp, update.Mp ?? myMp);
        // From here on only HP counts, for whoever is in sight, me included. The target's panel is
        // drawn again at once.
        if (update.Hp is not { } hp || Find(update.UniqueId) is not { } entity)
            return;
        (entity.Hp, entity.ServerHpAt) = (hp, Clock.Time);
        if (entity == services.Target)
            hud?.ShowTarget(entity);
    }

    void OnStats(CharacterStats stats)
    {
        lastStats = stats;
        (myMaxHp, myMaxMp) = (stats.MaxHp, stats.MaxMp);
        UpdateVitals();
        services.MainPopup?.Refresh();
    }

    /// <summary>
    /// Raises a maximum that is lower than the new value, so that a bar is never more than full: HP
    /// 120 with a maximum of 100 makes the maximum 120. OnStats sets the maxima outright and can
    /// lower them again.
    /// </summary>
    void SetMyVitals(uint hp, uint mp)
    {
        (myHp, myMp) = (hp, mp);
        (myMaxHp, myMaxMp) = (Math.Max(myMaxHp, hp), Math.Max(myMaxMp, mp));
        UpdateVitals();
    }

    void UpdateVitals()
    {
        if (hud == null)
            return;
        if (hud.Title is { } name)
            name.Text = me.Name ?? "";
        if (hud.Level is { } level)
            level.Text = $"{me.Level}";
        hud.MyHp?.Set(myHp, myMaxHp, showNumbers: true);
        hud.MyMp?.Set(myMp, myMaxMp, showNumbers: true);
        hud.PlayerInfo?.SetVitals(myHp, myMaxHp, myMp, myMaxMp);
    }

    void OnExperience(Packet packet)
    {
        var gain = ExpProtocol.Apply(packet, me, data.Levels);
        miniInfo?.ExpGained(gain, me.Level);
        services.RaiseExpGained(gain.SourceUid, gain.Exp);
        if (gain.LevelUp)
        {
            me.StatPoints = gain.StatPoints;
            services.Warn(ExpMessages.LevelUp(me.Level, GameText));
        }
        // The list is reused for each packet; without clearing it, the lines of the last gain
        // would be told again.
        gainLines.Clear();
        ExpMessages.ExpLines(gain, GameText, gainLines);
        foreach (var line in gainLines)
            Tell(line);
        UpdateExperience();
    }

    void AddOwnBuffs(MyCharacter me)
    {
        // These come with my character's data and not as news, hence replay, and the duration is
        // passed where OnBuffAdded passes 0 and the extra time.
        foreach (var buff in me.Buffs)
            services.Buffs?.Add(me.UniqueId, buff.SkillId, buff.Token, buff.Duration, 0, buff.IsCreator, replay: true);
    }

    void OnBuffAdded(BuffAdded added)
    {
        services.Buffs?.Add(added.TargetUid, added.SkillId, added.Token, 0, added.ExtraMs, added.IsCreator, replay: false, added.CasterUid);
        // Whoever marks me draws my eyes to himself.
        if (added.TargetUid != me.UniqueId || added.CasterUid == 0)
            return;
        // A target other than the caster is dropped, even when the caster himself is not in sight;
        // the turn and the message need him.
        if (services.Target?.UniqueId != added.CasterUid)
            SetTarget(null);
        if (Find(added.CasterUid) is not { } caster)
            return;
        rig?.TurnToward(caster.Position);
        var skill = data.Skills?.Get(added.SkillId);
        // A skill missing from the data is told by its number, such as #1234.
        var told = ExpMessages.SkillExecuted(caster.DisplayName,
            skill == null ? $"#{added.SkillId}" : services.Text(skill.NameStrId, skill.CodeName), GameText);
        services.Warn(told);
        services.SystemLine(told, ExpMessages.TypeAlways);
    }
}
