using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace ZyrMobile.IO;

/// <summary>Reads a file and parses it at once, in a buffer that each thread keeps for its next file.</summary>
public static class ThreadReadBuffer
{
    /// <summary>The largest buffer that an idle thread holds on to.</summary>
    public const int MaxKept = 1_048_576;

    const int Smallest = 4096;

    public static readonly Func<int, byte[]> Grow = static length =>
        new byte[length > MaxKept ? length : (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(length, Smallest))];

    [ThreadStatic] static byte[]? buffer;
    // While a parser reads from the buffer, further files on this thread get arrays of their own.
    [ThreadStatic] static bool lent;

    public static int KeptBytes => buffer?.Length ?? 0;

    /// <summary>
    /// Hands the file's bytes and length to a parser; false without calling it when there is no such
    /// file. The bytes are the parser's only until it returns.
    /// </summary>
    /// <param name="asStored">Leaves textures that hold a PNG picture as they are.</param>
    public static bool TryParse<T>(
        GameFileSystem files, string archive, string relativePath, Func<byte[], int, T> parse, [MaybeNullWhen(false)] out T result, bool asStored = false)
    {
        ArgumentNullException.ThrowIfNull(files);
        ArgumentNullException.ThrowIfNull(parse);
        result = default;
        if (lent)
        {
            if (files.Read(archive, relativePath) is not { } own)
                return false;
            result = parse(own, own.Length);
            return true;
        }

        var bytes = buffer;
        var length = files.ReadInto(archive, relativePath, ref bytes, Grow, asStored);
        if (bytes?.Length <= MaxKept)
            buffer = bytes;
        if (length < 0)
            return false;
        lent = true;
        try
        {
            result = parse(bytes!, length);
            return true;
        }
        finally
        {
            lent = false;
        }
    }
}
