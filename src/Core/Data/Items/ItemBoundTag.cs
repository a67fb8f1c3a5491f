using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Whether item tooltips name the binding to an account or a character.</summary>
public static class ItemBoundTag
{
    public static bool Account { get; private set; }
    public static bool Character { get; private set; }

    public static void Apply(ServerClientConfig? config) =>
        (Account, Character) = (config?.EnableAccountBoundTag == true, config?.EnableCharacterBoundTag == true);

    /// <summary>
    /// What nobody may trade stays with the account; what may not even be stored, where all its characters would get at it,
    /// stays with the character.
    /// </summary>
    public static string? Of(ZyrItem item) => item.Ref?.Item is not { CanTrade: false } ? null
        : Storage.Storable(item) ? Account ? "Account bound" : null
        : Character ? "Character bound" : null;
}
