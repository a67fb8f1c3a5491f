/*
 * Has the servers refuse a login, checks that the count of tries shows, then lifts the refusal and
 * logs in again up to the character selection.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class WrongPasswordJourney : Journey
{
    public override string Name => "wrong-password";
    public override string Shows => "a refused password says so and leaves the way open for the right one";
    public override string Servers => "LoginRefusal=1";

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.LogIn("mistyped");
        await player.See("Tries: 1 of 5");
        await player.Picture("refused");

        // Lifted before the second try, which has to succeed.
        player.Practice.Servers.Switches.LoginRefusal = 0;
        await player.LogInAgain();
        await player.See("CPSCharacterSelect");
    }
}
