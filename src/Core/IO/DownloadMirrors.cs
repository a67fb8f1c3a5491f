namespace ZyrMobile.IO;

/// <summary>The base links under which the game files are offered.</summary>
public sealed partial class DownloadMirrors
{
    public const int MaxUrlLength = 300;

    /// <summary>The link with exactly one slash at its end, or null when it is no plain https base link.</summary>
    public static string? Normalize(string? url)
    {
        var link = url?.Trim();
        return !string.IsNullOrEmpty(link) && link.Length <= MaxUrlLength && link.IndexOfAny(['?', '#']) < 0
            && Uri.TryCreate(link, UriKind.Absolute, out var uri)
            && uri.Scheme == Uri.UriSchemeHttps && uri.Host.Length > 0 && uri.UserInfo.Length == 0
                ? link.TrimEnd('/') + "/"
                : null;
    }
}
