namespace ZyrMobile.Net;

// How much each side can offer.
public static partial class ExchangeProtocol
{
    public const int MaxItems = 12;

    /// <summary>Gold, where the server allows no more.</summary>
    public const ulong MaxGold = 1_000_000_000;
}
