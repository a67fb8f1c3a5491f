namespace ZyrMobile.Stage.Game;

// When a stall closes.
public sealed partial class StallFeature
{
    /// <summary>The window of a stall whose end the server doesn't confirm closes after so many seconds all the same.</summary>
    public const double LongestClosing = 5;

    /// <summary>When the server was asked to end it, on <see cref="Clock.Real"/>.</summary>
    double closingSince = double.PositiveInfinity;

    public override void Tick(float deltaTime)
    {
        if (Clock.Real - closingSince <= LongestClosing)
            return;
        if (!IsMine)
        {
            End();
            return;
        }
        // Until the server says so it isn't closed, and what it sells still comes out of the bag.
        closingSince = double.PositiveInfinity;
        Window.Close();
        World.Notice("The server has not closed your stall: it may go on selling.");
    }

    /// <summary>Who has nothing left to sell may go.</summary>
    void CloseWhenSoldOut()
    {
        if (!IsMine || stall.Goods.Count > 0)
            return;
        // The stall's own chat goes with its window.
        foreach (var told in lines)
            World.SystemLine(told, SystemLineKind.Acquisition);
        line.Send(StallProtocol.Close());
    }

    void OnSent(ushort request)
    {
        if (request is StallProtocol.CloseRequest or StallProtocol.LeaveRequest)
            closingSince = Math.Min(closingSince, Clock.Real);
    }

    void End()
    {
        if (IsMine)
            my.Figure?.SetStall(null, null);
        closingSince = double.PositiveInfinity;
        stall.Clear();
        Window.Close();
    }
}
