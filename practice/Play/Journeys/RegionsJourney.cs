/*
 * Starts the game with a region that is closed, sees the connection fail, then opens the list of
 * regions and logs in through another one. The closed region has to be in the saved preferences
 * before the game reads them, which is why Prepare writes the file into the run's data folder.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RegionsJourney : Journey
{
    public override string Name => "regions";
    public override string Shows => "the player's region is down: he sees how quickly the others answer, chooses one and logs in there";
    public override string Servers => "Regions,Identifies";

    public override void Prepare(PracticeRun practice)
    {
        var preferences = new Preferences(Path.Combine(practice.DataFolder, Preferences.FileName));
        // Stored as if he had chosen it earlier; without it the first connection would not have to
        // fail.
        preferences.Set(ZyrRegions.Key, Names.Account.ClosedRegion);
        preferences.Save();
    }

    public override async Task Go(Player player)
    {
        await player.See("CPSTitle");
        await player.Tap("Scene");
        await player.See("Cannot connect to the server.");
        await player.Picture("down");
        await player.Tap("Try again");
        await player.Tap("Box");
        await player.See(" ms");
        await player.See("Closed");
        await player.Picture("regions");
        await player.Tap(Names.Account.FarRegion);
        // The old region's server must be gone from the list before one is tapped.
        await player.Miss(Names.Account.Farm);
        await player.Tap(Names.Account.Server);
        await player.Picture("chosen");
        await player.Tap("GDR_BTN_SACCEPT");
        await player.Miss("GDR_LIST_SERVER");
        await player.LogIn();
        await player.See("CPSCharacterSelect");
    }
}
