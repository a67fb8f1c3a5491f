/*
 * Holds one use of guild points and turns it into a line of text. TryReadGpHistory fills the rows
 * from a packet, GpUseKey names the text for a row's use, and GpRow puts that text, given to it as
 * a finished string, into the format together with the row's numbers and date.
 */
namespace ZyrMobile.Net;

/// <summary>One use of guild points.</summary>
public sealed class GpHistoryRow
{
    /// <summary>Unix seconds.</summary>
    public uint Time { get; set; }
    public string Name { get; set; } = "";
    public uint Gp { get; set; }

    /// <summary>What for: see <see cref="GuildKeeperProtocol.GpUseKey"/>.</summary>
    public byte Use { get; set; }
}

// How such a line reads.
public static partial class GuildKeeperProtocol
{
    /// <summary>
    /// A use above 8 gives null, which GpRow shows as an empty text when it is handed on.
    /// </summary>
    public static string? GpUseKey(byte use) =>
        use switch
        {
            0 => "UIIT_STT_FORTRESS_BUFF",
            1 => "UIIT_STT_FORTRESS_GP_HISTORY_STRUCTURE",
            2 => "UIIT_STT_FORTRESS_GP_HISTORY_NPC_EMPLOYMENT",
            3 => "UIIT_STT_FORTRESS_GP_HISTORY_GUARD_EMPLOYMENT",
            4 => "UIIT_STT_FORTRESS_GP_HISTORY_FORTRESS_ITEM_CREATE",
            5 => "UIIT_STT_FORTRESS_GP_HISTORY_GROWTH",
            6 => "UIIT_STT_FORTRESS_GP_HISTORY_GUILD_ITEM_BUY",
            7 => "UIIT_STT_FORTRESS_GP_HISTORY_DUNGEON",
            8 => "UIIT_STT_FORTRESS_GP_HISTORY_ETC",
            _ => null,
        };

    /// <summary>One line of the history, in the player's own time.</summary>
    public static string GpRow(string? format, GpHistoryRow? row, string? use)
    {
        if (row == null)
            return "";
        var time = DateTimeOffset.FromUnixTimeSeconds(row.Time).ToLocalTime();
        // The arguments go in by position: name, points, use, then year to minute, so another
        // format must take them in this order.
        return FortressText.Format(format is { Length: > 0 } ? format : "[%s] has spent [%d] GP for [%s]. (%d/%d/%d %d:%d)",
            row.Name, row.Gp, use ?? "", time.Year, time.Month, time.Day, time.Hour, time.Minute);
    }
}
