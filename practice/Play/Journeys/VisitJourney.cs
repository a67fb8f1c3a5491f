namespace ZyrMobile.Practice.Play.Journeys;

public sealed class VisitJourney : Journey
{
    public override string Name => "visit";
    public override string Shows => "finds every window, and presses each of its controls";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, watch => new Visitor(player, watch).SeeAll());
}
