namespace ZyrMobile.Net;

// How long a pet's name may be.
static partial class CosProtocol
{
    public const int ShortestName = 2, LongestName = 12;

    public static bool IsValidName(string? name) =>
        name is { Length: >= ShortestName and <= LongestName } && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
}
