using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Practice.Play;

/// <summary>The steps in the world that many journeys share.</summary>
public static class WorldSteps
{
    public const double EntrySeconds = 180;

    public static ZyrWorld? World => Scene.Current.First<ZyrWorld>();

    /// <summary>Where the player's character stands in the scene.</summary>
    public static Vector3 Me => ZyrNameplates.Viewer!.Transform.Position;

    /// <summary>Logs in and enters the world with the first character.</summary>
    public static async Task ToWorld(this Player player)
    {
        await player.ToCharacters();
        await player.Press(Key.Enter);
        await player.SeeChosen(Names.Account.Man);
        await player.Press(Key.Enter);
        await player.SeeWorld("the village shows");
        await player.Pause(1);
    }

    public static Task SeeWorld(this Player player, string what) =>
        player.Until(static () => World is { IsReady: true } && ZyrLoadingScreen.Current == null, what, EntrySeconds);

    /// <summary>How many others are in sight, with a body.</summary>
    public static int Others()
    {
        var seen = new List<ZyrEntity>();
        Scene.Current.Collect(seen);
        return seen.Count(static entity => !entity.IsMe && entity.Model.Lives());
    }
}
