/*
 * Reads the upload token, organization, project and address from a small settings text. Parse
 * takes its lines from SettingsText, tries the known keys on each through TryValue and keeps a
 * value only if its check passes. A value that fails is dropped without an error and leaves the
 * property null, so a later line can still fill it.
 */
namespace ZyrMobile.Release;

/// <summary>Where a release's debug symbols go for the crash reports. It never shows the token.</summary>
public sealed class SymbolUploadSettings
{
    /// <summary>In characters.</summary>
    public const int MaxFileBytes = 8192;
    public const char ByteOrderMark = SettingsText.ByteOrderMark;

    const int MaxSlug = 64, MaxUrl = 256, MinToken = 16, MaxToken = 1024;

    public string? Token { get; private set; }
    public string? Organization { get; private set; }
    public string? Project { get; private set; }
    /// <summary>Only where it is not the service's usual one.</summary>
    public string? Url { get; private set; }

    public bool HasToken => Token != null;

    /// <summary>The first value of a key counts; a line that is nothing else may be the token itself.</summary>
    public static SymbolUploadSettings Parse(string? text)
    {
        var settings = new SymbolUploadSettings();
        foreach (var each in SettingsText.Lines(text, MaxFileBytes))
        {
            // SettingsText has removed a byte order mark at the very start; this also catches one
            // that stood behind blanks.
            var line = each.Trim().TrimStart(ByteOrderMark);
            // A line with a known key ends in its own branch, even if its value is unfit. Only a
            // line without one is tried as a bare token, and then as a whole, so a token that
            // contains "=" stays in one piece.
            if (TryValue(line, out var value, "org", "organization", "defaults.org"))
                settings.Organization ??= IsSlug(value) ? value : null;
            else if (TryValue(line, out value, "project", "defaults.project"))
                settings.Project ??= IsSlug(value) ? value : null;
            else if (TryValue(line, out value, "url", "defaults.url"))
                settings.Url ??= IsUrl(value) ? value : null;
            else if (TryValue(line, out value, "token", "auth.token", "auth"))
                settings.Token ??= IsToken(value) ? value : null;
            else
                settings.Token ??= IsToken(line) ? line : null;
        }
        return settings;
    }

    public static bool TryValue(string line, out string value, params ReadOnlySpan<string> keys)
    {
        // Cut puts the key in lower case, so the keys passed in must be in lower case too.
        var found = SettingsText.Cut(line, out var key, out value) && keys.Contains(key);
        value = found ? value.Trim() : "";
        return found;
    }

    public static bool IsSlug(string value) =>
        value.Length is > 0 and <= MaxSlug && value.All(static letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter is '-' or '_');

    /// <summary>
    /// Uri.TryCreate alone would also take blanks around the link and letters beyond ASCII;
    /// IsVisible rules them out.
    /// </summary>
    public static bool IsUrl(string value) => value.Length <= MaxUrl && value.StartsWith("https://", StringComparison.OrdinalIgnoreCase) &&
        IsVisible(value) && Uri.TryCreate(value, UriKind.Absolute, out _);

    public static bool IsToken(string value) => value.Length is >= MinToken and <= MaxToken && IsVisible(value);

    public override string ToString() => $"token {(HasToken ? "set" : "none")}, org {Organization ?? "-"}, project {Project ?? "-"}, url {Url ?? "-"}";

    /// <summary>
    /// True for an empty text as well, so callers check the length or the beginning themselves.
    /// </summary>
    static bool IsVisible(string value) => value.All(static letter => letter is > ' ' and <= '~');
}
