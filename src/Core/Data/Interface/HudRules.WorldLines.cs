using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

// Lines of the world, which name their colour in a tag; known colours tell the kind of line.
public static partial class HudRules
{
    const uint White = 0xFFFFFFFF;
    const string ColorBegin = "<color=#", ColorEnd = "</color>";
    const int ShortColor = 3, LongColor = 6;

    static readonly Dictionary<string, ChatType> TypeByColor = new(StringComparer.OrdinalIgnoreCase)
    {
        ["fff"] = ChatType.All, ["e9f"] = ChatType.Private, ["6f6"] = ChatType.AllGm, ["f96"] = ChatType.AllGm,
        ["8ef"] = ChatType.Party, ["fe8"] = ChatType.Guild, ["fc6"] = ChatType.Global,
    };

    /// <summary>Parts a line of the world from its colour tag.</summary>
    /// <returns>The chat type that the colour stands for, otherwise <see cref="SystemChat"/>.</returns>
    public static ChatType SplitWorldLine(string? line, out string text, out uint argb)
    {
        (text, argb) = (line ?? "", White);
        if (!text.StartsWith(ColorBegin, StringComparison.Ordinal))
            return SystemChat;
        var rest = text.AsSpan(ColorBegin.Length);
        var length = rest.IndexOf('>');
        if (length is not (ShortColor or LongColor)
            || !uint.TryParse(rest[..length], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgb))
            return SystemChat;
        var digits = rest[..length].ToString();
        rest = rest[(length + 1)..];
        text = (rest.EndsWith(ColorEnd, StringComparison.Ordinal) ? rest[..^ColorEnd.Length] : rest).ToString();
        // A short colour doubles each digit.
        argb = 0xFF000000 | (length == LongColor ? rgb : ((rgb & 0xF00) << 8 | (rgb & 0xF0) << 4 | rgb & 0xF) * 17);
        return TypeByColor.TryGetValue(digits, out var type) ? type : SystemChat;
    }
}
