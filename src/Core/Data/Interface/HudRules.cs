using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the panels of the HUD show, and where.</summary>
public static partial class HudRules
{
    /// <summary>The game's text of a key, or the program's own where the game has none.</summary>
    public static string T(Func<string, string?>? texts, string key, string fallback) => ClientIdentification.Resolve(texts, key, fallback);
}
