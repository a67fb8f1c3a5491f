namespace ZyrMobile.Data;

/// <summary>The sign of a character's people: 0 Chinese, 1 European; null for others.</summary>
public static class RaceSigns
{
    const string Chinese = @"interface\ifcommon\com_kindred_china", European = @"interface\ifcommon\com_kindred_europe", Picture = ".ddj";

    /// <summary>In lists.</summary>
    public static string? Small(int? country) => Of(country, "16" + Picture);

    /// <summary>At the player's own panel and that of his target.</summary>
    public static string? Large(int country) => Of(country, Picture);

    static string? Of(int? country, string ending) => country switch { 0 => Chinese + ending, 1 => European + ending, _ => null };
}
