using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ArenaJourney : Journey
{
    public override string Name => "arena";
    public override string Shows => "is put down for a fight, fights in the ring, wins and comes home";

    public override async Task Go(Player player)
    {
        player.Practice.Servers.Switches.Guild = true;
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Herald);
        await player.Tap("Fight of guilds");
        await player.Tap("I want to fight.");
        await player.See("Go to the ring (0 of 16)");
        await player.Tap("#100");
        await player.Tap("#10");
        await player.See("Go to the ring (1 of 16)");
        await player.Picture("members");
        await player.Tap("Confirm");
        await player.Tap("For points");
        await player.See("Two teams");
        await player.Picture("rules");
        await player.Tap("Confirm");
        await player.See("Fight of guilds, For points. Shall I put you down?");
        await player.Press(Key.Enter);
        await player.See("You are down for this");

        await player.Until(static () => ZyrLoadingScreen.Current != null, "he is fetched");
        await player.SeeWorld("the ring shows");
        await player.Until(static () => WorldSteps.World!.Services.OnArenaMap && ZyrArenaFeature.Running, "the fight is on");
        await player.See("Arena score");
        await player.Pause(2);
        await player.Picture("fight");
        await player.Tap("Arena fold");
        await player.Pause(0.5);
        await player.Picture("folded");
        await player.Tap("Arena fold");

        await player.See("Coins of the ring: 3", seconds: 20);
        await player.Pause(0.5);
        await player.Picture("won");
        await player.Press(Key.Escape);
        await player.Miss("Coins of the ring: 3");
        await player.Until(static () => ZyrLoadingScreen.Current != null, "everybody goes home", 20);
        await player.SeeVillage();
        await player.Until(static () => !WorldSteps.World!.Services.OnArenaMap && !ZyrArenaFeature.Running, "it is over");
        await player.Picture("home");
    }
}
