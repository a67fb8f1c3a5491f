using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Moments of play that the guide has pages for.
public sealed partial class ZyrGameGuideFeature
{
    const byte MovesToPlace = 1, VisitsStall = 1, Selected = 1;

    readonly List<Moment> pending = new(8);
    readonly LevelUpWatch levels = new();
    Task<EventGuideTable>? eventsLoading;

    /// <summary>Null until it has been read.</summary>
    EventGuideTable? events;
    uint skillPoints, hp, maxHp, abnormal;

    /// <param name="NpcCode">Whom the player talks to, in place of a condition.</param>
    readonly record struct Moment(uint Kind, uint Condition, string? NpcCode);

    void WatchPlay()
    {
        eventsLoading = ZyrGameTables.Events(World.Data);
        levels.Observed(World.Me);
        maxHp = World.Player?.MaxHp ?? 0;
        TakeState();
        Observe(QuestProtocol.Update, static packet =>
        {
            if (QuestProtocol.TryReadUpdate(packet) is { Kind: QuestUpdate.Added } update)
                Trigger(EventGuideTable.KindQuest, update.QuestId);
        });
        Observe(MovementProtocol.MoveUpdate, OnMoved);
        Observe(StallProtocol.VisitResponse, static packet =>
        {
            if (packet.RemainingRead() > 0 && packet.ReadUInt8() == VisitsStall)
                Trigger(EventGuideTable.KindOther, EventGuideTable.OtherStall);
        });
        Observe(CombatProtocol.SelectAnswer, OnSelected);
        Observe(StateProtocol.Points, _ =>
        {
            var now = World.Me?.SkillPoints ?? 0;
            if (EventGuideTriggers.SkillPointsRose(skillPoints, now))
                Trigger(EventGuideTable.KindState, EventGuideTriggers.StateSkillPoints);
            skillPoints = now;
            LookAtState();
        });
        Observe(CombatProtocol.Vitals, OnVitals);
        Observe(CombatProtocol.Stats, packet => maxHp = CombatProtocol.ReadStats(packet).MaxHp);
        Observe(StateProtocol.StateInfo, _ => LookAtState());
        if (World.Inventory is { } inventory)
        {
            Listen(() => inventory.Reloaded += TakeState, () => inventory.Reloaded -= TakeState);
            Listen(() => inventory.SlotWritten += OnItem, () => inventory.SlotWritten -= OnItem);
            foreach (var slot in inventory.BagSlots)
                if (inventory.Get(slot) is { IsEmpty: false } item)
                    OnItem(slot, item);
        }
        Trigger(EventGuideTable.KindOther, EventGuideTable.OtherFirstLogin);
        Trigger(EventGuideTable.KindOther, EventGuideTable.OtherDiedToTown);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
    }

    // Only the first way after his death is the one to town.
    static void OnTeleported()
    {
        if (diedMode)
            Trigger(EventGuideTable.KindOther, EventGuideTable.OtherDiedToTown);
        diedMode = false;
    }

    void TakeEvents()
    {
        if (eventsLoading is not { IsCompleted: true } done)
            return;
        eventsLoading = null;
        events = done.IsCompletedSuccessfully ? done.Result : EventGuideTable.Empty;
        if (!done.IsCompletedSuccessfully)
            Log.Warning($"[ZyrMobile] event guide data: {done.Exception?.GetBaseException().Message ?? "not loaded"}");
        foreach (var moment in pending)
            Ask(moment);
        pending.Clear();
    }

    void Notice(Moment moment)
    {
        if (events != null)
            Ask(moment);
        else if (pending.Count < MaxPending)
            pending.Add(moment);
    }

    void Ask(Moment moment)
    {
        if (EventGuideTable.BuildRequest(PageFor(moment)) is { } request)
            World.Send(request);
    }

    uint PageFor(Moment moment)
    {
        if (moment.NpcCode != null)
            return events!.TriggerNpc(moment.NpcCode, unlocked);
        if (moment.Kind != EventGuideTable.KindState)
            return events!.Trigger(moment.Kind, moment.Condition, unlocked, diedMode);
        Span<uint> states = stackalloc uint[EventGuideTriggers.MaxStates];
        var count = EventGuideTriggers.StateCandidates(moment.Condition, World.Me != null, World.Me?.VuveCount ?? 0, skillPoints, hp, maxHp, abnormal != 0, states);
        return events!.Select(moment.Kind, states[..count], unlocked);
    }

    static void LookAtState() => Trigger(EventGuideTable.KindState, EventGuideTriggers.StateNone);

    void TakeState() => (skillPoints, hp, abnormal) = (World.Me?.SkillPoints ?? 0, World.Me?.Hp ?? 0, 0);

    void OnMoved(Packet packet)
    {
        if (packet.RemainingRead() < 5 || World.Player is not { } me || packet.ReadUInt32() != me.UniqueId || packet.ReadUInt8() != MovesToPlace)
            return;
        Trigger(EventGuideTable.KindOther, EventGuideTable.OtherFirstMove);
        if (EventGuideTable.OutsideTownBoxes((ushort)World.RegionOf(me.Position, out _)))
            Trigger(EventGuideTable.KindOther, EventGuideTable.OtherFirstField);
    }

    void OnSelected(Packet packet)
    {
        if (packet.RemainingRead() > 4 && packet.ReadUInt8() == Selected && World.Find(packet.ReadUInt32()) is { } entity && entity != World.Player
            && World.Data?.GetObject(entity.RefObjId)?.CodeName is { Length: > 0 } code)
            Notice(new(EventGuideTable.KindNpc, 0, code));
    }

    void OnVitals(Packet packet)
    {
        var vitals = CombatProtocol.ReadVitals(packet);
        if (vitals.UniqueId != World.Player?.UniqueId)
            return;
        (hp, abnormal) = (vitals.Hp ?? hp, vitals.Abnormal ?? abnormal);
        LookAtState();
    }

    void OnItem(byte slot, ZyrItem item)
    {
        if (item.Ref is not { } row)
            return;
        TypeId? summoned = null;
        if (EventGuideTriggers.IsSummonScroll(row.Type))
            summoned = World.Data?.ObjectByCodeName(EventGuideTriggers.SummonedCode(row.Item?.Desc1, row.Item?.Desc2, World.Me?.Level ?? 0,
                code => World.Data?.ObjectByCodeName(code) != null))?.Type;
        Trigger(EventGuideTable.KindItem, EventGuideTriggers.ItemCondition(row.Type, summoned));
    }
}
