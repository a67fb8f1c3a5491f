using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the server's settings change in alchemy.</summary>
public static partial class AlchemySettings
{
    /// <summary>Names of settings: signed requests, the warning, the length of a fuse in seconds, materials that stay, and a tab that repeats itself.</summary>
    public const string PreventTools = "ALCHEMY_IMMORTAL_RESTRICTION_PREVENT_TOOLS",
        ShowConfirmationBox = "ALCHEMY_IMMORTAL_RESTRICTION_SHOW_CONFIRMATION_BOX",
        FuseTimeInSeconds = "ALCHEMY_FUSE_TIME_IN_SECONDS",
        KeepElixirAndPowder = "ALCHEMY_KEEP_ELIXIR_AND_POWDER",
        AutoManufactureTablets = "ALCHEMY_ENABLE_AUTO_MANUFACTURE_TABLETS";

    public const string AutoText = "Auto";

    const int MaxFuseSeconds = 60;

    public static bool IsOn(ClientSettings? settings, string key) => settings?.IsOn(key) == true;

    public static float FuseSeconds(ClientSettings? settings, float stock) =>
        settings?.GetInt(FuseTimeInSeconds, 0) is >= 1 and <= MaxFuseSeconds and var seconds ? seconds : stock;

    /// <summary>Whether elixir and powder are there for another try.</summary>
    public static bool KeepsMaterials(bool materialLive, int materialCount, bool powderPresent, bool powderLive, int powderCount) =>
        materialLive && materialCount > 0 && (!powderPresent || powderLive && powderCount > 0);
}
