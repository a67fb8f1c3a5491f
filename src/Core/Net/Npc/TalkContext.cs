namespace ZyrMobile.Net;

/// <summary>What decides which lines an NPC offers.</summary>
public sealed class TalkContext
{
    public bool IsNpc { get; set; } = true;
    public bool IsGate { get; set; }
    public bool InGuild { get; set; }
    public bool GuildMaster { get; set; }
    public bool GuildVoteRunning { get; set; }
    public int GuildLevel { get; set; }
    public bool AcademyGuardian { get; set; }
    public bool InAcademy { get; set; }
    public int Level { get; set; }

    /// <summary>The server has no academies.</summary>
    public bool AcademyOff { get; set; }
}
