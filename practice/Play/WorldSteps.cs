namespace ZyrMobile.Practice.Play;

/// <summary>The steps in the world that many journeys share.</summary>
public static class WorldSteps
{
    public const double EntrySeconds = 180, ComeBackSeconds = 120;

    static ZyrWorld? world;

    public static ZyrWorld? World => world.Lives() ? world : world = Scene.Current.First<ZyrWorld>();

    /// <summary>Where the player's character stands in the scene.</summary>
    public static Vector3 Me => ZyrNameplates.Viewer!.Transform.Position;

    static bool IsInWorld => World is { IsReady: true } && ZyrLoadingScreen.Current == null;

    public static async Task SeeWorld(this Player player, string what)
    {
        // Whoever was let in so late that he finds himself among the characters again starts anew.
        if (player.Practice.Servers.Switches.SlowEntries > 0)
        {
            await player.Until(static () => IsInWorld || CharacterSteps.AreThere, "the way into the world ends", EntrySeconds);
            if (!IsInWorld)
                await player.EnterWorld();
        }
        await player.Until(static () => IsInWorld, what, EntrySeconds);
    }

    /// <summary>Waits until he is taken away, and looks round where he arrives.</summary>
    public static async Task Arrive(this Player player, string what, double seconds = Player.Patience)
    {
        await player.Until(static () => ZyrLoadingScreen.Current != null, "the way there begins", seconds);
        await player.SeeWorld(what);
        // A way may lead on to the next gate.
        await player.Pause(1, unless: static () => ZyrLoadingScreen.Current != null);
    }

    /// <summary>Goes through a gate to one of the places that it names.</summary>
    public static async Task TakeRoad(this Player player, uint gate, string place)
    {
        await player.SpeakTo(gate);
        await player.Tap("Where does the road lead?");
        await player.Tap(place);
        await player.Arrive($"he has come to {place}");
    }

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
