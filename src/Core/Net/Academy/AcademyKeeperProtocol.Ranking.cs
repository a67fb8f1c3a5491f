/*
 * Builds the requests for founding an academy and for the honour ranking, reads their answers, and
 * formats what a ranking list shows. Both readers let GuildKeeperProtocol.Read take the head of
 * the answer and go on with the reader it hands back, only where the answer is a success.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>One row of the academies' ranking by honour.</summary>
/// <param name="Guardian">His name; his two levels follow.</param>
public sealed record HonorRank(uint Rank, byte HonorLevel, string Guardian, byte Level1, byte Level2, uint Graduates, string Guild);

// Founding and the ranking.
public static partial class AcademyKeeperProtocol
{
    public const ushort EstablishRequest = 0x7470, EstablishResponse = 0xB470;
    public const ushort HonorRankingRequest = 0x7478, HonorRankingResponse = 0xB478;
    public const int RowsPerPage = 10, MaxRows = 255;

    /// <summary>
    /// The fixed fields of a row take 11 bytes, which leaves two for each of its two texts.
    /// </summary>
    const int LeastRow = 15;

    public static Packet Establish(uint npcUid) => GuildProtocol.U32Only(EstablishRequest, npcUid);
    public static Packet HonorRanking(uint npcUid) => GuildProtocol.U32Only(HonorRankingRequest, npcUid);

    public static bool CanPayFee(ulong gold) => gold >= AcademyProtocol.EstablishFee;
    /// <summary>
    /// Rounds up, and an empty ranking still has one page: 0 and 10 rows give 1, 11 rows give 2.
    /// </summary>
    public static int Pages(int rows) => Math.Max(1, (rows + RowsPerPage - 1) / RowsPerPage);
    public static string LevelText(HonorRank? row, string? suffix) => row == null ? "" : LobbyText.Format("%d(%d)%s", row.Level1, row.Level2, suffix ?? "");
    public static string HonorPicture(byte honorLevel) => $@"interface\ifcommon\com_honor_level_{honorLevel}.ddj";

    public static bool TryReadEstablished(Packet? packet, Academy academy, out bool ok, out ushort error)
    {
        ArgumentNullException.ThrowIfNull(academy);
        var known = GuildKeeperProtocol.Read(packet, out ok, out error, out var read);
        // A success counts only if the academy behind it can be read; otherwise both results are
        // false and the academy is left empty. A refusal doesn't touch the academy.
        if (ok)
            known = ok = AcademyProtocol.TryRead(read, academy);
        return known;
    }

    public static bool TryReadHonorRanking(Packet? packet, List<HonorRank> rows, out bool ok, out ushort error)
    {
        ArgumentNullException.ThrowIfNull(rows);
        rows.Clear();
        var known = GuildKeeperProtocol.Read(packet, out ok, out error, out var read);
        // The arguments are evaluated from left to right, so their order is the order in the
        // packet.
        for (var count = ok ? read.Count(LeastRow) : 0; count > 0; count--)
            rows.Add(new(read.U32(), read.U8(), read.Text(), read.U8(), read.U8(), read.U32(), read.Text()));
        if (!read.Missed)
            return known;
        // Rows from a packet that is cut short are dropped together, so no half-read ranking is
        // shown.
        rows.Clear();
        return ok = false;
    }
}
