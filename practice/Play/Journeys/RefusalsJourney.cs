/*
 * Logs in again and again while the practice servers refuse in different ways, and ends in the
 * village. The switches are changed between the tries, each before the login it is meant for, and
 * a refusal must be lifted before the next stage can be reached. The last case is an unanswered
 * start, which the game has to solve by a new login of its own.
 */
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RefusalsJourney : Journey
{
    /// <summary>
    /// Message numbers that the switches drop or leave unanswered.
    /// </summary>
    const ushort LogIn = 0x6102, Start = 0x7001;

    public override string Name => "refusals";
    public override string Shows => "a blocked account, an open stall, a lost and a silent server each leave a way on";
    public override string Servers => "Blocked,OfflineStall";

    public override async Task Go(Player player)
    {
        var switches = player.Practice.Servers.Switches;
        await player.ToLogin();
        await player.LogIn();
        await player.See("Took apples that were not ripe");
        await player.See("[Block Detail]");
        await player.Picture("blocked");

        switches.Blocked = false;
        await player.LogInAgain();
        await player.See("Offline Stall");
        await player.Picture("stall");
        await player.Tap("Disconnect");

        switches.Drop = LogIn;
        await player.LogInAgain();
        await player.See("The server is not answering right now");
        await player.Picture("dropped");

        (switches.Drop, switches.Silence) = (0, LogIn);
        await player.LogInAgain();
        await player.Pause(1);
        await player.Picture("silent");
        // Nothing answers this login, so he leaves the wait himself.
        await player.Press(Key.Escape);

        switches.Silence = 0;
        await player.LogInAgain();
        await player.SeeCharacters();

        // A start that nobody answers may still count for the server, which then hears no other one on this line.
        var first = Scene.Current.First<CharacterSelectScreen>();
        switches.Silence = Start;
        await player.EnterWorld();
        await player.Pause(1);
        // It is alive: the line doesn't break by itself.
        foreach (var client in player.Practice.Servers.Agent.Clients)
            client.Send(0xB006, 1);
        await player.Until(() => Scene.Current.First<CharacterSelectScreen>() is { } next && next != first, "the game has logged in again", 60);
        // Lifted after the new login and not before, so the first start stays unanswered.
        switches.Silence = 0;
        await player.SeeCharacters();
        await player.EnterWorld();
        await player.SeeWorld("the village shows");
    }
}
