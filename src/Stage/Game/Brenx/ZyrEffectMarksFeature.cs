using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Marks over the heads of those who sleep, are attacked or have a program fight for them.</summary>
/// <param name="hunts">A program fights for the player.</param>
public sealed class ZyrEffectMarksFeature(Func<bool>? hunts = null) : WorldFeature
{
    // Of everybody but the player, also of those out of sight.
    readonly Dictionary<uint, byte> marks = [];
    bool marksMe;
    bool? toldHunting;
    double askedAt;

    /// <summary>The player's own mark.</summary>
    public byte MyState { get; private set; }

    public override void Tick(float deltaTime)
    {
        // Servers without such marks wouldn't know what to do with it.
        if (!marksMe || Clock.Real - askedAt < EffectMarkProtocol.HuntingGapSeconds)
            return;
        askedAt = Clock.Real;
        var hunting = hunts?.Invoke() == true;
        if (hunting == toldHunting)
            return;
        toldHunting = hunting;
        World.Send(EffectMarkProtocol.Hunting(hunting));
    }

    protected override void Attached()
    {
        On(EffectMarkProtocol.Opcode, OnMark);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.TeleportStarted += Forget, () => World.TeleportStarted -= Forget);
    }

    void OnMark(Packet packet)
    {
        if (!EffectMarkProtocol.TryRead(packet, out var uid, out var state))
            return;
        var isMe = uid == World.Me?.UniqueId;
        if (isMe)
            MyState = state;
        if (!EffectMarkProtocol.Known(state))
            return;
        if (isMe)
            marksMe = true;
        else if (state == EffectMarkProtocol.StateNone)
            marks.Remove(uid);
        else if (marks.Count < EffectMarkProtocol.MaxRemembered || marks.ContainsKey(uid))
            marks[uid] = state;
        Show(World.Find(uid), state);
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (marks.TryGetValue(entity.UniqueId, out var state))
            Show(entity, state);
    }

    void Forget()
    {
        marks.Clear();
        (marksMe, toldHunting) = (false, null);
    }

    void Show(ZyrEntity? entity, byte state)
    {
        var set = EffectMarkProtocol.SetOf(state);
        if (entity != null && EffectMarkProtocol.IsCharacter(entity.Kind) && (set == null || World.Data?.Effects.Rows.ContainsKey(set) == true))
            ZyrHeadMark.PutOverlay(entity, set, World.Data);
    }
}
