/*
 * Decides which names Rename accepts: null, a wrong length or any non-ASCII letter makes it throw.
 */
namespace ZyrMobile.Net;

// What a pet may be called.
static partial class CosProtocol
{
    public const int ShortestName = 2, LongestName = 12;

    public static bool IsValidName(string? name) =>
        name is { Length: >= ShortestName and <= LongestName } && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
}
