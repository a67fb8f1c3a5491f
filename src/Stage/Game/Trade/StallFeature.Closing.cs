namespace ZyrMobile.Stage.Game;

// When a stall closes.
public sealed partial class StallFeature
{
    readonly AwaitedAnswer end = new();

    /// <summary>Who has bought the last thing.</summary>
    string soldOut = "";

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
        World.Notice(OwnTexts.Of("The server has not closed your stall: it may go on selling."));
    }

    /// <summary>Who has nothing left to sell may go.</summary>
    void CloseWhenSoldOut()
    {
        if (!IsMine || stall.Goods.Count > 0)
            return;
        // The stall's own chat goes with its window.
        soldOut = string.Join(' ', lines);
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
            World.Notice($"{soldOut} {OwnTexts.Of("Your stall is closed.")}".Trim());
        }
        soldOut = "";
        end.Answered();
        stall.Clear();
        Window.Close();
    }
}
