using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What decides which teleports a player may take.</summary>
public sealed class AutoPathTraveller
{
    public int Level { get; set; }
    public int MaxLevel { get; set; }
    public ulong Gold { get; set; }
    /// <summary>1 trader, 2 thief, 3 hunter, 4 none.</summary>
    public byte JobState { get; set; } = 4;
    /// <summary>A transport pet is out.</summary>
    public bool HasTransport { get; set; }
    public Func<int, bool>? HasItem { get; set; }
    /// <summary>Percent, by teleport point.</summary>
    public Func<uint, short?>? TaxOf { get; set; }

    public static short MinTax => FortressTaxRange.Current.Min;
    public static short MaxTax => FortressTaxRange.Current.Max;
}
