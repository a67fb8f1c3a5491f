using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player doesn't see of others, by his own choice.</summary>
public static class HideOthersRules
{
    /// <param name="ridden">Somebody sits on it.</param>
    /// <param name="hidePets">Those that fight or gather.</param>
    /// <param name="hideTradePets">Those that carry goods, as long as nobody rides them.</param>
    public static bool PetHidden(TypeId type, bool mine, bool ridden, bool hidePets, bool hideTradePets) => !mine && CosProtocol.KindOf(type) switch
    {
        CosKind.AttackPet or CosKind.PickPet => hidePets,
        CosKind.Transport => hideTradePets && !ridden,
        _ => false,
    };
}
