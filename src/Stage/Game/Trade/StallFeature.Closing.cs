namespace ZyrMobile.Stage.Game;

// When a stall closes.
public sealed partial class StallFeature
{
    readonly AwaitedAnswer end = new();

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

    void OnSent(ushort request)
    {
        if (request is StallProtocol.CloseRequest or StallProtocol.LeaveRequest)
            end.Asked();
    }

    void CloseIfSoldOut()
    {
        if (IsMine && stall.Goods.Count == 0)
            line.Send(StallProtocol.Close());
    }

    void End()
    {
        if (IsMine)
            my.Figure?.SetStall(null, null);
        end.Answered();
        stall.Clear();
        Window.Close();
    }
}
