using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace ZyrMobile.IO;

/// <summary>
/// One line of a game text file, cut at its tabs on first use. Lines and cells are views into the
/// file; one row object serves a whole file, so keep copies of what must outlive the next step.
/// </summary>
public sealed class TextRow
{
    // Code with wider vectors isn't compiled ahead, and the tables are read once, right after the start.
    static readonly Vector128<ushort> Tabs = Vector128.Create((ushort)'\t');

    byte[]? bytes;
    string text = "";
    int byteStart, byteEnd;
    int lineStart, lineLength;
    int count = -1;
    // Cell i starts at cellStarts[i] within the line and ends one before cellStarts[i + 1].
    int[] cellStarts = new int[17];

    public static TextRow Of(string? line)
    {
        var row = new TextRow();
        row.Set(line);
        return row;
    }

    public void Set(string? line)
    {
        UseText(line);
        SetLine(0, text.Length);
    }

    public void UseText(string? source)
    {
        text = source ?? "";
        bytes = null;
        SetLine(0, 0);
    }

    /// <summary>Reads UTF-16 little-endian units in place.</summary>
    public void UseBytes(byte[] source, int start, int end)
    {
        ArgumentNullException.ThrowIfNull(source);
        if (start < 0 || end < start || end > source.Length)
            throw new ArgumentOutOfRangeException(nameof(end));
        (bytes, byteStart, byteEnd) = (source, start, end);
        SetLine(0, 0);
    }

    /// <summary>Points the row at a part of its source, in characters.</summary>
    public void SetLine(int start, int length) => (lineStart, lineLength, count) = (start, length, -1);

    public ReadOnlySpan<char> All => bytes is null
        ? text
        : MemoryMarshal.Cast<byte, char>(bytes.AsSpan(byteStart, byteEnd - byteStart));

    public ReadOnlySpan<char> Line => All.Slice(lineStart, lineLength);
    public string LineText => Line.ToString();
    public int CharCount => bytes is null ? text.Length : (byteEnd - byteStart) / 2;
    public bool IsComment => SpanText.IsComment(Line);

    public char CharAt(int index) => All[index];

    /// <summary>The first line break at or after a place, or the source's length.</summary>
    public int FindLineEnd(int from)
    {
        var found = All[from..].IndexOfAny('\r', '\n');
        return found < 0 ? CharCount : from + found;
    }

    public int Count
    {
        get
        {
            if (count < 0)
                Cut();
            return count;
        }
    }

    public ReadOnlySpan<char> this[int cell]
    {
        get
        {
            if ((uint)cell >= (uint)Count)
                throw new IndexOutOfRangeException($"Cell {cell} of a row of {count}");
            var start = lineStart + cellStarts[cell];
            var length = cellStarts[cell + 1] - 1 - cellStarts[cell];
            return bytes is null
                ? text.AsSpan(start, length)
                : MemoryMarshal.Cast<byte, char>(bytes.AsSpan(byteStart + start * 2, length * 2));
        }
    }

    public string Text(int cell) => this[cell].ToString();
    public string? TextOrNull(int cell) => (uint)cell < (uint)Count ? Text(cell) : null;
    public bool Is(int cell, string? value) => (uint)cell < (uint)Count && SpanText.Same(this[cell], value);
    public bool TrimmedIs(int cell, string? value) => (uint)cell < (uint)Count && SpanText.Same(this[cell].Trim(), value);

    public void Cut()
    {
        var line = Line;
        var units = MemoryMarshal.Cast<char, ushort>(line);
        var cells = 1;
        var at = 0;
        if (Vector128.IsHardwareAccelerated)
            for (; at <= units.Length - Vector128<ushort>.Count; at += Vector128<ushort>.Count)
            {
                var hits = Vector128.Equals(Vector128.Create(units.Slice(at, Vector128<ushort>.Count)), Tabs).ExtractMostSignificantBits();
                if (hits == 0)
                    continue;
                if (cells + Vector128<ushort>.Count >= cellStarts.Length)
                    Grow();
                for (; hits != 0; hits &= hits - 1)
                    cellStarts[cells++] = at + BitOperations.TrailingZeroCount(hits) + 1;
            }
        for (; at < units.Length; at++)
            if (units[at] == '\t')
            {
                if (cells + 1 >= cellStarts.Length)
                    Grow();
                cellStarts[cells++] = at + 1;
            }
        cellStarts[cells] = line.Length + 1;
        count = cells;
    }

    void Grow() => Array.Resize(ref cellStarts, cellStarts.Length * 2);
}
