using System.Runtime.CompilerServices;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// One use of a skill as it is shown: the caster's motions, what appears with them, and each hit at its moment. It ends
/// once; hits that had no moment are shown then.
/// </summary>
public sealed partial class SkillCast : ISkillTimelineSink
{
    const int Ready = 0, Wait = 1, Shot = 2, Phases = 3;
    const byte HidesWeapon = 1;
    const int BlowKey = 1;

    // When the blows of a motion land, for all who strike so.
    static readonly ConditionalWeakTable<BsrAnimationEntry, uint[]> BlowTimes = [];
    static readonly PhaseClip[] ClipsOfOne = new PhaseClip[Phases];

    readonly CombatPresenter fx;
    readonly ZyrEntity? caster, fallbackTarget;
    readonly SkillScript script = SkillScript.Empty;
    readonly SkillTimeline? timeline;
    readonly uint[] motions = new uint[Phases];
    readonly List<Tagged> made = [];
    readonly double startedAt = Clock.Time;

    State state;
    bool dropping, startRiding, startStall, weaponHidden;

    /// <summary>The row that shows now has sent something off, which brings its sounds along.</summary>
    bool flew;

    // The wait that holds the caster; 0 for none.
    uint castLoop;
    int hitIndex;
    SkillEffectRow? currentRow;

    enum State
    {
        Runs,

        /// <summary>Its caster lies on the ground: it begins when he stands.</summary>
        Stalled,
        Finished,
    }

    /// <param name="begin">With the first hits.</param>
    /// <param name="deaths">Kept for all casts together.</param>
    /// <param name="fallbackTarget">Whom hits without a target meet.</param>
    public SkillCast(CombatPresenter fx, SkillAction begin, ZyrEntity? caster, SkillInfo? skill, ZyrEntity? fallbackTarget, OwedDeaths deaths)
    {
        (this.fx, this.caster, this.fallbackTarget) = (fx, caster, fallbackTarget);
        (CastId, CasterUid, TargetUid, Skill) = (begin.CastId, begin.CasterUid, begin.TargetUid, skill);
        keepsFacing = SkillFacing.KeepsFacing(skill?.Params);
        hits = new(deaths);
        hits.Add(begin);
        Set = caster == null ? null : fx.AniSetOf(skill, caster);
        if (Set == null)
            return;
        ZyrBossForm.CastStarted(caster, skill, Set);
        if (fx.Effects is { } effects && effects.RowsFor(skill!.CodeName, skill.GroupCode) is { } rows)
        {
            script = effects.Script(rows);
            SkillWaist.Rows(rows, out waistMover, out waistLast);
        }
        timeline = MakeTimeline(Set);
    }

    /// <summary>The server's number of it; 0 for none.</summary>
    public uint CastId { get; }
    public uint CasterUid { get; }

    /// <summary>0 for nobody. Hits that come later may tell.</summary>
    public uint TargetUid { get; private set; }
    public SkillInfo? Skill { get; }
    public ZyrEntity? Caster => caster;

    /// <summary>The skill's motions for the caster's weapon.</summary>
    public SkillAniSet? Set { get; }

    public bool Stalled => state == State.Stalled;
    public bool Finished => state == State.Finished;
    public bool HasMotion => timeline != null;
    public bool HasWait => Set is { Wait.Length: > 0 };

    /// <summary>It has motions for getting ready and waiting: <see cref="Release"/> ends those.</summary>
    public bool HasReadyAndWait => Set is { Ready.Length: > 0, Wait.Length: > 0 };

    /// <summary>What the caster holds for it.</summary>
    public Transform? HeldModel => made.Find(static each => each.Model.Lives()).Model?.Transform;

    /// <summary>How a body moves in one phase, and when its blows land.</summary>
    /// <param name="group">Null for the usual motions, which also stand in.</param>
    public static PhaseClip MotionClip(ZyrModel? model, string? group, uint type)
    {
        if (model?.Resource is not { } resource || (resource.Motion(group ?? ZyrModel.DefaultGroup, type) ?? resource.Motion(ZyrModel.DefaultGroup, type)) is not { } entry
            || entry.FileIndex >= resource.Animations.Count || ZyrAnimationCache.Get(resource.Animations[(int)entry.FileIndex]) is not { } clip)
            return PhaseClip.None;
        return PhaseClip.Of(clip.DurationMs, BlowTimes.GetValue(entry, static entry =>
            [.. entry.Events.Where(static key => key.Type == (uint)BlowKey).Take(SkillScript.MaxEvents).Select(static key => key.Time)]));
    }

    /// <summary>Once, when everybody can find it.</summary>
    public void Start()
    {
        if (caster == null || timeline == null)
        {
            // It made nothing, and ends nothing of what other casts made.
            state = State.Finished;
            if (Set != null)
                ZyrBossForm.CastEnded(caster, Set);
            ShowHits();
        }
        else if (DownCast.PhasesAdvance(caster.IsDown))
            Begin();
        else
            state = State.Stalled;
    }

    public void Tick(float seconds)
    {
        if (Finished || timeline == null)
            return;
        if (!caster.Lives() || caster.Dead || !Stalled && LeavesAttackState() || glideEndsAt is { } end && Clock.Time >= end)
        {
            Abort(dropHits: false);
            return;
        }
        if (Stalled)
        {
            if (!DownCast.PhasesAdvance(caster.IsDown))
                return;
            state = State.Runs;
            Begin();
        }
        if (Dashing)
            StepDash(seconds);
        if (Finished)
            return;
        TurnCaster(seconds);
        if (!Dashing || !timeline.Waiting)
            timeline.Advance(seconds * 1000 * caster.TimeScale, ZyrCastSpeed.Of(caster), this);
    }

    /// <summary>The server ends the wait: the skill itself follows.</summary>
    public void Release()
    {
        if (Finished || Dashing || timeline == null)
            return;
        if (Stalled)
            Abort(dropHits: false);
        else
            timeline.Release(this, HasWait);
    }

    /// <param name="dropHits">Those not shown yet never will be; else they show now.</param>
    public void Abort(bool dropHits)
    {
        if (Finished)
            return;
        if (dropHits)
            hits.Drop();
        if (timeline != null)
            timeline.Abort(this);
        else
            Finish();
    }

    /// <summary>Takes it away with all that it made.</summary>
    public void Drop()
    {
        if (Finished)
            return;
        dropping = true;
        Abort(dropHits: true);
    }

    void ISkillTimelineSink.OnPhase(int phase, bool hasMotion)
    {
        if (!caster.Lives())
            return;
        if (!hasMotion)
        {
            if (phase == Shot)
                EndWait();
            return;
        }
        var (type, group) = (motions[phase], Set!.AniGroup);
        if (phase != Wait)
            caster.PlayAction(type, group);
        else if (castLoop == 0 || !caster.HoldCastLoop(type))
            caster.PlayLoop(type, group);
        HideWeapon();
    }

    void ISkillTimelineSink.OnEvent(int phase, int eventIndex, SkillEventList list, int damageEvent)
    {
        var target = FindObject(TargetUid);
        if (damageEvent >= 0)
            hitIndex = damageEvent + 1;
        var (carried, shake) = (false, 0);
        foreach (var row in list.Rows)
        {
            // A hit came back and threw the caster down: the cast is over, and has shown all its hits.
            if (Finished)
                return;
            currentRow = row;
            if (row == waistLast)
                LetGoWaist();
            if (row.Kill != 0)
                EndMade(row.Kill);
            if (!ShowRow(row, damageEvent, target, ref carried))
                continue;
            if (SkillScriptFlags.ShakeAmplitude(row.Script) is >= 1 and var amplitude)
                shake = amplitude;
        }
        if (shake > 0 && caster is { IsMe: true } or { Kind: not SpawnKind.Player })
            fx.ShakeCamera?.Invoke(shake, BerserkRules.SkillShakeMs, SkillScriptFlags.ShakeStepMs(shake));
        if (damageEvent >= 0 && !carried)
            ShowOrOwe(damageEvent);
    }

    void ISkillTimelineSink.OnFinished() => Finish();

    SkillTimeline? MakeTimeline(SkillAniSet set)
    {
        // The same variant in each phase.
        var pick = fx.Random.Next(256);
        // The timeline takes over what it needs.
        var clips = ClipsOfOne;
        Array.Clear(clips);
        var moves = false;
        for (var phase = 0; phase < Phases; phase++)
            if (set.Motions(phase) is { Length: > 0 } variants)
            {
                motions[phase] = variants[pick % variants.Length];
                clips[phase] = MotionClip(caster!.Model, set.AniGroup, motions[phase]);
                moves = true;
            }
        return moves ? new(script, clips) : null;
    }

    void Begin()
    {
        (startRiding, startStall) = (RidesCos(caster!), caster!.StallTitle != null);
        if (Set!.HideWeapon == HidesWeapon)
            HideWeapon();
        else if (Set.HideWeapon == 0)
            ZyrWeaponTrail.Begin(caster.Model, fx.TrailSetFor(caster, Set), caster.IsMe, WearsEquipment(caster));
        if (HasWait && motions[Wait] != 0)
        {
            castLoop = motions[Wait];
            caster.BeginCastLoop(castLoop, Set.AniGroup);
        }
        AimWaist();
        timeline!.Start(this);
    }

    /// <returns>False when the row ended early and shakes nothing.</returns>
    bool ShowRow(SkillEffectRow row, int damageEvent, ZyrEntity? target, ref bool carried)
    {
        var at = caster.Lives() ? caster.Position : default;
        if (row.SoundResource != null || row is { Effect: null, Model: null, Flies: false })
        {
            if (caster.Lives())
                CombatPresenter.RowSound(row.SoundResource ?? row.SoundBegin, at);
            return true;
        }
        flew = false;
        switch (row.ActType)
        {
            case SkillAttach.MoveOption:
                // It shows beside the hit, which comes at its own moment.
                Launch(row, -1, carries: false, target);
                if (damageEvent >= 0 && !carried)
                {
                    carried = true;
                    ShowOrOwe(damageEvent);
                }
                break;
            case var _ when row.Flies:
                // The first thing that flies brings the hit along.
                var carries = !carried && damageEvent >= 0;
                Launch(row, damageEvent, carries, target);
                carried |= carries;
                break;
            case SkillAttach.Stop or SkillAttach.OneFollow or SkillAttach.Loop or < 0:
                fx.PlayOnCaster(row, Set, caster, made, castList: true);
                return row is not { Effect: not null, Model: null } || ZyrBrenxLooks.DecoEffectAllowed(caster);
            case SkillAttach.Target or SkillAttach.TargetFollow:
                fx.PlayOnTarget(row, target, caster, made);
                break;
            case SkillAttach.Source when target.Lives():
                LaunchFromSource(row, target);
                break;
            case SkillAttach.Source:
                LaunchFromFirstVictims(row);
                break;
            case SkillAttach.DamagePos:
                CombatPresenter.PlaySounds(row, at, fx.PlayDamagePos(row, target, caster, motions[Shot], hitIndex, made));
                break;
        }
        // What can't fly is heard all the same.
        if (!flew && caster.Lives() && (row.Flies || row.ActType == SkillAttach.Source))
            CombatPresenter.RowSounds(row, at);
        return true;
    }

    /// <summary>Something takes him out of the fight.</summary>
    bool LeavesAttackState() => !startRiding && RidesCos(caster!) || !startStall && caster!.StallTitle != null;

    /// <summary>A monster's mount has no id of its own and fights with it.</summary>
    static bool RidesCos(ZyrEntity entity) => entity.RidingOn is { UniqueId: not 0 };

    /// <summary>Null when nobody knows.</summary>
    bool? WearsEquipment(ZyrEntity entity) => fx.Data?.GetObject(entity.RefObjId)?.Type is { } type
        ? type is { T1: 1, T2: 1 } or { T1: 1, T2: 2, T3: 1, T4: 2 } or { T1: 1, T2: 2, T3: 3, T4: 5 }
        : null;

    void EndWait()
    {
        if (caster.Lives() && motions[Wait] != 0 && caster.IsActing && caster.ActionType == motions[Wait])
            caster.EndAction();
    }

    void EndMade(byte id)
    {
        for (var i = made.Count - 1; i >= 0; i--)
            if (made[i].Id == id)
            {
                made[i].Release();
                made.RemoveAt(i);
            }
    }

    void Finish()
    {
        if (Finished)
            return;
        state = State.Finished;
        if (Set != null)
            ZyrBossForm.CastEnded(caster, Set);
        EndEffects();
        if (caster.Lives())
        {
            EndWait();
            if (castLoop != 0)
                caster.EndCastLoop();
            LetGoWaist();
        }
        if (SkillParams.SelfDestructs(Skill?.Params))
            hits.Drop();
        ShowHits();
    }

    void ShowHits()
    {
        for (var hit = 0; hit < hits.Count; hit++)
            ShowHit(hit);
    }
}
