using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using ZyrMobile.Net;

namespace ZyrMobile.Client;

/// <summary>
/// Takes out of a text what must not leave the computer: the bytes of packets that carry logins or what players say, and
/// values that stand behind words such as "password". A text that it can't check is taken out whole.
/// </summary>
public static partial class ReportScrub
{
    public const string Removed = "[removed]";
    public const int MaxTextLength = 1 << 20;

    const int TimeoutMs = 250;

    public static string? Scrub(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return text;
        if (text.Length > MaxTextLength)
            return Removed;
        try
        {
            var clean = ScrubPacketLines(text);
            return clean.AsSpan().IndexOfAny('=', ':') < 0 ? clean : CredentialValue().Replace(clean, $"$1$2{Removed}");
        }
        catch (RegexMatchTimeoutException)
        {
            return Removed;
        }
    }

    /// <summary>The end of a text file, from a whole line on; null when there is none.</summary>
    public static string? ReadTail(string? path, int maxBytes)
    {
        if (string.IsNullOrEmpty(path) || maxBytes < 1)
            return null;
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            if (file.Length == 0)
                return null;
            var skipped = Math.Max(0, file.Length - maxBytes);
            file.Position = skipped;
            var bytes = new byte[Math.Min(file.Length, maxBytes)];
            var tail = bytes.AsSpan(0, file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false));
            if (skipped == 0)
                return Scrub(Encoding.UTF8.GetString(tail));
            var cut = tail.IndexOf((byte)'\n') + 1;
            if (cut == 0)
                cut = tail.Length;
            return Scrub($"[{skipped + cut} earlier bytes not sent]\n{Encoding.UTF8.GetString(tail[cut..])}");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            return null;
        }
    }

    /// <summary>The newest packets of a connection; null when it had none.</summary>
    public static string? TraceText(PacketTrace? trace, int maxChars)
    {
        if (trace is not { Count: > 0 } || maxChars < 1)
            return null;
        var writer = new StringWriter(CultureInfo.InvariantCulture);
        trace.WriteTo(writer);
        var text = writer.ToString();
        if (text.Length > maxChars)
        {
            var cut = text.IndexOf('\n', text.Length - maxChars);
            text = "[earlier packets not sent]\n" + (cut < 0 ? "" : text[(cut + 1)..]);
        }
        return Scrub(text);
    }

    static string ScrubPacketLines(string text) => NamesSensitiveOpcode(text)
        ? string.Join('\n', text.Split('\n').Select(static line => NamesSensitiveOpcode(line) ? HexRun().Replace(line, Removed) : line))
        : text;

    static bool NamesSensitiveOpcode(string text)
    {
        if (!text.Contains("0x", StringComparison.OrdinalIgnoreCase))
            return false;
        for (var opcode = OpcodeToken().Match(text); opcode.Success; opcode = opcode.NextMatch())
            if (PacketTrace.IsSensitive(ushort.Parse(opcode.Groups[1].ValueSpan, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture)))
                return true;
        return false;
    }

    [GeneratedRegex("(?<![0-9A-Za-z])0[xX]([0-9A-Fa-f]{4})(?![0-9A-Za-z])", RegexOptions.CultureInvariant, TimeoutMs)]
    private static partial Regex OpcodeToken();

    // At least four bytes, with blanks or hyphens between them.
    [GeneratedRegex(@"(?<![0-9A-Za-z])[0-9A-Fa-f]{2}(?:[ \-][0-9A-Fa-f]{2}){3,}(?![0-9A-Za-z])", RegexOptions.CultureInvariant, TimeoutMs)]
    private static partial Regex HexRun();

    [GeneratedRegex("""(?<![A-Za-z])(password|passwd|passcode|pwd|pass|secret|token)(["']?\s*[:=]\s*)(?:"[^"\r\n]*"|'[^'\r\n]*'|[^\s,;]+)""",
        RegexOptions.CultureInvariant | RegexOptions.IgnoreCase, TimeoutMs)]
    private static partial Regex CredentialValue();
}
