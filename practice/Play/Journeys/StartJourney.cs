using ZyrMobile.App;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StartJourney : Journey
{
    public override string Name => "start";
    public override string Shows => "the program opens and shows its name";

    public override async Task Go(Player player)
    {
        await player.See(GameProgram.Name);
        await player.Picture("name");
    }
}
