/*
 * Takes the practice gateway away before the title shows, waits for the failure message, sees it
 * come again after a retry, and brings the gateway back. The last wait asks the title's own
 * connection task, because a message that has vanished may only mean that another attempt is under
 * way.
 */
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ServerAwayJourney : Journey
{
    public override string Name => "server-away";
    public override string Shows => "while the gateway is away the title says so and goes on trying, until it is back";

    public override async Task Go(Player player)
    {
        var gateway = player.Practice.Servers.Gateway;
        gateway.GoAway();
        await player.See("CPSTitle");
        await player.Tap("Scene"); // past the opening flight
        await player.See("Cannot connect to the server.", seconds: 60);
        await player.Picture("told");

        await player.Tap("Try again");
        // The message has to vanish first; otherwise the next line would find the old one, which
        // says nothing about the new attempt.
        await player.Miss("Cannot connect to the server.");
        await player.See("Cannot connect to the server.");

        gateway.ComeBack();
        await player.Miss("Cannot connect to the server.");
        await player.Until(() => Scene.Current.First<TitleScreen>()?.GatewayTask?.Invoke() is { IsCompletedSuccessfully: true }, "the gateway is connected");
        await player.Frames(5);
        await player.Picture("back");
    }
}
