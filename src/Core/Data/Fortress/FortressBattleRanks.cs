using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The ranks that one can earn in a fortress war.</summary>
public sealed class FortressBattleRanks
{
    public const string FileName = "siegefortressbattlerank.txt";
    public const int MaxRows = 256;

    readonly SortedDictionary<uint, byte> byThreshold = [];
    readonly Dictionary<byte, string> pictures = [];

    public int Count => byThreshold.Count;

    public static FortressBattleRanks Load(GameFileSystem? files) => files == null ? new() : Parse(FortressTable.Lines(files, FileName));

    public static FortressBattleRanks Parse(IEnumerable<string>? lines)
    {
        var ranks = new FortressBattleRanks();
        foreach (var cells in FortressTable.InService(lines, 6))
            if (ranks.Count < MaxRows && TextCell.TryByte(cells[1], out var rank) && TextCell.TryUInt(cells[3], out var threshold))
            {
                ranks.byThreshold.TryAdd(threshold, rank);
                ranks.pictures.TryAdd(rank, cells[5]);
            }
        return ranks;
    }

    /// <summary>The highest rank for so many kills, 0 for none.</summary>
    public byte RankOf(uint score)
    {
        byte rank = 0;
        foreach (var (threshold, reached) in byThreshold)
            if (threshold <= score)
                rank = reached;
        return rank;
    }

    public string? PictureOf(byte rank) => IconFile.Of(TextCell.Key(pictures.GetValueOrDefault(rank)));

    /// <summary>The text key of what somebody of this rank is called.</summary>
    public static string? TitleKey(byte rank) => rank switch
    {
        // As the game's files write them.
        1 => "SN_SKILL_ASSAULTING_SOILDER",
        2 => "SN_SKILL_ELITE_ASSAULTING_SOILDER",
        3 => "SN_SKILL_CENTURION",
        4 => "SN_SKILL_ASSAULTING_LEADER",
        5 => "SN_SKILL_ELITE_IMPERIAL_GUARD",
        6 => "SN_SKILL_COMBAT_COMMANDER",
        _ => null,
    };
}
