using ZyrMobile.App;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StartAndCloseJourney : Journey
{
    public override string Name => "start-and-close";
    public override string Shows => "the program opens, shows its name, and ends when its window is closed";

    public override async Task Go(Player player)
    {
        await player.See(GameProgram.Name);
        await player.Picture("name");
        player.Host.Window.Script.Close();
        await player.Until(() => player.Host.IsQuitting, "the program ends");
    }
}
