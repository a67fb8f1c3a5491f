using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Whose lines the player hides on this computer, for all of his characters.</summary>
public sealed partial class BlockedNames
{
    readonly List<string> names = [];

    public IReadOnlyList<string> All => names;

    /// <summary>Grows with each change.</summary>
    public int Changes { get; private set; }

    public bool Holds(string? name) => names.Exists(listed => ChatBlockList.SameName(listed, name));

    /// <returns>False when the name is listed or the list is full.</returns>
    public bool Add(string name)
    {
        if (names.Count >= Limit || Holds(name))
            return false;
        names.Add(name);
        Changes++;
        return true;
    }

    public void Remove(string name)
    {
        names.RemoveAll(listed => ChatBlockList.SameName(listed, name));
        Changes++;
    }

    // As it is kept: a name in each line.
    public string Write() => string.Join('\n', names);

    public static BlockedNames Read(string? kept)
    {
        var list = new BlockedNames();
        list.Take(kept);
        return list;
    }

    /// <summary>Has the names that are kept now, and no others.</summary>
    public void Take(string? kept)
    {
        names.Clear();
        foreach (var line in (kept ?? "").Split('\n'))
            if (UiText.CleanInput(line.Trim(), CommunityProtocol.BlockNameLimit, numeric: false) is { Length: > 0 } name)
                Add(name);
    }
}

/// <summary>Which lines the player's own list of names hides.</summary>
public static class ChatBlockList
{
    public static bool Blockable(ChatType type) => type is
        ChatType.All or ChatType.Private or ChatType.AllGm or ChatType.Party or ChatType.Guild or ChatType.Union or ChatType.Academy;

    // One types names as one remembers them, and no two differ by letter case alone.
    public static bool SameName(string? listed, string? sender) =>
        !string.IsNullOrEmpty(listed) && string.Equals(listed, sender, StringComparison.OrdinalIgnoreCase);
}

/// <summary>The server changed who may not whisper to the player, or refused to.</summary>
/// <param name="Result">0 when it did.</param>
public readonly record struct BlockResult(byte Operation, byte Result, string Name)
{
    /// <summary>What the player is told: a key, and the text for games without it. Null for nothing.</summary>
    public (string Key, string Fallback)? Text => (Result, Operation) switch
    {
        (0, CommunityProtocol.BlockAdd) => ("UIIT_MSG_CHAT_WHISPER_BLOCK", "Whispers of [%s] are blocked."),
        (0, CommunityProtocol.BlockRemove) => ("UIIT_MSG_CHAT_WHISPER_ADMISSION", "[%s] may whisper again."),
        (1, _) => ("UIIT_MSG_COSPETERR_PETNAME_SUMENESS", "Name already exists."),
        (2, _) => ("UIIT_MSG_ALIAS_ACTION_ERR_NOTALLOW", "That is not possible with an alias."),
        (3, _) => ("UIIT_STT_BLOCKMAN_DELETE_LISTFULL", "Cannot register any more users to block list."),
        _ => null,
    };
}
