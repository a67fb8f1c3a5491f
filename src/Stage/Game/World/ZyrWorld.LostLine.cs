namespace ZyrMobile.Stage.Game;

// What follows when the line to the server breaks.
public sealed partial class ZyrWorld
{
    /// <summary>The line to the game server was lost. Leaving closes it too, which doesn't count.</summary>
    public bool Disconnected { get; private set; }

    /// <summary>He wants to go, and the server may be faster.</summary>
    bool leavesSoon;

    /// <summary>The game logs in again by itself.</summary>
    void LoseLine()
    {
        if (leavesSoon)
        {
            Leave(null);
            return;
        }
        DisconnectReport.Keep(agent!);
        Disconnected = true;
        Leave(DisconnectText.ForPlayer(services.Text(DisconnectText.NetOffKey, "")));
    }
}
