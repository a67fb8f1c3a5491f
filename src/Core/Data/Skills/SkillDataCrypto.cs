using System.Runtime.InteropServices;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// Reads the skill files, which may be stored scrambled: a four-byte mark, then every byte combined with
/// a pattern that repeats after 256. It keeps the tables from casual editing and protects nothing.
/// </summary>
public static class SkillDataCrypto
{
    /// <summary>Lists the skill files.</summary>
    public const string ListFile = "skilldata.txt";

    public static ReadOnlySpan<byte> Mark => "ZSKL"u8;

    static readonly byte[] Pattern = [.. Enumerable.Range(0, 256).Select(static i => (byte)(i * 7 + 0x5B))];

    /// <summary>The plain bytes of each skill file, in the order of the list.</summary>
    public static IEnumerable<byte[]> ReadSkillFiles(GameFileSystem? files)
    {
        if (files is null)
            yield break;
        foreach (var part in RefObjectTable.ListedFiles(files, ListFile))
            if (files.Read("Media", RefObjectTable.TextDataDir + part) is { } bytes)
            {
                var start = Descramble(bytes, bytes.Length);
                yield return start == 0 ? bytes : bytes[start..];
            }
    }

    /// <summary>Makes a file readable in place.</summary>
    /// <returns>Where its text begins.</returns>
    public static int Descramble(byte[] bytes, int length)
    {
        if (!bytes.AsSpan(0, length).StartsWith(Mark))
            return 0;
        Combine(bytes.AsSpan(Mark.Length, length - Mark.Length));
        return Mark.Length;
    }

    public static byte[] Scramble(ReadOnlySpan<byte> plain)
    {
        byte[] bytes = [.. Mark, .. plain];
        Combine(bytes.AsSpan(Mark.Length));
        return bytes;
    }

    static void Combine(Span<byte> text)
    {
        var pattern = MemoryMarshal.Cast<byte, ulong>(Pattern);
        var words = MemoryMarshal.Cast<byte, ulong>(text);
        for (var i = 0; i < words.Length; i++)
            words[i] ^= pattern[i % pattern.Length];
        for (var i = words.Length * sizeof(ulong); i < text.Length; i++)
            text[i] ^= Pattern[i % Pattern.Length];
    }
}
