using ZyrMobile.Stage.World;
using static ZyrMobile.Stage.Game.Macro.ZyrMacroFeature;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Fights one monster after the other.</summary>
sealed class BotHunting(BotContext bot, BotLines lines, BotSkillLists lists, BuffWorld sight, BotCasts casts, BotWeapons weapons, BotTargets targets, BotWalks walks, BotWayBack wayBack)
    : BotPart(bot)
{
    const string WeaponLine = "No weapon matched for attacking , switching", RevivingLine = "A party member is dead, reviving";

    // Seconds: until a cast must have begun, how long a skill may chase its target, how long blows wait after a refusal, and how long he asks in vain.
    const float CastWait = 1, ChaseHold = 10, AfterRefusal = 1, InVain = 2;

    readonly MacroReviveInterrupt revive = new();
    readonly UnseenRefusals refusals = new();
    float castUntil, chaseAt, selfBuffUntil, berserkAt = LongAgo;
    uint attackUid, chaseUid, selfBuffMonster;
    SkillInfo? castSkill, chaseSkill, selfBuff;

    /// <summary>Whom he wants to strike since his last cast began, since when, and when he last asked for it.</summary>
    (uint Uid, int Casts, float Since, float At) asked;

    // The server may refuse a blow before it begins, or as it begins.
    float SinceRefused => Math.Min(World.SinceActionRefused, (float)(Clock.Real - World.MyCastRefusedAt));

    public BotMode Step(ZyrEntity me)
    {
        if (!Bot.SkillsOn)
            return BotMode.Attacking;
        var pathRefused = IsPathRefused(out var wrongTarget);
        if (wayBack.Step(me))
            return BotMode.Attacking;
        if (selfBuff != null)
        {
            CastSelfBuff(me);
            return BotMode.Attacking;
        }
        var target = World.Target;
        // Who is gone tells nothing about the skill.
        if (wrongTarget && target != null && !casts.SentBuff)
        {
            targets.Skip(target.UniqueId, MacroWrongTarget.SkipSeconds);
            casts.LeaveForWrongTarget(target.UniqueId);
        }
        var valid = targets.IsValid(target, selected: true);
        if (valid)
            targets.Selected(target!.UniqueId);
        if (ReviveFirst(valid ? target!.UniqueId : 0))
            return BotMode.Buffing;
        if (valid && !targets.IsStuck(target!, me, pathRefused, IsUnheard(target!)))
            return Fight(target!, me);
        asked = default;
        ChooseNext(me, leftAlone: valid);
        return BotMode.Buffing;
    }

    public override void Rest()
    {
        (castSkill, asked) = (null, default);
        refusals.Forget();
    }

    public override void End()
    {
        revive.Reset();
        castUntil = 0;
        (attackUid, chaseUid) = (0, 0);
        (chaseSkill, selfBuff) = (null, null);
    }

    /// <summary>Whether the server refused a way since the last step.</summary>
    /// <param name="wrongTarget">It refused a skill on this target.</param>
    bool IsPathRefused(out bool wrongTarget)
    {
        var (cast, action) = refusals.Look(World);
        wrongTarget = cast && MacroRefusal.WrongTarget(World.MyCastRefusedError);
        return cast && World.MyCastRefusedError == MacroTargetWatch.PathInterrupted || action && World.ActionRefusedError == MacroTargetWatch.PathInterrupted;
    }

    bool ReviveFirst(uint monster)
    {
        if (lists.Party.Entries.Count == 0 || revive.Due(lists.Party, sight, Now, out _) is not (not 0 and var member))
            return false;
        revive.Interrupted(member, monster, Now);
        if (World is { ActionIdle: false, ActionBusy: false })
            World.Send(CombatProtocol.CancelAction());
        (chaseSkill, castSkill, attackUid) = (null, null, 0);
        lines.Warn(RevivingLine);
        return true;
    }

    /// <param name="leftAlone">There is a target, but it can't be reached.</param>
    void ChooseNext(ZyrEntity me, bool leftAlone)
    {
        if (targets.Next(revive.Resume(Now, targets.IsStillValid)) is not 0 and var next)
        {
            // From farther away nobody stays selected.
            if (World.Find(next) is not { } far || Vector3.Distance(far.Position, me.Position) <= TargetRange.Keep)
                targets.Select(next);
            else if (!walks.IsWalking(me))
                walks.Walk(me, far.Position);
            return;
        }
        if (leftAlone && !World.ActionIdle)
            World.Send(CombatProtocol.CancelAction());
        if (!walks.IsWalking(me))
            walks.Wander(me);
    }

    BotMode Fight(ZyrEntity target, ZyrEntity me)
    {
        if (Bot.Hunt.AttackersFirst && targets.SwitchToWeakerAttacker(target))
            return BotMode.Buffing;
        targets.LookAhead(target);
        if (World.ActionBusy && IsChasing(target) || castSkill != null && Now < castUntil && World.SkillReady(castSkill))
            return BotMode.Attacking;
        castSkill = null;
        if (MacroHunt.IsStrong(target.Rarity, target.MonsterMark) && MacroBuffSteps.StrongBuff(lists.Skills.Buff, sight) is { } strong)
        {
            if (!MacroSkills.TakesTarget(strong))
                Cast(strong, buff: true);
            else
            {
                (selfBuff, selfBuffMonster, selfBuffUntil) = (strong, target.UniqueId, Now + CastWait);
                World.Select(me.UniqueId);
            }
            return BotMode.Attacking;
        }
        if (GoBerserk(target, me))
            return BotMode.Attacking;
        var skill = MacroAttackPicker.Next(lists.Skills.Attack, sight, sight.IsSkipped, out var switchFor, out var noMp);
        if (noMp && skill == null && switchFor == null)
            lines.Warn(BotCasts.NoMpLine);
        if (switchFor != null)
        {
            lines.Warn(WeaponLine);
            return weapons.ChangeFor(switchFor, attack: true);
        }
        if (MacroSkills.IsAutoAttack(skill))
            Strike(target);
        else if (skill != null)
            Cast(skill, buff: false);
        return BotMode.Attacking;
    }

    /// <summary>A skill runs after its target by itself; another target, or too long a chase, needs a new one.</summary>
    bool IsChasing(ZyrEntity target) => chaseSkill == null || target.UniqueId == chaseUid && Now - chaseAt < ChaseHold;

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

    void Cast(SkillInfo skill, bool buff)
    {
        if (!casts.Send(skill, buff))
            return;
        (castSkill, castUntil) = (skill, Now + CastWait);
        if (buff)
            return;
        (chaseSkill, chaseUid, chaseAt) = (skill, World.Target?.UniqueId ?? 0, Now);
        Asked(chaseUid);
    }

    void Strike(ZyrEntity target)
    {
        if (sight.LacksAmmo || attackUid == target.UniqueId && (!World.ActionIdle || SinceRefused < AfterRefusal) || !World.Attack(target.UniqueId))
            return;
        attackUid = target.UniqueId;
        casts.Forget();
        Asked(attackUid);
    }

    void Asked(uint uid) =>
        asked = (asked.Uid, asked.Casts) == (uid, World.MyCastsBegun) ? asked with { At = Now } : (uid, World.MyCastsBegun, Now, Now);

    /// <summary>The server refuses or ignores whatever he asks for.</summary>
    bool IsUnheard(ZyrEntity target) => (asked.Uid, asked.Casts) == (target.UniqueId, World.MyCastsBegun) && Now - asked.Since >= InVain
        && (Now - asked.At < 2 * AfterRefusal || !World.ActionIdle);

    bool GoBerserk(ZyrEntity target, ZyrEntity me)
    {
        if (!MacroHunt.BerserkTarget(Bot.Hunt.Berserk, target.Rarity, target.MonsterMark) || !MacroHunt.CanRage(World.Me?.VuveCount ?? 0)
            || ZyrBerserkFeature.InBerserk(me) || Now - berserkAt < MacroHunt.BerserkEvery)
            return false;
        berserkAt = Now;
        World.Send(StateProtocol.Berserk());
        return true;
    }
}
