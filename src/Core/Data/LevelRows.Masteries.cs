using ZyrMobile.IO;

namespace ZyrMobile.Data;

public sealed partial class LevelRows
{
    const string File = "leveldata.txt";
    const int CostColumn = 2;

    readonly Dictionary<int, uint> masteryCosts = [];

    public static LevelRows Load(byte[]? file)
    {
        var levels = new LevelRows();
        foreach (var row in TextRows.Read(file))
            if (!TextCell.Skipped(row) && row.Count > CostColumn && SpanNumber.TryParse(row[0], out byte level) && SpanNumber.TryParse(row[CostColumn], out uint cost))
                levels.masteryCosts[level] = cost;
        return levels;
    }

    /// <summary>Where <see cref="Load"/>'s file lies.</summary>
    public static string Path => RefObjectTable.TextDataDir + File;

    /// <summary>Skill points that it takes to raise a mastery from a level; null when nobody knows.</summary>
    public uint? MasteryCost(int level) => level < 1 ? 0 : masteryCosts.TryGetValue(level, out var cost) ? cost : null;
}
