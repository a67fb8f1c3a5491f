using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Abnormal states: frost, stun, poison …</summary>
public sealed partial class ZyrBuffs
{
    const int MaxStateOwners = 4096;
    const uint StateMessageColor = SystemMessageRules.ColorSystem;

    readonly Dictionary<uint, uint> stateBits = [];
    readonly Dictionary<uint, StateLook> states = [];
    readonly AbnormalStateTracker myStates = new();
    readonly List<AbnormalState> stateRecords = new(AbnormalStates.Count);
    readonly List<AbnormalStateChange> stateChanges = new(AbnormalStates.Count);

    /// <summary>All that is to know of the player's states.</summary>
    public void OnStateInfo(Packet packet)
    {
        if (!StateProtocol.ReadStateInfo(packet, out var bits, stateRecords))
            return;
        myStates.ApplyInfo(bits, stateRecords, stateChanges);
        ShowMyStates(bits, tellsTimes: true);
    }

    /// <summary>Which states somebody is in.</summary>
    public void OnVitals(Packet packet)
    {
        if (!StateProtocol.ReadVitalsStates(packet, out var uid, out var bits, stateRecords))
            return;
        if (uid != 0 && uid == Me)
        {
            myStates.ApplyVitals(bits, stateRecords, stateChanges);
            ShowMyStates(bits, tellsTimes: false);
            ApplyStates(uid, bits);
            if ((bits & AbnormalStates.Fear) != 0)
                Handlers.Run(FearOnMe, "when the player took fright");
        }
        else if (find(uid) is { Gone: false })
        {
            SetStateBits(uid, bits);
            ApplyStates(uid, bits);
        }
    }

    /// <summary>A bit for each state that somebody is in.</summary>
    public uint StatesOf(uint uid) => stateBits.GetValueOrDefault(uid);

    /// <param name="tellsTimes">Otherwise an icon that counts down already counts on.</param>
    void ShowMyStates(uint bits, bool tellsTimes)
    {
        foreach (var change in stateChanges)
        {
            if (!AbnormalStates.IsKnown(change.Bit))
                continue;
            if (!change.On)
                Board?.RemoveState(change.Bit);
            else if (tellsTimes || !change.WasOn)
                Board?.SetState(change.State, AbnormalStates.Icon(change.Bit), change.Endless);
            if (change.On != change.WasOn)
                TellState(change.On ? AbnormalStates.OnMessageKey(change.Bit) : AbnormalStates.OffMessageKey(change.Bit));
        }
        SetStateBits(Me, bits);
    }

    void TellState(string? key)
    {
        if (key == null || GameText(key) is not { Length: > 0 } text)
            return;
        Handlers.Run(() => SystemMessage?.Invoke(text, StateMessageColor), "to tell a state");
        Handlers.Run(Warn, text, "to warn of a state");
    }

    void SetStateBits(uint uid, uint bits)
    {
        var before = StatesOf(uid);
        if (bits == 0)
            stateBits.Remove(uid);
        else if (stateBits.Count < MaxStateOwners || stateBits.ContainsKey(uid))
            stateBits[uid] = bits;
        if (StatesOf(uid) != before)
            RaiseChanged(uid);
    }

    /// <summary>Lets somebody's body show his states.</summary>
    void ApplyStates(uint uid, uint bits)
    {
        if (!states.TryGetValue(uid, out var look))
        {
            if (bits == 0 || states.Count >= MaxStateOwners)
                return;
            states.Add(uid, look = new());
        }
        var changed = look.Bits ^ bits;
        look.Bits = bits;
        if (bits == 0)
            states.Remove(uid);
        try
        {
            for (; changed != 0; changed &= changed - 1)
                ChangeState(uid, look, changed & (~changed + 1), (bits & changed & (~changed + 1)) != 0);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] states of {uid}: {failure.Message}");
        }
    }

    void ChangeState(uint uid, StateLook look, uint bit, bool on)
    {
        if (find(uid) is not { Gone: false } entity)
            return;
        ref var deco = ref look.Decos[AbnormalStates.IndexOf(bit)];
        deco?.End(endList: true);
        deco = on && StateLooks.DecoSet(bit) is { } set && data?.Effects.Rows.GetValueOrDefault(set) is { } rows
            ? ZyrSystemDeco.Start(data, entity, rows, creator: false, startList: true, endAtOnce: false, null)
            : null;
        entity.StateChanged(bit, on);
    }

    void ClearStates()
    {
        foreach (var (uid, look) in states)
        {
            foreach (var deco in look.Decos)
                deco?.Drop();
            if (find(uid) is not { Gone: false } entity)
                continue;
            for (var left = look.Bits; left != 0; left &= left - 1)
                try
                {
                    entity.StateChanged(left & (~left + 1), false);
                }
                catch (Exception failure)
                {
                    Log.Warning($"[ZyrMobile] states of {uid}: {failure.Message}");
                }
        }
        states.Clear();
        stateBits.Clear();
        myStates.Reset();
    }

    /// <summary>The states that show on a body, each with its effects.</summary>
    sealed class StateLook
    {
        public uint Bits { get; set; }
        public ZyrSystemDeco?[] Decos { get; } = new ZyrSystemDeco?[AbnormalStates.Count];
    }
}
