using ZyrMobile.Net;

namespace ZyrMobile.Data;

// Who hears a typed line: those whom it names by its first character, or those of the tab.
public static partial class ChatPanelRules
{
    public enum SendKind { None, Chat, NoWhisperTarget, Global }

    /// <summary>What goes out when the player sends what he typed in a tab: a line that names its own listeners goes to them.</summary>
    /// <param name="whisperTarget">Who hears the whisper tab.</param>
    /// <param name="maxLength">Longest line; 0 for any.</param>
    public static SendKind LineFor(Tab tab, string? typed, string? whisperTarget, int maxLength, bool jobChat, out string line)
    {
        typed ??= "";
        if (maxLength > 0 && typed.Length > maxLength)
            typed = typed[..maxLength];
        line = typed.Trim();
        var isPlain = line is not ([ChatPrefix.Party or ChatPrefix.Guild or ChatPrefix.Union or ChatPrefix.Whisper or ChatPrefix.Command, ..]) &&
            !(line is [var first, ..] && (NoAcademy.IsModeChar(first) || jobChat && first == ChatPrefix.Job));
        if (tab == Tab.Global && isPlain)
        {
            line = typed;
            return typed.Length == 0 ? SendKind.None : SendKind.Global;
        }
        if (line.Length == 0)
            return SendKind.None;
        if (!isPlain)
            return SendKind.Chat;
        var prefix = tab == Tab.Whisper ? HudRules.WhisperPrefix(ValidName(whisperTarget)) : ChatPrefix.Of(TypeOf(tab));
        if (tab == Tab.Whisper && prefix.Length == 0)
            return SendKind.NoWhisperTarget;
        line = prefix + line;
        return SendKind.Chat;
    }

    /// <summary>What a line is that the player types in a tab.</summary>
    public static ChatType TypeOf(Tab tab) => tab switch
    {
        Tab.Global => ChatType.Global,
        Tab.Whisper => ChatType.Private,
        Tab.Party => ChatType.Party,
        Tab.Guild => ChatType.Guild,
        Tab.Union => ChatType.Union,
        Tab.Academy => ChatType.Academy,
        Tab.Job => JobChat.Job,
        _ => ChatType.All,
    };

    /// <summary>The name, if one can whisper to it.</summary>
    public static string? ValidName(string? name) =>
        name?.Trim() is { Length: >= 1 and <= HudRules.MaxNameLength } valid && !valid.Contains(' ') ? valid : null;

    /// <summary>The name in a text that only begins a whisper.</summary>
    public static string? WhisperTargetOf(string? input) => input is [ChatPrefix.Whisper, .. var name] ? ValidName(name.TrimEnd(' ')) : null;
}

public static partial class HudRules
{
    /// <summary>Most characters of a name that one whispers to.</summary>
    public const int MaxNameLength = 32;

    /// <summary>Whom a typed line is for.</summary>
    /// <param name="body">What they hear.</param>
    /// <param name="receiver">Whom it is whispered to; null when the line names nobody.</param>
    public static ChatType ParseInput(string? line, out string body, out string? receiver)
    {
        (body, receiver) = ("", null);
        if (string.IsNullOrEmpty(line))
            return ChatType.All;
        var type = line[0] switch
        {
            ChatPrefix.Party => ChatType.Party,
            ChatPrefix.Guild => ChatType.Guild,
            ChatPrefix.Union => ChatType.Union,
            ChatPrefix.Whisper => ChatType.Private,
            var first when NoAcademy.IsModeChar(first) => ChatType.Academy,
            _ => ChatType.All,
        };
        if (type != ChatType.Private)
        {
            body = (type == ChatType.All ? line : line[1..]).Trim();
            return type;
        }
        var blank = line.IndexOf(' ');
        var name = blank < 0 ? line[1..] : line[1..blank];
        if (name.Length is < 1 or > MaxNameLength)
            return type;
        receiver = name;
        body = blank < 0 ? "" : line[blank..].Trim();
        return type;
    }

    /// <summary>What begins a whisper to somebody.</summary>
    public static string WhisperPrefix(string? name) => string.IsNullOrEmpty(name) ? "" : $"{ChatPrefix.Whisper}{name} ";
}
