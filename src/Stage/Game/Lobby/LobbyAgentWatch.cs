namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Notices that the server has dropped a lobby screen's session. Each screen has its own.</summary>
public sealed class LobbyAgentWatch
{
    bool reported;

    /// <summary>True once, in the first call that finds the session lost; never when this program closed it.</summary>
    public bool Dropped(ZyrLogin? login)
    {
        if (reported || login?.Agent is not { } agent)
            return false;
        // One that ended before this screen's first frame counts too.
        if (agent.CloseReason is null or ZyrConnection.ReasonClosedHere)
            return false;
        reported = true;
        Report(agent);
        return true;
    }

    static void Report(ZyrConnection agent)
    {
        try
        {
            var report = new StringWriter();
            agent.WriteCloseReport(report);
            Log.Warning($"[ZyrMobile] lobby: the agent session ended\n{report}");
            ZyrErrorLog.LobbyFailure(new ZyrConnectionException($"the agent session ended: {agent.CloseSummary ?? "?"}"), agent);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] lobby: no report of the lost session", failure);
        }
    }
}
