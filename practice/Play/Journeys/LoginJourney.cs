namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LoginJourney : Journey
{
    public override string Name => "login";
    public override string Shows => "from the title over the list of servers and the login to the characters, without the mouse";

    public override async Task Go(Player player)
    {
        await player.See("CPSTitle");
        await player.Until(static () => Finder.Find("Scene") is { } scene && Finder.TapPoint(scene) != null, "the title shows");
        await player.Press(Key.Enter);
        await player.See(Names.Account.Server);
        await player.Pause(1);
        await player.Picture("servers");
        await player.Press(Key.Enter);
        await player.Miss("GDR_LIST_SERVER");

        await player.Press(Key.Escape);
        await player.See("Exit?");
        await player.Picture("exit");
        await player.Press(Key.Escape);
        await player.Miss("Exit?");
        await player.Until(IsTyping, "the account can be typed");
        await player.Type(Names.Account.User);
        await player.Press(Key.Tab);
        await player.Type(Names.Account.Password);
        await player.Picture("login");
        await player.Press(Key.Enter);
        await player.Picture("logging-in");
        await player.See("CPSCharacterSelect");
        await player.Pause(1);
        await player.Picture("characters");

        static bool IsTyping() => Engine.Interface.UiInput.Selected?.Get<Engine.Interface.InputField>() is { IsTyping: true };
    }
}
