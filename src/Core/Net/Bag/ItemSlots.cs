using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Moves items between places as the server does: joins stacks, splits them, or swaps.</summary>
public static class ItemSlots
{
    /// <param name="count">0 for all.</param>
    public static void Move(Dictionary<byte, ZyrItem> slots, byte from, byte to, ushort count)
    {
    }

    public static void Transfer(Dictionary<byte, ZyrItem>? fromSlots, byte from, Dictionary<byte, ZyrItem>? toSlots, byte to)
    {
    }

    /// <summary>Whether one stack may take up the other.</summary>
    public static bool Stackable(ZyrItem? source, ZyrItem? target) => false;
}
