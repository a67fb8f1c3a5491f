namespace ZyrMobile.Practice.Play.Journeys;

public sealed class VisitJourney : Journey
{
    public override string Name => "visit";
    public override string Shows => "finds every window, and presses each of its controls";
    public override string Servers => Trial.Servers;
    public override bool IsLong => true;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var server = player.Practice.Servers.Switches;
        player.Say("the server agrees");
        var visitor = new Visitor(player, watch);
        await visitor.SeeAll();
        await visitor.ComeBack();
        player.Say("the server refuses");
        server.RefusesAll = true;
        await new Visitor(player, watch, visitor).SeeAll();
        player.Say("the server stays silent");
        (server.RefusesAll, server.AnswersNothing) = (false, true);
        await new Visitor(player, watch, visitor).SeeAll();
    });
}
