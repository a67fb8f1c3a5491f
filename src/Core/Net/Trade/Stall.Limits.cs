namespace ZyrMobile.Net;

// How much a stall holds, what its goods may cost, and how long its texts may be.
public static partial class StallProtocol
{
    /// <summary>Characters that are read of a title, greeting or name, whoever wrote it.</summary>
    public const int MaxTextLength = 128;
    public const int MaxVisitors = 255;
}

public sealed partial class Stall
{
    /// <summary>Goods that fit in.</summary>
    public const int Slots = 10;

    /// <summary>Characters of its name and of its greeting that its owner can type.</summary>
    public const int TextLimit = 40;

    /// <summary>Gold for one piece, until the owner types another price.</summary>
    public const ulong FirstPrice = 1;

    /// <summary>Gold for one piece, where the server allows no more.</summary>
    public const ulong MaxPrice = 9_999_999_999;
}
