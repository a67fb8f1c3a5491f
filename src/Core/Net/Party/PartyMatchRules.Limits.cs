namespace ZyrMobile.Net;

public static partial class PartyMatchRules
{
    public const byte SearchMaxLevel = 110;

    /// <summary>Parties on one page of the search, each in a row of the window's layout.</summary>
    public const int PageRows = 12;

    /// <summary>Parties that are asked one after the other.</summary>
    public const int AutoMaxCandidates = 10;

    /// <summary>Seconds for a leader's answer to travel, beside those that he has for it. Then the next party is asked.</summary>
    public const double AnswerTravels = 5;

    /// <summary>From this level on one may register without having a party.</summary>
    public const int RegisterLevel = 5;

    /// <summary>Characters of the title under which a party looks for members.</summary>
    public const int MaxTitleChars = 50;

    /// <summary>Seconds after which the list can be asked for again.</summary>
    public const double RefreshRest = 2;
}
