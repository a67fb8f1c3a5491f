namespace ZyrMobile.Net;

// How long the camera flies.
public sealed partial class LobbySelectScene
{
    /// <summary>Lengths of the flights to the characters and to the choice of a race.</summary>
    public const double EntrySeconds = 2, RegionSelectSeconds = 5;

    /// <summary>Length of the flight to one character and back.</summary>
    public const float SelectSeconds = 2;
}
