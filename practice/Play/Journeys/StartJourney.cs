using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StartJourney : Journey
{
    public override string Name => "start";
    public override string Shows => "the program opens, comes to its title, and ends when its window is closed";

    public override async Task Go(Player player)
    {
        await player.Picture("first");
        await player.See("CPSTitle");
        await player.Until(static () => Scene.Current.First<TitleScreen>() is { WindowsShown: true } title &&
            title.GatewayTask?.Invoke() is { IsCompletedSuccessfully: true }, "the title is ready to log in");
        await player.Frames(60);
        await player.Picture("title");
        player.Host.Window.Script.Close();
        await player.Until(() => player.Host.IsQuitting, "the program ends");
    }
}
