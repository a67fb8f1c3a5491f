namespace ZyrMobile.Practice.Play;

/// <summary>The steps in the world that many journeys share.</summary>
public static class WorldSteps
{
    public const double EntrySeconds = 180, ComeBackSeconds = 120;

    static ZyrWorld? world;

    public static ZyrWorld? World => world.Lives() ? world : world = Scene.Current.First<ZyrWorld>();

    /// <summary>Where the player's character stands in the scene.</summary>
    public static Vector3 Me => ZyrNameplates.Viewer!.Transform.Position;

    public static Task SeeWorld(this Player player, string what) =>
        player.Until(static () => World is { IsReady: true } && ZyrLoadingScreen.Current == null, what, EntrySeconds);

    /// <summary>Cuts the line and waits until the game has come back by itself.</summary>
    public static async Task LoseLine(this Player player)
    {
        var before = World;
        player.Practice.Servers.Agent.DropAll();
        await player.Until(() => World is { IsReady: true } next && next != before && ZyrLoadingScreen.Current == null, "the world shows again", ComeBackSeconds);
    }

    /// <summary>How many others are in sight, with a body.</summary>
    public static int Others()
    {
        var seen = new List<ZyrEntity>();
        Scene.Current.Collect(seen);
        return seen.Count(static entity => !entity.IsMe && entity.Model.Lives());
    }
}
