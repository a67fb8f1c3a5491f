namespace ZyrMobile.Stage.Game;

// Those whom the player whispered with.
public sealed partial class ChatWindow
{
    /// <summary>Names in the list of those whom the player whispered with.</summary>
    const int WhisperNames = 30;

    readonly List<string> partners = [];

    /// <summary>Whom the player whispered with last.</summary>
    public string? LastWhisper { get; private set; }

    /// <summary>Who gets the next one: the same, or to whom he has written since, even in vain.</summary>
    public string? NextWhisper { get; private set; }

    public int WhisperCount => partners.Count;

    /// <summary>Begins a whisper to whom the player whispered with last.</summary>
    public void Reply() => WhisperTo(LastWhisper);

    /// <summary>Begins a whisper to somebody.</summary>
    public void WhisperTo(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            InputPut?.Invoke(HudRules.WhisperPrefix(name));
    }

    /// <summary>Remembers with whom the player whispers.</summary>
    /// <param name="isTaken">False while the server may refuse it: only <see cref="NextWhisper"/> goes by that.</param>
    public void NoteWhisper(string? name, bool isTaken = true)
    {
        if (name is not { Length: > 0 and <= HudRules.MaxNameLength } || name.Equals(MyName?.Invoke(), StringComparison.OrdinalIgnoreCase))
            return;
        NextWhisper = name;
        if (!isTaken)
            return;
        LastWhisper = name;
        if (partners.Exists(known => known.Equals(name, StringComparison.OrdinalIgnoreCase)))
            return;
        if (partners.Count == WhisperNames)
            partners.RemoveAt(0);
        partners.Add(name);
    }

    public string? WhisperName(int index) => index >= 0 && index < partners.Count ? partners[index] : null;
}
