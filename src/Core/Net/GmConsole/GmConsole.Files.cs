using System.Text;
using System.Text.RegularExpressions;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

// Lines that wait for their turn: those of command files, and monsters that come in several batches.
public sealed partial class GmConsole
{
    const string ChatStrings = "ChatString.txt";

    readonly Queue<(double Interval, string Line)> queue = [];
    double timerInterval, timerDue;

    public int Queued => queue.Count;
    public bool TimerOn { get; private set; }

    /// <summary>Runs the next waiting line when its time has come.</summary>
    /// <returns>Whether something came of it.</returns>
    public bool Tick(double nowMs, GmConsoleOutput output)
    {
        NowMs = nowMs;
        if (!TimerOn || nowMs < timerDue)
            return false;
        output.Clear();
        if (queue.Count == 0)
        {
            TimerOn = false;
            output.Say("[CF Kill]", ConsoleMessageColor);
            return true;
        }
        RunNext(output);
        // Each line brings its own pace, and may have stopped everything.
        if (TimerOn)
            StartTimer(queue.TryPeek(out var next) ? next.Interval : timerInterval);
        return true;
    }

    /// <summary>The lines of a command file, without comments and empty ones.</summary>
    /// <param name="file">UTF-16 behind its byte-order mark.</param>
    internal static List<string> ScriptLines(byte[] file)
    {
        var start = file is [0xFF, 0xFE, ..] ? 2 : 0;
        var text = Encoding.Unicode.GetString(file, start, (file.Length - start) & ~1);
        return [.. Comments().Replace(text, "").ReplaceLineEndings("\n").Split('\n').Select(static line => line.TrimEnd()).Where(static line => line.Length > 0)];
    }

    static bool RunFileLine(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        var number = Wtol(pieces[2]);
        if (number is < 1 or > MostFileLine || console.ReadFile?.Invoke(pieces[1]) is not { } file)
            return false;
        if (ScriptLines(file) is var lines && number <= lines.Count)
            console.Dispatch(Split(lines[number - 1]), output);
        return true;
    }

    static bool RunFile(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        var interval = Math.Truncate(ScanF(pieces[2]) * 1000);
        if (interval <= 0)
            return true;
        if (console.ReadFile?.Invoke(pieces[1]) is { } file)
            foreach (var line in ScriptLines(file))
                console.Wait(interval, line);
        else if (console.queue.Count == 0)
            return false;
        else
            // Without another file, those that wait go on at the new pace.
            for (var left = console.queue.Count; left > 0; left--)
                console.Wait(interval, console.queue.Dequeue().Line);
        console.StartTimer(interval);
        if (console.queue.Count > 0)
            console.RunNext(output);
        return true;
    }

    static bool SpawnMany(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (pieces.Length < 3 || console.Monster(pieces[1]) is not { } monster)
            return false;
        var count = AllDigits(pieces[2]) ? Math.Max(Number(pieces[2]), 1) : 1;
        var batches = (count - 1) / Zoe2Batch;
        if (batches > 0)
        {
            if (pieces.Length < 4)
                return false;
            var interval = Math.Max(Math.Floor(ScanF(pieces[3]) * 1000), 0);
            if (!console.TimerOn)
                console.StartTimer(interval);
            for (var i = 0; i < batches && console.queue.Count < MaxQueued; i++)
                console.Wait(interval, $"{pieces[0]} {pieces[1]} {Zoe2Batch}");
        }
        return output.Send(Spawn(monster, count - batches * Zoe2Batch));
    }

    static bool SayChatString(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (console.FindChatString(pieces[1]) is { } text)
            return output.Do(GmActionKind.Chat, (uint)ChatType.AllGm, text: ChatText(text));
        output.Say("ChatString Error. -> " + pieces[1]);
        return true;
    }

    /// <summary>A prepared text stands below its name: ##"name"</summary>
    string? FindChatString(string name)
    {
        if (ReadFile?.Invoke(ChatStrings) is not { } file)
            return null;
        var lines = ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(file).ReplaceLineEndings("\n").Split('\n');
        var at = Array.IndexOf(lines, $"##\"{name}\"");
        if (at < 0 || at + 1 == lines.Length)
            return null;
        // A closing character ends each line but the file's last.
        return at + 2 < lines.Length && lines[at + 1] is [.. var text, _] ? text : lines[at + 1];
    }

    bool ClearQueue()
    {
        TimerOn = false;
        queue.Clear();
        return true;
    }

    void Wait(double interval, string line)
    {
        if (queue.Count < MaxQueued)
            queue.Enqueue((interval, line));
    }

    void StartTimer(double interval) => (TimerOn, timerInterval, timerDue) = (true, interval, NowMs + interval);

    void RunNext(GmConsoleOutput output)
    {
        output.Say($"[CF:{queue.Count}] - {queue.Peek().Line}", ConsoleMessageColor);
        Run(queue.Dequeue().Line, output);
    }

    // A comment that nobody ends goes to the end of the file.
    [GeneratedRegex(@"/\*.*?(\*/|\z)|//[^\r\n]*", RegexOptions.Singleline)]
    private static partial Regex Comments();
}
