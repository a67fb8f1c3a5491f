using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Links in lines: to an item, which the line names between < and >, and to web pages.
public static partial class ChatAdvanced
{
    /// <summary>Stands before each letter of a web link and underlines it.</summary>
    public const char UrlMark = '\u035F';

    const int FirstInventorySlot = 13, MaxRecord = 512, MaxUrl = 255, LongestLine = 1023;

    public static bool HasLinkMarks(string? text) => text != null && text.Contains('<') && text.Contains('>');

    /// <summary>The input with an item's name; null when it has a link already or would get too long.</summary>
    public static string? LinkText(string? input, string? itemName, int maxCharacters)
    {
        if (HasLinkMarks(input))
            return null;
        var text = $"{input} <{(string.IsNullOrEmpty(itemName) ? "?" : itemName)}> ";
        return text.Length <= Math.Min(maxCharacters, LongestLine) ? text : null;
    }

    /// <summary>Tells the server which item of the bag a line links.</summary>
    /// <returns>False when it links none.</returns>
    public static bool AppendLinkSlot(Packet? packet, ChatType type, string? text, int bagIndex)
    {
        if (packet == null || bagIndex is < 0 or > byte.MaxValue - FirstInventorySlot || !SendsLink(type) || !HasLinkMarks(text))
            return false;
        packet.WriteUInt8((byte)(bagIndex + FirstInventorySlot));
        return true;
    }

    /// <summary>Reads what may follow a line's text.</summary>
    /// <param name="record">The linked item.</param>
    public static void ReadExtras(Packet? packet, ChatType type, out uint color, out byte[]? record)
    {
        (color, record) = (0, null);
        if (packet == null)
            return;
        if (type == ChatType.Global && packet.RemainingRead() >= sizeof(uint) && packet.ReadUInt32() is not 0 and var given)
            color = MadeOpaque(given);
        if (SendsLink(type) && packet.RemainingRead() is > 0 and <= MaxRecord and var length)
            record = packet.ReadUInt8Array((int)length);
    }

    /// <summary>Underlines the web links of a line.</summary>
    public static string MarkUrls(string text, out string? first)
    {
        first = FirstUrl(text);
        if (first == null)
            return text;
        var marked = new StringBuilder(text.Length * 2);
        for (var i = 0; i < text.Length;)
        {
            var end = i + UrlLength(text.AsSpan(i));
            if (end == i)
                marked.Append(text[i++]);
            for (; i < end; i++)
            {
                if (!char.IsLowSurrogate(text[i]))
                    marked.Append(UrlMark);
                marked.Append(text[i]);
            }
        }
        return marked.Length > LongestLine ? text : marked.ToString();
    }

    public static string WithoutMarks(string text) => text.Replace($"{UrlMark}", "");

    public static string? FirstUrl(string? text)
    {
        for (var i = text?.IndexOf("http", StringComparison.Ordinal) ?? -1; i >= 0; i = text!.IndexOf("http", i + 1, StringComparison.Ordinal))
            if (UrlLength(text.AsSpan(i)) is > 0 and var length)
                return text!.Substring(i, length);
        return null;
    }

    /// <summary>Whether a tap on a link may open it.</summary>
    public static bool IsOpenableUrl(string? link) =>
        link is { Length: <= MaxUrl } && UrlLength(link) > 0 && Uri.TryCreate(link, UriKind.Absolute, out var uri) && uri.Scheme is ("http" or "https");

    static bool SendsLink(ChatType type) => type is >= ChatType.All and <= ChatType.Global or ChatType.Union or ChatType.Academy;

    /// <summary>How long the web link is that a text begins with; 0 for none.</summary>
    static int UrlLength(ReadOnlySpan<char> text)
    {
        if (!text.StartsWith("http://") && !text.StartsWith("https://"))
            return 0;
        var blank = text.IndexOf(' ');
        return Math.Min(blank < 0 ? text.Length : blank, MaxUrl);
    }
}
