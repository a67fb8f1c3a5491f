namespace ZyrMobile.Net;

/// <summary>How long the gauge of the alchemy window takes to fill.</summary>
public static class AlchemyGaugeTime
{
    /// <summary>Fusing, where the server has no time of its own; see <see cref="AlchemySettings.FuseTimeInSeconds"/>.</summary>
    public const float FuseSeconds = 3;

    /// <summary>Taking items apart and making them, for each piece.</summary>
    public const float PieceSeconds = 0.5f;

    /// <summary>Punching a hole or emptying one, which is asked for at the end, and putting a stone in, which is asked for at once.</summary>
    public const int PunchMs = 400, InsertMs = 2000;

    /// <summary>It grows this often.</summary>
    public const float StepSeconds = 0.05f;
}
