using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class VisitJourney : Journey
{
    public override string Name => "visit";
    public override string Shows => "finds every window, presses each of its controls, and comes back to each";
    public override string Servers => Trial.Servers;
    public override bool IsLong => true;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var visitor = new Visitor(player, watch, looks: true);
        await visitor.SeeAll();
        await visitor.ComeBack();
    });
}

public sealed class VisitRefusedJourney : UnhelpedVisit
{
    public override string Name => "visit-refused";
    public override string Shows => "presses each control that it finds while the server refuses everything";

    protected override void Change(ServerSwitches server) => server.RefusesAll = true;
}

public sealed class VisitSilentJourney : UnhelpedVisit
{
    public override string Name => "visit-silent";
    public override string Shows => "presses each control that it finds while the server answers nothing";

    protected override void Change(ServerSwitches server) => server.AnswersNothing = true;
}

/// <summary>Whom the server doesn't help has company and beasts before: their windows open only for those.</summary>
public abstract class UnhelpedVisit : Journey
{
    public override string Servers => Trial.Servers;
    public override bool IsLong => true;

    protected abstract void Change(ServerSwitches server);

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        await player.CloseNews();
        await player.JoinNeighbour();
        await player.Call(Names.Objects.Whistle, Names.Objects.PackHorse);
        await player.Call(Names.Objects.Bridle, Names.Objects.Horse);
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        await player.Call(Names.Objects.Acorns, Names.Objects.Piglet);
        Change(player.Practice.Servers.Switches);
        await new Visitor(player, watch, looks: false).SeeAll();
    });
}
