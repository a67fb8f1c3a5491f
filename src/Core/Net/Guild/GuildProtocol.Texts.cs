/*
 * Turns codes from the server into text keys: refusals through the table in ServerMessages, posts
 * and ranks through fixed lists. A code without a text gives null, so a caller needs something
 * else to show.
 */
namespace ZyrMobile.Net;

// Keys of the texts behind codes.
public static partial class GuildProtocol
{
    /// <summary>Why something was refused; null for unknown codes.</summary>
    public static string? ErrorKey(ushort code) => ServerMessages.Key(Messages, code);

    public static string? PositionKey(byte position) =>
        position switch
        {
            PositionCommander => "UIIT_STT_FORT_GUILD_COMMANDER",
            PositionSubCommander => "UIIT_STT_FORT_GUILD_SUBCOMMANDER",
            PositionBattleManager => "UIIT_STT_FORT_GUILD_BATTLEMANAGER",
            PositionProductManager => "UIIT_STT_FORT_GUILD_PRODUCTMANAGER",
            PositionTrainerManager => "UIIT_STT_FORT_GUILD_TRAINERMANAGER",
            PositionEngineer => "UIIT_STT_FORT_GUILD_ENGINEER",
            _ => null,
        };

    /// <summary>
    /// Ranks are the separate values 0, 5 and 10, not a scale: 5 gives the staff's key, 4 or 6 give
    /// null.
    /// </summary>
    public static string? ClassKey(byte rank) =>
        rank switch
        {
            ClassMaster => "UIIT_STT_LEADER",
            ClassViceMaster => "UIIT_STT_GUILD_STAFF",
            ClassMember => "UIIT_STT_GUILDSMAN",
            _ => null,
        };
}
