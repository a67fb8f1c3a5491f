namespace ZyrMobile.Data;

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
