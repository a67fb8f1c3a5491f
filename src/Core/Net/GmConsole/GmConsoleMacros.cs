using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Lines that a game master keeps on F5 to F12.</summary>
public sealed class GmConsoleMacros
{
    public const int Count = 8, FirstKey = 5;

    /// <summary>Stands in the file for a key without a line.</summary>
    public const string EmptyLine = "empty";

    const string LineEnd = "\r\n";

    readonly string[] lines = [.. Enumerable.Repeat("", Count)];

    public static string SavedLine(int key, string? text) => $"F{key} : {text}";

    /// <param name="key">5 to 12; others have no line.</param>
    public string? Get(int key) => Has(key) ? lines[key - FirstKey] : null;

    public bool Set(int key, string? text)
    {
        if (!Has(key))
            return false;
        lines[key - FirstKey] = text ?? "";
        return true;
    }

    public void Load(byte[]? file)
    {
        if (file == null)
            return;
        var read = ZyrText.DecodeKept(file).ReplaceLineEndings("\n").Split('\n');
        for (var i = 0; i < Count; i++)
            lines[i] = read.ElementAtOrDefault(i) is { } line and not EmptyLine ? line : "";
    }

    public byte[] Save() => ZyrText.EncodeKept(string.Concat(lines.Select(static line => (line.Length > 0 ? line : EmptyLine) + LineEnd)));

    static bool Has(int key) => key is >= FirstKey and < FirstKey + Count;
}
