using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The plus levels of what other players wear, by which their equipment glows.</summary>
public static class WornPlus
{
    const int LastKept = 8;

    /// <summary>Jewellery doesn't glow.</summary>
    public static bool Kept(TypeId type) => InventoryProtocol.EquipSlotFor(type) is >= 0 and <= LastKept;

    /// <param name="worn">What is worn now; levels of anything else are forgotten.</param>
    public static void Changed(
        Dictionary<uint, byte> plus, IReadOnlyList<uint>? worn, uint refItemId, bool equipped, byte level, Func<uint, RefObject?> itemOf)
    {
        if (equipped)
        {
            if (level != 0 && itemOf(refItemId) is { } row && Kept(row.Type) && worn?.Contains(refItemId) != false)
                plus[refItemId] = level;
            else
                plus.Remove(refItemId);
        }
        if (worn == null)
            return;
        foreach (var id in plus.Keys)
            if (!worn.Contains(id))
                plus.Remove(id);
    }
}
