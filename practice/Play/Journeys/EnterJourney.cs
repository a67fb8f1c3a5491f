namespace ZyrMobile.Practice.Play.Journeys;

public sealed class EnterJourney : Journey
{
    public override string Name => "enter";
    public override string Shows => "from the characters into the village, and back";

    static ZyrWorld? World => Scene.Current.First<ZyrWorld>();

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.EnterWorld();
        await player.Until(static () => ZyrLoadingScreen.Current != null, "the way into the world begins");
        await player.Until(static () => World is { IsReady: true }, "the world is ready", 120);
        await player.Picture("loading");
        await player.Until(static () => ZyrLoadingScreen.Current == null, "the village shows", 120);
        await player.Pause(1);
        await player.Picture("village");

        await player.Press(Key.Escape);
        await player.See("Leave the game");
        await player.Picture("menu");
        await player.Tap("To the title");
        await player.See("Seconds until you leave");
        await player.Until(static () => World == null, "the world is left");
        await player.SeeTitle();
    }
}
