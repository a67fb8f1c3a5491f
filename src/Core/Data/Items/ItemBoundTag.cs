using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>
/// Whether the server wants tooltips to mark items that are bound to an account or a character. It doesn't say which items
/// are, so no tooltip marks any yet.
/// </summary>
public static class ItemBoundTag
{
    public static bool Account { get; private set; }
    public static bool Character { get; private set; }

    public static void Apply(ServerClientConfig? config) =>
        (Account, Character) = (config?.EnableAccountBoundTag == true, config?.EnableCharacterBoundTag == true);
}
