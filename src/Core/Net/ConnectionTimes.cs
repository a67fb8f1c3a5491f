namespace ZyrMobile.Net;

/// <summary>How long the program waits for servers, and between its tries to reach them. All in seconds.</summary>
public static class ConnectionTimes
{
    /// <summary>For a connection, over all addresses of its host.</summary>
    public const double Connect = 10;

    /// <summary>For a gateway's first word, over all its hosts.</summary>
    public const double FirstWord = 60;

    /// <summary>For one answer, from the gateway to the characters.</summary>
    public const double Answer = 15;

    /// <summary>For the way from the characters into the world.</summary>
    public const double WorldEntry = 30;

    /// <summary>For any sign of life after a request; then the connection counts as lost.</summary>
    public const double Silence = 45;

    /// <summary>After so much silence from this side a server is told that somebody is there.</summary>
    public const double Ping = 5;

    /// <summary>Between two tries to reach a server that is away.</summary>
    public const double BetweenTries = 2;

    /// <summary>Without a network, until the title tells the player: it may be gone for a moment only.</summary>
    public const float OfflineNotice = 1;

    /// <summary>Before logging in again where the server has just refused it.</summary>
    public const double AfterRefusal = 5;
}
