using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the lobby lets hear, and what it refuses before asking the server.</summary>
public static class LobbySounds
{
    public const string Click = InterfaceSounds.Click, Error = InterfaceSounds.Error, WindowOpen = InterfaceSounds.WindowOpen, WindowClose = InterfaceSounds.WindowClose;

    /// <summary>Where the game files name no other music for the title; in the Music archive.</summary>
    public const string TitleMusic = "maintheme_cut.ogg";

    /// <summary>The word on the version check comes without a sound.</summary>
    public static bool MessageChimes(bool versionCheck) => !versionCheck;

    public static string? PopupSound(bool wasShown, bool show) => wasShown == show ? null : show ? WindowOpen : WindowClose;

    /// <summary>Key of the text that refuses a new character without armour or weapon; null when it may be made.</summary>
    public static string? CreateConfirmRefusal(bool europe, uint chest, uint weapon) =>
        europe && chest == 0 ? "UIO_MSG_ERROR_CHARACTER_SELECTARMOR"
        : weapon == 0 ? "UIO_MSG_ERROR_CHARACTER_SELECTWEAPON"
        : null;
}
