using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Somebody else's stall: a tap on him leads there, and his goods open. How near one has to be stands in StallVisitRules.
public sealed partial class PlayerWalk
{
    /// <summary>Visits a stall, from nearby.</summary>
    public void VisitStall(ZyrEntity seller)
    {
        if (my.Figure is not { Gone: false } me)
            return;
        targeting.Select(seller, "a stall");
        var way = me.Position - seller.Position;
        var distance = way.Length();
        switch (StallVisitRules.Step(services.AlchemyOpen?.Invoke() == true, distance))
        {
            case StallVisitRules.Visit.Refuse:
                services.ServerMessage(ServerMessages.Reinforce, StallVisitRules.AlchemyOpenCode);
                break;
            case StallVisitRules.Visit.Now:
                visit = default;
                line.Send(StallProtocol.Visit(seller.UniqueId));
                break;
            case StallVisitRules.Visit.WalkUp when !StandsUp():
                WalkUpTo(seller, seller.Position + way * (StallVisitRules.WalkStop(Random.Shared.NextSingle()) / distance), toStall: true);
                break;
        }
    }
}

public sealed partial class StallFeature
{
    void OnVisited(Packet packet)
    {
        if (IsMine)
            return;
        StallProtocol.ReadVisit(packet, data, stall);
        var owner = people.Find(stall.OwnerUid);
        stall.Title = owner?.StallTitle ?? "";
        end.Answered();
        Window.Open(mine: false, owner?.DisplayName);
    }
}
