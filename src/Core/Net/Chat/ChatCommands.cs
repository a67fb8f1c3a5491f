using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The first character of a typed line says who hears it; a line without one is for everybody around.</summary>
public static class ChatPrefix
{
    public const char Party = '#', Guild = '@', Union = '%', Academy = '&', Job = '*';

    /// <summary>The name of who hears it follows at once.</summary>
    public const char Whisper = '$';

    /// <summary>The line is no chat, but asks for something.</summary>
    public const char Command = '/';

    /// <summary>Begins a whisper too; a blank and the name follow.</summary>
    public const string WhisperCommand = "/pm ";

    /// <summary>What a line for a kind of chat begins with; empty for one to everybody around.</summary>
    public static string Of(ChatType type) => type switch
    {
        ChatType.Party => $"{Party}",
        ChatType.Guild => $"{Guild}",
        ChatType.Union => $"{Union}",
        ChatType.Academy => $"{Academy}",
        JobChat.Job => $"{Job}",
        _ => "",
    };
}

/// <summary>
/// Commands that a chat line may begin with. Their words are game texts, so each language has its own; letter case counts.
/// </summary>
public static class ChatCommands
{
    /// <summary>Rows of the list that offers them.</summary>
    public const int ModeRows = 7;

    const string Key = "UIIT_STT_CHAT_COMMAND_", LabelKey = "UIIT_STT_CHAT_", PetKey = "UIIT_KEY_COS_";

    static readonly (string Key, string Word, ChatCommand Command)[] commands =
    [
        ("FRIEND_INVITE1", "/invite", ChatCommand.FriendInvite), ("FRIEND_INVITE2", "/friend", ChatCommand.FriendInvite),
        ("GUILD_INVITE1", "/join", ChatCommand.GuildInvite), ("GUILD_INVITE2", "/guild", ChatCommand.GuildInvite),
        ("BLOCK", "/ban", ChatCommand.Block), ("ADMISSION", "/unban", ChatCommand.Unblock),
        ("WHISPER_BLOCK", "/mute", ChatCommand.WhisperBlock), ("WHISPER_ADMISSION", "/unmute", ChatCommand.WhisperUnblock),
        ("REPLY1", "/Reply", ChatCommand.Reply), ("REPLY2", "/r", ChatCommand.Reply), ("REPLY3", "/re", ChatCommand.Reply), ("REPLY4", "/R", ChatCommand.Reply),
        ("WHISPER1", "/whisper", ChatCommand.Whisper), ("WHISPER2", "/W", ChatCommand.Whisper), ("WHISPER3", "/w", ChatCommand.Whisper),
        ("WHISPER4", "/w", ChatCommand.Whisper), ("WHISPER5", "/w", ChatCommand.Whisper),
    ];

    // Words that are commands elsewhere: such a line is no line for a game master's console either.
    static readonly string[] otherWords =
    [
        .. new[]
        {
            "FINDUSER", "TRADE", "PVP_PROPOSAL", "PARTY_INVITE", "PARTY_EXPEL", "SECRET_TALK", "STREETSTORE", "SITDOWN", "PARTY_EXIT", "PARTY_INVITE2", "TRADE2",
            "FRIEND_INVITE", "GUILD_INVITE", "FRIEND_BLOCK", "FRIEND_ADMISSION",
        }.Select(static word => Key + word),
        .. new[] { "ATTACK", "CHARM", "RETURN", "RIDING", "DISMOUNT", "LEAVEOUT", "FOLLOW", "AGGRESSIVE", "DEFENSIVE" }.Select(static word => PetKey + word),
    ];

    static readonly (string LabelKey, string Label, string? CommandKey, string Word)[] modes =
    [
        ("FRIEND_INVITE", "Friend", "FRIEND_INVITE1", "/invite"), ("GUILD_INVITE", "Guild", "GUILD_INVITE1", "/join"),
        ("BLOCK", "Block", "BLOCK", "/ban"), ("ADMISSION", "Unblock", "ADMISSION", "/unban"),
        ("WHISPER_BLOCK", "blcok Whisper", "WHISPER_BLOCK", "/mute"), ("WHISPER_ADMISSION", "Unblock Whisper", "WHISPER_ADMISSION", "/unmute"),
        ("COMMAND_WHISPER1", "/whisper", null, $"{ChatPrefix.Whisper}"),
    ];

    /// <summary>What a line asks for; nothing when its word is unknown or lacks what it needs.</summary>
    /// <param name="lookup">Gives the game's texts by their keys.</param>
    /// <param name="name">Whom it is about.</param>
    /// <param name="whisper">The line to send for a whisper.</param>
    public static ChatCommand Parse(string? line, Func<string, string?>? lookup, out string? name, out string? whisper)
    {
        (name, whisper) = (null, null);
        if (line is not [ChatPrefix.Command, ..])
            return ChatCommand.None;
        var parts = line.Split(' ', 3, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var command = Array.Find(commands, each => Word(each.Key, each.Word, lookup) == parts[0]).Command;
        if (command is ChatCommand.None or ChatCommand.Reply)
            return command;
        if (parts.Length < (command == ChatCommand.Whisper ? 3 : 2))
            return ChatCommand.None;
        name = parts[1];
        if (command == ChatCommand.Whisper)
            whisper = HudRules.WhisperPrefix(name) + parts[2];
        return command;
    }

    /// <summary>Whether a line begins with a command of this or another part of the game.</summary>
    public static bool IsChatCommandWord(string? line, Func<string, string?>? lookup)
    {
        if (line is not [ChatPrefix.Command, ..])
            return false;
        var end = line.IndexOf(' ');
        var word = end < 0 ? line : line[..end];
        return Array.Exists(commands, each => Word(each.Key, each.Word, lookup) == word) || Array.Exists(otherWords, key => lookup?.Invoke(key) == word);
    }

    public static string ModeLabel(int row, Func<string, string?>? lookup) =>
        row is < 0 or >= ModeRows ? "" : HudRules.T(lookup, LabelKey + modes[row].LabelKey, modes[row].Label);

    /// <summary>What choosing a row puts into the input; null for no row.</summary>
    /// <param name="name">The chosen player's.</param>
    public static string? ModeInput(int row, string? name, Func<string, string?>? lookup) => row is < 0 or >= ModeRows ? null
        : modes[row] is { CommandKey: { } key, Word: var word } ? $"{Word(key, word, lookup)} {name}"
        : modes[row].Word + name;

    static string Word(string key, string word, Func<string, string?>? lookup) => HudRules.T(lookup, Key + key, word);
}

/// <summary>What a line that begins with a slash asks for.</summary>
public enum ChatCommand { None, FriendInvite, GuildInvite, Block, Unblock, WhisperBlock, WhisperUnblock, Whisper, Reply }
