namespace ZyrMobile.Data;

/// <summary>Tabs of a shop under one line of the NPC's dialog.</summary>
public sealed class ShopTabGroup
{
    public string Code { get; init; } = "";
    public string? NameStrId { get; init; }
    public List<ShopTab> Tabs { get; } = [];
}

/// <summary>One tab of a shop.</summary>
public sealed class ShopTab
{
    /// <summary>Names the tab in purchases; see <see cref="ShopData.TabNumber"/>.</summary>
    public byte Index { get; init; }
    public string Code { get; init; } = "";
    public string NameStrId { get; init; } = "";
    public ShopTabGroup? Group { get; init; }
    /// <summary>By slot, from the lowest.</summary>
    public IReadOnlyList<ShopGood> Goods { get; init; } = [];

    public ShopGood? Find(int slot) => Goods.FirstOrDefault(good => good.Slot == slot);
}
