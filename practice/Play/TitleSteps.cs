using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play;

/// <summary>The steps over the title that many journeys begin with.</summary>
public static class TitleSteps
{
    /// <summary>Waits until the game has started: the title shows and nothing lies over it.</summary>
    public static async Task SeeTitle(this Player player)
    {
        await player.See("CPSTitle", seconds: 60);
        await player.Miss("Loading game data", seconds: 60);
        await player.Miss("GDR_STA_COVER", seconds: 60);
        await player.Picture("title");
    }

    /// <summary>Waits for the title, skips its flight and chooses the usual server.</summary>
    public static async Task ToLogin(this Player player)
    {
        await player.See("CPSTitle");
        await player.Tap("Scene");
        await player.Tap(Names.Account.Server);
        await player.Tap("GDR_BTN_SACCEPT");
        await player.Miss("GDR_LIST_SERVER");
    }

    /// <summary>Types name and password, as a person with a keyboard does.</summary>
    public static async Task LogIn(this Player player, string password = Names.Account.Password, string user = Names.Account.User)
    {
        await player.Fill("GDR_EDIT_ID", user);
        await player.Press(Key.Tab);
        await player.Type(password);
        await player.Press(Key.Enter);
    }

    /// <summary>Types the password once more, as soon as the title takes it: between two logins it rests a little.</summary>
    public static async Task LogInAgain(this Player player)
    {
        await player.Until(static () => Finder.Find("GDR_BTN_OK")?.Owner.Get<Button>() is { IsUsable: true }, "the title takes another login");
        await player.Pause(TitleScreen.ConnectCooldown);
        await player.Fill("GDR_EDIT_PASS", Names.Account.Password);
        await player.Press(Key.Enter);
    }
}
