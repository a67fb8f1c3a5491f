namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MonkeyJourney : Journey
{
    public override string Name => "monkey";
    public override string Shows => "presses, drags, types and walks at random";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        using var intent = player.Practice.Servers.Switches.Rough ? new Intent(player, player.Seed, watch.Tell) : null;
        await new Monkey(player, watch, player.Seed, intent).GoOn(player.Minutes * 60);
    });
}
