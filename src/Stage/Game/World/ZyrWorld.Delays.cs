/*
 * Feeds packets and item answers into the shared ItemReuseDelays and reads from it how long skills
 * and items still have to wait. WatchDelays hooks up the packets, DelayUsed and DelayTakenOff
 * report what the player did with items, and ShowDelays hands the bars and tooltips functions that
 * ask for the time left. PruneDelays clears up about once a second. Times are measured on
 * Clock.Real throughout.
 */
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

// When the player's skills and items can be used again: what the bars, the bag and the tooltips show of it.
public sealed partial class ZyrWorld
{
    const double DelayPruneSeconds = 1;

    double delaysPruneAt;

    ItemReuseDelays Delays => services.ReuseDelays;

    void WatchDelays()
    {
        router.Observe(ItemReuseDelays.SavedDelays, packet => Delays.OnSavedDelays(packet, data.GetObject, SkillOf, Clock.Real));
        router.Observe(ItemReuseDelays.WarpState, packet => Delays.OnWarpState(packet, Clock.Real));
        router.Observe(PkRules.State, packet =>
        {
            // Deaths of others come by here too; only my own counts.
            if (CombatProtocol.ReadState(packet) is { IsDeath: true } state && state.UniqueId == me.UniqueId)
                Delays.OnDied();
        });
        router.Observe(CombatProtocol.SkillBegin, packet =>
        {
            // Casts of other players and skills missing from the data start nothing.
            if (!SkillCoolTimes.ReadMyCast(packet, me.UniqueId, out var id) || SkillOf(id) is not { } skill)
                return;
            Delays.OnSkillCast(skill, Clock.Real);
            SkillSlots?.StartCooldown(skill);
        });
        services.Teleported += Delays.OnReset;
    }

    void ShowDelays()
    {
        // The bars get a function, not a value, so they see the time left when they ask. It
        // answers in seconds: 1500 ms left of 6000 gives 1.5 and 6, and null once nothing is left.
        underBar?.SharedDelay = SkillDelay;
        skillBar?.SharedDelay = SkillDelay;
        ItemTooltip.ReuseLeftMs = row => Delays.OwnLeftMs(row, Clock.Real);
    }

    void PruneDelays()
    {
        if (Clock.Real < delaysPruneAt)
            return;
        delaysPruneAt = Clock.Real + DelayPruneSeconds;
        Delays.Prune(Clock.Real);
    }

    /// <param name="used">What lay in the place before the answer was applied.</param>
    void DelayUsed(ItemUse use, ZyrItem? used)
    {
        if (!use.Success)
            return;
        var healsByPercent = InventoryProtocol.ItemParam(used?.Ref, 2) != 0 || InventoryProtocol.ItemParam(used?.Ref, 4) != 0;
        // An unknown race, given as a negative number, counts as 0, and so do the states when
        // there are no buffs.
        Delays.OnItemUsed(new(use.TypeId), used?.Ref, healsByPercent, Math.Max(0, RaceOf(me.RefObjId)), services.Buffs?.StatesOf(me.UniqueId) ?? 0, Clock.Real);
    }

    /// <summary>A job suit that was taken off can't be put on again at once.</summary>
    void DelayTakenOff(ItemAction answer)
    {
        Check(answer);
        answer.Extra.ForEach(Check);

        void Check(ItemAction move)
        {
            // Only a move from a worn slot into the bag counts. The item is looked up where it
            // went, so the answer must have been applied before this runs.
            if (move is { Op: MoveInBag, From: < InventoryProtocol.FirstBagSlot, To: >= InventoryProtocol.FirstBagSlot }
                && services.Inventory?.Get(move.To)?.Ref is { } row)
                Delays.OnTakenOff(row.Type, Clock.Real);
        }
    }

    SkillInfo? SkillOf(uint id) => data.Skills?.Get(id);

    (double Left, double Total)? SkillDelay(SkillInfo skill) =>
        Delays.Skills.Find(skill, skillOf ??= SkillOf, Clock.Real, out var left, out var total) && left > 0 ? (left / 1000d, Math.Max(total, 1) / 1000d) : null;

    (float Fraction, int LeftMs)? QuickItemDelay(RefObject row) =>
        Delays.QuickSlotDelay(row, Clock.Real, out var fraction, out var leftMs) ? (fraction, leftMs) : null;

    /// <summary>
    /// Made once and kept, so that SkillDelay needn't build a new delegate at each call.
    /// </summary>
    Func<uint, SkillInfo?>? skillOf;
}
