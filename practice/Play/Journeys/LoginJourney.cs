namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LoginJourney : Journey
{
    public override string Name => "login";
    public override string Shows => "from the title over the list of servers and the login to the characters";

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.Pause(0.5);
        await player.Picture("login");
        await player.LogIn();
        await player.Picture("logging-in");
        await player.See("CPSCharacterSelect");
        await player.Pause(1);
        await player.Picture("characters");
    }
}
