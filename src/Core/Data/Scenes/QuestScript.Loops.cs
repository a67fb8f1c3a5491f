/*
 * Unrolls loop blocks into plain lines. ReadLoop collects the headers and the body, Repeat runs
 * through the loops from the outermost inwards, FillLoops puts their present values into each body
 * line, and ReadLine then reads the result as if it stood in the file. The Loop objects carry the
 * state: Repeat sets Current, from which FillLoops gets Value.
 */
using System.Globalization;

namespace ZyrMobile.Data;

// Blocks that repeat: headers, then lines between braces. The last header is the outermost loop.
public sealed partial class QuestScript
{
    const string HeaderWord = "SS_LOOP", Reference = "#loop(";
    const int MaxHeaders = 64, MaxReferences = 64;

    static bool IsLoopHeader(string line) => line.StartsWith(HeaderWord, StringComparison.Ordinal);

    /// <returns>False when the file has no more to give.</returns>
    bool ReadLoop(LineReader reader)
    {
        // Errors about the block as a whole name its first header.
        var number = reader.Number;
        var loops = new List<Loop> { Loop.Of(reader.Line) };
        while (true)
        {
            if (!reader.Next())
                return Missing("an SS_LOOP without its \"{\"");
            if (reader.Line[0] == '{')
                break;
            if (!IsLoopHeader(reader.Line))
            {
                errors.Add(new(reader.Number, "an SS_LOOP not followed by \"{\""));
                // The headers are dropped, but this line is still read once as a plain one.
                return ReadLine(reader.Line, reader.Number) != Outcome.Full;
            }
            if (loops.Count < MaxHeaders)
                loops.Add(Loop.Of(reader.Line));
        }
        var body = new List<(string Line, int Number)>();
        while (true)
        {
            if (!reader.Next())
                return Missing("an SS_LOOP block without its \"}\"");
            if (reader.Line[0] == '}')
                break;
            if (body.Count < MaxLoopLines)
                body.Add((reader.Line, reader.Number));
        }
        // One budget is shared by all levels, so nested loops can't multiply past it.
        var budget = MaxLoopLines;
        if (body.Count > 0)
            Repeat(loops, loops.Count - 1, body, number, ref budget);
        // Even after a block that was cut short, reading goes on behind its brace.
        return true;

        bool Missing(string what)
        {
            errors.Add(new(number, what));
            return false;
        }
    }

    /// <returns>False when the whole block ends.</returns>
    bool Repeat(List<Loop> loops, int level, List<(string Line, int Number)> body, int number, ref int budget)
    {
        var loop = loops[level];
        // The comparison is unsigned: a negative start makes no pass below an end of 0 or more,
        // while a negative end counts as a huge one and is left to the budget to stop.
        for (loop.Current = loop.Start; (uint)loop.Current < (uint)loop.End; loop.Current++)
            if (level > 0)
            {
                var before = budget;
                // A pass that emits nothing costs time as well.
                if (!Repeat(loops, level - 1, body, number, ref budget) || budget == before && --budget < 0)
                    return false;
            }
            else
                foreach (var (line, at) in body)
                {
                    if (--budget < 0)
                    {
                        errors.Add(new(number, $"an SS_LOOP block of more than {MaxLoopLines} lines: the rest is not read"));
                        return false;
                    }
                    if (!FillLoops(line, loops, out var filled, out var fault))
                        errors.Add(new(at, fault!));
                    var outcome = fault != null ? Outcome.Faulty : ReadLine(filled, at);
                    // A full script ends all levels, a faulty line only this pass: the next one
                    // still runs.
                    if (outcome == Outcome.Full)
                        return false;
                    // What follows a faulty line leans on it.
                    if (outcome == Outcome.Faulty)
                        break;
                }
        return true;
    }

    static bool FillLoops(string line, List<Loop> loops, out string filled, out string? fault)
    {
        fault = null;
        // The last reference comes first. With a value of 20, "#loop(5,n)" becomes 25. The name
        // may be shortened, and the first loop it fits counts. A reference that fits none ends the
        // search without a fault.
        for (var count = 0; count < MaxReferences && line.LastIndexOf(Reference, StringComparison.Ordinal) is >= 0 and var at; count++)
        {
            var from = at + Reference.Length;
            var comma = line.IndexOf(',', from);
            var end = comma < 0 ? -1 : line.IndexOf(')', comma);
            if (end < 0)
                break;
            if (comma - from > MaxLoopOffset)
            {
                (filled, fault) = (line, $"a #loop( offset of {comma - from} characters");
                return false;
            }
            var name = line[(comma + 1)..end];
            if (loops.Find(loop => loop.Name.StartsWith(name, StringComparison.Ordinal)) is not { } named)
                break;
            line = $"{line[..at]}{Say(unchecked(named.Value + Wtol(line[from..comma])))}{line[(end + 1)..]}";
        }
        // Names are replaced wherever they stand, even within a word, inner loops first. The
        // length is checked before each, as a replacement can lengthen the line.
        foreach (var loop in loops)
            if (loop.Name != "" && line.Length <= MaxLineLength)
                line = line.Replace(loop.Name, Say(loop.Value), StringComparison.Ordinal);
        filled = line;
        if (line.Length > MaxLineLength)
            fault = $"a loop line longer than {MaxLineLength} characters";
        return fault == null;

        static string Say(int value) => value.ToString(CultureInfo.InvariantCulture);
    }

    sealed class Loop
    {
        public int Start { get; private init; }
        public int End { get; private init; }
        public int Mul { get; private init; }
        public string Name { get; private init; } = "";
        public int Current { get; set; }
        /// <summary>
        /// A header "SS_LOOP 0 3 10 n" runs Current through 0, 1 and 2, which gives 0, 10 and 20.
        /// </summary>
        public int Value => unchecked(Current * Mul);

        public static Loop Of(string header)
        {
            var parts = header.Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
            string Part(int i) => i < parts.Length ? parts[i] : "";
            // A missing part counts as 0 or as no name, so a header without an end makes no pass.
            return new() { Start = Wtol(Part(1)), End = Wtol(Part(2)), Mul = Wtol(Part(3)), Name = Part(4) };
        }
    }
}
