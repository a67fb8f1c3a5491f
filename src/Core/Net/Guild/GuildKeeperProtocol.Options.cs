/*
 * Fills a caller's list with the option bytes that fit a player's standing in his guild; their
 * order in the list is the order of the lines.
 */
namespace ZyrMobile.Net;

/// <summary>What the NPC who keeps guilds does for them.</summary>
public static partial class GuildKeeperProtocol
{
    public const byte OptionCreate = 18, OptionBreak = 20, OptionLevelUp = 23, OptionMasterLeave = 24, OptionRelease = 25, OptionReleaseVote = 26,
        OptionCompensation = 27, OptionLeave = 28, OptionStorage = 29, OptionGpHistory = 67;

    /// <summary>The lines that he offers.</summary>
    public static void Options(bool inGuild, bool master, bool voteRunning, List<byte> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        // Without a guild the other flags don't count. A plain member during a vote gets 28, 26,
        // 29, 67.
        if (!inGuild)
        {
            into.Add(OptionCreate);
            return;
        }
        if (master)
            into.AddRange(OptionLevelUp, OptionBreak, OptionMasterLeave, OptionCompensation);
        else
            into.Add(OptionLeave);
        into.AddRange(voteRunning ? OptionReleaseVote : OptionRelease, OptionStorage, OptionGpHistory);
    }
}
