using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Everybody's buffs and abnormal states, with the player's own board. The world makes one for each stay.</summary>
public sealed partial class ZyrBuffs : IDisposable
{
    /// <summary>Buffs of others; the player's own are always kept.</summary>
    const int MaxActive = 4096;
    const int MaxEnding = 256;

    // Keys of buffs to which the server gave no number, and ids that are no skills, begin here.
    const uint FirstLocalKey = 0x80000000;

    // Shows on somebody who marked the player.
    const string MarkSet = "SYSTEM_SKILL_EU_ROG_STEALTHA_CHANGE_A";

    readonly GameData? data;
    readonly Func<uint, ZyrEntity?> find;
    readonly Func<uint> myUid;

    readonly Dictionary<uint, Active> active = [];
    // In the order in which they began.
    readonly Dictionary<uint, List<Active>> byOwner = [];
    readonly List<Ending> ending = [];
    uint nextLocalKey = FirstLocalKey, lastSeq;

    /// <param name="find">Who has an id.</param>
    public ZyrBuffs(UiRect hudRoot, GameData? data, Func<uint, ZyrEntity?> find, Func<uint> myUid)
    {
        (this.data, this.find, this.myUid) = (data, find, myUid);
        Board = new(hudRoot, ZyrHud.Scale, GameText)
        {
            CancelRequested = RequestCancel, CancelAvailable = kind => Send != null && (kind != BuffProtocol.CancelKind.Confirm || AskQuestion != null),
            EntryGone = BoardEntryGone, ItemLines = ItemLines,
        };
        ZyrEntity.ModelReplaced += Replay;
        ZyrSkillLooks.Data = data;
        Current = this;
    }

    public static ZyrBuffs? Current { get; private set; }

    /// <summary>Somebody's buffs or states changed; 0 for those of nobody.</summary>
    public event Action<uint>? Changed;

    /// <summary>The player's icons.</summary>
    public BuffBoard? Board { get; private set; }

    /// <summary>Linked buffs that the player has out.</summary>
    public SkillLinkCounts Links { get; } = new();

    public Action<Packet>? Send { get; set; }
    public Func<SkillInfo, BuffProtocol.CancelParams>? CancelParamsOf { get; set; }
    /// <summary>Title, text, answer.</summary>
    public Action<string, string, Action<bool>>? AskQuestion { get; set; }
    public Action<string>? Warn { get; set; }
    /// <summary>Text and colour.</summary>
    public Action<string, uint>? SystemMessage { get; set; }
    /// <summary>The player has taken fright.</summary>
    public Action? FearOnMe { get; set; }

    uint Me => myUid();

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        Board?.Tick();
        if (Clock.Real < nextStopPass)
            return;
        nextStopPass = Clock.Real + StopPassSeconds;
        Handlers.Run(markStopped ??= MarkStopped, "to mark buffs without effect");
    }

    public void Dispose()
    {
        ZyrEntity.ModelReplaced -= Replay;
        if (Current == this)
            (Current, ZyrSkillLooks.Data) = (null, null);
        Board?.Root.Owner.Destroy();
        (Board, AskQuestion) = (null, null);
    }

    /// <summary>A buff began, or was there at the spawn.</summary>
    /// <param name="token">The server's number of this one buff; 0 for one that only shows that something happened.</param>
    /// <param name="msLeft">0 for all of its time.</param>
    /// <param name="creator">The player cast it.</param>
    /// <param name="replay">It was there already: no effects of its beginning.</param>
    /// <param name="markSender">Who put a mark on the owner.</param>
    /// <param name="traced">It follows somebody else.</param>
    public void Add(uint owner, uint skillId, uint token, uint msLeft, uint extraMs, bool creator, bool replay, uint markSender = 0,
        bool traced = false, string? targetName = null, uint tracedTarget = 0)
    {
        if (data?.Skills?.Get(skillId) is not { } skill)
            return;
        var key = token != 0 ? token : nextLocalKey++;
        Remove(key, end: true);
        if (token == 0 && active.Count >= MaxActive / 2)
            ForgetMoments();
        if (active.Count >= MaxActive && owner != Me)
            return;
        var runs = replay ? skill.Activity != 0 : token != 0;
        var buff = new Active
        {
            Key = key, Owner = owner, Token = token, Seq = ++lastSeq, Skill = skill, Runs = runs, MadeDeco = runs || !replay,
            IsDecorated = runs && skillId < FirstLocalKey, IsTraced = traced, TracedTarget = traced ? tracedTarget : 0,
            TargetName = traced && targetName != "" ? targetName : null, IsLower = HudRules.ViewerLower(HudRules.IsCurseBuff(skill.Params), traced),
        };
        active.Add(key, buff);
        if (!byOwner.TryGetValue(owner, out var its))
            byOwner.Add(owner, its = []);
        its.Add(buff);
        if (buff.MadeDeco)
            Show(buff, creator, replay);
        if (owner != 0 && owner == Me)
        {
            if (markSender != 0 && data.Effects.Rows.TryGetValue(MarkSet, out var mark))
                buff.Mark = ZyrSystemDeco.Start(data, find(markSender), mark, creator: false, startList: true, endAtOnce: false, null);
            if (IsOnBoard(buff, replay))
                PutOnBoard(buff, msLeft, extraMs);
        }
        RaiseChanged(owner);
    }

    /// <summary>A linked buff of the player follows somebody.</summary>
    public void AddTraced(BuffTraced? traced)
    {
        if (traced == null || Me == 0 || data?.Skills?.Get(traced.SkillId) is not { } skill)
            return;
        Add(Me, traced.SkillId, traced.Token, 0, traced.ExtraMs, creator: true, replay: false, 0, traced: true, traced.TargetName, traced.TargetUid);
        Links.Traced(skill.Id, SkillParams.LinkMax(skill.Params), MyTracedCount(skill.Id));
    }

    public void Ended(uint token)
    {
        if (token == 0 || !active.TryGetValue(token, out var buff))
            return;
        if (buff.IsOnBoard)
        {
            buff.IsOnBoard = false;
            if (Board?.End(token) == true)
                PlayGone();
        }
        Remove(token, end: true);
        if (buff.Owner == Me)
            Links.Recount(buff.Skill.Id, MyTracedCount(buff.Skill.Id));
    }

    /// <summary>Somebody left.</summary>
    public void RemoveOwner(uint uid)
    {
        if (byOwner.TryGetValue(uid, out var its))
            for (var i = its.Count - 1; i >= 0; i--)
                Remove(its[i].Key, end: false);
        states.Remove(uid);
        SetStateBits(uid, 0);
    }

    /// <summary>The player has another id.</summary>
    public void Rename(uint old, uint now)
    {
        if (old == now || old == 0 || now == 0)
            return;
        if (byOwner.Remove(old, out var its))
        {
            foreach (var buff in its)
                buff.Owner = now;
            if (byOwner.TryGetValue(now, out var there))
                its.InsertRange(0, there);
            byOwner[now] = its;
        }
        for (var i = 0; i < ending.Count; i++)
            if (ending[i].Owner == old)
                ending[i] = ending[i] with { Owner = now };
        if (states.Remove(old, out var looks))
            states[now] = looks;
        if (stateBits.Remove(old, out var bits))
            stateBits[now] = bits;
        if (its == null && bits == 0)
            return;
        RaiseChanged(old);
        RaiseChanged(now);
    }

    /// <summary>A teleport begins.</summary>
    public void Clear()
    {
        foreach (var buff in active.Values)
        {
            buff.Deco?.Drop();
            buff.Mark?.Drop();
        }
        ending.Clear();
        Links.ResetCounts();
        foreach (var key in active.Keys.ToArray())
            Remove(key, end: false);
        ClearStates();
        ZyrSystemDeco.DropAll();
        Board?.Clear();
    }

    void Show(Active buff, bool creator, bool replay)
    {
        if (find(buff.Owner) is not { Gone: false } owner || data!.Effects.RowsFor(buff.Skill.CodeName, buff.Skill.GroupCode) is not { Count: > 0 } rows)
            return;
        var isMoment = buff.Token == 0 && !replay;
        buff.Deco = ZyrSystemDeco.Start(data, owner, rows, creator, startList: !replay, endAtOnce: isMoment, buff.Skill);
        buff.Looks = ZyrSkillLooks.Put(data, owner, buff.Skill.CodeName);
        if (buff.Deco == null)
            return;
        ZyrModelChange.BuffStarted(data, owner, buff.Skill);
        if (isMoment)
            ZyrModelChange.BuffEnded(data, owner, buff.Skill);
    }

    /// <param name="end">Shows its end.</param>
    void Remove(uint key, bool end)
    {
        if (!active.Remove(key, out var buff))
            return;
        if (byOwner.TryGetValue(buff.Owner, out var its) && its.Remove(buff) && its.Count == 0)
            byOwner.Remove(buff.Owner);
        var owner = find(buff.Owner);
        if (end)
        {
            buff.Deco?.End(endList: true);
            buff.Mark?.End(endList: true);
            if (buff.Deco is { InOwnerList: true } deco)
            {
                ending.RemoveAll(static each => !each.Deco.InOwnerList);
                if (ending.Count < MaxEnding)
                    ending.Add(new(buff.Owner, buff.Skill, deco));
            }
        }
        ZyrSkillLooks.TakeOff(data, owner, buff.Looks, quiet: !end);
        if (end && buff.Deco != null)
            ZyrModelChange.BuffEnded(data, owner, buff.Skill);
        if (buff.IsOnBoard)
            Board?.Remove(key);
        RaiseChanged(buff.Owner);
    }

    /// <summary>The server never ends what only showed that something happened: it goes once nothing of it shows.</summary>
    void ForgetMoments()
    {
        foreach (var buff in active.Values.ToArray())
            if (buff is { Token: 0, MadeDeco: true, Runs: false, IsOnBoard: false, Looks: null, Mark: null, Deco: null or { InOwnerList: false } })
                Remove(buff.Key, end: false);
    }

    /// <summary>Shows the looks on somebody's new model.</summary>
    void Replay(ZyrEntity entity)
    {
        ZyrSkillLooks.Sync(data, entity, quiet: false);
        ZyrSystemDeco.ReplayOn(entity);
    }

    string? GameText(string key) => data?.Names?.Get(key);

    void RaiseChanged(uint owner) => Handlers.Run(Changed, owner, "after somebody's buffs changed");

    /// <summary>One buff on one body.</summary>
    sealed class Active
    {
        /// <summary>The server's number, or one of our own.</summary>
        public required uint Key { get; init; }
        public required uint Owner { get; set; }
        /// <summary>The server's number, 0 for none.</summary>
        public uint Token { get; init; }
        /// <summary>Tells the order in which buffs began.</summary>
        public uint Seq { get; init; }
        public required SkillInfo Skill { get; init; }

        /// <summary>Its look was begun, and lasts.</summary>
        public bool MadeDeco { get; init; }
        public bool Runs { get; init; }
        /// <summary>It counts among the looks that show on the player.</summary>
        public bool IsDecorated { get; init; }
        public ZyrSystemDeco? Deco { get; set; }
        /// <summary>On who cast it.</summary>
        public ZyrSystemDeco? Mark { get; set; }
        public IReadOnlyList<VisualChangeRow>? Looks { get; set; }

        public bool IsOnBoard { get; set; }
        /// <summary>A curse.</summary>
        public bool IsLower { get; init; }

        /// <summary>A linked buff of the player, and whom it follows.</summary>
        public bool IsTraced { get; init; }
        public uint TracedTarget { get; init; }
        public string? TargetName { get; init; }
    }

    /// <summary>The look of a buff that is over but still shows.</summary>
    readonly record struct Ending(uint Owner, SkillInfo Skill, ZyrSystemDeco Deco);
}
