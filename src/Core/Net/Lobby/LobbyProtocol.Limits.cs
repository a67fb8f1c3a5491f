namespace ZyrMobile.Net;

// How many characters an account has, and how long names and passwords are.
public sealed partial class CharacterListResult
{
    /// <summary>So many an account may have; a server can set less.</summary>
    public const int MostPerAccount = 4;
}

public sealed partial class LobbyNameFilter
{
    /// <summary>Letters of a new character's name.</summary>
    public const int Shortest = 2, Longest = 12;
}

public static partial class LobbyProtocol
{
    /// <summary>Letters of an account or a password.</summary>
    public const int LongestEntry = 32;

    public const int NameMinLength = LobbyNameFilter.Shortest, NameMaxLength = LobbyNameFilter.Longest;

    /// <summary>Limits of one list answer.</summary>
    public const int MaxCharacters = 16, MaxEquipment = 9, MaxAvatars = 16;

    /// <summary>Longest name that is read, in bytes.</summary>
    public const int MaxNameBytes = 64;
}
