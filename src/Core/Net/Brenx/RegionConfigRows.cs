using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Where a server allows stalls: a table of worlds and regions where they may stand, and of those where they may not.</summary>
public sealed class RegionConfigRows
{
    public const string File = RefObjectTable.TextDataDir + @"tavix\refregionconfig.txt";
    public const int MaxFileBytes = 4 << 20, MaxRows = 100_000;

    /// <summary>Stands for all of them.</summary>
    public const short Any = -1;

    const int Cells = 5, KindCell = 0, WorldCell = 3, RegionCell = 4;

    public static readonly RegionConfigRows None = new();

    readonly List<(short World, short Region)> allowed = [], denied = [];

    public int WhitelistCount => allowed.Count;
    public int BlacklistCount => denied.Count;

    public static RegionConfigRows Read(byte[]? file)
    {
        if (file is not { Length: > 0 and < MaxFileBytes })
            return None;
        var rows = new RegionConfigRows();
        foreach (var row in BrenxTitleText.Rows(file, MaxRows, Cells))
        {
            var list = row[KindCell].Trim() switch { "stall_whitelist" => rows.allowed, "stall_blacklist" => rows.denied, _ => null };
            list?.Add((Number(row, WorldCell), Number(row, RegionCell)));
        }
        return rows;
    }

    public bool StallAllowed(int world, int region) =>
        (allowed.Count == 0 || Has(allowed, world, region)) && !Has(denied, world, region);

    // Regions of dungeons have the highest of 16 bits.
    static bool Has(List<(short World, short Region)> list, int world, int region) =>
        list.Exists(row => (row.World == Any || row.World == (short)world) && (row.Region == Any || row.Region == (short)region));

    static short Number(string[] row, int cell) => cell < row.Length ? (short)ItemPointsChat.Atoi(row[cell]) : (short)0;
}
