using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player types, and what holds it back: too many lines, the server, and forbidden words.
public sealed partial class ChatWindow
{
    readonly ChatSendLock sendLock = new();
    ChatFilter? filter;

    /// <summary>Lets every word through.</summary>
    public static Func<bool>? FilterOff { get; set; }

    /// <summary>How long typing too much locks the chat; negative for not at all. 10 seconds without it.</summary>
    public static Func<int>? SpamLockSeconds { get; set; }

    /// <summary>The clock that the lock runs by.</summary>
    public static long NowMs => (long)(Clock.Real * 1000);

    public bool ChatAllowed => sendLock.Allowed;

    /// <summary>Seconds that the lock still takes, −1 for none to show.</summary>
    public int PenaltySeconds => sendLock.Shown;
    public ChatFilter Filter => filter ??= ForbiddenWords.Read(ClientFiles.Files, ChatFilter.Parse, static () => ChatFilter.Empty);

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

    /// <summary>Takes what the player typed: for the console, a command, or chat.</summary>
    /// <param name="repliedTo">Whom "/r" answers.</param>
    /// <returns>False when it went nowhere and so belongs in the input still.</returns>
    public bool Submit(string? line, string? repliedTo = null)
    {
        line = line?.Trim() ?? "";
        // On the desktop he has a console of its own.
        if (!ZyrPlatform.IsDesktop && IsGm?.Invoke() == true &&
            (line is [GmConsole.NoticeMark, _, ..] || GmConsole.IsConsoleCommand(line) && !ChatCommands.IsChatCommandWord(line, kit.Resolve)))
        {
            ConsoleLine?.Invoke(line);
            return true;
        }
        if (line.Length == 0)
            return false;
        if (sendLock.Allowed)
            return line[0] == ChatPrefix.Command ? Command(line, repliedTo) : Send(line);
        SystemLine?.Invoke(ChatSendLock.RefusedText(kit.Resolve), ChatSendLock.RefusedType);
        return false;
    }

    /// <summary>A row of the list of commands.</summary>
    public string ModeLabel(int row) => ChatCommands.ModeLabel(row, kit.Resolve);

    /// <summary>The player chose such a row: its command is about whom he has selected.</summary>
    public void OnModeRow(int row)
    {
        if (ChatCommands.ModeInput(row, ChatPanelRules.ValidName(SelectedPlayerName?.Invoke()), kit.Resolve) is { } input)
            InputPut?.Invoke(input);
    }

    /// <summary>The server forbids the player to chat for a while.</summary>
    public void ServerBlock(int seconds) => sendLock.Block(seconds, NowMs);

    /// <summary>Once a frame, also while the chat is hidden.</summary>
    public void TickLock() => sendLock.Tick(NowMs);

    /// <summary>Whether a text holds a forbidden word.</summary>
    public bool IsRestricted(string? text) =>
        !string.IsNullOrEmpty(text) && !Handlers.Ask(FilterOff, false, "to say whether words are forbidden") && Filter.IsRestricted(text);

    bool Command(string line, string? repliedTo)
    {
        if (line.StartsWith(ChatPrefix.WhisperCommand, StringComparison.OrdinalIgnoreCase))
            return send(line);
        var command = ChatCommands.Parse(line, kit.Resolve, out var name, out var said);
        switch (command)
        {
            case ChatCommand.None:
            case ChatCommand.Reply when repliedTo == null:
                return true;
            case ChatCommand.Whisper:
                return Send(said!);
            case ChatCommand.Reply:
                var words = line.IndexOf(' ') is > 0 and var blank ? line[blank..].Trim() : "";
                if (words.Length > 0)
                    return Send(HudRules.WhisperPrefix(repliedTo) + words);
                WhisperTo(repliedTo);
                return true;
            default:
                CommandEntered?.Invoke(command, name);
                return true;
        }
    }

    bool Send(string line)
    {
        var type = HudRules.ParseInput(line, out var body, out _);
        if (JobChat.TabOn && line is [JobChat.ModeChar, ..])
        {
            (type, body) = (JobChat.Job, line[1..].Trim());
            if (body.Length > 0 && InJob?.Invoke() == false)
            {
                SystemLine?.Invoke(JobChat.NoJobText, JobChat.NoJobType);
                return true;
            }
        }
        if (body.Length == 0 || type == ChatType.All && IsOneTooMany())
            return false;
        if (IsRestricted(body))
        {
            Add(ChatType.All, kit.Text(ChatFilter.FilterKey, ChatFilter.FilterText), ChatFilter.FilterColor);
            return false;
        }
        return send(line);
    }

    /// <summary>Counts a line for all around; true when it is one too many.</summary>
    bool IsOneTooMany()
    {
        const int unknown = ChatSendLock.RateBlockSeconds;
        var seconds = Handlers.Ask(SpamLockSeconds, unknown, "to say how long the chat locks");
        if (seconds < 0 || !sendLock.NoteAllChat(NowMs))
            return false;
        sendLock.Block(seconds, NowMs);
        return true;
    }
}
