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
