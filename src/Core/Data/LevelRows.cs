using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What a level costs: skill points for a mastery, experience for a job.</summary>
public sealed class LevelRows
{
    public const int MaxLevel = byte.MaxValue;

    const string File = "leveldata.txt";
    const int CostColumn = 2, Columns = 9;

    // The first job's; the other two follow.
    const int JobColumn = 6;

    readonly Dictionary<int, Row> rows = [];

    public int Count => rows.Count;

    /// <summary>Where the table lies.</summary>
    public static string Path => RefObjectTable.TextDataDir + File;

    /// <exception cref="FileNotFoundException">The game folder lacks the table.</exception>
    public static LevelRows Load(GameFileSystem? files) =>
        files == null ? new() : Parse(files.Read("Media", Path) ?? throw new FileNotFoundException($"{File} is missing"));

    public static LevelRows Parse(byte[]? file)
    {
        var levels = new LevelRows();
        foreach (var row in TextRows.Read(file))
            if (!row.IsComment && row.Count >= Columns && SpanNumber.TryParse(row[0], out byte level))
                levels.rows[level] = new(SpanNumber.TryParse(row[CostColumn], out uint cost) ? cost : 0, Number(row, JobColumn), Number(row, JobColumn + 1), Number(row, JobColumn + 2));
        return levels;
    }

    /// <summary>Skill points that it takes to raise a mastery from a level; null when nobody knows.</summary>
    public uint? MasteryCost(int level) => level < 1 ? 0 : rows.TryGetValue(level, out var row) ? row.MasteryCost : null;

    /// <summary>Experience that a job's level takes; 0, or -1 in some tables, when there is no next level.</summary>
    /// <param name="job">1 trader, 2 thief, 3 hunter.</param>
    public long JobExpToNext(byte job, int level) => !rows.TryGetValue(level, out var row) ? 0 : job switch
    {
        JobSuitRules.Trader => row.Trader,
        JobSuitRules.Thief => row.Thief,
        JobSuitRules.Hunter => row.Hunter,
        _ => 0,
    };

    static long Number(TextRow row, int column) => SpanNumber.TryParse(row[column], out long number) ? number : 0;

    readonly record struct Row(uint MasteryCost, long Trader, long Thief, long Hunter);
}
