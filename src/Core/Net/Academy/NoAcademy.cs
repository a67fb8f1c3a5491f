namespace ZyrMobile.Net;

/// <summary>What goes when the server has no academy.</summary>
public static class NoAcademy
{
    const char ModeChar = '&';

    /// <summary>The world says it from the server's switches, when it begins and when they change.</summary>
    public static bool On { get; set; }

    public static bool ChatTabShown => !On;
    public static bool AcademyPageOpens => !On;

    public static bool Enabled(ServerClientConfig? config) => config?.NoAcademyTab == true;

    /// <summary>Whether a typed line that begins so is meant for the academy.</summary>
    public static bool IsModeChar(char first) => first == ModeChar && !On;
    public static bool ChatLineDropped(ChatType type) => type == ChatType.Academy && On;
}
