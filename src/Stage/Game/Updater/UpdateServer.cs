using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Where the game files are downloaded from.</summary>
public static class UpdateServer
{
    /// <summary>Used without a server configuration; the publisher of the game sets it.</summary>
    public static string BaseUrl { get; set; } = "https://download.kestrava.example/";

    /// <summary>The links of the accepted server configuration.</summary>
    public static IReadOnlyList<string>? FromConfig { get; set; }

    public static DownloadMirrors Mirrors() =>
        FromConfig?.Any(static link => DownloadMirrors.Normalize(link) != null) == true ? new(FromConfig) : DownloadMirrors.Single(BaseUrl);
}
