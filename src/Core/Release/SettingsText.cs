namespace ZyrMobile.Release;

/// <summary>Lines of the small files that a release build reads: "key = value", and comments behind a "#".</summary>
static class SettingsText
{
    public const char ByteOrderMark = '\uFEFF';

    /// <summary>The lines that say something; none of a text that is too long to be such a file.</summary>
    public static IEnumerable<string> Lines(string? text, int most) =>
        text == null || text.Length > most ? [] : text.Split('\n')
            .Select(static line => line.TrimEnd('\r').TrimStart(ByteOrderMark))
            .Where(static line => line.AsSpan().Trim() is [not '#', ..]);

    /// <summary>Cuts a line at its first "="; what stands behind it is left as it is.</summary>
    public static bool Cut(string line, out string key, out string value)
    {
        var at = line.IndexOf('=');
        (key, value) = at > 0 ? (line[..at].Trim().ToLowerInvariant(), line[(at + 1)..]) : ("", "");
        return at > 0;
    }
}
