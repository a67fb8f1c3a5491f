namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RegionsJourney : Journey
{
    public override string Name => "regions";
    public override string Shows => "the player sees how quickly the regions answer, chooses another one and logs in there";
    public override string Servers => "Regions,Identifies";

    public override void Prepare(PracticeRun practice)
    {
        var preferences = new Preferences(Path.Combine(practice.DataFolder, Preferences.FileName));
        preferences.Set(ZyrRegions.Key, Names.Account.Farm);
        preferences.Save();
    }

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.See(" ms");
        await player.Tap("Box");
        await player.See("Closed");
        await player.Picture("regions");
        await player.Tap(Names.Account.FarRegion);
        await player.Miss(Names.Account.Farm);
        await player.See(Names.Account.Server);
        await player.Picture("chosen");
        await player.LogIn();
        await player.See("CPSCharacterSelect");
    }
}
