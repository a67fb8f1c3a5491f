namespace ZyrMobile.Net;

// How much one line can ask for, and how long some of it has to wait.
public sealed partial class GmConsole
{
    public const int MaxPieces = 100;

    /// <summary>Lines that can wait for their turn.</summary>
    public const int MaxQueued = 4096;

    /// <summary>Milliseconds between two requests that the server wants one by one.</summary>
    public const double GachaPaceMs = 250;

    /// <summary>Monsters that one request can call, and those in a batch of a command that calls any number.</summary>
    const int MostMonsters = byte.MaxValue, Zoe2Batch = 200;

    /// <summary>Milliseconds between two bosses that a game master calls.</summary>
    const double SpawnUniqueCooldownMs = 600_000;

    /// <summary>How fast a game master can run.</summary>
    const uint LeastSpeed = 10, MostSpeed = 500;

    /// <summary>A longer text for the chat loses its end.</summary>
    const int ChatMaxLength = ChatProtocol.MaxTextChars;

    // A line of a command file may run another file, which may be the same one again.
    const int MaxDepth = 8;
    const int MostFileLine = 999;
}
