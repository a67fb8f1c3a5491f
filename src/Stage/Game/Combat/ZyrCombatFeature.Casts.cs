using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Casts as they begin and end.
public sealed partial class ZyrCombatFeature
{
    const byte EndsNow = 2;

    void OnSkillBegin(Packet packet)
    {
        var begin = CombatProtocol.ReadSkillBegin(packet, TellsAngle);
        if (!begin.Success)
        {
            OnRefused(begin.ErrorCode);
            return;
        }
        var isMine = IsMine(begin.CasterUid);
        if (isMine)
            World.MyCastsBegun++;
        var caster = World.Find(begin.CasterUid) is { Gone: false, Dead: false } alive ? alive : null;
        if (caster is { Kind: SpawnKind.Monster } && AimsAtMe(begin))
            World.RaiseAttackedMe(begin.CasterUid);
        var skill = World.Data?.Skills?.Get(begin.SkillId);
        if (skill is { ChainRoot: not 0 and var root })
        {
            OnChained(begin, caster, skill, casts.HeadOf(begin.CasterUid, root));
            return;
        }
        MarkAction(caster, skill);
        var cast = new SkillCast(fx, begin, caster, skill, null, owed);
        Begin(cast, begin);
        TakePositions(cast, begin);
        if (isMine)
        {
            myHits.Clear();
            myCastId = begin.CastId;
            if (cast.HasMotion)
                Engage(cast, skill, begin);
        }
        if (caster != null && !cast.Stalled && SkillFacing.EntersBattleStance(cast.HasMotion, cast.HasWait, caster.Kind is SpawnKind.Player or SpawnKind.Cos))
            caster.EnterBattleStance(repick: true);
    }

    void OnSkillEnd(Packet packet)
    {
        var end = CombatProtocol.ReadSkillEnd(packet);
        var cast = casts.Find(end.CastId);
        if (end.Success && cast is { Finished: false })
        {
            cast.AddHits(end);
            if (IsMine(cast.CasterUid))
            {
                World.MyCastsEnded++;
                if (end.CastId == myCastId)
                    NoteHits(end);
            }
            MarkAction(cast.Caster, cast.Skill);
            TakePositions(cast, end);
            cast.Release();
        }
        else if (end.Success)
            SkillCast.ShowBlock(fx, cast?.Skill, cast?.Caster, end, Clock.Time);
        else if (end.Result == EndsNow)
            EndCast(cast);
    }

    /// <summary>Buffs that are cast as long as they last end their casts, too.</summary>
    void OnInstancesEnded(Packet packet)
    {
        foreach (var id in BuffProtocol.ReadRemoved(packet))
            EndCast(casts.Find(id));
    }

    void OnRefused(ushort error)
    {
        if (error != 0 && !HiddenSkillMessage.OnSkillBegin(ServerMessages.Skill, error))
            World.ServerMessage(ServerMessages.Skill, error);
        (World.MyCastRefusedError, World.MyCastRefusedAt) = (error, Clock.Real);
        World.MyCastRefusals++;
    }

    /// <summary>The next blow of a chain belongs to the cast that began it.</summary>
    void OnChained(SkillAction action, ZyrEntity? caster, SkillInfo skill, SkillCast? head)
    {
        if (head == null)
        {
            SkillCast.ShowBlock(fx, null, caster, action, Clock.Time);
            PlaceWithoutMotion(caster, action);
            return;
        }
        MarkAction(caster, head.Skill);
        head.AddHits(action);
        TurnToAngle(caster, head.TargetUid, action);
        TakePositions(head, action);
        if (IsMine(action.CasterUid))
            Engage(head, skill, action);
    }

    /// <summary>Somebody does one thing at a time, and stands for it.</summary>
    void Begin(SkillCast cast, SkillAction? told = null)
    {
        var acts = cast is { HasMotion: true, Caster.IsDown: false };
        if (acts)
            casts.EndAttacksOf(cast.CasterUid);
        casts.Add(cast);
        if (acts)
            cast.Caster!.StopInPlace();
        if (told != null)
            TurnToAngle(cast.Caster, told.TargetUid, told);
        cast.Start();
    }

    void EndCast(SkillCast? cast)
    {
        if (cast is not { Finished: false })
            return;
        CastTable.End(cast, dropHits: false);
        if (cast.HasMotion)
            casts.EndAttacksOf(cast.CasterUid);
    }

    /// <summary>A boss that changed its form in the middle does the same again.</summary>
    void Replay(ZyrEntity caster, SkillInfo skill)
    {
        if (!caster.Lives() || caster.Dead)
            return;
        var cast = new SkillCast(fx, new() { Success = true, IsBegin = true, SkillId = skill.Id, CasterUid = caster.UniqueId }, caster, skill, null, owed);
        if (cast.HasMotion)
            Begin(cast);
    }

    SkillCast? PlayScript(ZyrEntity? caster, ZyrEntity? target, string code)
    {
        if (fx.Effects is not { } effects)
            return null;
        var skill = World.Data?.Skills?.Find(code)
            ?? (effects.TryIdOf(code, out var id) ? new() { Id = id, CodeName = code, GroupCode = code } : null);
        if (skill == null)
            return null;
        var begin = new SkillAction
        {
            Success = true, IsBegin = true, SkillId = skill.Id, CasterUid = caster?.UniqueId ?? 0, Flags = 1,
            HitCount = Math.Min(SkillEffects.DamageRowCount(effects.RowsFor(skill.CodeName, skill.GroupCode)), byte.MaxValue), TargetCount = 1,
        };
        begin.Hits.AddRange(Enumerable.Repeat(new Hit { Damage = 1 }, begin.HitCount));
        var cast = new SkillCast(fx, begin, caster.Lives() ? caster : null, skill, target.Lives() ? target : null, owed);
        casts.Add(cast);
        cast.Start();
        return cast;
    }

    /// <summary>Whether the server tells where the caster of a skill looks: the head of a chain decides.</summary>
    bool TellsAngle(uint skillId, uint casterUid)
    {
        var skill = World.Data?.Skills?.Get(skillId);
        if (skill is { ChainRoot: not 0 and var root })
            skill = casts.HeadOf(casterUid, root)?.Skill;
        return SkillFacing.KeepsFacing(skill?.Params);
    }

    bool AimsAtMe(SkillAction action) => IsMine(action.TargetUid) || action.Hits.Exists(hit => IsMine(hit.TargetUid));

    static void MarkAction(ZyrEntity? caster, SkillInfo? skill)
    {
        if (skill == null || caster is not { Gone: false, Dead: false })
            return;
        // What a decoration set ends with it.
        if (SkillParams.ActionMark(skill.Params) is not 0 and var mark)
            caster.ActionMark = (byte)mark;
        else if (caster.ActionMark == DestroysItself)
            caster.ActionMark = 0;
    }

    void TurnToAngle(ZyrEntity? caster, uint targetUid, SkillAction action)
    {
        if (caster == null || !action.HasAngle)
            return;
        var isInView = World.Find(targetUid) is { Gone: false } target && target != caster;
        if (FitpTurn.Applies(action.HasAngle, action.CasterUid, targetUid, isInView) && FitpTurn.TryYaw(action.Angle, out var yaw))
            caster.SetYaw(yaw);
    }

    void TakePositions(SkillCast cast, SkillAction action)
    {
        if (cast.HasMotion)
            TakePositions(action, cast.StartDash, cast.PlaceCaster);
        else
            PlaceWithoutMotion(cast.Caster, action);
    }

    void PlaceWithoutMotion(ZyrEntity? caster, SkillAction action) =>
        TakePositions(action, to => SkillCast.FacePoint(caster, to), to => SkillCast.PlaceAt(caster, to));

    /// <summary>A place that can't be taken must not keep the cast from going on.</summary>
    void TakePositions(SkillAction action, Action<Vector3> dash, Action<Vector3> place)
    {
        try
        {
            if (action.HasDash)
                dash(World.ScenePosition(action.DashRegion, action.DashX, action.DashY, action.DashZ));
            if (action.HasPlace)
                place(World.ScenePosition(action.PlaceRegion, action.PlaceX, action.PlaceY, action.PlaceZ));
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a caster could not be placed", failure);
        }
    }

    void OnSkillSpeed(Packet packet)
    {
        if (SkillSpeed.TryRead(packet, out var uid, out var percent) && World.Find(uid) is { } entity)
            ZyrCastSpeed.Set(ZyrMonsterRide.Mover(entity), percent);
    }
}
