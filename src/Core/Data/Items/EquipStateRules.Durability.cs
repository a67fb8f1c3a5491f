namespace ZyrMobile.Data;

// From which durability on a piece of equipment counts as worn out.
public static partial class EquipStateRules
{
    /// <summary>From here down, the player is warned that something will break.</summary>
    public const int WornDurability = 6;

    // Accessories of both races never wear out.
    const int EasternAccessory = 5, EuropeanAccessory = 12;

    public static EquipState StateOf(ZyrItem? item) => item is not { IsEmpty: false, Ref.Type: { IsEquipment: true, T3: not (EasternAccessory or EuropeanAccessory) } }
        ? EquipState.None
        : item.Durability switch
        {
            0 => EquipState.Broken,
            <= WornDurability => EquipState.Worn,
            _ => EquipState.None,
        };
}
