namespace ZyrMobile.Net;

/// <summary>What goes when the server has no academy.</summary>
public static class NoAcademy
{
    /// <summary>The world says it from the server's switches, when it begins and when they change.</summary>
    public static bool On { get; set; }

    /// <summary>None can be founded; those that exist go on.</summary>
    public static bool EstablishmentOff { get; set; }

    public static bool ChatTabShown => !On;
    public static bool AcademyPageOpens => !On;
    public static bool KeeperOptionsOff => On || EstablishmentOff;

    public static bool Enabled(ServerClientConfig? config) => config?.NoAcademyTab == true;

    /// <summary>Whether a typed line that begins so is meant for the academy.</summary>
    public static bool IsModeChar(char first) => first == ChatPrefix.Academy && !On;
    public static bool ChatLineDropped(ChatType type) => type == ChatType.Academy && On;

    public static bool IsAcademyPacket(ushort opcode) => opcode is >= 0xB470 and <= 0xB478 or >= 0xB47A and <= 0xB47E or >= 0x3C80 and <= 0x3C82
        or 0x3C86 or 0x3C87 or AcademyProtocol.MatchJoin or 0xB483;
    public static bool Drops(ushort opcode) => On && IsAcademyPacket(opcode);

    /// <summary>Whether beginners are shown the way to an academy.</summary>
    public static bool GuardianGuideShown(int level, bool inAcademy) => !KeeperOptionsOff && EventGuideAlarm.GuardianShown(level, inAcademy);
}
