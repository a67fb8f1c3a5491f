using ZyrMobile.Data;

namespace ZyrMobile.Net;

public static partial class AlchemyProtocol
{
    /// <summary>The longest text that a pattern is filled to.</summary>
    public const int MaxFormatted = 1024;

    /// <summary>Fills a game text with arguments in order; a missing one writes nothing.</summary>
    public static string Format(string? pattern, params object?[]? arguments)
    {
        var text = GameTextFormat.Fill(pattern, arguments);
        return text.Length <= MaxFormatted ? text : text[..MaxFormatted];
    }
}
