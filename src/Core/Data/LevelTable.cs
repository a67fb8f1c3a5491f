using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What each character level takes and gives.</summary>
public sealed class LevelTable
{
    public const int MaxLevel = 110;

    const string File = "leveldata.txt";

    readonly Dictionary<int, long> experience = [], orbExperience = [];
    readonly Dictionary<int, int> jobColumn6 = [], jobColumn7 = [], jobColumn8 = [];

    public int Count => experience.Count;

    public static LevelTable Load(GameFileSystem files) =>
        Parse(RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + File)));

    public static LevelTable Parse(IEnumerable<string> lines)
    {
        var table = new LevelTable();
        foreach (var line in lines)
            table.Add(line);
        return table;
    }

    public void Add(string line)
    {
        var row = TextRow.Of(line);
        if (row.Count < 2 || !SpanNumber.TryParse(row[0], out byte level) || level == 0 || !SpanNumber.TryParse(row[1], out long needed) || needed < 0)
            return;
        experience[level] = needed;
        if (row.Count > 5 && SpanNumber.TryParse(row[5], out long orb) && orb > 0)
            orbExperience[level] = orb;
        if (row.Count > 7 && SpanNumber.TryParse(row[6], out int first) && SpanNumber.TryParse(row[7], out int second))
            (jobColumn6[level], jobColumn7[level]) = (first, second);
        if (row.Count > 8 && SpanNumber.TryParse(row[8], out int third))
            jobColumn8[level] = third;
    }

    /// <summary>The experience needed to pass a level, 0 when the level is not listed.</summary>
    public long ExpToNext(int level) => experience.GetValueOrDefault(level);
    public long OrbExp(int level) => orbExperience.GetValueOrDefault(level);
    public int JobColumn6(int level) => jobColumn6.GetValueOrDefault(level);
    public int JobColumn7(int level) => jobColumn7.GetValueOrDefault(level);
    public int JobColumn8(int level) => jobColumn8.GetValueOrDefault(level);

    /// <summary>The experience needed to pass a level of a job.</summary>
    public int JobExp(byte job, int level) => job switch
    {
        JobSuitRules.Trader => JobColumn6(level),
        JobSuitRules.Thief => JobColumn7(level),
        JobSuitRules.Hunter => JobColumn8(level),
        _ => 0,
    };

    /// <summary>The share of a level that is reached, 0 to 1.</summary>
    public double Fraction(int level, long exp) => ExpToNext(level) is > 0 and var needed ? Math.Clamp((double)exp / needed, 0, 1) : 0;
}
