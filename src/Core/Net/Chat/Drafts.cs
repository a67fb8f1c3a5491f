using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// What the player typed and nobody got yet: lines of chat that the server refused, that a cut line swallowed or that had to
/// make room in the input, and letters that he began. It outlives windows and worlds.
/// </summary>
public sealed class Drafts
{
    const int Most = 8;

    readonly List<string> lines = [];
    readonly List<(string Receiver, string Body)> letters = [];
    (string Receiver, string Body)? unsure;
    string? owner;

    /// <summary>Who was to hear the next line: nobody else may.</summary>
    public (ChatPanelRules.Tab Tab, string? WhisperTarget) Listeners { get; set; }

    /// <summary>Says who plays now: nobody gets what another character wrote.</summary>
    public void BelongTo(string? name)
    {
        if (owner != name)
        {
            lines.Clear();
            letters.Clear();
            (unsure, Listeners) = (null, default);
        }
        owner = name;
    }

    public void Keep(string? line)
    {
        if (!string.IsNullOrWhiteSpace(line) && !lines.Contains(line))
            Add(lines, line);
    }

    public bool HasLine => lines.Count > 0;

    /// <summary>The oldest line, to be put back into the input; null when there is none.</summary>
    public string? Take()
    {
        if (lines.Count == 0)
            return null;
        var line = lines[0];
        lines.RemoveAt(0);
        return line;
    }

    /// <summary>Keeps a letter that isn't sent, one for each receiver; an empty one is forgotten.</summary>
    public void KeepLetter(string receiver, string body)
    {
        letters.RemoveAll(letter => letter.Receiver == receiver);
        if (!string.IsNullOrWhiteSpace(body))
            Add(letters, (receiver, body));
    }

    /// <summary>Keeps a letter that was on its way when the line broke.</summary>
    public void KeepUnsure(string receiver, string body)
    {
        KeepLetter(receiver, body);
        unsure = (receiver, body);
    }

    /// <summary>Whether it was on its way, and nobody knows if it has arrived.</summary>
    public bool IsUnsure(string receiver, string body) => unsure == (receiver, body);

    /// <param name="receiver">Empty for the latest letter, whoever gets it.</param>
    public (string Receiver, string Body) Letter(string receiver)
    {
        var at = receiver.Length == 0 ? letters.Count - 1 : letters.FindIndex(letter => letter.Receiver == receiver);
        return at < 0 ? (receiver, "") : letters[at];
    }

    static void Add<T>(List<T> list, T draft)
    {
        if (list.Count == Most)
            list.RemoveAt(0);
        list.Add(draft);
    }
}
