using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Whose lines the player hides on this computer, for all of his characters.</summary>
public sealed class BlockedNames
{
    readonly List<string> names = [];

    public IReadOnlyList<string> All => names;

    /// <summary>Grows with each change.</summary>
    public int Changes { get; private set; }

    public bool Holds(string? name) => names.Exists(listed => ChatBlockList.SameName(listed, name));

    /// <returns>False when the name is listed or the list is full.</returns>
    public bool Add(string name)
    {
        if (names.Count >= ChatLimits.BlockedNames || Holds(name))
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
        foreach (var line in (kept ?? "").Split('\n'))
            if (UiText.CleanInput(line.Trim(), CommunityProtocol.BlockNameLimit, numeric: false) is { Length: > 0 } name)
                list.Add(name);
        return list;
    }
}
