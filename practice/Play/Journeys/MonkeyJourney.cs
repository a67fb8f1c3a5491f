/*
 * Lets a Monkey play for the chosen number of minutes inside Trial.Run, with the player's seed.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MonkeyJourney : Journey
{
    public override string Name => "monkey";
    public override string Shows => "presses, drags, types and walks at random";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player)
    {
        var switches = player.Practice.Servers.Switches;
        // Nobody else plays for him.
        if (switches.Rough)
            switches.Bot = false;
        return Trial.Run(player, async watch =>
        {
            // Only a rough run gets an Intent. It is disposed when the monkey ends, even by an
            // exception; a null is simply passed over.
            using var intent = switches.Rough ? new Intent(player, player.Seed, watch.Tell) : null;
            await new Monkey(player, watch, player.Seed, intent).GoOn(player.Minutes * 60);
        });
    }
}
