using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play;

/// <summary>The steps among the characters that many journeys share.</summary>
public static class CharacterSteps
{
    /// <summary>Logs in and waits until the characters stand there.</summary>
    public static async Task ToCharacters(this Player player)
    {
        await player.ToLogin();
        await player.LogIn();
        await player.SeeCharacters();
    }

    public static async Task SeeCharacters(this Player player)
    {
        await player.Until(static () => Scene.Current.First<CharacterSelectScreen>() is { ShowsOverview: true, CharactersStand: true },
            "the characters stand there");
        await player.Pause(1.2);
    }
}
