namespace ZyrMobile.Net;

public enum GatewayState
{
    Working,
    Waiting,
    Broken,
    Refused,
}

/// <summary>Whether the gateway session that waits behind the title screen still works.</summary>
public static class GatewayHealth
{
    /// <summary>Longest silence of a running connect, and longest time without ever hearing from the server.</summary>
    public const double StallSeconds = ZyrConnection.AnswerSeconds, ConnectCapSeconds = 60;

    /// <param name="sinceHeard">Seconds; negative when the gateway was never heard from.</param>
    public static GatewayState Judge(
        bool hasTask, bool done, bool failed, bool versionRefused, bool connected, double sinceStart, double sinceHeard)
    {
        if (!hasTask)
            return GatewayState.Broken;
        if (done && failed)
            return versionRefused ? GatewayState.Refused : GatewayState.Broken;
        if (done)
            return connected ? GatewayState.Working : GatewayState.Broken;
        return sinceHeard >= 0 ? Unless(sinceHeard > StallSeconds) : Unless(sinceStart > ConnectCapSeconds);
    }

    static GatewayState Unless(bool stalled) => stalled ? GatewayState.Broken : GatewayState.Waiting;
}
