namespace ZyrMobile.IO;

/// <summary>Compares views of text without making strings.</summary>
public static class SpanText
{
    /// <summary>Equal unit by unit; no text equals only the empty view.</summary>
    public static bool Same(ReadOnlySpan<char> view, string? text) => view.SequenceEqual(text);

    public static bool IsComment(ReadOnlySpan<char> view) => view is ['/', '/', ..];
}
