using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Practice.Play;

/// <summary>The steps into the village that many journeys begin with.</summary>
public static class VillageSteps
{
    /// <summary>From the title into the world, and waits until it shows.</summary>
    public static async Task ToVillage(this Player player)
    {
        await player.ToCharacters();
        await player.EnterVillage();
    }

    /// <summary>Enters with the first character.</summary>
    public static async Task EnterVillage(this Player player)
    {
        await player.Press(Key.Enter);
        await player.SeeChosen(Names.Account.Man);
        await player.Press(Key.Enter);
        await player.Until(static () => Scene.Current.First<ZyrWorld>() is { IsReady: true } && ZyrLoadingScreen.Current == null, "the village shows", CharacterSteps.SceneSeconds);
        await player.Pause(1);
    }
}
