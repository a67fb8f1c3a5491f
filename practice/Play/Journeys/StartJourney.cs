using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StartJourney : Journey
{
    public override string Name => "start";
    public override string Shows => "the program opens, flies to its title, and ends when its window is closed";

    public override async Task Go(Player player)
    {
        await player.See("CPSTitle");
        await player.Frames(60);
        await player.Picture("flight");
        await player.See("GDR_LIST_SERVER", seconds: 60);
        await player.Until(static () => Scene.Current.First<TitleScreen>()?.GatewayTask?.Invoke() is { IsCompletedSuccessfully: true },
            "the title is ready to log in");
        await player.Frames(30);
        await player.Picture("title");
        player.Host.Window.Script.Close();
        await player.Until(() => player.Host.IsQuitting, "the program ends");
    }
}
