/*
 * Carries the outcome of reading a server configuration, either the accepted values or the reason
 * of a refusal. SignedServerConfig refuses through Fail and otherwise fills one instance line by
 * line, setting Ok only once its checks have passed.
 */
using ZyrMobile.Client;

namespace ZyrMobile.Net;

public enum ServerConfigError
{
    None,
    BadFormat,
    BadSignature,
    Expired,
    Rollback,
    Network,
}

/// <summary>What a signed server configuration says, or why it was refused.</summary>
public sealed class ServerConfigResult
{
    /// <summary>
    /// False in a new instance while Error is None, so a result still being filled counts as not
    /// accepted.
    /// </summary>
    public bool Ok { get; set; }
    public ServerConfigError Error { get; set; }

    /// <summary>The reason of a refusal, in English.</summary>
    public string? Message { get; set; }

    public ClientInfo? Info { get; set; }
    public int Serial { get; set; }
    public List<string> DownloadUrls { get; set; } = [];
    /// <summary>
    /// Entries left out of DownloadUrls; they don't make the configuration fail.
    /// </summary>
    public List<string> RejectedDownloads { get; set; } = [];
    public int MinAppVersion { get; set; }
    public List<string> ApkUrls { get; set; } = [];
    public int MinIosVersion { get; set; }
    public List<string> IosUrls { get; set; } = [];
    public List<string> RejectedAppUpdate { get; set; } = [];
    public List<string> RejectedRegions { get; set; } = [];
    public List<string> Gateways { get; set; } = [];
    public bool HasRegions { get; set; }

    public static ServerConfigResult Fail(ServerConfigError error, string message) =>
        new() { Error = error, Message = message };

    public static ServerConfigResult Pass(ClientInfo info, int serial, List<string>? downloads = null, List<string>? rejected = null) =>
        new() { Ok = true, Info = info, Serial = serial, DownloadUrls = downloads ?? [], RejectedDownloads = rejected ?? [] };

    /// <param name="ownCode">The program's build number; 0, an unknown one, never needs an update.</param>
    public bool NeedsAppUpdate(int ownCode) => ownCode > 0 && ownCode < MinAppVersion;
    /// <summary>
    /// A minimum of 0, the default, asks nobody to update. With 120, build 119 needs an update and
    /// build 120 doesn't.
    /// </summary>
    public bool NeedsIosUpdate(int ownCode) => ownCode > 0 && ownCode < MinIosVersion;
}
