namespace ZyrMobile.IO;

/// <summary>The one kind of link that is downloaded from or opened on a server's word.</summary>
public static class HttpsLink
{
    /// <summary>Null for anything but a whole https link without a name and password in it.</summary>
    public static Uri? Parse(string? text, int maxLength) =>
        text?.Trim() is { Length: > 0 } link && link.Length <= maxLength && Uri.TryCreate(link, UriKind.Absolute, out var uri)
        && uri.Scheme == Uri.UriSchemeHttps && uri.Host.Length > 0 && uri.UserInfo.Length == 0
            ? uri
            : null;
}
