using System.Text;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Which server is a merged one and which names must change there.
public static partial class LobbyUnity
{
    public const string ServerFile = RefObjectTable.ServerDir + @"event\unity_server.txt";
    public const int MaxFileLines = 4096;

    /// <summary>Length of the new name's field.</summary>
    public const int NameLimit = LobbyProtocol.NameMaxLength;

    /// <summary>Length of the slider's track in the title's window.</summary>
    public const int TitleSliderTrack = 234;

    /// <summary>That slider ends so much before its text does.</summary>
    const int TitleSliderRest = 4;

    public const string ServerChangeText = "UIO_STT_UNITY_SERVER_CHANGE_WINDOW";

    /// <summary>Colour of account notices, 0xAARRGGBB.</summary>
    public const uint NoticeArgb = 0xFFDBC99B;

    /// <summary>Rename modes; 0 means that nothing must change.</summary>
    const int CharacterMode = 1, GuildMode = 2;

    /// <summary>The range and the first place of the slider beside a text that scrolls.</summary>
    public static void TitleSliderRange(int scrollMin, int scrollMax, out int low, out int high, out int value)
    {
        var last = scrollMax - TitleSliderRest;
        (low, high) = (Math.Min(scrollMin, last), Math.Max(scrollMin, last));
        value = Math.Clamp(Math.Min(Math.Max(scrollMin, 0), last), low, high);
    }

    /// <returns>Where the text has to be for the slider to show it.</returns>
    public static int TitleSliderFrame(int scroll, int low, int high, int scrollMin, int scrollMax, out int slider)
    {
        slider = Math.Clamp(scroll, low, high);
        return Math.Clamp(slider, scrollMin, scrollMax);
    }

    /// <summary>
    /// True for any file but one that says <c>Open "0"</c>, even an empty one: servers that merged rely on it.
    /// </summary>
    public static bool IsUnityServer(byte[]? file)
    {
        if (file is null)
            return false;
        var text = Encoding.Unicode.GetString(file, 0, file.Length & ~1);
        // The first character is the byte-order mark.
        foreach (var line in text.Length == 0 ? [] : text[1..].Split('\n').Take(MaxFileLines))
        {
            var entry = line.TrimStart(' ', '"', ',', '{', '}');
            var end = entry.AsSpan().IndexOfAny(" \",{}\t\r");
            if ((end < 0 ? entry : entry[..end]) != "Open")
                continue;
            var quote = entry.IndexOf('"');
            if (quote < 0 || IsZero(entry.AsSpan(quote + 1)))
                return false;
        }
        return true;
    }

    public static int RenameMode(LobbyCharacter? character)
    {
        if (LobbyPages.ShowsChangeLabel(character?.Name))
            return CharacterMode;
        return LobbyPages.ShowsChangeLabel(character?.GuildRenameName) ? GuildMode : 0;
    }

    public static string OldName(LobbyCharacter? character, int mode) =>
        (mode == GuildMode ? character?.GuildRenameName : character?.Name) ?? "";

    /// <summary>Text keys of the rename box.</summary>
    public static void Texts(int mode, out string title, out string explanation, out string oldLabel, out string newLabel) =>
        (title, explanation, oldLabel, newLabel) = mode == GuildMode
            ? ("UIIT_PAG_UNITY_SERVER_GUILD_NAME_CHANGE", "UIIT_STT_UNITY_SERVER_GUILD_NAME_CHANGE_EXPLANATION",
                "UIIT_STT_UNITY_SERVER_EXISTING_GUILD_NAME", "UIIT_STT_UNITY_SERVER_CHANGE_GUILD_NAME")
            : ("UIIT_PAG_UNITY_SERVER_ID_CHANGE", "UIIT_STT_UNITY_SERVER_ID_CHANGE_EXPLANATION",
                "UIIT_STT_UNITY_SERVER_EXISTING_ID", "UIIT_STT_UNITY_SERVER_CHANGE_ID");

    /// <summary>The text key of what is wrong with a new name, or null.</summary>
    public static string? CheckNewName(int mode, string? name, LobbyNameFilter? filter)
    {
        var isAllowed = (filter ?? LobbyNameFilter.Default()).IsAllowed(name);
        if (mode == GuildMode)
            return isAllowed ? null : "UIIT_MSG_GUILD_NOT_CREATE";
        if (ByteCount(name ?? "") is < LobbyProtocol.NameMinLength or > LobbyProtocol.NameMaxLength)
            return "UIO_MSG_ERROR_CHARACTER_NAME";
        return isAllowed ? null : "UIO_MSG_ERROR_CHARACTER_WRONGSTRING";
    }

    public static string CheckAnswerKey(bool guild, bool free) => (guild, free) switch
    {
        (false, true) => "UIIT_STT_UNITY_SERVER_USE_ID",
        (false, false) => "UIIT_STT_UNITY_SERVER_DISAPPROVAL_ID",
        (true, true) => "UIIT_STT_UNITY_SERVER_USE_GUILD_NAME",
        (true, false) => "UIIT_STT_UNITY_SERVER_DISAPPROVAL_GUILD_NAME",
    };

    /// <summary>Whether the decimal number at the start, which may be missing, is 0.</summary>
    static bool IsZero(ReadOnlySpan<char> text)
    {
        const int mostDigits = 18;
        text = text.TrimStart(" \t");
        if (text is ['-' or '+', ..])
            text = text[1..];
        text = text[..Math.Min(text.Length, mostDigits)].TrimStart('0');
        return text.IsEmpty || !char.IsAsciiDigit(text[0]);
    }
}
