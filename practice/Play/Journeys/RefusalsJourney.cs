namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RefusalsJourney : Journey
{
    const ushort LogIn = 0x6102;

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
        await player.Press(Key.Escape);

        switches.Silence = 0;
        await player.LogInAgain();
        await player.See("CPSCharacterSelect");
    }
}
