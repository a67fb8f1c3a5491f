namespace ZyrMobile.Data;

/// <summary>A gate that a party opened with an item.</summary>
public static class DimensionGate
{
    /// <summary>What a gate tells whoever looks at it.</summary>
    public sealed record Texts(uint ItemId, string PartyMaster, string Level, string Grade);
}
