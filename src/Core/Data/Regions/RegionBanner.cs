namespace ZyrMobile.Data;

/// <summary>What the banner says of an area; empty lines show nothing.</summary>
public readonly record struct RegionBannerLines(string Title, string About, string Level)
{
    public override string ToString() => $"{Title} | {About} | {Level}";
}

/// <summary>The banner with the name of the area that the player comes to.</summary>
public static partial class RegionBanner
{
    /// <summary>The text with the names of a town's ruling guild and of its master.</summary>
    public const string TownLineKey = "UIIT_MSG_FORTRESS_TOWN_GUILD_NAME";

    /// <summary>Places on the desktop's screen in pixels; x from its middle.</summary>
    public const int HalfWidth = 372, Top = 95, Width = 2 * HalfWidth, Height = 104, TitleAnchorY = 119, AboutX = -343, AboutY = 156, LevelX = -214, LevelY = 177;
    public const int TitleFontPoints = 15;
    public const float TitleScale = 1.5f;

    /// <summary>Pixels of a line of text.</summary>
    public static int RowHeight(int fontPoints) => fontPoints + 5;

    /// <summary>The title grows from its line's middle.</summary>
    public static int TitleTop(int textHeight) => TitleAnchorY - (int)(textHeight * TitleScale * 0.25f);
    public static int TitleLeft(int screenWidth, int textWidth) => screenWidth / 2 - (int)(textWidth * TitleScale * 0.5f);

    /// <param name="zoneText">Gives a text of the game by its key.</param>
    /// <param name="guildOf">The guild that holds a fortress.</param>
    /// <param name="masterOf">That guild's master.</param>
    /// <param name="townLine">The text of <see cref="TownLineKey"/>.</param>
    public static RegionBannerLines Compose(string? code, Func<string, string?>? zoneText, FortressTownTable? towns,
        Func<uint, string?>? guildOf, Func<uint, string?>? masterOf, string? townLine)
    {
        if (string.IsNullOrEmpty(code))
            return new("", "", "");
        var level = code != RegionCodeTable.NoCode && towns?.TryGetFortress(code, out var fortress) == true
            ? GameTextFormat.Fill(townLine, [Ask(guildOf, fortress), Ask(masterOf, fortress)])
            : Line("_03");
        return new(Ask(zoneText, code + "_01"), Line("_02"), level);

        string Line(string part) => Ask(zoneText, code + part) is var line && line == RegionCodeTable.NoCode ? "" : line;
    }

    // The banner shows what there is, even if somebody's books are in disorder.
    static string Ask<T>(Func<T, string?>? lookup, T key)
    {
        try
        {
            return lookup?.Invoke(key) ?? "";
        }
        catch (Exception)
        {
            return "";
        }
    }
}

/// <summary>Decides when a banner is due: once for each area that the player comes to.</summary>
public sealed class RegionBannerState
{
    /// <summary>The area that was shown last.</summary>
    public string ShownCode { get; set; } = "";

    /// <summary>Where the player was last; −1 before the first question.</summary>
    public int Region { get; set; } = -1;

    /// <returns>The area to show, or null.</returns>
    public string? Moved(int region, RegionCodeTable? codes) => region == Region ? null : Arrived(region, codes);

    /// <summary>The same for one who was brought there, perhaps within a region.</summary>
    public string? Arrived(int region, RegionCodeTable? codes)
    {
        Region = region;
        if (region == 0)
            return null;
        var code = codes?.CodeOf(region) ?? "";
        // Who comes back from nowhere sees the banner again.
        if (code == "")
            ShownCode = "";
        return code == ShownCode ? null : code;
    }

    public void Shown(string code) => ShownCode = code;
    public void Clear() => (ShownCode, Region) = ("", -1);
}
