using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the lobby lets hear.</summary>
public static partial class LobbySounds
{
    public const string Click = InterfaceSounds.Click, Error = InterfaceSounds.Error, WindowOpen = InterfaceSounds.WindowOpen, WindowClose = InterfaceSounds.WindowClose;

    /// <summary>Where the game files name no other music for the title; in the Music archive.</summary>
    public const string TitleMusic = "maintheme_cut.ogg";

    /// <summary>The word on the version check comes without a sound.</summary>
    public static bool MessageChimes(bool versionCheck) => !versionCheck;

    public static string? PopupSound(bool wasShown, bool show) => wasShown == show ? null : show ? WindowOpen : WindowClose;
}
