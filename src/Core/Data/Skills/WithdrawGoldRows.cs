using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What a character of a level pays an NPC to forget something, before the level of that counts.</summary>
public sealed class WithdrawGoldRows
{
    readonly Dictionary<byte, int> gold = [];

    public static string Path => RefObjectTable.TextDataDir + "dg.txt";

    public int Count => gold.Count;

    public static WithdrawGoldRows Parse(IEnumerable<string> lines)
    {
        var rows = new WithdrawGoldRows();
        foreach (var line in lines)
        {
            var row = TextRow.Of(line);
            if (!TextCell.Skipped(row) && row.Count >= 2 && SpanNumber.TryParse(row[0], out byte level) && SpanNumber.TryParse(row[1], out int amount))
                rows.gold[level] = amount;
        }
        return rows;
    }

    /// <summary>0 for a level that the table lacks.</summary>
    public int Of(int level) => gold.GetValueOrDefault((byte)Math.Clamp(level, 0, byte.MaxValue));
}
