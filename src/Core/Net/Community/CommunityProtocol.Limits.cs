namespace ZyrMobile.Net;

// How long letters and names may be, and how many friends, letters and blocked names one has.
public static partial class CommunityProtocol
{
    /// <summary>Characters of a letter's receiver, of its text, and of a name in a block list.</summary>
    public const int ReceiverLimit = LobbyProtocol.NameMaxLength, LetterLimit = 1000, BlockNameLimit = 13;

    /// <summary>Most friends, letters and blocked names that servers keep for a player.</summary>
    public const int MaxEntries = 20;
}
