namespace ZyrMobile.Net;

/// <summary>Which lines the player's own list of names hides.</summary>
public static class ChatBlockList
{
    public static bool Blockable(ChatType type) => type is
        ChatType.All or ChatType.Private or ChatType.AllGm or ChatType.Party or ChatType.Guild or ChatType.Union or ChatType.Academy;

    // One types names as one remembers them, and no two differ by letter case alone.
    public static bool SameName(string? listed, string? sender) =>
        !string.IsNullOrEmpty(listed) && string.Equals(listed, sender, StringComparison.OrdinalIgnoreCase);
}
