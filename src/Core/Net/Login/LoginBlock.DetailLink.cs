namespace ZyrMobile.Net;

// The link to a page about the block. A '#' in the reason parts what is shown from that address.
public static partial class LoginBlock
{
    public const string DetailButtonText = "[Block Detail]";
    public const int DetailButtonSeconds = 15, DetailButtonWidth = 120, DetailButtonHeight = 30;

    /// <summary>Fractions of the screen.</summary>
    public const float DetailButtonX = 0.4f, DetailButtonY = 0.3f;

    const char DetailMark = '#';

    public static void Split(string? reason, out string shown, out string? detail)
    {
        shown = reason ?? "";
        detail = null;
        var at = shown.IndexOf(DetailMark);
        if (at < 0)
            return;
        if (at + 1 < shown.Length)
            detail = shown[(at + 1)..];
        shown = shown[..at];
    }

    public static bool HasDetail(string? reason) => reason?.Contains(DetailMark) ?? false;

    public static bool IsWebAddress(string? detail) =>
        Uri.TryCreate(detail?.Trim(), UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);
}
