namespace ZyrMobile.Stage.Game;

// When a stall closes.
public sealed partial class StallFeature
{
    readonly AwaitedAnswer end = new();

    /// <summary>What my stall has sold for since it opened.</summary>
    ulong earned;

    public override void Tick(float deltaTime)
    {
        if (!end.IsOverdue)
            return;
        if (!IsMine)
        {
            End();
            return;
        }
        // Until the server says so it isn't closed, and what it sells still comes out of the bag.
        end.Answered();
        Window.Close();
        World.Notice("The server has not closed your stall: it may go on selling.");
    }

    /// <summary>Who has nothing left to sell may go, and learns why his window does.</summary>
    void OnSold(ulong price)
    {
        earned += price;
        // The stall's own chat goes with its window.
        foreach (var told in lines)
            World.SystemLine(told, SystemLineKind.Acquisition);
        if (stall.Goods.Count > 0)
            return;
        questions.Notify(stall.Title, string.Join('\n', [.. lines, $"Everything is sold for {GoldText.Format(earned)} gold, so your stall is closed."]), null);
        line.Send(StallProtocol.Close());
    }

    void OnSent(ushort request)
    {
        if (request is StallProtocol.CloseRequest or StallProtocol.LeaveRequest)
            end.Asked();
    }

    void End()
    {
        if (IsMine)
        {
            my.Figure?.SetStall(null, null);
            World.Notice("Your stall is closed.");
        }
        end.Answered();
        stall.Clear();
        Window.Close();
    }
}
