using System.Collections.Frozen;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One thing that a scene does.</summary>
/// <param name="TimeMs">From the scene's start.</param>
/// <param name="Args">What follows the word, without quotes.</param>
/// <param name="Line">In the file, from 1.</param>
/// <param name="Text">The whole line with its quotes, in which some commands look for a path.</param>
public sealed record QuestScriptCommand(int TimeMs, string Name, string[] Args, int Line = 0, string Text = "");

/// <summary>A line that counts for nothing, and why.</summary>
public readonly record struct QuestScriptIssue(int Line, string Message)
{
    public override string ToString() => $"line {Line}: {Message}";
}

/// <summary>
/// A scripted scene: a file with one timed command a line, blocks that repeat, and words that are filled in. A faulty
/// line is named and left out. All is bounded, whatever a file says.
/// </summary>
public sealed partial class QuestScript
{
    public const string Folder = @"script\q_script\";
    public const int MaxLines = 65536, MaxLineLength = 2047, MaxTokenLength = 1024, MaxTokens = 64, MaxRandPerLine = 64;
    public const int MaxCommands = 4096, MaxLoopLines = 4096, MaxLoopOffset = 9, MaxNameLength = 128, RandMax = 32767;

    static readonly FrozenSet<string> Known = FrozenSet.Create(StringComparer.Ordinal,
        "S_SetWorldTime", "S_Start", "S_End", "S_SubTitle", "S_ChatPlayer", "S_ChatNotice", "S_ObjectCreate", "S_ObjectCreateIndex", "S_ObjectOptionSet",
        "S_ObjectEquipSet", "S_ObjectEquipSetIndex", "S_ObjectRelease", "S_ObjectMoveTo", "S_ObjectAniToName", "S_ObjectAniToNameDel", "S_ObjectAniToIndex",
        "S_ObjectAniToIndexDel", "S_ObjectAniStopAll", "S_ObjectTurn", "S_ObjectMotionState", "S_EffectCreate", "S_EffectRelease", "S_DecoEftAdd",
        "S_DecoEftClear", "S_StaticCreate", "S_StaticCreateEx", "S_StaticRelease", "S_TextBoxCreate", "S_TextBoxCreateEx", "S_TextBoxAdd", "S_TextBoxRelease",
        "S_TextBoxDel", "S_TextBoxDelAll", "S_TextBoxAniCreate", "S_TextBoxAniCreateEx", "S_TextBoxAniRelease", "S_TextBoxAniAdd", "S_TextBoxAniDelAll",
        "S_Teleport", "S_Lighting", "S_SoundPlay", "S_CameraCreate", "S_CameraRelease", "S_CameraInsert", "S_CameraStart", "S_CameraTeleport", "S_CameraShake",
        "S_CameraSetState", "S_TextureFade", "S_NonCharacterCreate", "S_DecoSkillTarget", "S_Ride", "S_SetBGM", "S_ViewSightRanger");

    readonly Func<int, int, int> rand;
    readonly IReadOnlyList<string>? party;
    readonly List<QuestScriptCommand> collected = [];
    readonly List<QuestScriptIssue> errors = [];

    QuestScript(Func<int, int, int>? rand, IReadOnlyList<string>? party) => (this.rand, this.party) = (rand ?? new Random().Next, party);

    /// <summary>By their time; those of one time in the file's order.</summary>
    public IReadOnlyList<QuestScriptCommand> Commands { get; private set; } = [];
    public IReadOnlyList<QuestScriptIssue> Errors => errors;

    /// <param name="rand">Gives a whole number from the first up to below the second.</param>
    /// <param name="party">Names of the player's party; null without one.</param>
    /// <returns>Null when there is no such scene.</returns>
    public static QuestScript? Load(GameFileSystem? files, string? name, Func<int, int, int>? rand, IReadOnlyList<string>? party) =>
        PathOf(name) is { } path && files?.Read("Media", path) is { } bytes ? Parse(RefObjectTable.TextLines(bytes), rand, party) : null;

    /// <summary>Null for a name that leads out of the folder.</summary>
    public static string? PathOf(string? name) =>
        name is not { Length: > 0 and <= MaxNameLength } || name[0] == '|' || name.Contains("..") || name.AsSpan().ContainsAny(@"\/:") || name.Any(char.IsControl)
            ? null
            : $"{Folder}{AsciiLower(name)}.txt";

    public static QuestScript Parse(IEnumerable<string>? lines, Func<int, int, int>? rand, IReadOnlyList<string>? party)
    {
        var script = new QuestScript(rand, party);
        using var reader = new LineReader(lines ?? [], script.errors);
        while (reader.Next())
            if (!(IsLoopHeader(reader.Line) ? script.ReadLoop(reader) : script.ReadLine(reader.Line, reader.Number) != Outcome.Full))
                break;
        script.Commands = [.. script.collected.OrderBy(static command => command.TimeMs)];
        return script;
    }

    public static bool IsKnown(string? word) => word != null && Known.Contains(word);

    enum Outcome { Done, Faulty, Full }

    Outcome ReadLine(string line, int number)
    {
        line = line.TrimStart('\t', '\n', '\r', ' ');
        if (!ExpandRand(ref line, out var fault) || !ExpandParty(ref line, out fault) || Tokens(line, out fault) is not { } tokens)
            return Refuse(fault!);
        if (tokens.Count < 2)
            return Refuse("no command name");
        if (!IsKnown(tokens[1]))
            return Refuse($"unknown command {tokens[1]}");
        if (!TryTimeMs(tokens[0], out var time))
            return Refuse($"the time {tokens[0]} is out of range");
        if (collected.Count >= MaxCommands)
        {
            Refuse($"more than {MaxCommands} commands: the rest is not read");
            return Outcome.Full;
        }
        collected.Add(new(time, tokens[1], [.. tokens.Skip(2)], number, line));
        return Outcome.Done;

        Outcome Refuse(string why)
        {
            errors.Add(new(number, why));
            return Outcome.Faulty;
        }
    }

    // Times are kept as single numbers: 2.3 seconds are 2299 ms.
    static bool TryTimeMs(string token, out int time)
    {
        var ms = (float)Wtof(token) * 1000.0;
        time = ToInt(ms);
        return ms is > int.MinValue - 1.0 and < int.MaxValue + 1.0;
    }

    static List<string>? Tokens(string line, out string? fault)
    {
        var tokens = new List<string>();
        var token = new System.Text.StringBuilder();
        var isQuoted = false;
        fault = null;
        foreach (var c in line)
            if (c == '"')
                isQuoted = !isQuoted;
            else if (c is ' ' or '\t' && !isQuoted)
                End();
            else if (token.Length < MaxTokenLength)
                token.Append(c);
            else
                fault ??= $"a token longer than {MaxTokenLength} characters";
        End();
        if (tokens.Count > MaxTokens)
            fault ??= $"more than {MaxTokens} tokens in a line";
        return fault == null ? tokens : null;

        void End()
        {
            if (token.Length > 0)
                tokens.Add(token.ToString());
            token.Clear();
        }
    }
}
