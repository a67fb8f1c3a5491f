/*
 * Decides whether a pet is hidden from view: one that gathers, whose owner is in view and isn't
 * the player, while the option is on.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Players may hide the gathering pets of others.</summary>
public static class AbilityPetSight
{
    const int Gatherer = 4;

    public static bool IsAbilityPet(TypeId type) => CosProtocol.IsCos(type) && type.T4 == Gatherer;

    public static bool Hidden(TypeId type, bool ownerInView, bool ownerIsMe, bool hideAbilityPets) => ownerInView && hideAbilityPets && !ownerIsMe && IsAbilityPet(type);
}
