using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

// Whom to fight, and the ways there and back.
public sealed partial class ZyrMacroFeature
{
    /// <summary>A walk that ends so near has arrived, in units.</summary>
    const float ReachSlack = 20;

    // Seconds: until a cast must have begun, how long a skill may chase its target, and what a walk takes beside its way.
    const float CastWait = 1, ChaseHold = 10, WalkMargin = 0.2f;
    const int MostCandidates = 256;
    const int NotSeen = -1;
    const float Never = float.PositiveInfinity;

    readonly MacroWalkBack walkBack = new();
    readonly MacroTargetWatch targetWatch = new();
    readonly MacroAttackers attackers = new();
    readonly MacroWrongTarget wrongTargets = new();
    readonly MacroReviveInterrupt revive = new();
    readonly List<MacroHuntCandidate> candidates = new(MostCandidates);
    readonly Random rng = new();
    Func<uint, bool> mayFight = null!, stillValid = null!;

    // The middle of the hunting range, by region, since the scene moves along with the player.
    int centreRegion;
    Vector3 centreLocal;

    /// <summary>When the player may be told that a teleport has taken him away from there, and that nobody hunts.</summary>
    float sayAwayAt = Never;
    float huntStartAt, walkUntil, castUntil, chaseAt, selfBuffUntil;
    uint reserved, attackUid, chaseUid, selfBuffMonster;
    SkillInfo? castSkill, chaseSkill, selfBuff;
    int handledCastRefusals = NotSeen, handledPathRefusals = NotSeen;

    Vector3 Centre => World.ScenePosition(centreRegion, centreLocal.X, centreLocal.Y, centreLocal.Z);

    void AttachHunt()
    {
        mayFight = uid => !targetWatch.Skipped(uid, Now)
            && (attackers.Recent(uid, Now) || World.Find(uid) is { } monster && Reach(World.Player!.Position, monster.Position));
        stillValid = uid => Valid(World.Find(uid), selected: false);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.AttackedMe += OnAttackedMe, () => World.AttackedMe -= OnAttackedMe);
        Observe(SimpleQuestionProtocol.Opcode, OnQuestion);
        Observe(CosProtocol.CommandResponse, OnPetCommand);
    }

    void OnAttackedMe(uint attacker) => attackers.Note(attacker, Now);

    void SetCentre()
    {
        if (World.Player.Lives())
            centreRegion = World.RegionOf(World.Player!.Position, out centreLocal);
    }

    /// <summary>Forgets what belongs to one hunt.</summary>
    void ResetRun()
    {
        Rest();
        walkBack.Reset();
        targetWatch.Reset();
        attackers.Clear();
        wrongTargets.Clear();
        revive.Reset();
        (walkUntil, castUntil) = (0, 0);
        (reserved, attackUid, chaseUid) = (0, 0, 0);
        (chaseSkill, selfBuff) = (null, null);
        (petMoving, reverseAt) = (false, NotDue);
    }

    void HuntStep(ZyrEntity me)
    {
        if (!SkillsOn)
            return;
        var pathRefused = PathRefused(out var wrongTarget);
        if (huntActive.WalkBack && WalksBack(me))
            return;
        if (selfBuff != null)
        {
            CastSelfBuff(me);
            return;
        }
        var target = World.Target;
        if (wrongTarget)
            LeaveWrongTarget(target);
        var valid = Valid(target, selected: true);
        if (ReviveFirst(valid ? target!.UniqueId : 0))
            return;
        if (valid && !TargetStuck(target!, me, pathRefused))
            Fight(target!, me);
        else
            ChooseNext(me, leftAlone: valid);
    }

    /// <summary>Whether the server refused a way since the last step.</summary>
    /// <param name="wrongTarget">It refused a skill on this target.</param>
    bool PathRefused(out bool wrongTarget)
    {
        var (casts, actions) = (World.MyCastRefusals, World.ActionRefusals);
        var newCast = handledCastRefusals != NotSeen && casts != handledCastRefusals;
        var newAction = handledPathRefusals != NotSeen && actions != handledPathRefusals;
        (handledCastRefusals, handledPathRefusals) = (casts, actions);
        wrongTarget = newCast && MacroRefusal.WrongTarget(World.MyCastRefusedError);
        return newCast && World.MyCastRefusedError == MacroTargetWatch.PathInterrupted || newAction && World.ActionRefusedError == MacroTargetWatch.PathInterrupted;
    }

    /// <summary>True while he goes back into the hunting range.</summary>
    bool WalksBack(ZyrEntity me)
    {
        var centre = Centre;
        var away = Vector3.Distance(me.Position, centre);
        if (away <= huntActive.RangeUnits)
        {
            walkBack.Inside();
            return false;
        }
        if (walkBack.Stuck(Now, away / MacroHunt.UnitsPerMetre))
            return false;
        if (!Walking(me) && Reach(me.Position, centre))
            Walk(me, centre);
        return true;
    }

    /// <summary>Some buffs are cast on whoever is selected, so the player selects himself for a moment.</summary>
    void CastSelfBuff(ZyrEntity me)
    {
        var selected = World.Target == me;
        if (!selected && Now < selfBuffUntil)
            return;
        if (selected && !World.ActionBusy)
            Cast(selfBuff!, buff: true);
        selfBuff = null;
        World.Select(selfBuffMonster);
    }

    bool ReviveFirst(uint monster)
    {
        if (party.Entries.Count == 0 || revive.Due(party, buffWorld, Now, out _) is not (not 0 and var member))
            return false;
        revive.Interrupted(member, monster, Now);
        if (World is { ActionIdle: false, ActionBusy: false })
            World.Send(CombatProtocol.CancelAction());
        (chaseSkill, castSkill, attackUid) = (null, null, 0);
        Mode = BotMode.Buffing;
        LineEvery(RevivingLine);
        return true;
    }

    /// <param name="leftAlone">There is a target, but it can't be reached.</param>
    void ChooseNext(ZyrEntity me, bool leftAlone)
    {
        var next = revive.Resume(Now, stillValid);
        if (next == 0)
            next = reserved != 0 && stillValid(reserved) ? reserved : PickTarget(exclude: 0);
        reserved = 0;
        if (next != 0)
            World.Select(next);
        else
        {
            if (leftAlone && !World.ActionIdle)
                World.Send(CombatProtocol.CancelAction());
            if (!Walking(me))
                Wander(me);
        }
        Mode = BotMode.Buffing;
    }

    void Fight(ZyrEntity target, ZyrEntity me)
    {
        if (huntActive.AttackersFirst && SwitchToWeakerAttacker(target))
            return;
        Predict(target);
        if (World.ActionBusy && HoldWhileBusy(target) || castSkill != null && Now < castUntil && World.SkillReady(castSkill))
            return;
        castSkill = null;
        if (MacroHunt.IsStrong(target.Rarity, target.MonsterMark) && MacroBuffSteps.StrongBuff(skills.Buff, buffWorld) is { } strong)
        {
            if (!MacroSkills.TakesTarget(strong))
                Cast(strong, buff: true);
            else
            {
                (selfBuff, selfBuffMonster, selfBuffUntil) = (strong, target.UniqueId, Now + CastWait);
                World.Select(me.UniqueId);
            }
            return;
        }
        if (Berserk(target, me))
            return;
        var skill = MacroAttackPicker.Next(skills.Attack, buffWorld, isSkipped, out var switchFor, out var noMp);
        if (noMp && skill == null && switchFor == null)
            LineEvery(NoMpLine);
        if (switchFor != null)
        {
            LineEvery(AttackWeaponLine);
            (switchForAttack, switchSkill, Mode) = (true, switchFor, BotMode.Switching);
        }
        else if (MacroSkills.IsAutoAttack(skill))
            AutoAttack(target);
        else if (skill != null)
            Cast(skill, buff: false);
    }

    /// <summary>Whether a monster can be fought: it lives, is near enough and can be reached.</summary>
    /// <param name="selected">Only then does the server tell its health.</param>
    bool Valid(ZyrEntity? monster, bool selected)
    {
        if (monster is not { Gone: false, Kind: SpawnKind.Monster, Dead: false, LifeDead: false } || selected && monster is { MaxHp: not 0, Hp: 0 }
            || targetWatch.Skipped(monster.UniqueId, Now))
            return false;
        var (me, candidate) = (World.Player!.Position, CandidateOf(monster, World.Player.Position, Centre));
        return MacroHuntTargets.Valid(candidate, huntActive.RangeUnits) && (candidate.AttacksMe || Reach(me, monster.Position));
    }

    MacroHuntCandidate CandidateOf(ZyrEntity monster, Vector3 me, Vector3 centre) => new(monster.UniqueId, monster.Rarity, monster.MonsterMark,
        Vector3.Distance(monster.Position, me), Vector3.Distance(monster.Position, centre), monster.Dead || monster.LifeDead, Clear: true,
        attackers.Recent(monster.UniqueId, Now));

    bool TargetStuck(ZyrEntity target, ZyrEntity me, bool pathRefused)
    {
        if (pathRefused)
        {
            targetWatch.Skip(target.UniqueId, Now);
            LineEvery(unreachableLine);
            return true;
        }
        if (AmmoMissing() || attackers.Recent(target.UniqueId, Now))
        {
            targetWatch.Restart();
            return false;
        }
        const float metre = MacroHunt.UnitsPerMetre;
        // Between two blows that the server refuses he stands idle, and gets nowhere all the same.
        var refused = target.UniqueId == attackUid && World.SinceActionRefused < 2 * AfterRefusal;
        var held = me.IsDown || ((World.Buffs?.StatesOf(me.UniqueId) ?? 0) & MacroTargetWatch.HoldingStates) != 0;
        if (!targetWatch.Stuck(target.UniqueId, Vector3.Distance(me.Position, target.Position) / metre, me.Position.X / metre, me.Position.Z / metre, target.Hp,
                World.MyCastsBegun + World.MyCastsEnded, running: !World.ActionIdle || refused, held, Now))
            return false;
        LineEvery(unreachableLine);
        return true;
    }

    uint PickTarget(uint exclude)
    {
        FillCandidates();
        return MacroHuntTargets.Pick(candidates, huntActive.RangeUnits, huntActive.PreferStrong, huntActive.PreferWeak, huntActive.AttackersFirst, exclude, mayFight);
    }

    void FillCandidates()
    {
        candidates.Clear();
        var (everybody, me, centre) = (World.Entities, World.Player!.Position, Centre);
        for (var i = 0; i < everybody.Count && candidates.Count < MostCandidates; i++)
            if (everybody[i] is { Gone: false, Kind: SpawnKind.Monster, Dead: false, LifeDead: false } monster)
                candidates.Add(CandidateOf(monster, me, centre));
    }

    bool SwitchToWeakerAttacker(ZyrEntity target)
    {
        FillCandidates();
        var weaker = MacroHuntTargets.WeakerAttacker(candidates, CandidateOf(target, World.Player!.Position, Centre), huntActive.RangeUnits);
        if (weaker == 0 || !stillValid(weaker))
            return false;
        reserved = 0;
        targetWatch.Restart();
        World.Select(weaker);
        Mode = BotMode.Buffing;
        return true;
    }

    /// <summary>Chooses the next one while this one is about to die.</summary>
    void Predict(ZyrEntity target)
    {
        if (target.MaxHp != 0 && target.Hp < target.MaxHp * MacroHunt.PredictBelow && (reserved == 0 || reserved == target.UniqueId))
            reserved = PickTarget(target.UniqueId);
    }

    /// <summary>A skill runs after its target by itself; another target, or too long a chase, needs a new one.</summary>
    bool HoldWhileBusy(ZyrEntity target) => chaseSkill == null || target.UniqueId == chaseUid && Now - chaseAt < ChaseHold;

    bool Reach(Vector3 from, Vector3 to)
    {
        if (World.Player is { Gone: false } me && me.TryNavHere(out var here))
            return MacroHuntTargets.Clear(ZyrNavigation.World, here, to.X, to.Y, to.Z);
        var stop = ZyrNavigation.WalkStop(from, to);
        return Vector2.DistanceSquared(new(stop.X, stop.Z), new(to.X, to.Z)) <= ReachSlack * ReachSlack;
    }

    bool Walking(ZyrEntity me) => Now < walkUntil || me.IsMoving;

    void Walk(ZyrEntity me, Vector3 to)
    {
        if (World.WalkTo(to))
            walkUntil = Now + Vector3.Distance(me.Position, to) / Math.Max(me.Speed, 1) + WalkMargin;
    }

    void Wander(ZyrEntity me)
    {
        var centre = Centre;
        for (var i = 0; i < MacroHunt.WanderTries; i++)
        {
            MacroHunt.WanderOffset(rng, huntActive.RangeMetres, out var dx, out var dz);
            var to = centre + new Vector3(dx, 0, dz);
            if (!Reach(me.Position, to))
                continue;
            Walk(me, to);
            return;
        }
        if (Now < sayAwayAt || Vector3.Distance(me.Position, centre) <= huntActive.RangeUnits)
            return;
        sayAwayAt = Never;
        Line(MacroHunt.Description, ErrorColour);
    }
}
