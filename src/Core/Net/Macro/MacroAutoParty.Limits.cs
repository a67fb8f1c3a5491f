namespace ZyrMobile.Net;

// How much the fields take, and how often the bot acts.
public static partial class MacroAutoParty
{
    public const int MaxNames = 30;

    /// <summary>Rows that the list of names always shows.</summary>
    public const int MinRows = 7;

    // Characters that the fields of the page take.
    public const int TitleLimit = 100, NameLimit = 16, LevelLimit = 3;

    /// <summary>The highest level when the server gives none.</summary>
    public const int NoServerMaxLevel = 255;

    // Seconds: between two looks at the party, two entries on the board of parties, two invitations, two to the same player, and two
    // tries to leave.
    public const float UpdateEvery = 1, FormAgain = 10, InviteEvery = 2, InviteSameAgain = 30, LeaveAgain = 5;

    /// <summary>Seconds without a change of the settings until the entry follows.</summary>
    public const float EditSettle = 2;

    /// <summary>Seconds until somebody whom the bot is to strengthen is invited again.</summary>
    public const float InviteAgain = 10;
}
