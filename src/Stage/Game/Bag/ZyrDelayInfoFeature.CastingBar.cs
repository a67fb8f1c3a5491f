using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The bar that shows how far something is that takes its time: a scroll that takes the player away, whose end the server
/// tells, or an item's cast that ends by itself.
/// </summary>
public sealed class ZyrDelayInfoFeature : WorldFeature
{
    const int TeleportCast = 0, ItemCast = 3, Closed = -1;

    // Of the items in the bag and those that were there last: a scroll that was used up is gone when its answer comes.
    readonly RefObject?[] lastRows = new RefObject?[byte.MaxValue + 1];
    CastingBar? bar;
    int kind = Closed, totalMs;
    double startedAt;
    bool cancelAsked;
    Action? done, cancelled;

    public static ZyrDelayInfoFeature? Current { get; private set; }

    /// <summary>The player has to wait for it.</summary>
    public bool HoldsActions => DelayInfoProtocol.HoldsActions(kind);

    /// <summary>Shows an item's cast, in place of whatever shows.</summary>
    /// <param name="done">Runs when the time is over.</param>
    /// <param name="cancel">Runs when the player or another cast ends it.</param>
    /// <returns>False when it can't be shown.</returns>
    public bool OpenItemCast(string name, int ms, Action done, Action cancel)
    {
        if (!Open(ItemCast, name, Math.Max(1, ms)))
            return false;
        (this.done, cancelled) = (done, cancel);
        return true;
    }

    /// <summary>Ends an item's cast without a word to its owner.</summary>
    public void CloseItemCast()
    {
        if (kind == ItemCast)
            Close();
    }

    public override void Tick(float deltaTime)
    {
        if (kind == Closed)
            return;
        var elapsed = (Clock.Real - startedAt) * 1000;
        bar?.SetFill(DelayInfoProtocol.Fill(elapsed, totalMs));
        bar?.FollowChat();
        if (kind != ItemCast || elapsed < totalMs)
            return;
        var finished = done;
        Close();
        finished?.Invoke();
    }

    protected override void Attached()
    {
        Keep(World.Hold(HeldBy.CastingBar, () => HoldsActions));
        Current = this;
        Listen(() => (ZyrBagItemsFeature.OpenCastBar, ZyrBagItemsFeature.CloseCastBar) = (OpenItemCast, CloseItemCast),
            static () => (ZyrBagItemsFeature.OpenCastBar, ZyrBagItemsFeature.CloseCastBar) = (null, null));
        Observe(InventoryProtocol.UseResponse, OnUsed);
        Observe(PkRules.State, OnState);
        if (World.Inventory is { } bag)
            Listen(() => bag.Changed += Remember, () => bag.Changed -= Remember);
        Listen(() => World.Teleported += Close, () => World.Teleported -= Close);
        Remember();
    }

    protected override void Detached()
    {
        Close();
        bar?.Destroy();
        bar = null;
        Current = null;
    }

    void Remember()
    {
        foreach (var (slot, item) in World.Inventory?.Slots ?? [])
            if (item.Ref != null)
                lastRows[slot] = item.Ref;
    }

    void OnUsed(Packet packet)
    {
        var use = InventoryProtocol.ReadUse(packet);
        if (!use.Success || !DelayInfoProtocol.IsTeleportScroll(new(use.TypeId)))
            return;
        var row = lastRows[use.Slot];
        Open(TeleportCast, World.Data?.DisplayName(row) ?? "", DelayInfoProtocol.GaugeMs(InventoryProtocol.ItemParam(row, 1)));
    }

    void OnState(Packet packet)
    {
        var state = CombatProtocol.ReadState(packet);
        if (kind != TeleportCast || World.Player is not { } me || state.UniqueId != me.UniqueId)
            return;
        var ends = DelayInfoProtocol.EndsTeleportCast(state, me.UniqueId);
        if (ends && cancelAsked)
            World.Notice(World.Text(DelayInfoProtocol.CancelResultKey, "The teleport has been cancelled."));
        if (ends || state.IsDeath)
            Close();
    }

    bool Open(int kind, string name, int ms)
    {
        if (bar == null && World is { HudRoot: { } hud, Ui: { } layouts })
            bar = new(hud, layouts, key => World.Text(key, ""), World.HudScale, Cancel);
        if (bar == null)
            return false;
        var replaced = cancelled;
        Close();
        replaced?.Invoke();
        (this.kind, totalMs, startedAt) = (kind, ms, Clock.Real);
        bar.Show(name);
        return true;
    }

    void Cancel()
    {
        if (kind == TeleportCast)
        {
            // The bar stays until the server has ended the cast.
            cancelAsked |= World.TrySend(DelayInfoProtocol.Cancel());
            return;
        }
        var told = cancelled;
        Close();
        told?.Invoke();
    }

    void Close()
    {
        (kind, cancelAsked, done, cancelled) = (Closed, false, null, null);
        bar?.Hide();
    }
}
