using System.Runtime.InteropServices;
using System.Text;

namespace ZyrMobile.IO;

/// <summary>
/// Walks game text files line by line. UTF-16 little-endian files, the normal case, are read in
/// place; any other is decoded once, by its byte order mark.
/// </summary>
public static class TextRows
{
    // Without a mark of its own, so that the reader looks at the file's first.
    static readonly UnicodeEncoding Utf16 = new(bigEndian: false, byteOrderMark: false);

    /// <summary>The rows of a file, each the same object pointed at the next line; none without bytes.</summary>
    public static IEnumerable<TextRow> Read(byte[]? bytes) => Read(bytes, bytes?.Length ?? 0);

    public static IEnumerable<TextRow> Read(byte[]? bytes, int byteCount) => Read(bytes, 0, byteCount);

    public static IEnumerable<TextRow> Read(byte[]? bytes, int first, int byteCount)
    {
        if (bytes is null)
            yield break;
        if (byteCount < 0 || first < 0 || byteCount > bytes.Length - first)
            throw new ArgumentOutOfRangeException(nameof(byteCount));

        var row = new TextRow();
        if (PlainUtf16(bytes.AsSpan(first, byteCount), out var start))
            row.UseBytes(bytes, first + start, first + byteCount);
        else
            row.UseText(Decode(bytes, first, byteCount));

        var length = row.CharCount;
        for (var at = 0; at < length;)
        {
            var end = row.FindLineEnd(at);
            row.SetLine(at, end - at);
            yield return row;
            at = end + 1;
            if (at < length && row.CharAt(end) == '\r' && row.CharAt(at) == '\n')
                at++;
        }
    }

    public static IEnumerable<string> Lines(byte[]? bytes)
    {
        foreach (var row in Read(bytes))
            yield return row.LineText;
    }

    /// <summary>Whether the bytes can be read in place, from <paramref name="start"/> on.</summary>
    public static bool PlainUtf16(byte[] bytes, int length, out int start) => PlainUtf16(bytes.AsSpan(0, length), out start);

    static bool PlainUtf16(ReadOnlySpan<byte> data, out int start)
    {
        start = 0;
        if (data.Length % 2 != 0 || data is [0xFE, 0xFF, ..] or [0xEF, 0xBB, 0xBF, _, ..])
            return false;
        if (data is [0xFF, 0xFE, ..])
        {
            if (data is [_, _, 0, 0, ..])
                return false;
            start = 2;
        }
        return PairsAreWhole(MemoryMarshal.Cast<byte, char>(data[start..]));
    }

    /// <summary>Reads text of any encoding that names itself by a mark; without one it is UTF-16 little-endian.</summary>
    public static string Decode(byte[] bytes, int length) => Decode(bytes, 0, length);

    static string Decode(byte[] bytes, int first, int length)
    {
        using var reader = new StreamReader(new MemoryStream(bytes, first, length), Utf16, detectEncodingFromByteOrderMarks: true);
        return reader.ReadToEnd();
    }

    static bool PairsAreWhole(ReadOnlySpan<char> text)
    {
        while (true)
        {
            var at = text.IndexOfAnyInRange('\uD800', '\uDFFF');
            if (at < 0)
                return true;
            if (at + 1 >= text.Length || !char.IsSurrogatePair(text[at], text[at + 1]))
                return false;
            text = text[(at + 2)..];
        }
    }
}
