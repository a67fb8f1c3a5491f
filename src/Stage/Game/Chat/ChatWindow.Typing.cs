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

    /// <summary>What comes back into the input when that is free.</summary>
    public Drafts Drafts { get; set; } = new();

    /// <summary>Takes what the player typed: for the console, a command, or chat.</summary>
    /// <returns>False when it went nowhere and so belongs in the input still.</returns>
    public bool Submit(string? line)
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
            return line[0] == ChatPrefix.Command ? Command(line) : Send(line);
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

    bool Command(string line)
    {
        if (line.StartsWith(ChatPrefix.WhisperCommand, StringComparison.OrdinalIgnoreCase))
            return send(line);
        var command = ChatCommands.Parse(line, kit.Resolve, out var name, out var said);
        switch (command)
        {
            case ChatCommand.None:
            case ChatCommand.Reply when LastWhisper == null:
                SystemLine?.Invoke(kit.Text(HudRules.InvalidCommandKey, HudRules.InvalidCommand)!, ChatSendLock.RefusedType);
                return false;
            case ChatCommand.Whisper:
                return Send(said!);
            case ChatCommand.Reply:
                var words = line.IndexOf(' ') is > 0 and var blank ? line[blank..].Trim() : "";
                if (words.Length > 0)
                    return Send(HudRules.WhisperPrefix(LastWhisper) + words);
                WhisperTo(LastWhisper);
                return true;
            case var _ when name!.Length > CommunityProtocol.BlockNameLimit:
                SystemLine?.Invoke(HudRules.ChatError(HudRules.NobodyOfThatName, name, kit.Resolve)!, ChatSendLock.RefusedType);
                return false;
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
                return false;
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
}
