using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>Where the game files are downloaded from.</summary>
public static class UpdateServer
{
    /// <summary>The links of the accepted server configuration.</summary>
    public static IReadOnlyList<string>? FromConfig { get; set; }

    public static DownloadMirrors? Mirrors() => null;
}
