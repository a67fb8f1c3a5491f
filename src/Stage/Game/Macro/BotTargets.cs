using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Chooses the monsters, and leaves those alone that can't be fought.</summary>
sealed class BotTargets : BotPart
{
    const int MostCandidates = 256, MostInARow = 3, MostRequests = 3;

    // Seconds: between two requests to select the same monster, how long it is then left alone, and from one that he may not strike to the next.
    const float SelectAgain = 1, SkipUnselectable = 60, PauseAfter = 5, LongestPause = 30;

    static readonly string unreachableLine = $"The monster cannot be reached, it is left for {MacroTargetWatch.SkipSeconds} seconds";

    readonly BotLines lines;
    readonly BotBag bag;
    readonly BotWalks walks;
    readonly MacroTargetWatch watch = new();
    readonly MacroAttackers attackers = new();
    readonly List<MacroHuntCandidate> candidates = new(MostCandidates);
    readonly Func<uint, bool> mayFight;

    /// <summary>The next one, chosen while the last one was about to die.</summary>
    uint reserved;

    /// <summary>Whom the server was asked to select, how often, and when last.</summary>
    (uint Uid, int Times, float At) selecting;

    /// <summary>How many he was not allowed to strike, one after the other, since his last blow. Then it isn't the monsters' fault.</summary>
    int unheardInARow;
    int blowsThen;
    float pauseUntil;

    public BotTargets(BotContext bot, BotLines lines, BotBag bag, BotWalks walks) : base(bot)
    {
        (this.lines, this.bag, this.walks) = (lines, bag, walks);
        mayFight = uid => !watch.Skipped(uid, Now) && (attackers.Recent(uid, Now) || World.Find(uid) is { } monster && walks.CanReach(World.Player!.Position, monster.Position));
        IsStillValid = uid => IsValid(World.Find(uid), selected: false);
    }

    public Func<uint, bool> IsStillValid { get; }

    public void OnAttackedMe(uint attacker) => attackers.Note(attacker, Now);

    /// <summary>Whether a monster can be fought: it lives, is near enough and can be reached.</summary>
    /// <param name="selected">Only then does the server tell its health.</param>
    public bool IsValid(ZyrEntity? monster, bool selected)
    {
        if (monster is not { Gone: false, Kind: SpawnKind.Monster, Dead: false, LifeDead: false } || selected && monster is { MaxHp: not 0, Hp: 0 }
            || watch.Skipped(monster.UniqueId, Now) || !MayBeStruck(monster))
            return false;
        var (me, candidate) = (World.Player!.Position, CandidateOf(monster, World.Player.Position, walks.Centre));
        return MacroHuntTargets.Valid(candidate, Bot.Hunt.RangeUnits) && (candidate.AttacksMe || walks.CanReach(me, monster.Position));
    }

    /// <summary>The one to fight next, or 0.</summary>
    /// <param name="unfinished">One that was left for something else goes first.</param>
    public uint Next(uint unfinished)
    {
        if (Now < pauseUntil)
            return 0;
        var next = unfinished != 0 ? unfinished : reserved != 0 && IsStillValid(reserved) ? reserved : Pick(exclude: 0);
        reserved = 0;
        return next;
    }

    /// <summary>Chooses the next one while this one is about to die.</summary>
    public void LookAhead(ZyrEntity target)
    {
        if (target.MaxHp != 0 && target.Hp < target.MaxHp * MacroHunt.PredictBelow && (reserved == 0 || reserved == target.UniqueId))
            reserved = Pick(target.UniqueId);
    }

    /// <summary>Somebody weaker attacks him, too: that one goes first.</summary>
    public bool SwitchToWeakerAttacker(ZyrEntity target)
    {
        FillCandidates();
        var weaker = MacroHuntTargets.WeakerAttacker(candidates, CandidateOf(target, World.Player!.Position, walks.Centre), Bot.Hunt.RangeUnits);
        if (weaker == 0 || !IsStillValid(weaker))
            return false;
        reserved = 0;
        watch.Restart();
        Select(weaker);
        return true;
    }

    /// <summary>Selects it. What the server won't let him select is left alone like what he can't reach.</summary>
    public void Select(uint uid)
    {
        if (selecting.Uid != uid)
            selecting = (uid, 0, LongAgo);
        if (Now - selecting.At < SelectAgain)
            return;
        if (selecting.Times == MostRequests)
        {
            watch.Skip(uid, Now, SkipUnselectable);
            selecting = default;
            return;
        }
        selecting = (uid, selecting.Times + 1, Now);
        World.Select(uid);
    }

    /// <summary>It is the target now.</summary>
    public void Selected(uint uid)
    {
        if (uid == selecting.Uid)
            selecting = default;
    }

    public void Skip(uint uid, float seconds) => watch.Skip(uid, Now, seconds);

    /// <summary>Whether a fight gets nowhere; its monster is left alone from then on.</summary>
    /// <param name="pathRefused">The server says that something is in the way.</param>
    /// <param name="isUnheard">It refuses or ignores whatever he asks for. Between two refused blows he stands idle, and gets nowhere all the same.</param>
    public bool IsStuck(ZyrEntity target, ZyrEntity me, bool pathRefused, bool isUnheard)
    {
        if (!pathRefused && !GetsNowhere(target, me, isUnheard))
            return false;
        watch.Skip(target.UniqueId, Now);
        lines.Warn(unreachableLine);
        if (isUnheard && !pathRefused)
            Pause();
        return true;
    }

    public override void Rest()
    {
        watch.Restart();
        selecting = default;
    }

    public override void End()
    {
        watch.Reset();
        attackers.Clear();
        (reserved, pauseUntil) = (0, 0);
    }

    /// <summary>Where he may strike none of them, he tries ever more seldom.</summary>
    void Pause()
    {
        if (World.MyCastsBegun != blowsThen)
            (unheardInARow, blowsThen) = (0, World.MyCastsBegun);
        if (++unheardInARow >= MostInARow)
            pauseUntil = Now + Math.Min(PauseAfter * (unheardInARow - MostInARow + 1), LongestPause);
    }

    bool GetsNowhere(ZyrEntity target, ZyrEntity me, bool isUnheard)
    {
        if (bag.LacksAmmo || !isUnheard && attackers.Recent(target.UniqueId, Now))
        {
            watch.Restart();
            return false;
        }
        const float metre = MacroHunt.UnitsPerMetre;
        var held = me.IsDown || ((World.Buffs?.StatesOf(me.UniqueId) ?? 0) & MacroTargetWatch.HoldingStates) != 0;
        return watch.Stuck(target.UniqueId, Vector3.Distance(me.Position, target.Position) / metre, me.Position.X / metre, me.Position.Z / metre, target.Hp,
            World.MyCastsBegun + World.MyCastsEnded, running: !World.ActionIdle || isUnheard, held, Now);
    }

    uint Pick(uint exclude)
    {
        FillCandidates();
        var hunt = Bot.Hunt;
        return MacroHuntTargets.Pick(candidates, hunt.RangeUnits, hunt.PreferStrong, hunt.PreferWeak, hunt.AttackersFirst, exclude, mayFight);
    }

    void FillCandidates()
    {
        candidates.Clear();
        var (everybody, me, centre) = (World.Entities, World.Player!.Position, walks.Centre);
        for (var i = 0; i < everybody.Count && candidates.Count < MostCandidates; i++)
            if (everybody[i] is { Gone: false, Kind: SpawnKind.Monster, Dead: false, LifeDead: false } monster && MayBeStruck(monster))
                candidates.Add(CandidateOf(monster, me, centre));
    }

    bool MayBeStruck(ZyrEntity monster) => PkRules.EventMonsterAllows(World.Data?.GetObject(monster.RefObjId));

    MacroHuntCandidate CandidateOf(ZyrEntity monster, Vector3 me, Vector3 centre) => new(monster.UniqueId, monster.Rarity, monster.MonsterMark,
        Vector3.Distance(monster.Position, me), Vector3.Distance(monster.Position, centre), monster.Dead || monster.LifeDead, Clear: true,
        attackers.Recent(monster.UniqueId, Now));
}
