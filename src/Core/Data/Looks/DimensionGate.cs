namespace ZyrMobile.Data;

/// <summary>A gate that a party opened with an item.</summary>
public static partial class DimensionGate
{
    /// <summary>Kinds that only their owners see.</summary>
    public const byte KindOwnerName = 6, KindOwnerParty = 7;

    /// <summary>What a gate tells whoever looks at it.</summary>
    public sealed record Texts(uint ItemId, string PartyMaster, string Level, string Grade);

    /// <param name="restricted">1 for a gate that not everybody may see.</param>
    /// <param name="myParty">Number of my party, 0 without one.</param>
    public static bool ShownToMe(byte restricted, byte kind, uint ownerParty, string? ownerName, uint myParty, string? myName) =>
        restricted != 1 || kind switch
        {
            KindOwnerName => (ownerName ?? "") == (myName ?? ""),
            KindOwnerParty => ownerParty == myParty,
            _ => true,
        };
}
