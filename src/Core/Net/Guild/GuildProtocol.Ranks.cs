/*
 * Maps the byte codes of posts and ranks to text keys, with null for a code that has no text, so
 * callers must handle null.
 */
namespace ZyrMobile.Net;

// What ranks, and posts in a fortress war, are called.
public static partial class GuildProtocol
{
    /// <summary>
    /// Compares the whole byte, not single bits: 2 gives the subcommander's key, while 6 (2 + 4)
    /// and PositionNone give null.
    /// </summary>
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

    public static string? ClassKey(byte rank) =>
        rank switch
        {
            ClassMaster => "UIIT_STT_LEADER",
            ClassViceMaster => "UIIT_STT_GUILD_STAFF",
            ClassMember => "UIIT_STT_GUILDSMAN",
            _ => null,
        };
}
