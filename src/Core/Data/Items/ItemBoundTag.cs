using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Whether item tooltips name the binding to an account or a character.</summary>
public static class ItemBoundTag
{
    public static bool Account { get; private set; }
    public static bool Character { get; private set; }

    public static void Apply(ServerClientConfig? config) =>
        (Account, Character) = (config?.EnableAccountBoundTag == true, config?.EnableCharacterBoundTag == true);
}
