namespace ZyrMobile.Practice.Play.Journeys;

public sealed class UniqueJourney : Journey
{
    public override string Name => "unique";
    public override string Shows => "a young boar king is announced, hurt while a board counts, slain, and stands in the history";
    public override string Servers => "Pack";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CloseNews();

        player.Practice.Servers.Ambush(byKing: true, kingsHealth: 100);
        var king = await player.Spot(Names.Objects.BoarKing, "the boar king");
        await player.Picture("comes");
        var points = WorldSteps.World!.Services.Me!.SkillPoints;
        await player.Attack(king);
        await player.See("Damage counter");
        await player.Pause(1.5);
        await player.Picture("hurt");
        await player.Beat(king);
        await player.Until(() => WorldSteps.World.Services.Me!.SkillPoints == points + 1, "that teaches a skill point");
        await player.Picture("falls");

        await player.Tap("Menu");
        await player.Tap("Unique History");
        await player.See("Old Bristleback");
        await player.Picture("history");
        await player.Tap("World 0");
        await player.Pause(1);
        await player.Picture("place");
    }
}
