/*
 * Walks from the title through the server list and the login form to the character selection,
 * taking pictures on the way. It also opens the exit question and backs out of it, so the form
 * must still work afterwards.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LoginJourney : Journey
{
    public override string Name => "login";
    public override string Shows => "from the title over the list of servers and the login to the characters";

    public override async Task Go(Player player)
    {
        await player.See("CPSTitle");
        await player.Tap("Scene");
        await player.Tap(Names.Account.Server);
        await player.Pause(1);
        await player.Picture("servers");
        await player.Tap("GDR_BTN_SACCEPT");
        await player.Miss("GDR_LIST_SERVER");

        await player.Tap("GDR_BTN_CANCEL");
        await player.See("Exit?");
        await player.Picture("exit");
        await player.Press(Key.Escape);
        await player.Miss("Exit?");
        await player.Fill("GDR_EDIT_ID", Names.Account.User);
        // Type names no field, so Tab has to move on from the name first.
        await player.Press(Key.Tab);
        await player.Type(Names.Account.Password);
        await player.Picture("login");
        await player.Press(Key.Enter);
        await player.Picture("logging-in");
        await player.See("CPSCharacterSelect");
        await player.Pause(1);
        await player.Picture("characters");
    }
}
