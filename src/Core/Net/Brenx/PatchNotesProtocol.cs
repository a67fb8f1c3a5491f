using System.Text;
using System.Text.RegularExpressions;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the server has changed lately: a title and a text, which come in numbered parts.</summary>
public static partial class PatchNotesProtocol
{
    public const ushort Ask = 0x74FD, Part = 0xAA6F;

    /// <summary>Settings: whether there are such notes, and whether they open by themselves for the first character that enters.</summary>
    public const string EnableSetting = "USER_INTERFACE_ENABLE_GAME_CHANGELOGS", FirstSpawnSetting = "USER_INTERFACE_GAME_CHANGELOGS_ON_FIRST_SPAWN";

    public const int MaxParts = 32, MaxTitle = 256, MaxPartText = 2000, MaxLines = 2000;

    /// <summary>How long a request may stay without an answer before another one goes out.</summary>
    public const double AskGapSeconds = 3;

    public static Packet AskRequest() => new(Ask);

    /// <summary>A text of 16-bit letters; false when it is too long or cut short.</summary>
    public static bool ReadWide(Packet packet, int maxLetters, out string text)
    {
        text = "";
        if (packet.RemainingRead() < sizeof(ushort) || packet.ReadUInt16() is var letters && (letters > maxLetters || packet.RemainingRead() < letters * sizeof(char)))
            return false;
        text = Encoding.Unicode.GetString(packet.ReadUInt8Array(letters * sizeof(char)));
        return true;
    }

    /// <summary>The lines of a text; an empty one is a blank.</summary>
    public static List<string> Lines(string? text) =>
        [.. Break().Split(Ignored().Replace(text ?? "", "")).Take(MaxLines).Select(static line => line == "" ? " " : line)];

    [GeneratedRegex(@"<br ?/>|<br>|\n", RegexOptions.IgnoreCase)]
    private static partial Regex Break();

    [GeneratedRegex(@"</?sml2>|\r", RegexOptions.IgnoreCase)]
    private static partial Regex Ignored();
}
