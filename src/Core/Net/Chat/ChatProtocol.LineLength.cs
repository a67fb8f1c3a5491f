namespace ZyrMobile.Net;

// How long a line may be.
public static partial class ChatProtocol
{
    /// <summary>Characters of a typed line; they also fit into the bubble above who says it.</summary>
    public const int MaxTextChars = 100;

    /// <summary>Bytes of a line on its way to the server; a longer one loses its end.</summary>
    public const int MaxTextBytes = 200;
}
