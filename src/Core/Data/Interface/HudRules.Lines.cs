namespace ZyrMobile.Data;

public static partial class HudRules
{
    const int MostTextLines = 16;

    /// <summary>Lines of a text for the chat: they end at line breaks, real ones and written ones ("\n"). Empty ones are left out.</summary>
    public static IEnumerable<string> TextLines(string? text) =>
        (text ?? "").Replace("\\n", "\n", StringComparison.OrdinalIgnoreCase).Split('\n')
            .Select(static line => line.TrimEnd()).Where(static line => line.Length > 0).Take(MostTextLines);
}
