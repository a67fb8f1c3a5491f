/*
 * Waits for three announcements, then opens the chat and taps the one about the smith to see the
 * sword he made. The texts must match what the server says word for word.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class NewsJourney : Journey
{
    public override string Name => "news";
    public override string Shows => "what the server announces: a stall, a beast in the hills, and a smith's lucky hand, whose work one can look at";
    public override string Servers => "News=3";

    public override async Task Go(Player player)
    {
        const string smith = "The smith had a lucky hand";

        await player.ToVillage();
        await player.See("Sedge sells odds and ends");
        await player.See("Old Bristleback (level 8) has been seen on Far Hill.");
        await player.See(smith);
        // The village's name stands there first.
        await player.Pause(4);
        await player.Picture("all");

        await player.Tap("Compact chat");
        await player.Tap("Tab Global");
        await player.Pause(0.5);
        // The banner says the same.
        List<Label> lines = [];
        (await player.See("Messages")).Owner.CollectBelow(lines);
        // Takes the latest matching line among the labels below the chat's messages; the search
        // fails at once if there is none.
        var line = lines.Last(static line => line.Text.Contains(smith));
        await player.Tap(((UiRect)line.Transform).ScreenArea.Center);
        await player.See("Item tooltip");
        await player.Picture("sword");
    }
}
