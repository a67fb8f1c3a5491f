namespace ZyrMobile.Stage.Game;

/// <summary>When the player's skills and items can be used again. Bars, bag and tooltips show it.</summary>
public sealed class CooldownsFeature(GameData data, Myself my, Func<ISkillSlots?> slots) : WorldFeature
{
    const double PruneSeconds = 1;

    double pruneAt;

    ItemReuseDelays Delays => World.ReuseDelays;

    /// <summary>Seconds that a skill cools down with others, and of how many.</summary>
    public (double Left, double Total)? OfSkill(SkillInfo skill) =>
        Delays.Skills.Find(skill, skillOf ??= SkillOf, Clock.Real, out var left, out var total) && left > 0 ? (left / 1000d, Math.Max(total, 1) / 1000d) : null;

    /// <summary>The part of a quick place's delay that is left, and its milliseconds.</summary>
    public (float Fraction, int LeftMs)? OfItem(RefObject row) =>
        Delays.QuickSlotDelay(row, Clock.Real, out var fraction, out var leftMs) ? (fraction, leftMs) : null;

    /// <param name="used">What lay in the place before the answer was applied.</param>
    public void Used(ItemUse use, ZyrItem? used)
    {
        if (!use.Success)
            return;
        var healsByPercent = InventoryProtocol.ItemParam(used?.Ref, 2) != 0 || InventoryProtocol.ItemParam(used?.Ref, 4) != 0;
        var race = data.GetObject(my.Character.RefObjId)?.Country ?? 0;
        Delays.OnItemUsed(new(use.TypeId), used?.Ref, healsByPercent, race, World.Buffs?.StatesOf(my.UniqueId) ?? 0, Clock.Real);
    }

    /// <summary>A job suit that was taken off can't be put on again at once.</summary>
    public void Moved(ItemAction answer)
    {
        Check(answer);
        answer.Extra.ForEach(Check);

        void Check(ItemAction move)
        {
            if (move is { Op: InventoryProtocol.OpMove, From: < InventoryProtocol.FirstBagSlot, To: >= InventoryProtocol.FirstBagSlot }
                && World.Inventory?.Get(move.To)?.Ref is { } row)
                Delays.OnTakenOff(row.Type, Clock.Real);
        }
    }

    public override void Tick(float deltaTime)
    {
        if (Clock.Real < pruneAt)
            return;
        pruneAt = Clock.Real + PruneSeconds;
        Delays.Prune(Clock.Real);
    }

    protected override void Attached()
    {
        ItemTooltip.ReuseLeftMs = row => Delays.OwnLeftMs(row, Clock.Real);
        ObserveEarly(ItemReuseDelays.SavedDelays, packet => Delays.OnSavedDelays(packet, data.GetObject, SkillOf, Clock.Real));
        ObserveEarly(ItemReuseDelays.WarpState, packet => Delays.OnWarpState(packet, Clock.Real));
        ObserveEarly(PkRules.State, packet =>
        {
            if (CombatProtocol.ReadState(packet) is { IsDeath: true } state && state.UniqueId == my.UniqueId)
                Delays.OnDied();
        });
        ObserveEarly(CombatProtocol.SkillBegin, packet =>
        {
            if (!SkillCoolTimes.ReadMyCast(packet, my.UniqueId, out var id) || SkillOf(id) is not { } skill)
                return;
            Delays.OnSkillCast(skill, Clock.Real);
            slots()?.StartCooldown(skill);
        });
        Listen(() => World.Teleported += Delays.OnReset, () => World.Teleported -= Delays.OnReset);
    }

    protected override void Detached() => ItemTooltip.ReuseLeftMs = null;

    SkillInfo? SkillOf(uint id) => data.Skills?.Get(id);
    Func<uint, SkillInfo?>? skillOf;
}

public sealed partial class WorldServices
{
    /// <summary>What a place of the bag shows of an item's delay: the part that is left.</summary>
    public float DelayInBag(ZyrItem item) => ReuseDelays.SlotFraction(item, Clock.Real);
}
