using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

public sealed partial class ChatWindow
{
    /// <summary>A text is ready to be put into the input.</summary>
    public event Action<string>? InputPut;

    /// <summary>A command that begins with a slash, with the name behind it.</summary>
    public event Action<ChatCommand, string?>? CommandEntered;

    /// <summary>A game master typed something for the console.</summary>
    public event Action<string>? ConsoleLine;

    public Func<string?>? MyName { get; set; }
    public Func<string?>? SelectedPlayerName { get; set; }
    public Func<bool>? InJob { get; set; }
    public Func<bool>? IsGm { get; set; }

    /// <summary>Tells the player why a line didn't go out: text and type of a system message.</summary>
    public Action<string, byte>? SystemLine { get; set; }

    /// <summary>Whom the player whispered with last.</summary>
    public string? LastWhisper { get; private set; }
    public int WhisperCount => 0;

    /// <summary>Rows of the list of commands.</summary>
    public int ModeCount => 0;

    /// <summary>Takes what the player typed: for the console, a command, or chat. False leaves it in the input.</summary>
    public bool Submit(string? line) => false;

    /// <summary>The same for a line that is chat in any case.</summary>
    public bool SubmitLine(string? line) => false;

    /// <summary>Whom a line goes to, by its first character.</summary>
    /// <param name="body">The line without that mark.</param>
    /// <param name="receiver">Who gets it if it is whispered.</param>
    public static ChatType ParseChannel(string? line, out string body, out string? receiver)
    {
        (body, receiver) = (line ?? "", null);
        return ChatType.All;
    }

    /// <summary>Begins a whisper to somebody.</summary>
    public void WhisperTo(string? name) { }

    /// <summary>Remembers somebody for the list of those whispered with.</summary>
    public void NoteWhisper(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            LastWhisper = name;
    }

    public string? WhisperName(int index) => null;
    public string? ModeLabel(int row) => null;
    public void OnModeRow(int row) { }

    void PutInput(string text) => InputPut?.Invoke(text);
    void Enter(ChatCommand command, string? name) => CommandEntered?.Invoke(command, name);
    void EnterConsole(string line) => ConsoleLine?.Invoke(line);
}
