using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StartJourney : Journey
{
    public override string Name => "start";
    public override string Shows => "the program opens, flies to its title, and ends when its window is closed";

    public override async Task Go(Player player)
    {
        await player.See("CPSTitle");
        await player.Until(static () => Title() is { SceneStarted: true }, "the flight begins");
        await player.Pause(1);
        await player.Picture("flight");
        await player.See("GDR_LIST_SERVER", seconds: 60);
        await player.Until(static () => Title()?.GatewayTask?.Invoke() is { IsCompletedSuccessfully: true }, "the title is ready to log in");
        await player.Pause(1);
        await player.Picture("title");
        player.Host.Window.Script.Close();
        await player.Until(() => player.Host.IsQuitting, "the program ends");

        static TitleScreen? Title() => Scene.Current.First<TitleScreen>();
    }
}
