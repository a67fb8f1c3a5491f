/*
 * Cuts the line while the characters are shown, waits for the notice and lets the gateway come
 * back, after which the game must return there without any input.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ReconnectJourney : Journey
{
    public override string Name => "reconnect";
    public override string Shows => "the line is cut among the characters; the game waits for the servers and comes back by itself";

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.LogIn();
        await player.See("CPSCharacterSelect");

        var servers = player.Practice.Servers;
        // The gateway goes first. If the agent's clients were dropped before it, the game could
        // log in again at once and would not wait.
        servers.Gateway.GoAway();
        servers.Agent.DropAll();
        await player.See("waiting for the connection", seconds: 60);
        await player.Frames(3);
        await player.Picture("waiting");

        servers.Gateway.ComeBack();
        await player.See("CPSCharacterSelect", seconds: 60);
        await player.Miss("Connection lost");
        await player.Frames(10);
        await player.Picture("back");
    }
}
