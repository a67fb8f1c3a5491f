using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>A class of goods, or a type within one.</summary>
public sealed class ConsignmentCategory
{
    public string Code { get; init; } = "";
    public string NameKey { get; init; } = "";

    /// <summary>The code of its class; empty for a class.</summary>
    public string Parent { get; init; } = "";

    /// <summary>What a search of the type names; 0 for a class.</summary>
    public uint Group { get; init; }

    /// <summary>The highest degree that can be chosen; 0 without a choice.</summary>
    public byte Degrees { get; init; }
}

/// <summary>What goods can be searched by, from fmncategorytreedata.txt.</summary>
public sealed class ConsignmentCategories
{
    const int Cells = 6;

    public static readonly ConsignmentCategories Empty = new([]);

    readonly List<ConsignmentCategory> rows;

    ConsignmentCategories(List<ConsignmentCategory> rows) => this.rows = rows;

    /// <summary>In the order of their text keys.</summary>
    public IReadOnlyList<ConsignmentCategory> All => rows;

    /// <summary>Later lines replace earlier ones with the same text key.</summary>
    public static ConsignmentCategories Parse(IEnumerable<string>? lines)
    {
        var found = new SortedDictionary<string, ConsignmentCategory>(StringComparer.Ordinal);
        foreach (var line in lines ?? [])
        {
            var cells = line.Split('\t', StringSplitOptions.TrimEntries);
            if (cells.Length < Cells || !SpanNumber.TryParse(cells[0], out int service) || service == 0 || cells[2].Length == 0)
                continue;
            SpanNumber.TryParse(cells[4], out uint group);
            SpanNumber.TryParse(cells[5], out byte degrees);
            found[cells[2]] = new() { Code = cells[1], NameKey = cells[2], Parent = cells[3], Group = group, Degrees = degrees };
        }
        return new([.. found.Values]);
    }

    public List<ConsignmentCategory> Classes() => rows.FindAll(static row => row.Group == 0);
    public List<ConsignmentCategory> Types(ConsignmentCategory? of) => of == null ? [] : rows.FindAll(row => row.Parent == of.Code);
}
