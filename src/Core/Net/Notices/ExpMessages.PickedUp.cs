using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the player reads when he has picked something up.
public static partial class ExpMessages
{
    /// <summary>Null when it didn't grow.</summary>
    public static Line? Gold(ulong before, ulong now, Func<string, string?> text) => now > before ? GoldGained(now - before, text) : null;

    /// <summary>Gold that was picked up.</summary>
    public static Line GoldGained(ulong gold, Func<string, string?> text) =>
        Gained(text, "UIIT_MSG_STATE_GAIN_GOLD", "[%d]gold gained.", Math.Min(gold, int.MaxValue));

    /// <summary>An item that was picked up.</summary>
    /// <param name="stackBefore">Of such things in its place; 0 for an empty one.</param>
    public static Line? Pickup(ZyrItem? item, int stackBefore, Func<RefObject, string?> name, Func<string, string?> text)
    {
        if (item?.Ref is not { } row)
            return null;
        var counts = row.Type.IsEtc && (stackBefore > 0 || !InventoryProtocol.IsPetTimeItem(item));
        return counts
            ? Gained(text, "UIIT_MSG_STATE_GET_ITEM_EXPENDABLE", "item [%s %d pieces]gained.", name(row), item.Stack - stackBefore)
            : Gained(text, "UIIT_MSG_STATE_GET_ITEM_NONEXPENDABLE", "item [%s]gained.", name(row));
    }
}
