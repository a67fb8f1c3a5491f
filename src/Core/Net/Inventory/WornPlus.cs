using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The plus levels of what other players wear.</summary>
public static class WornPlus
{
    /// <summary>Jewellery shows none.</summary>
    public static bool Kept(TypeId type) => type is
        { IsEquipment: true, T3: (>= 1 and <= 3) or (>= 9 and <= 11), T4: >= 1 and <= 6 } or // armour
        { IsEquipment: true, T3: 4 or 6 or 7 }; // shield, weapon, job suit
}
