namespace ZyrMobile.Net;

// What a new character must have before the server is asked to make him.
public static partial class LobbySounds
{
    /// <summary>Key of the text that refuses a new character without armour or weapon; null when it may be made.</summary>
    public static string? CreateConfirmRefusal(bool europe, uint chest, uint weapon) =>
        europe && chest == 0 ? "UIO_MSG_ERROR_CHARACTER_SELECTARMOR"
        : weapon == 0 ? "UIO_MSG_ERROR_CHARACTER_SELECTWEAPON"
        : null;
}
