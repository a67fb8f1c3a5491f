using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Understands what a game master types: a notice that begins with "~", or a command that begins with "/". What comes of it
/// stands in a <see cref="GmConsoleOutput"/>. Whether somebody may do it is the server's to say.
/// </summary>
public sealed partial class GmConsole(Func<string, RefObject?> objectByCodeName)
{
    public const char NoticeMark = '~';

    public const string SuccessText = "Cheat Key Success !!!", FailureText = "Cheat Key Failure !!!";

    // Numbers of the trace have three digits.
    const int TraceNumbers = 1000;

    bool tracing;
    int traceNumber, depth;

    /// <summary>What a command does; false when it fails.</summary>
    /// <param name="pieces">The line, cut at its blanks: the command's word, then what it is given.</param>
    delegate bool Handler(GmConsole console, string[] pieces, GmConsoleOutput output);

    /// <summary>The game master's target. This, his place and the time are to be true before each call.</summary>
    public GmSelection Selection { get; set; }
    public GmPlace? MyPlace { get; set; }
    public double NowMs { get; set; }

    public GmWaypoints Waypoints { get; } = new();

    public Func<string, string?>? TextByKey { get; set; }

    /// <summary>0 for no such skill.</summary>
    public Func<string, uint>? SkillIdByCode { get; set; }
    public Func<string, byte[]?>? ReadFile { get; set; }
    public Func<GmGachaState?>? Gacha { get; set; }

    /// <summary>Whether a line begins with a word of this console.</summary>
    public static bool IsConsoleCommand(string? line) => CommandName(line) is { } name && Known.Contains(name);

    public static string? CommandName(string? line) => line is [ChatPrefix.Command, ..] ? line[1..].Split(' ', 2)[0].ToLowerInvariant() : null;

    /// <summary>Runs what was typed, and says how it went.</summary>
    public bool Enter(string? line, GmConsoleOutput output)
    {
        output.Clear();
        if (!string.IsNullOrEmpty(line))
            output.List(line, EchoColor);
        if (Run(line ?? "", output))
            return true;
        output.SayHowItWent(done: false);
        return false;
    }

    /// <returns>Whether it was a notice or a command, however that went.</returns>
    public bool Run(string line, GmConsoleOutput output)
    {
        if (line is [NoticeMark, _, ..])
            output.Notice = line[1..];
        else if (line is [ChatPrefix.Command, _, ..])
            Dispatch(Split(line), output);
        else
            return false;
        return true;
    }

    /// <summary>The line of the trace for a packet that has left; null while nobody wants to see it.</summary>
    public string? SentLine(ushort opcode)
    {
        if (!tracing)
            return null;
        var line = $"({traceNumber:000}) Message : 0x{opcode:x4}";
        traceNumber = (traceNumber + 1) % TraceNumbers;
        return line;
    }

    void Dispatch(string[] pieces, GmConsoleOutput output)
    {
        // An indented line of a command file begins with an empty piece.
        var word = pieces[0] is [_, .. var rest] ? rest.ToLowerInvariant() : "";
        var done = false;
        depth++;
        try
        {
            done = depth <= MaxDepth && Handlers.TryGetValue(word, out var handler) && handler(this, pieces, output);
        }
        finally
        {
            depth--;
        }
        output.SayHowItWent(done);
    }

    // Two blanks in a row have an empty piece between them, and a command with one piece too many fails.
    static string[] Split(string line) => [.. line.Split(' ').Take(MaxPieces)];
}
