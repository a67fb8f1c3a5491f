namespace ZyrMobile.Net;

/// <summary>
/// How fast people and creatures walk, run and turn, and how far from the server's place they may be drawn. In units,
/// seconds and radians.
/// </summary>
public static class MovementTuning
{
    /// <summary>Speeds of those for whom the server names none.</summary>
    public const float WalkSpeed = 16, RunSpeed = 50;

    /// <summary>Of somebody who walks: one and a half turns.</summary>
    public const float TurnSpeed = 9.424778f;

    /// <summary>How much of the turn that is left the drawn body makes in a second, when the stick turns it.</summary>
    public const float StickTurnShare = 8;

    /// <summary>Farther from the server's place, the drawn one jumps there.</summary>
    public const float JumpDistance = 50;

    /// <summary>How many times faster the drawn one walks at most, to catch up with the server's place.</summary>
    public const float MostHaste = 3;

    /// <summary>Who stands doesn't set out for less.</summary>
    public const float ShortestWalk = 5;
}
