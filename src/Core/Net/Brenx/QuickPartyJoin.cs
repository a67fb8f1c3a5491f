namespace ZyrMobile.Net;

/// <summary>Joining a party by its number on the board of parties.</summary>
public static class QuickPartyJoin
{
    /// <summary>The setting that offers it.</summary>
    public const string Setting = "USER_INTERFACE_ENABLE_QUICK_PARTY_JOIN";
    public const int MaxDigits = 9;

    /// <summary>Null for what is no number of a party.</summary>
    public static uint? Number(string? text) => WebGuideProtocol.ReadDigits(text, out var number) && number > 0 ? (uint)number : null;
}
