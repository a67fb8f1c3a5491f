using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

/// <summary>What slots ask before they show an item's degree.</summary>
public static class AlchemyData
{
    /// <summary>For <see cref="UI.PcSlot.BadgeLock"/>.</summary>
    public static Func<ZyrItem, bool> BadgeLock { get; } = static item => LocksBadge(item.Ref);

    public static bool LocksBadge(RefObject? item) => ItemSlotRules.LocksBadge(item, TradeUi.TooltipData.OptionGroups);
}
