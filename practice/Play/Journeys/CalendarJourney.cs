namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CalendarJourney : Journey
{
    public override string Name => "calendar";
    public override string Shows => "marks the day and fetches its reward, reads a ranking, and locks the account and opens it again";
    public override string Servers => "Pack";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CloseNews();

        await player.Tap("Alarm 31024");
        await player.Tap("I'm here today");
        await player.Picture("calendar");
        await player.Tap("Tab 1");
        await player.Picture("rewards");
        await player.Tap("Slot 0 receive");
        await player.Picture("reward fetched");
        await player.Press(Key.Escape);

        await player.Tap("Menu");
        await player.See("Events Schedule");
        await player.Picture("menu");
        await player.Tap("Events Schedule");
        await player.See("Morning Hunt");
        await player.Picture("events");
        await player.Press(Key.Escape);

        await player.Tap("Menu");
        await player.Tap("Rankings");
        await player.See("Briar Ash");
        await player.Picture("ranking");
        await player.Tap("Next");
        await player.Picture("ranking next");
        await player.Tap("Button Game Points");
        await player.See("Hunting");
        await player.Picture("points");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        await player.Tap("Menu");
        await player.Tap("Account Lock");
        await player.Fill("Field 1", "brook77");
        await player.Fill("Field 2", "brook77");
        await player.Picture("lock made");
        await player.Tap("Create");
        await player.See("Unlocked");
        await player.Pause(1); // requests keep that distance
        await player.Tap("Lock");
        await player.See("Unlock your account");
        await player.Fill("Field 1", "brook77");
        await player.Pause(1);
        await player.Picture("locked");
        await player.Press(Key.Enter);
        await player.See("Unlocked");
        await player.Picture("open again");
    }
}
