/*
 * Casts the bot's skills and buffs, and puts aside for some seconds those that the server turns
 * down. SendSkill records which skill went out and when, and the refusal checks judge by that
 * record; a sentSkill of 0 leaves nothing to blame. The handlers of action answers and code
 * notifications note what came in, and CheckRefusedSkill weighs it later together with the refusal
 * counters of World. A skill that failed goes into skippedSkills with the time at which its skip
 * ends, which isSkipped consults. AttachSkills has to run first, because it fills the fields that
 * begin as null.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

// Casting, and what becomes of skills that the server refuses.
public sealed partial class ZyrMacroFeature
{
    const string StrRefusal = "SKILL_UPGRADE_REQUIRED_STR_ERROR", IntRefusal = "SKILL_UPGRADE_REQUIRED_INT_ERROR";

    // Seconds. A refusal belongs to the last skill only within its window.
    const float RefusalWindow = 2, RefusedAttackSpan = 10, AfterRefusal = 1, BuffSentWait = 1;
    const float SkipRefusedBuff = 60, SkipRefusedAttack = 10;
    /// <summary>
    /// Far enough back that a wait measured from it has run out. It also stands for "not yet":
    /// OnActionResponse compares actionEndAt with it.
    /// </summary>
    const float LongAgo = -1000;
    const int MostSkipped = 64;

    readonly MacroTimes<uint> skippedSkills = new(MostSkipped);
    readonly MacroUnlandedBuff unlanded = new();
    readonly MacroBuffWatchdog buffWatch = new();
    readonly MacroPartySelectCap selectCap = new();
    readonly MacroSkillPruner pruner = new();
    MacroSkillSettings skills = new();
    MacroPartyBuffs party = new();
    MacroSkillOwnership owned = null!;
    BuffWorld buffWorld = null!;
    Func<uint, SkillInfo?> skillOf = null!;
    Func<uint, bool> isSkipped = null!;
    /// <summary>
    /// Equals no clock value, so the first read of Owned fills it.
    /// </summary>
    double ownedAt = double.NegativeInfinity;

    // The last skill that went out; 0 for none.
    uint sentSkill, refusedSkill;
    /// <summary>
    /// Decides how long a refused skill is skipped, and whether its first refusal is forgiven.
    /// </summary>
    bool sentIsBuff;
    /// <summary>
    /// Sending one skill at 10, 11 and 12 leaves sentFirstAt at 10 and sentAt at 12. A refusal
    /// dated before sentFirstAt cannot belong to it.
    /// </summary>
    float sentFirstAt, sentAt, refusedAt, berserkAt = LongAgo;
    // The end is the first one that the server answered a skill with, and when that had gone out: while nothing begins, the bot casts again.
    float actionStartAt = LongAgo, actionEndAt = LongAgo, endedSentAt, statRefusedAt = LongAgo;
    /// <summary>
    /// NotSeen until the first check, so that refusals counted before it are not blamed on a skill.
    /// </summary>
    int handledMyCasts = NotSeen, handledRefusals = NotSeen;
    string statNeed = "";

    /// <summary>What the character can cast now.</summary>
    MacroSkillOwnership Owned
    {
        get
        {
            // Refilled once per clock value, however often it is read in between.
            if (ownedAt != clock)
            {
                ownedAt = clock;
                owned.Set(World.Me?.Skills, World.MainPopup?.WornItemSkills);
            }
            return owned;
        }
    }

    /// <summary>
    /// skillOf must be set before owned is built, which receives it. The lambdas look up World and
    /// Now at each call, so they stay right when the data changes.
    /// </summary>
    void AttachSkills()
    {
        skillOf = id => World.Data?.Skills?.Get(id);
        isSkipped = id => skippedSkills.Ahead(id, Now);
        (owned, buffWorld) = (new(skillOf), new(this));
        Observe(SkillLearnProtocol.LearnSkillResponse, OnSkillLearned);
        Observe(CombatProtocol.ActionAnswer, OnActionResponse);
        Observe(CodeNotification.Opcode, OnCodeNotification);
    }

    void ApplySkills()
    {
        skills.Load(store.Get(MacroConfigType.Skill));
        party.Load(store.Get(MacroConfigType.PartyBuff));
        pruner.Reset();
    }

    /// <summary>
    /// Puts new settings objects in place, where ApplySkills loads into the present ones: whoever
    /// kept a reference to the old objects no longer sees the current settings.
    /// </summary>
    void ResetSkills()
    {
        (skills, party) = (new(), new());
        pruner.Reset();
        skippedSkills.Clear();
        saidUntil.Clear();
        (sentSkill, refusedSkill) = (0, 0);
        (actionStartAt, actionEndAt, statRefusedAt) = (LongAgo, LongAgo, LongAgo);
        ForgetWeapons();
    }

    /// <summary>
    /// Returns true only when World took the skill; on false the record of the last skill stays
    /// untouched. A rider gets through only when MaySay allows it.
    /// </summary>
    bool SendSkill(SkillInfo? skill, bool buff, bool party)
    {
        // Each try tells a rider to dismount.
        if (skill == null || World.Player is { RidingOn: not null } && !MaySay("rides") || !World.UseSkill(skill))
            return false;
        // Repeating the same skill keeps sentFirstAt and the noted end, so that CheckSilentRefusal
        // can judge the whole row of tries and not just the last.
        if (skill.Id != sentSkill)
            (sentSkill, sentFirstAt, actionEndAt) = (skill.Id, Now, LongAgo);
        (sentAt, sentIsBuff) = (Now, buff);
        // BuffPending looks at the player's own buffs, so a buff for the party cannot be followed
        // this way.
        if (buff && !party)
            unlanded.Sent(skill.Id);
        else
            unlanded.Clear();
        return true;
    }

    void Cast(SkillInfo skill, bool buff)
    {
        if (!SendSkill(skill, buff, party: false))
            return;
        (castSkill, castUntil) = (skill, Now + CastWait);
        // Only attacks are chased; without a target the uid is 0.
        if (!buff)
            (chaseSkill, chaseUid, chaseAt) = (skill, World.Target?.UniqueId ?? 0, Now);
    }

    /// <summary>
    /// The waits hold only for the target already under attack; a new one is attacked at once.
    /// Afterwards sentSkill is 0, so a refusal of the plain attack is not charged to the skill
    /// before it.
    /// </summary>
    void AutoAttack(ZyrEntity target)
    {
        if (attackUid == target.UniqueId && (!World.ActionIdle || World.SinceActionRefused < AfterRefusal) || !World.Attack(target.UniqueId))
            return;
        (sentSkill, attackUid) = (0, target.UniqueId);
        unlanded.Clear();
    }

    bool Berserk(ZyrEntity target, ZyrEntity me)
    {
        if (!MacroHunt.BerserkTarget(huntActive.Berserk, target.Rarity, target.MonsterMark) || !MacroHunt.CanRage(World.Me?.VuveCount ?? 0)
            || ZyrBerserkFeature.InBerserk(me) || Now - berserkAt < MacroHunt.BerserkEvery)
            return false;
        // Counted from the sending, not from an answer, so a request without effect is not
        // repeated before BerserkEvery has passed.
        berserkAt = Now;
        World.Send(StateProtocol.Berserk());
        return true;
    }

    void Buff()
    {
        // Gives a buff just sent up to a second to show. Without this the next step could choose
        // the same buff again.
        if (sentSkill != 0 && sentIsBuff && Now - sentAt < BuffSentWait && BuffPending(sentSkill))
            return;
        var step = MacroBuffSteps.Next(skills.Buff, party, buffWorld, out var noMp);
        if (noMp)
            LineEvery(NoMpLine);
        // The cap is about selecting party members, so any other step clears it.
        if (step is not { Kind: MacroBuffStepKind.Select, Party: true })
            selectCap.Clear();
        else if (selectCap.GiveUp(step.Target, Now))
        {
            buffWatch.Reset();
            LineEvery($"Could not select {World.Find(step.Target)?.DisplayName ?? "a party member"}, skipped for {MacroPartySelectCap.SkipSeconds} seconds");
            return;
        }
        // Only selecting and casting count as work on a buff; for other steps the watchdog gets 0.
        buffWatch.Observe(step.Kind is MacroBuffStepKind.Select or MacroBuffStepKind.Cast ? step.Skill!.Id : 0, landed: false, Now);
        switch (step.Kind)
        {
            case MacroBuffStepKind.Cast:
                // Whoever rides casts it once he has dismounted.
                if (!SendSkill(step.Skill, buff: true, step.Party) && World.Player is { RidingOn: not null })
                {
                    // Time spent dismounting must not count as a buff that does not work.
                    buffWatch.Reset();
                    if (HuntOn)
                        BackToAttack();
                }
                break;
            case MacroBuffStepKind.Select:
                World.Select(step.Target);
                break;
            case MacroBuffStepKind.SwitchWeapon:
                // SwitchWeapons reads these fields: false makes it look for gear that fits the
                // buff, and the tries begin anew.
                LineEvery(step.Party ? PartyBuffWeaponLine : BuffWeaponLine);
                (switchForAttack, switchSkill, switchTries, Mode) = (false, step.Skill, 0, BotMode.Switching);
                break;
            // Reached by the kinds not named above, when there is nothing to cast, select or
            // switch. Without a hunt the mode stays as it is.
            case var _ when HuntOn:
                BackToAttack();
                break;
        }
    }

    /// <summary>It could be cast, and the player lacks it.</summary>
    bool BuffPending(uint id) => skillOf(id) is { } skill && World.SkillReady(skill) && !MacroSkills.IsOn(skill, buffWorld.BuffsOn(buffWorld.MyUid));

    void WatchBuff()
    {
        if (buffWatch.Skill == 0)
            return;
        // BuffPending is also false while the skill is not ready, so a cast that started its
        // cooldown counts as landed.
        buffWatch.Observe(buffWatch.Skill, landed: !BuffPending(buffWatch.Skill), Now);
        if (!buffWatch.Stalled(Now))
            return;
        var skill = buffWatch.Skill;
        buffWatch.Reset();
        LeaveSkill(skill, $" did not work, skipped for {SkipRefusedBuff} seconds");
        if (HuntOn)
            BackToAttack();
    }

    /// <param name="after">Follows the skill's name.</param>
    void LeaveSkill(uint id, string after)
    {
        skippedSkills.Set(id, Now + SkipRefusedBuff);
        // Cleared only for this same skill: a late refusal then finds nothing to blame, while
        // another skill sent since keeps its record.
        if (id == sentSkill)
            sentSkill = 0;
        if (id == unlanded.Skill)
            unlanded.Clear();
        LineEvery(NameOf(id) + after);
    }

    string NameOf(uint id) => skillOf(id) is { } skill ? World.Text(skill.NameStrId, skill.CodeName) ?? "?" : "?";

    void CheckRefusedSkill()
    {
        // Goes first. When it puts the skill aside it clears sentSkill, and Refused below returns
        // at once.
        CheckSilentRefusal();
        if (unlanded.Skill is not 0 and var buff && unlanded.Refused(BuffPending(buff), Now))
            LeaveSkill(buff, $" did not start on the server, skipped for {SkipRefusedBuff} seconds. {RemoveIt}");

        // Counters are compared, not single events: several refusals between two checks count as
        // one, judged by the latest error.
        var (casts, actions) = (World.MyCastRefusals, World.ActionRefusals);
        // MyCastRefusedAt is in real time, so its age is carried over to Now: refused at 99.5 with
        // the real clock at 100 and Now at 40 gives 39.5. A wrong target says nothing against the
        // skill here.
        if (casts != handledMyCasts && handledMyCasts != NotSeen && !MacroRefusal.WrongTarget(World.MyCastRefusedError))
            Refused(World.MyCastRefusedError, Now - (float)(Clock.Real - World.MyCastRefusedAt));
        if (actions != handledRefusals && handledRefusals != NotSeen)
            Refused(World.ActionRefusedError, Now - World.SinceActionRefused);
        (handledMyCasts, handledRefusals) = (casts, actions);
    }

    void Refused(ushort error, float at)
    {
        // With a skill sent at 10 and again at 12, refusals dated 11 or 13.9 count, while 9 is too
        // early and 14.5 too late. FirstRefusal must stay last, because it changes state and may
        // only see refusals that passed the other tests.
        if (sentSkill == 0 || at < sentFirstAt || at - sentAt > RefusalWindow || MacroRefusal.NotTheSkill(error) || FirstRefusal())
            return;
        var (skill, seconds) = (sentSkill, sentIsBuff ? SkipRefusedBuff : SkipRefusedAttack);
        skippedSkills.Set(skill, Now + seconds);
        sentSkill = 0;
        // The skip holds even when the message is held back.
        if (MaySay("refused"))
            Line($"The server refused {NameOf(skill)} (error 0x{error:X4}), skipped for {seconds} seconds", ErrorColour);
    }

    /// <summary>An attack may be refused once: the monster may just have died.</summary>
    bool FirstRefusal()
    {
        if (sentIsBuff)
            return false;
        // Refused at 20, an attack is forgiven; refused again at 27 it is not, and the memory is
        // cleared so that counting starts over. Refusals at 20 and 35 are both first ones, being
        // more than 10 seconds apart.
        var again = refusedSkill == sentSkill && Now - refusedAt <= RefusedAttackSpan;
        (refusedSkill, refusedAt) = (again ? 0 : sentSkill, Now);
        return !again;
    }

    void CheckSilentRefusal()
    {
        if (sentSkill == 0)
            return;
        var stat = MacroRefusal.Stat(sentAt, statRefusedAt, RefusalWindow);
        // Past this point the noted times are wiped, whatever the verdict, so that one answer is
        // judged once and the next end can be noted.
        if (!stat && !MacroRefusal.Silent(sentFirstAt, endedSentAt, actionStartAt, actionEndAt, Now, RefusalWindow))
            return;
        (actionEndAt, statRefusedAt) = (LongAgo, LongAgo);
        // Missing points do not go away on a second try, so this case skips FirstRefusal even for
        // an attack.
        if (stat)
            LeaveSkill(sentSkill, $" needs {statNeed} (your own points, without items). {RemoveIt}");
        else if (!FirstRefusal())
        {
            var skill = sentSkill;
            // Attacks get the long skip here too, unlike in Refused.
            skippedSkills.Set(skill, Now + SkipRefusedBuff);
            sentSkill = 0;
            if (skill == unlanded.Skill)
                unlanded.Clear();
            LineEvery($"The server refused {NameOf(skill)}. {RemoveIt}");
        }
    }

    void LeaveWrongTarget(ZyrEntity? target)
    {
        // Who is gone tells nothing about the skill.
        if (sentIsBuff || target == null)
            return;
        // The monster is left alone at the first wrong target; the skill only once wrongTargets
        // finds against it as well.
        targetWatch.Skip(target.UniqueId, Now, MacroWrongTarget.SkipSeconds);
        if (sentSkill == 0 || !wrongTargets.SkillRefused(sentSkill, target.UniqueId, Now))
            return;
        var skill = sentSkill;
        skippedSkills.Set(skill, Now + SkipRefusedAttack);
        sentSkill = 0;
        LineEvery($"The server refused {NameOf(skill)} on two monsters (wrong target: check the weapon), skipped for {SkipRefusedAttack} seconds");
    }

    void OnActionResponse(Packet packet)
    {
        const byte started = 1, ended = 2;

        var result = CombatProtocol.ReadActionResponse(packet, out var state, out _);
        if (result == started)
            actionStartAt = Now;
        else if (result == ended && state == 0)
        {
            // Only the first end within two seconds of a sending is kept. endedSentAt copies
            // sentAt, which moves on with the next try.
            if (actionEndAt == LongAgo && Now - sentAt <= RefusalWindow)
                (actionEndAt, endedSentAt) = (Now, sentAt);
            unlanded.Ended(Now);
        }
    }

    void OnCodeNotification(Packet packet)
    {
        if (!CodeNotification.TryRead(packet, out var notice) || notice.Code is not (StrRefusal or IntRefusal))
            return;
        var stat = notice.Code == StrRefusal ? "STR" : "INT";
        // A first argument of "120" gives "120 STR"; a missing, unreadable or non-positive one
        // gives just "STR".
        statNeed = notice.Arguments is [var first, ..] && int.TryParse(first, out var need) && need > 0 ? $"{need} {stat}" : stat;
        statRefusedAt = Now;
    }

    void PruneSkills()
    {
        // What the player is working on stays as it is.
        if (!store.Ready || window is { IsOpen: true } || !pruner.Due(Now))
            return;
        // The settings are changed in place, and each is saved only if its flag says so.
        pruner.Step(Now, skills, party, Owned, out var skillsChanged, out var partyChanged);
        if (skillsChanged)
            Save(MacroConfigType.Skill, skills.ToJson());
        if (partyChanged)
            Save(MacroConfigType.PartyBuff, party.ToJson());
    }

    void OnSkillLearned(Packet packet)
    {
        // With four bytes or fewer left there is no learned skill to read, so the packet is
        // dropped before reading.
        if (!store.Ready || packet.RemainingRead() <= sizeof(uint) || SkillLearnProtocol.ReadSkillLearned(packet) is not { Success: true } learned
            || skillOf(learned.Id) is not { } skill || !MacroSkillUpgrade.Upgrades(skill))
            return;
        MacroSkillUpgrade.Apply(skills, skill, skillOf);
        MacroSkillUpgrade.Apply(party, skill, skillOf);

        // The window may be open with changes that nobody wants to save yet.
        var (savedSkills, savedParty) = (new MacroSkillSettings(), new MacroPartyBuffs());
        // Read afresh from the store and upgraded separately, so that saving them does not carry
        // along edits from the open window.
        savedSkills.Load(store.Get(MacroConfigType.Skill));
        savedParty.Load(store.Get(MacroConfigType.PartyBuff));
        if (MacroSkillUpgrade.Apply(savedSkills, skill, skillOf))
            Save(MacroConfigType.Skill, savedSkills.ToJson());
        if (MacroSkillUpgrade.Apply(savedParty, skill, skillOf))
            Save(MacroConfigType.PartyBuff, savedParty.ToJson());
    }
}
