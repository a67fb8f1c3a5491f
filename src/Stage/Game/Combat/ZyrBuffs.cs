using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Everybody's buffs and abnormal states, with the player's own board. The world makes one for each stay.</summary>
public sealed partial class ZyrBuffs : IDisposable
{
    /// <param name="find">Who has an id.</param>
    public ZyrBuffs(UiRect hudRoot, GameData? data, Func<uint, ZyrEntity?> find, Func<uint> myUid)
    {
        Current = this;
        Board = new(hudRoot, ZyrHud.Scale, key => data?.Names?.Get(key));
    }

    public static ZyrBuffs? Current { get; private set; }

    /// <summary>Somebody's buffs changed.</summary>
    public event Action<uint>? Changed;

    /// <summary>The player's icons.</summary>
    public BuffBoard? Board { get; private set; }

    public Action<Packet>? Send { get; set; }
    public Func<SkillInfo, BuffProtocol.CancelParams>? CancelParamsOf { get; set; }
    /// <summary>Title, text, answer.</summary>
    public Action<string, string, Action<bool>>? AskQuestion { get; set; }
    public Action<string>? Warn { get; set; }
    /// <summary>Text and colour.</summary>
    public Action<string, uint>? SystemMessage { get; set; }
    /// <summary>The player has taken fright.</summary>
    public Action? FearOnMe { get; set; }

    public void Tick() => Board?.Tick();

    public void Dispose()
    {
        if (Current == this)
            Current = null;
        Board?.Root.Owner.Destroy();
        Board = null;
    }

    /// <summary>A buff began, or was there at the spawn.</summary>
    /// <param name="token">The server's number of this one buff.</param>
    /// <param name="creator">The player cast it.</param>
    /// <param name="replay">It was there already: no effects of its beginning.</param>
    /// <param name="markSender">Who put a mark on the owner.</param>
    /// <param name="traced">It follows somebody else.</param>
    public void Add(uint owner, uint skillId, uint token, uint msLeft, uint extraMs, bool creator, bool replay, uint markSender = 0,
        bool traced = false, string? targetName = null, uint tracedTarget = 0)
    {
        RaiseChanged(owner);
    }

    public void AddTraced(BuffTraced? traced) { }
    public void Ended(uint token) { }
    public void RefreshLeft(uint token, uint msLeft) { }

    public void OnMyDeath() { }
    public void RemoveOwner(uint uid) { }
    /// <summary>The player has another id.</summary>
    public void Rename(uint old, uint now) { }
    /// <summary>A teleport begins.</summary>
    public void Clear() => Board?.Clear();

    /// <summary>The skill of a buff, 0 for none.</summary>
    public uint SkillOfToken(uint token) => 0;
    public ZyrSystemDeco? DecoOfToken(uint token) => null;

    /// <summary>Appends the skills of somebody's buffs.</summary>
    public void SkillsOf(uint owner, List<SkillInfo> into, int max, bool runningOnly = false) { }
    /// <summary>Appends those that change how he looks.</summary>
    public void DecoSkillsOf(uint owner, List<SkillInfo> into, int max) { }
    /// <summary>Appends those that the macro counts.</summary>
    public void MacroBuffsOf(uint owner, List<SkillInfo> into, int max) { }

    /// <summary>A linked buff of the player follows somebody.</summary>
    public bool TracedOnMe(uint target) => false;
    /// <summary>−1 for none.</summary>
    public int LinkNumber(SkillInfo? skill, bool first) => -1;

    /// <summary>Two rows of icons, for the windows of target and party.</summary>
    /// <param name="secondsOf">Time left by token, where the caller knows better.</param>
    public void ViewerSlots(uint owner, List<BuffViewerSlotInfo> upper, List<BuffViewerSlotInfo> lower, int max, Func<uint, int>? secondsOf = null)
    {
        upper.Clear();
        lower.Clear();
    }

    void RaiseChanged(uint owner) => Changed?.Invoke(owner);
}
