/*
 * Reads the server's answers about rankings and game points, and builds the requests for them. The
 * readers check how many bytes remain before they take numbers, and return false on a packet that
 * ends too early, with no partial result left in their out parameters. They move the packet's read
 * position, so fields must be taken in the order they were written. RankingBook.SetPage takes the
 * page read here, and GamePointsBook takes kinds and points. That book puts points only into kinds
 * it already holds, so the kinds have to be set before the points.
 */
using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>A line of a ranking.</summary>
public sealed record RankRow(long Rank, string[] Cells);

/// <param name="Pages">At least 1.</param>
/// <param name="Own">The player's own line, if he has one.</param>
public sealed record RankPage(uint RankId, int Page, int Pages, List<RankRow> Rows, RankRow? Own);

/// <summary>A kind of points that the game counts for a player.</summary>
public sealed record GamePointType(uint TypeId, string Name, uint DayLimit, uint WeekLimit)
{
    /// <summary>
    /// Not sent with the kind: it stays 0 until GamePointsBook.SetPoints finds the same TypeId. As
    /// a property of a record it counts for equality and the hash code, so both change with it.
    /// </summary>
    public uint Points { get; set; }
}

/// <summary>Who is best at what, and the points that the game gives a player for what he does.</summary>
public static class RankingPackets
{
    public const ushort RankList = 0xAA15, RankPageOpcode = 0xAA16, PointTypes = 0xAA06, Points = 0xAA07, RankRequest = 0x74AC, PointsRequest = 0x74AD;

    /// <summary>
    /// MaxCells limits the cells that are kept, while further ones are still read; MaxPointTypes
    /// limits the entries that are read at all.
    /// </summary>
    public const int MaxText = 255, MaxCells = 64, MaxPointTypes = 255;

    static readonly Dictionary<string, string> english = new()
    {
        ["BRENX_UI_GAMEPOINTS_CAPTION_TEXT"] = "Game Points",
        // The game's own spelling.
        ["BRENX_UI_GAMEPOINTS_WEEKY_LIMIT_TAB"] = "Weekly Limit",
        ["BRENX_UI_GAMEPOINTS_DAILY_LIMIT_TAB"] = "Daily Limit",
        ["BRENX_UI_GAMEPOINTS_EARNED_TAB"] = "Earned",
        ["BRENX_UI_GAMEPOINTS_POINTS_TYPE_TAB"] = "Type",
        ["BRENX_UI_GAMEPOINTS_TOTAL_EARNED_TEXT"] = "Total Earned",
        ["BRENX_UI_RANKING_CAPTION_TEXT"] = "Live Ranking",
        ["BRENX_UI_RANKING_MENU_RANK_OWN_TEXT"] = "My Ranking",
        ["BRENX_UI_RANKING_MENU_RANK_TYPE_TEXT"] = "Rank Type",
        ["BRENX_UI_RANKING_MENU_REFRESH_BTN_TEXT"] = "Refresh Rank",
        ["BRENX_UI_MENU_BUTTON_RANKING_TEXT"] = "TOP Rankings",
        ["RANKING_COMMON_RANK_TEXT"] = "Rank",
        ["RANKING_COMMON_DATA1_TEXT"] = "Name",
        ["RANKING_COMMON_DATA2_TEXT"] = "Guild Name",
        ["RANKING_COMMON_DATA3_TEXT"] = "Points",
        ["SN_RANK_COLUMN_CHARNAME"] = "Name",
        ["SN_RANK_COLUMN_GUILDNAME"] = "Guild Name",
        ["SN_RANK_COLUMN_POINTS"] = "Points",
        ["SN_TOP_PLAYERS_RANK"] = "TOP Players",
        ["SN_TOP_GUILDS_RANK"] = "TOP Guilds",
        ["SN_TOP_TRADERS_RANK"] = "TOP Traders",
        ["SN_TOP_HUNTERS_RANK"] = "TOP Hunters",
        ["SN_TOP_ROBBERS_RANK"] = "TOP Robbers",
        ["SN_TOP_UNIQUES_RANK"] = "TOP Uniques",
        [BattleLogPackets.NameTitleKey] = "Name",
        [BattleLogPackets.PointsTitleKey] = "Kills",
        [BattleLogPackets.NoneKey] = "<none>",
    };

    /// <summary>What stands for a text that the game lacks; null for another key.</summary>
    public static string? English(string? key) => key == null ? null : english.GetValueOrDefault(key);

    /// <param name="shown">The one to show first.</param>
    public static bool TryReadRankList(Packet packet, out uint[] ids, out uint shown)
    {
        (ids, shown) = ([], 0);
        if (packet.RemainingRead() < 1)
            return false;
        var count = packet.ReadUInt8();
        // The extra one is the id to show first, which follows the list: 3 ids need 16 bytes, and
        // an empty list still needs 4.
        if (packet.RemainingRead() < (count + 1) * sizeof(uint))
            return false;
        ids = new uint[count];
        for (var i = 0; i < count; i++)
            ids[i] = packet.ReadUInt32();
        shown = packet.ReadUInt32();
        return true;
    }

    public static bool TryReadPage(Packet packet, [NotNullWhen(true)] out RankPage? page)
    {
        page = null;
        // Three numbers of four bytes and the count of rows, 13 bytes in all.
        if (packet.RemainingRead() < 3 * sizeof(int) + 1)
            return false;
        // At least one page keeps the upper bound in RankingBook.SetPage, Pages - 1, from falling
        // below 0. The page number passes unchecked and is clamped there.
        var (id, number, pages) = (packet.ReadUInt32(), packet.ReadInt32(), Math.Max(1, packet.ReadInt32()));
        var rows = new List<RankRow>();
        for (var left = packet.ReadUInt8(); left > 0; left--)
            if (TryReadRow(packet, out var row))
                rows.Add(row);
            else
                return false;
        if (packet.RemainingRead() < 1)
            return false;
        RankRow? own = null;
        // A byte of 0 means that the player has no line, and nothing more is read; otherwise a
        // whole row must follow.
        if (packet.ReadUInt8() != 0 && !TryReadRow(packet, out own))
            return false;
        page = new(id, number, pages, rows, own);
        return true;
    }

    public static bool TryReadPointTypes(Packet packet, out List<GamePointType> types)
    {
        types = [];
        if (packet.RemainingRead() < sizeof(uint))
            return false;
        // Entries past the limit stay unread: of 300 announced, the first 255 are taken and the
        // result is still true.
        for (var left = Math.Min(packet.ReadUInt32(), MaxPointTypes); left > 0; left--)
        {
            if (packet.RemainingRead() < sizeof(uint))
                return Failed(types);
            var id = packet.ReadUInt32();
            if (!packet.TryReadPlayerText(MaxText, out var name) || packet.RemainingRead() < 2 * sizeof(uint))
                return Failed(types);
            // Arguments are evaluated from left to right, so the day's limit is read before the
            // week's.
            types.Add(new(id, name, packet.ReadUInt32(), packet.ReadUInt32()));
        }
        return true;
    }

    /// <param name="points">By kind.</param>
    public static bool TryReadPoints(Packet packet, out List<(uint TypeId, uint Points)> points, out uint total)
    {
        (points, total) = ([], 0);
        if (packet.RemainingRead() < sizeof(uint))
            return false;
        for (var left = Math.Min(packet.ReadUInt32(), MaxPointTypes); left > 0; left--)
        {
            if (packet.RemainingRead() < 2 * sizeof(uint))
            {
                total = 0;
                return Failed(points);
            }
            points.Add((packet.ReadUInt32(), packet.ReadUInt32()));
            // The sum is made here from the entries read, whether or not their kind is known, and
            // wraps past 32 bits instead of throwing.
            total = unchecked(total + points[^1].Points);
        }
        return true;
    }

    public static Packet PageRequest(uint rankId, int page)
    {
        var packet = new Packet(RankRequest);
        packet.WriteUInt32(rankId);
        // The page goes out as one byte, counted from 0 as in RankingBook.Page; -1 becomes 0 and
        // 300 becomes 255 instead of wrapping to another page.
        packet.WriteUInt8(byte.CreateSaturating(page));
        return packet;
    }

    public static Packet PointsRequestPacket() => new(PointsRequest);

    static bool TryReadRow(Packet packet, [NotNullWhen(true)] out RankRow? row)
    {
        row = null;
        if (packet.RemainingRead() < sizeof(long) + 1)
            return false;
        var rank = packet.ReadInt64();
        int count = packet.ReadUInt8();
        var cells = new string[Math.Min(count, MaxCells)];
        // Runs over all announced cells, not only those kept: with 70 cells the last 6 are read
        // and dropped, so that the next row begins at the right byte.
        for (var i = 0; i < count; i++)
            if (!packet.TryReadPlayerText(MaxText, out var cell))
                return false;
            else if (i < cells.Length)
                cells[i] = cell;
        row = new(rank, cells);
        return true;
    }

    static bool Failed<T>(List<T> read)
    {
        // Empties the very list that the caller's out parameter already refers to, so that entries
        // read before the failure don't get out.
        read.Clear();
        return false;
    }
}
