namespace ZyrMobile.Net;

/// <summary>What a ranking is called, which columns it has, and how its best look.</summary>
public sealed class RankInfo(int id)
{
    public int Id => id;
    public string NameKey { get; set; } = "";
    public byte ObjectType { get; set; }

    /// <summary>The player can't choose it.</summary>
    public bool Hidden { get; set; }
    public List<RankColumn> Columns { get; } = [];
    public List<RankStyleRow> Styles { get; } = [];
}

/// <param name="Width">Percent of the row.</param>
public readonly record struct RankColumn(string NameKey, int Width);

/// <summary>Colour and picture of some places.</summary>
/// <param name="End">The last one of them.</param>
/// <param name="Icon">A path, empty without one.</param>
/// <param name="Color">0xAARRGGBB.</param>
public readonly record struct RankStyleRow(long Begin, long End, string Icon, uint Color);
