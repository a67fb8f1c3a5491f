using System.Collections.Concurrent;
using System.Text;
using System.Text.Unicode;

namespace ZyrMobile.IO;

/// <summary>Text encodings of game files and messages, and the rules for text that players type.</summary>
public static partial class ZyrText
{
    /// <summary>The code page of player text on the wire.</summary>
    public const int PlayerTextCodePage = 1252;

    public static readonly Encoding Latin1 = Encoding.Latin1;

    /// <summary>Game files' own strings are kept byte for byte, whatever code page they were written in.</summary>
    public static readonly Encoding Korean = Latin1;

    static readonly ConcurrentDictionary<int, Encoding> CodePages = new();

    /// <summary>True while the shown language is Vietnamese, whose letters travel as single bytes.</summary>
    public static bool Tcvn3PlayerText { get; set; }

    /// <summary>The encoding of a Windows code page, or <see cref="Latin1"/> where there is none.</summary>
    public static Encoding CodePage(int codePage) => CodePages.GetOrAdd(codePage, static number =>
    {
        try
        {
            return CodePagesEncodingProvider.Instance.GetEncoding(number) ?? Encoding.GetEncoding(number);
        }
        catch (Exception refused) when (refused is ArgumentException or NotSupportedException)
        {
            return Latin1;
        }
    });

    /// <summary>Whether a text comes back from the code page as it was.</summary>
    public static bool FitsCodePage(string text)
    {
        var letters = CodePage(PlayerTextCodePage);
        return letters.GetString(letters.GetBytes(text)) == text;
    }

    /// <summary>For a file of what somebody typed: in the code page where it has all the letters, else in UTF-8.</summary>
    public static byte[] EncodeKept(string text) => (FitsCodePage(text) ? CodePage(PlayerTextCodePage) : Encoding.UTF8).GetBytes(text);
    public static string DecodeKept(ReadOnlySpan<byte> bytes) => (Utf8.IsValid(bytes) ? Encoding.UTF8 : CodePage(PlayerTextCodePage)).GetString(bytes);

    /// <summary>Reads what a player typed: the senders' programs write UTF-8, the code page or Vietnamese letter codes.</summary>
    public static string DecodePlayerText(ReadOnlySpan<byte> bytes, int codePage)
    {
        if (bytes.IsEmpty)
            return "";
        var isUtf8 = !Ascii.IsValid(bytes) && Utf8.IsValid(bytes);
        var text = (isUtf8 ? Encoding.UTF8 : CodePage(codePage)).GetString(bytes);
        // Vietnamese codes travel as single bytes: what is UTF-8 needs no guessing.
        return Tcvn3PlayerText ? Tcvn3.ForScreen(text) : isUtf8 ? text : Tcvn3.ForPlainScreen(text);
    }

    public static byte[] EncodePlayerText(string? text, int codePage)
    {
        if (string.IsNullOrEmpty(text))
            return [];
        if (Ascii.IsValid(text))
            return CodePage(codePage).GetBytes(text);
        return (IsSingleBytes(text) ? Latin1 : Encoding.UTF8).GetBytes(text);
    }

    /// <summary>How many bytes <see cref="EncodePlayerText"/> gives for the text.</summary>
    public static int PlayerTextByteCount(string? text) =>
        string.IsNullOrEmpty(text) ? 0 : IsSingleBytes(text) ? text.Length : Encoding.UTF8.GetByteCount(text);

    /// <summary>The longest beginning that needs at most so many bytes; a surrogate pair stays whole.</summary>
    public static string FitPlayerText(string? text, int maxBytes)
    {
        if (string.IsNullOrEmpty(text) || maxBytes < 1)
            return "";
        if (IsSingleBytes(text))
            return text.Length <= maxBytes ? text : text[..maxBytes];

        var (at, size) = (0, 0);
        foreach (var rune in text.EnumerateRunes())
        {
            // A lone surrogate arrives here as the replacement character: one unit and three bytes, as it is encoded.
            size += rune.Utf8SequenceLength;
            if (size > maxBytes)
                return text[..at];
            at += rune.Utf16SequenceLength;
        }
        return text;
    }

    static bool IsSingleBytes(string text) => Tcvn3PlayerText && !text.AsSpan().ContainsAnyExceptInRange('\0', '\u00FF');
}
