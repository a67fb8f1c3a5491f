using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The tax steps that the fortress tax window offers.</summary>
/// <param name="Brenx">The range came from the server's settings.</param>
public readonly record struct FortressTaxRange(short Min, short Max, bool Brenx)
{
    public const short GameMin = -20, GameMax = 20;

    /// <summary>The largest step the server may set, either way.</summary>
    public const int ImmediateMax = 127;

    public static readonly FortressTaxRange Game = new(GameMin, GameMax, false);

    public static FortressTaxRange Current { get; set; } = Game;

    public int Span => Max - Min;

    public static FortressTaxRange From(ClientSettings? settings)
    {
        const string minKey = "FORTRESS_WAR_TAX_MIN_VALUE", maxKey = "FORTRESS_WAR_TAX_MAX_VALUE";
        if (settings?.GetString(minKey, null) is null || settings.GetString(maxKey, null) is null)
            return Game;
        long min = settings.GetInt(minKey, 0), max = settings.GetInt(maxKey, 0);
        return min >= -ImmediateMax && max <= ImmediateMax && min < max && max - min <= ImmediateMax
            ? new((short)min, (short)max, true)
            : Game;
    }
}
