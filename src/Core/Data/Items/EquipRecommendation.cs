namespace ZyrMobile.Data;

/// <summary>Marks items that are better than the one worn in their place.</summary>
public static class EquipRecommendation
{
    /// <summary>Set by the server's configuration.</summary>
    public static bool Enabled { get; set; }

    const int FrameMs = 111, Frames = 8;

    /// <summary>The marker's picture, 1 to 8, within the current second.</summary>
    public static int Frame(int millisecond) => Math.Min(Frames, 1 + Math.Max(0, millisecond) / FrameMs);

    /// <param name="worn">The item in an equipment slot.</param>
    public static bool Shows(ZyrItem? item, Func<int, ZyrItem?>? worn)
    {
        if (!Enabled || worn is null || item?.Ref is not { } row)
            return false;
        var slot = ItemSetTable.EquipSlot(row.Type);
        if (slot < 0)
            return false;
        return worn(slot) is not { Ref: { } other } now || other.Type.IsEquipment && other.Type.T3 == row.Type.T3 && Worth(item) > Worth(now);
    }

    // Degree first, then how far the item is reinforced.
    static int Worth(ZyrItem item) => ((item.Ref?.Item?.ItemClass ?? 0) & 0xFF) * 256 + item.DisplayPlus;
}
