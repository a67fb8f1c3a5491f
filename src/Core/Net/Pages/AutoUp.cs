using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What <see cref="AutoUp"/> decides by.</summary>
public readonly record struct AutoUpWorld
{
    /// <summary>What the server lets grow by itself.</summary>
    public bool StatsOn { get; init; }
    public bool MasterySkillOn { get; init; }
    public bool Dead { get; init; }
    public bool StallOpen { get; init; }
    public bool InTown { get; init; }
    public MyCharacter Me { get; init; }
    public int Strength { get; init; }
    public int Intellect { get; init; }
    public SkillTree? Tree { get; init; }
    public LevelRows Levels { get; init; }
}

/// <summary>
/// Spends points by itself, as the player chose: on a stat, on masteries, and on the skills of masteries, those only in
/// town. One request at a time; what the server refuses is not asked again.
/// </summary>
public sealed class AutoUp
{
    public const uint ReplyTimeoutMs = 3000, SendGapMs = 100, TimerMs = 30;

    const int Most = 64, MostAside = 4096;
    const uint StrengthId = 1, IntellectId = 2;

    readonly List<uint> masteries = [], skills = [];
    readonly HashSet<uint> asking = [], learned = [];

    // Skills that were refused, until their mastery grows over the level that it had then.
    readonly Dictionary<uint, int> aside = [];

    // The chains of each mastery, as its page shows them.
    readonly Dictionary<uint, uint[]> chains = [];
    SkillTree? chainsOf;
    uint waitingFor, pendingMastery, sentAt;
    bool hasSent;

    public enum Stat { None, Strength, Intellect }
    public enum Pending { None, Stat, Mastery, Skill }

    /// <param name="Id">1 for strength and 2 for intellect, a mastery or a skill.</param>
    public readonly record struct Request(Pending Kind, uint Id)
    {
        public Packet? Build() => Kind switch
        {
            Pending.Stat => Id == IntellectId ? StatProtocol.IncreaseIntellect() : StatProtocol.IncreaseStrength(),
            Pending.Mastery => SkillLearnProtocol.RaiseMastery(Id),
            Pending.Skill => SkillLearnProtocol.LearnSkill(Id),
            _ => null,
        };
    }

    /// <summary>The stat that gets all points.</summary>
    public Stat Chosen { get; private set; }

    /// <summary>What was asked for and not answered yet.</summary>
    public Pending Waiting { get; private set; }

    public bool MasteryOn(uint mastery) => masteries.Contains(mastery);
    public bool SkillOn(uint mastery) => skills.Contains(mastery);

    public void ClickStat(bool strength, bool on)
    {
        var stat = strength ? Stat.Strength : Stat.Intellect;
        if (on)
            Chosen = stat;
        else if (Chosen == stat)
            Chosen = Stat.None;
    }

    public void ClickMastery(uint mastery, bool on)
    {
        if (on)
            Add(masteries, mastery);
        else
            masteries.Remove(mastery);
    }

    /// <returns>Whether the player has to be asked first; <see cref="Confirm"/> takes his answer.</returns>
    public bool ClickSkill(uint mastery, bool on)
    {
        if (on)
            return mastery != 0 && asking.Count < Most && asking.Add(mastery);
        skills.Remove(mastery);
        return false;
    }

    public void Confirm(uint mastery, bool yes)
    {
        asking.Remove(mastery);
        if (yes)
            Add(skills, mastery);
    }

    /// <summary>What to ask the server for now.</summary>
    /// <param name="nowMs">Of a clock that may begin anew at its end.</param>
    public Request Tick(uint nowMs, in AutoUpWorld world)
    {
        if (Waiting != Pending.None)
        {
            if (nowMs - sentAt < ReplyTimeoutMs)
                return default;
            // Everything but a skill is asked for again.
            SkillReply(false, world.Me.Masteries);
            Waiting = Pending.None;
        }
        if (hasSent && nowMs - sentAt < SendGapMs || world.Dead || world.StallOpen)
            return default;
        var request = Next(world);
        if (request.Kind != Pending.None)
            (Waiting, waitingFor, sentAt, hasSent) = (request.Kind, request.Id, nowMs, true);
        return request;
    }

    // Answers. Those to what the player asked for himself come here, too, and count only while the same is waited for.

    public void StatReply(bool ok)
    {
        if (Answered(Pending.Stat) && !ok)
            Chosen = Stat.None;
    }

    public void MasteryReply(bool ok)
    {
        if (Answered(Pending.Mastery) && !ok)
            masteries.Remove(waitingFor);
    }

    public void SkillReply(bool ok, IReadOnlyDictionary<uint, byte> held)
    {
        if (Answered(Pending.Skill) && !ok && (aside.Count < MostAside || aside.ContainsKey(waitingFor)))
            aside[waitingFor] = held.GetValueOrDefault(pendingMastery);
    }

    bool Answered(Pending kind)
    {
        if (Waiting != kind)
            return false;
        Waiting = Pending.None;
        return true;
    }

    static void Add(List<uint> chosen, uint mastery)
    {
        if (mastery != 0 && chosen.Count < Most && !chosen.Contains(mastery))
            chosen.Add(mastery);
    }

    Request Next(in AutoUpWorld world)
    {
        var me = world.Me;
        if (world.StatsOn && Chosen != Stat.None && me.StatPoints > 0)
            return new(Pending.Stat, Chosen == Stat.Strength ? StrengthId : IntellectId);
        if (!world.MasterySkillOn || world.Tree is not { } tree)
            return default;
        foreach (var mastery in masteries)
            if (me.Masteries.TryGetValue(mastery, out var level) && SkillTree.CanRaiseMastery(level, me.Level, me.SkillPoints, world.Levels.MasteryCost(level)))
                return new(Pending.Mastery, mastery);
        if (!world.InTown || skills.Count == 0)
            return default;

        learned.Clear();
        foreach (var skill in me.Skills)
            learned.Add(skill);
        var learner = new SkillLearner(learned, me.Masteries, world.Strength, world.Intellect, me.SkillPoints);
        foreach (var mastery in skills)
            foreach (var chain in learner.LevelOf(mastery) > 0 ? ChainsOf(mastery, tree) : [])
                if (tree.CanLearn(chain, learner, out var next) == SkillTree.LearnCheck.Yes && MayLearn(next!, learner))
                {
                    pendingMastery = mastery;
                    return new(Pending.Skill, next!.Id);
                }
        return default;
    }

    bool MayLearn(TreeSkill skill, in SkillLearner who)
    {
        if (skill.Mastery2 != 0 && who.LevelOf(skill.Mastery2) < skill.MasteryLevel2)
            return false;
        if (!aside.TryGetValue(skill.Id, out var failedAt))
            return true;
        return who.LevelOf(skill.Mastery) > failedAt && aside.Remove(skill.Id);
    }

    uint[] ChainsOf(uint mastery, SkillTree tree)
    {
        if (chainsOf != tree)
        {
            chains.Clear();
            chainsOf = tree;
        }
        if (!chains.TryGetValue(mastery, out var found))
            chains[mastery] = found = tree.Mastery(mastery) is not { } info ? [] :
            [
                .. tree.All.Where(skill => skill.Mastery == mastery && skill.Tab == info.TabId)
                    .OrderBy(static skill => skill.Page).ThenBy(static skill => skill.Line).ThenBy(static skill => skill.Place).ThenBy(static skill => skill.Level)
                    .Select(static skill => skill.GroupId).Distinct(),
            ];
        return found;
    }
}
