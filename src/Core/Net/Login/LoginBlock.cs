using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>What the gateway tells about a blocked account. A '#' in the reason parts what is shown from a detail.</summary>
public static class LoginBlock
{
    public const int EndBytes = 16;
    public const string DetailButtonText = "[Block Detail]";
    public const int DetailButtonSeconds = 15, DetailButtonWidth = 120, DetailButtonHeight = 30;

    /// <summary>Fractions of the screen.</summary>
    public const float DetailButtonX = 0.4f, DetailButtonY = 0.3f;

    const char DetailMark = '#';
    const string NoEnd = " ";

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

    public static string EndText(ushort[]? end, CultureInfo? culture = null)
    {
        if (TimeOf(end) is not { } time)
            return NoEnd;
        // Where the program knows no country's habits, month and day must not be taken for each other.
        if (culture is null && CultureInfo.CurrentCulture.Equals(CultureInfo.InvariantCulture))
            return time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        var format = (culture ?? CultureInfo.CurrentCulture).DateTimeFormat;
        return $"{time.ToString(format.ShortDatePattern, format)} {time.ToString(format.LongTimePattern, format)}";
    }

    public static bool IsWebAddress(string? detail) =>
        Uri.TryCreate(detail?.Trim(), UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    internal static DateTime? TimeOf(ushort[]? parts)
    {
        if (parts is not { Length: >= 6 })
            return null;
        try
        {
            return new DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
        }
        catch (ArgumentOutOfRangeException)
        {
            return null;
        }
    }
}
