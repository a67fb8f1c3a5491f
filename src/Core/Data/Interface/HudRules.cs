using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the panels of the HUD show, and where.</summary>
public static partial class HudRules
{
    const int MostTextLines = 16;

    /// <summary>The game's text of a key, or the program's own where the game has none.</summary>
    public static string T(Func<string, string?>? texts, string key, string fallback) => ClientIdentification.Resolve(texts, key, fallback);

    /// <summary>Lines of a text for the chat: they end at line breaks, real ones and written ones ("\n"). Empty ones are left out.</summary>
    public static IEnumerable<string> TextLines(string? text) =>
        (text ?? "").Replace("\\n", "\n", StringComparison.OrdinalIgnoreCase).Split('\n')
            .Select(static line => line.TrimEnd()).Where(static line => line.Length > 0).Take(MostTextLines);
}
