namespace ZyrMobile.Net;

// How long letters and names may be, how many friends, letters and blocked names one has, how soon the next letter can go out, and how long an invitation waits.
public static partial class CommunityProtocol
{
    /// <summary>Characters of a letter's receiver, of its text, and of a name in a block list.</summary>
    public const int ReceiverLimit = LobbyProtocol.NameMaxLength, LetterLimit = 1000, BlockNameLimit = 13;

    /// <summary>Most friends, letters and blocked names that servers keep for a player.</summary>
    public const int MaxEntries = 20;

    /// <summary>Seconds after a letter until the next one can go out: servers take no more.</summary>
    public const double LetterRest = 5;

    /// <summary>Seconds that an invitation among friends waits for its answer.</summary>
    public const double InviteSeconds = 30;
}

public sealed partial class BlockedNames
{
    /// <summary>Most names whose lines this computer hides.</summary>
    public const int Limit = 100;
}
